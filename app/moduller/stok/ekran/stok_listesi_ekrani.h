// The stock cards with what is on the shelf and what it costs: where the work with products begins.
#pragma once

#include "cekirdek/gorev.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"

class StokListesiEkrani : public Ekran {
public:
    explicit StokListesiEkrani(const EkranBaglami &baglam);

private:
    void suz();
    void bosGoster();
    void duzenle();
    void fiyatla();
    void durumDegistir();
    Gorev<> sil();

    VeriTablosu<Satir> *tablo;
    FiltreSecimi<> *durum;
    FiltreSecimi<> *grup;
};
