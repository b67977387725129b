// The company that everyone works in, as the service has sent it.
#pragma once

#include "ortak/bilesenler/sayfa.h"

class SirketBilgileriEkrani : public Ekran {
public:
    explicit SirketBilgileriEkrani(const EkranBaglami &baglam);
};
