// The warehouses that forms and lists offer for choice.
#pragma once

#include "cekirdek/kap.h"
#include "ortak/bilesenler/secim.h"

// For a form: those in use, and the one that its record already names.
Secenekler<QString> depoSecenekleri(const Satirlar &depolar, const QString &secili = {});

// Narrows a list down to one warehouse. Its value is the id, empty for all of them.
FiltreSecimi<> *depoSuzgeci(Kap &kap, int genislik);
