// This version may no longer be used: the page that takes the place of everything.
#pragma once

#include "baslangic_ekranlari.h"

class GuncellemeEkrani : public Gecisli {
public:
    explicit GuncellemeEkrani(Kap &kap);
};
