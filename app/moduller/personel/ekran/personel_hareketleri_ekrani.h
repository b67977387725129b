// What the staff is owed and has been paid, newest first; for one person with the balance after each movement.
#pragma once

#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/uzun_tablo.h"

class PersonelHareketleriEkrani : public Ekran {
public:
    explicit PersonelHareketleriEkrani(const EkranBaglami &baglam);

private:
    QList<Eylem<Satir>> eylemler();
    void suz();

    FiltreSecimi<> *personel;
    FiltreSecimi<> *tur;
    UzunTablo *tablo;
};
