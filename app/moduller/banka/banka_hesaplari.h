// What the company has at its banks: accounts, POS devices and credit cards.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

// Those in use, for pickers.
Deger<Satirlar> &bankaHesaplariSaglayici(Kap &kap);
Deger<Satirlar> &poslarSaglayici(Kap &kap);
Deger<Satirlar> &kredikartlariSaglayici(Kap &kap);

// All of them, passive ones too.
Deger<Satirlar> &bankaHesaplariTumSaglayici(Kap &kap); // with `bakiye_k`, the balance in hundredths of a lira
Deger<Satirlar> &poslarTumSaglayici(Kap &kap);         // with `banka_adi` and `hesap_tanim` of their accounts
Deger<Satirlar> &kartlarTumSaglayici(Kap &kap);        // with `borc_k`, what was spent with them
