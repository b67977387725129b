// The staff: who there is, and what the company owes each of them.
#pragma once

#include "ortak/bilesenler/sayfa.h"

class PersonellerEkrani : public Ekran {
public:
    explicit PersonellerEkrani(const EkranBaglami &baglam);
};
