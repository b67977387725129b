// What expenses are made of, one list each for the whole program. The vouchers are too many for that: their screen
// reads them itself.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

Deger<Satirlar> &masrafTurleriSaglayici(Kap &kap); // passive ones too
// With `tur_ad` and the account of the supplier, as `cariMetni` reads it.
Deger<Satirlar> &masrafSablonlariSaglayici(Kap &kap);
