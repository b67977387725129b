// What every account owes or is owed, in lira or in each foreign currency.
#pragma once

#include "cekirdek/veritabani/izlenen.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"

class BakiyelerEkrani : public Ekran {
public:
    explicit BakiyelerEkrani(const EkranBaglami &baglam);

private:
    void tabloKur(); // anew for each view, with its own columns and rows

    AramaKutusu *ara;
    FiltreSecimi<bool> *dovizli;
    FiltreSecimi<> *durum;
    FiltreSecimi<> *bakiye;
    QWidget *govde = nullptr;
    std::unique_ptr<IzlenenSorgu> dovizBakiyeleri; // only while they are shown
};
