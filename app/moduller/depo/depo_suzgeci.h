// Narrows a list down to one warehouse. Its value is the id, empty for all of them.
#pragma once

#include "cekirdek/kap.h"
#include "ortak/bilesenler/secim.h"

FiltreSecimi<> *depoSuzgeci(Kap &kap, int genislik);
