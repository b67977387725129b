// The expenses that come every month. The list of vouchers reminds of them and issues them.
#pragma once

#include "ortak/bilesenler/sayfa.h"

class MasrafSablonlariEkrani : public Ekran {
public:
    explicit MasrafSablonlariEkrani(const EkranBaglami &baglam);
};
