// The rules of recipes: which raw materials a product takes. Nothing else writes them.
#pragma once

#include "cekirdek/saglayicilar.h"
#include "temel/ondalik.h"

class ReceteServisi : public QObject {
public:
    explicit ReceteServisi(YerelYazici &yazici);

    // Replaces the recipe of a product: raw materials with the quantity for one unit. An empty list removes it.
    Gorev<> kaydet(Satir urun, QList<std::pair<QString, Ondalik>> satirlar);

private:
    YerelYazici &yazici;
};

ReceteServisi &receteServisiSaglayici(Kap &kap);
