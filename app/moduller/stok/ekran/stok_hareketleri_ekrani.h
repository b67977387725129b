// Everything that went in or out, whatever wrote it. For one chosen card also what was left after each movement.
#pragma once

#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/uzun_tablo.h"

class StokHareketleriEkrani : public Ekran {
public:
    explicit StokHareketleriEkrani(const EkranBaglami &baglam);

private:
    void suz();

    SeciciAlan *stok;
    FiltreSecimi<> *depo;
    FiltreSecimi<> *tur;
    TarihAlani *ilk;
    TarihAlani *son;
    UzunTablo *tablo;
};
