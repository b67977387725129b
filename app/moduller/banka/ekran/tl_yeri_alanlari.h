// Where lira come in or go out: a cash box or a bank account, of those in use that hold them.
#pragma once

#include "cekirdek/kap.h"
#include "ortak/bilesenler/alanlar.h"

SecimAlani<> *tlKasaAlani(Kap &kap);
SecimAlani<> *tlHesapAlani(Kap &kap);
