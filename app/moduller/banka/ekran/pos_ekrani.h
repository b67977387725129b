// The POS devices that customers pay at with their cards.
#pragma once

#include "ortak/bilesenler/sayfa.h"

class PosEkrani : public Ekran {
public:
    explicit PosEkrani(const EkranBaglami &baglam);
};
