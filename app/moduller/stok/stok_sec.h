// Finds a stock card, or creates it on the way.
#pragma once

#include "ortak/bilesenler/alanlar.h"

#include "cekirdek/kap.h"

Gorev<std::optional<Satir>> stokSec(QWidget *kimden, Kap &kap); // a row of stoklarSaglayici
