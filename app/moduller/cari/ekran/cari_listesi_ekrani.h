// The accounts with their balances: where the work with customers and suppliers begins.
#pragma once

#include "cekirdek/gorev.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"

class CariListesiEkrani : public Ekran {
public:
    explicit CariListesiEkrani(const EkranBaglami &baglam);

private:
    void suz();
    void bosGoster();
    void duzenle();
    void islem(bool tahsilat);
    void ekstre();
    Gorev<> durumDegistir();
    Gorev<> sil();

    VeriTablosu<Satir> *tablo;
    FiltreSecimi<> *durum;
    FiltreSecimi<> *bakiye;
    FiltreSecimi<> *grup;
};
