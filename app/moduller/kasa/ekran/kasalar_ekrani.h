// The company's cash boxes, with what is in them.
#pragma once

#include "ortak/bilesenler/sayfa.h"

class KasalarEkrani : public Ekran {
public:
    explicit KasalarEkrani(const EkranBaglami &baglam);
};
