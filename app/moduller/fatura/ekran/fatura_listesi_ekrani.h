// The documents of one kind, newest first.
#pragma once

#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/uzun_tablo.h"

class FaturaListesiEkrani : public Ekran {
public:
    FaturaListesiEkrani(const EkranBaglami &baglam, const QString &tur, const QString &baslik);

private:
    QList<Oge> eylemler();
    void suz();

    const QString tur;
    FiltreSecimi<> *doviz;
    FiltreSecimi<> *gorunum;
    TarihAlani *ilk;
    TarihAlani *son;
    UzunTablo *tablo;
};
