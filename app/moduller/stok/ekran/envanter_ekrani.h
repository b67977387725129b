// What lies on the shelves and what it cost, in one warehouse or in all.
#pragma once

#include "cekirdek/deger.h"
#include "moduller/stok/envanter.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"

class EnvanterEkrani : public Ekran {
public:
    explicit EnvanterEkrani(const EkranBaglami &baglam);

protected:
    void showEvent(QShowEvent *) override { (void)hesapla(); }

private:
    using Envanter = Deger<QList<EnvanterSatiri>>;

    void depoyaGec();
    KayitListesi &stoklar() const;
    Gorev<> hesapla();
    void suz();

    FiltreSecimi<> *depo;
    FiltreDugmesi *sifirlar;
    VeriTablosu<EnvanterSatiri> *tablo;
    std::unique_ptr<KayitListesi> depoStoklari; // while a warehouse is chosen
    std::unique_ptr<Envanter> envanter;         // of that one, or of all
    int sonHesap = 0;
    bool eskidi = true; // since the cards have changed
};
