// The company's cheques and notes by their due dates; as a report it changes nothing.
#pragma once

#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/uzun_tablo.h"

class CekSenetListesiEkrani : public Ekran {
public:
    CekSenetListesiEkrani(const EkranBaglami &baglam, bool rapor);

private:
    QList<Oge> eylemler();
    QWidget *toplamlar();
    QWidget *ilkEvrakDugmesi();
    void suz();

    const bool rapor;
    FiltreSecimi<> *tur;
    FiltreSecimi<> *durum;
    TarihAlani *ilk;
    TarihAlani *son;
    UzunTablo *tablo;
};
