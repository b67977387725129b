// The cut templates: which parts a carcass is expected to give, and what they are worth.
#pragma once

#include "ortak/bilesenler/kabuk_turu.h"

class KesimSablonlariEkrani : public Ekran {
public:
    explicit KesimSablonlariEkrani(const EkranBaglami &baglam);
};
