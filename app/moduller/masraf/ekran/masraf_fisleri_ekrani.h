// The expense vouchers, newest first; or their report, with the kinds that cost most. The list also reminds of those
// that come every month, and issues them.
#pragma once

#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/uzun_tablo.h"

class MasrafFisleriEkrani : public Ekran {
public:
    MasrafFisleriEkrani(const EkranBaglami &baglam, bool rapor);

private:
    QList<Oge> eylemler();
    QWidget *toplamlar();
    void suz();
    void hatirlat();
    Gorev<> sablonlariKes();

    const bool rapor;
    FiltreSecimi<> *tur;
    FiltreSecimi<> *odeme;
    TarihAlani *ilk;
    TarihAlani *son;
    UzunTablo *tablo;

    QWidget *seritYeri;     // the reminder,
    QString serit;          // as it reads there
    bool soruluyor = false; // whether to issue them
};

QString odemeYeriMetni(const Satir &fis); // what it was paid from
