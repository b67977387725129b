// Full screen: a screen fills the window, and the bars around it are hidden.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"

class TamEkran : public Deger<bool> {
public:
    TamEkran() : Deger(false) {}
    // Turns it round when nothing is said.
    void degistir(std::optional<bool> acik = {}) { koy(acik.value_or(!deger())); }
};

TamEkran &tamEkranSaglayici(Kap &kap); // the window follows it
