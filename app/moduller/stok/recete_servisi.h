// The rules of recipes: which raw materials a product takes. Nothing else writes them.
#pragma once

#include "cekirdek/servis.h"
#include "temel/ondalik.h"

class ReceteServisi : public Servis {
public:
    using Servis::Servis;

    // Replaces the recipe of a product: raw materials with the quantity for one unit. An empty list removes it.
    Gorev<> kaydet(Satir urun, QList<std::pair<QString, Ondalik>> satirlar);
};

inline ReceteServisi &receteServisiSaglayici(Kap &kap) { return servis<ReceteServisi>(kap); }
