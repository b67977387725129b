// The products that come in several kinds.
#pragma once

#include "cekirdek/gorev.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"

class StokModelleriEkrani : public Ekran {
public:
    explicit StokModelleriEkrani(const EkranBaglami &baglam);

private:
    void duzenle();
    Gorev<> sil();

    VeriTablosu<Satir> *tablo;
};
