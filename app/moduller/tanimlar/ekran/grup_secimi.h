// The three fields that name the group of a card, each offering what lies below the choice before it:
//
//     govdeVer(new AlanIzgarasi(4, {ad, grup.ust, grup.ara, grup.alt}));
#pragma once

#include "ortak/bilesenler/alanlar.h"

#include "cekirdek/kap.h"

class GrupSecimi : public QObject {
public:
    GrupSecimi(Kap &kap, const QString &modul, const Satir &kayit); // of which the groups are shown at first

    SecimAlani<> *const ust;
    SecimAlani<> *const ara;
    SecimAlani<> *const alt;

private:
    void goster();

    Deger<Satirlar> &gruplar;
};

// Offers the groups of the first level in the filter of a list, which only shows while there are any.
void gruplariSun(FiltreSecimi<> *suzgec, Kap &kap, const QString &modul);
