// What was said with the accounts, newest first.
#pragma once

#include "ortak/bilesenler/sayfa.h"

class CariNotlariEkrani : public Ekran {
public:
    explicit CariNotlariEkrani(const EkranBaglami &baglam);
};
