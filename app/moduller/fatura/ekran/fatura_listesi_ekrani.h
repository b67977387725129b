// The documents of one kind, newest first; or the report of a whole group, with the sum of each kind.
#pragma once

#include "moduller/fatura/fatura_turleri.h"
#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/uzun_tablo.h"

class FaturaListesiEkrani : public Ekran {
public:
    // Without a kind it is the report.
    FaturaListesiEkrani(const EkranBaglami &baglam, BelgeGrubu grup, const QString &tur, const QString &baslik);

private:
    QList<Oge> eylemler();
    QWidget *turToplamlari();
    QWidget *ilkBelgeDugmesi();
    void suz();
    Gorev<> iptalEt(Satir belge);

    const BelgeGrubu grup;
    const QString tur;
    const QString ornekTur; // stands for the group where its kinds are alike
    const QString baslik;
    FiltreSecimi<> *turSecimi; // of the report
    FiltreSecimi<> *doviz;
    FiltreSecimi<> *gorunum;
    TarihAlani *ilk;
    TarihAlani *son;
    UzunTablo *tablo;
    int turYeri; // its column
    bool iptalEdiliyor = false;
};
