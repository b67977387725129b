// The leave of the staff, latest first, and how much of it everybody has left this year.
#pragma once

#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/uzun_tablo.h"

class IzinlerEkrani : public Ekran {
public:
    explicit IzinlerEkrani(const EkranBaglami &baglam);

private:
    QList<Eylem<Satir>> eylemler();
    QWidget *kalanlar();
    void kalanlariGoster();
    void suz();

    FiltreSecimi<> *personel;
    UzunTablo *tablo;
    Akis *rozetYeri;
    QList<Rozet *> rozetler;
};
