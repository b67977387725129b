// The kind of an expense, as the forms of vouchers and recurring expenses ask for it. A new company has none yet, and
// is told where they are entered.
#pragma once

#include "ortak/bilesenler/alanlar.h"

class Kap;

SecimAlani<> *masrafTuruAlani(Kap &kap, const QString &ilk);
