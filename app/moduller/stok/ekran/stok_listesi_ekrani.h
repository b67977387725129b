// The stock cards with what is on the shelf and what it costs: where the work with products begins.
#pragma once

#include "ortak/bilesenler/sayfa.h"

class StokListesiEkrani : public Ekran {
public:
    explicit StokListesiEkrani(const EkranBaglami &baglam);
};
