// Where lira come in or go out: a cash box or a bank account, of those in use that hold them, and the one that a record
// names already.
#pragma once

#include "cekirdek/kap.h"
#include "ortak/bilesenler/alanlar.h"

SecimAlani<> *tlKasaAlani(Kap &kap, const QString &ilk = {});
SecimAlani<> *tlHesapAlani(Kap &kap, const QString &ilk = {});
