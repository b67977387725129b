// The credit cards that the company pays with, and what was spent with them.
#pragma once

#include "ortak/bilesenler/sayfa.h"

class KrediKartlariEkrani : public Ekran {
public:
    explicit KrediKartlariEkrani(const EkranBaglami &baglam);
};
