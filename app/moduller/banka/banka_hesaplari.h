// What the company has at its banks: accounts, POS devices and credit cards that are in use.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

Deger<Satirlar> &bankaHesaplariSaglayici(Kap &kap);
Deger<Satirlar> &poslarSaglayici(Kap &kap);
Deger<Satirlar> &kredikartlariSaglayici(Kap &kap);
