// The services that documents can hold beside goods, such as labour, rent and advice.
#pragma once

#include "ortak/bilesenler/sayfa.h"

class HizmetlerEkrani : public Ekran {
public:
    explicit HizmetlerEkrani(const EkranBaglami &baglam);
};
