// The company's bank accounts, with what is on them.
#pragma once

#include "ortak/bilesenler/sayfa.h"

class BankaHesaplariEkrani : public Ekran {
public:
    explicit BankaHesaplariEkrani(const EkranBaglami &baglam);
};
