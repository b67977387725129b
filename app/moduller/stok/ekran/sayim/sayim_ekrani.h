// The counts, as drafts and applied.
#pragma once

#include "ortak/bilesenler/sayfa.h"

Deger<Satirlar> &sayimlarSaglayici(Kap &kap); // newest first, with `depo_ad` and `kalem_sayisi`

class SayimEkrani : public Ekran {
public:
    explicit SayimEkrani(const EkranBaglami &baglam);

private:
    Gorev<> isle(Satir sayim);
};
