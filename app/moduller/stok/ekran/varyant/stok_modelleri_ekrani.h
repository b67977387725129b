// The products that come in several kinds.
#pragma once

#include "ortak/bilesenler/sayfa.h"

class StokModelleriEkrani : public Ekran {
public:
    explicit StokModelleriEkrani(const EkranBaglami &baglam);
};
