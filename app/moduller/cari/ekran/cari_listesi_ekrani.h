// The accounts with their balances: where the work with customers and suppliers begins.
#pragma once

#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"

class CariListesiEkrani : public Ekran {
public:
    explicit CariListesiEkrani(const EkranBaglami &baglam);
};
