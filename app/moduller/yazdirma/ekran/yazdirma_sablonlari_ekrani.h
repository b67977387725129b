// How the company prints each kind of document.
#pragma once

#include "ortak/bilesenler/kabuk_turu.h"

class YazdirmaSablonlariEkrani : public Ekran {
public:
    explicit YazdirmaSablonlariEkrani(const EkranBaglami &baglam);
};
