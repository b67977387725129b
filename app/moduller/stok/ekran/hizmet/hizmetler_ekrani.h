// The services that documents can hold beside goods, such as labour, rent and advice.
#pragma once

#include "cekirdek/gorev.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"

class HizmetlerEkrani : public Ekran {
public:
    explicit HizmetlerEkrani(const EkranBaglami &baglam);

private:
    void duzenle();
    Gorev<> sil();

    VeriTablosu<Satir> *tablo;
};
