// What was bought to be slaughtered or cut, one row for each purchase.
#pragma once

#include "ortak/bilesenler/kabuk_turu.h"

class KesimPartileriEkrani : public Ekran {
public:
    explicit KesimPartileriEkrani(const EkranBaglami &baglam);
};
