// The kinds of expenses, and what is offered first for each.
#pragma once

#include "ortak/bilesenler/sayfa.h"

class MasrafTurleriEkrani : public Ekran {
public:
    explicit MasrafTurleriEkrani(const EkranBaglami &baglam);
};
