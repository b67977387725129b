// The people whom forms and lists offer for choice.
#pragma once

#include "cekirdek/kap.h"
#include "ortak/bilesenler/alanlar.h"

// For a form: those who are there, and whom its record already names.
SecimAlani<> *personelAlani(Kap &kap, const QString &ilk);

// Narrows a list down to one person. Its value is the id, empty for all of them.
FiltreSecimi<> *personelSuzgeci(Kap &kap);
