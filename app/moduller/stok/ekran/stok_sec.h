// Finds a stock card, or creates it on the way.
#pragma once

#include "ortak/bilesenler/alanlar.h"

#include "cekirdek/kap.h"

Gorev<std::optional<Satir>> stokSec(QWidget *kimden, Kap &kap); // a row of stoklarSaglayici, never a passive card

// Tells whoever picks a card again, which raised its line's quantity: the next one typed would replace the first.
void zatenSatirda(QWidget *baglam, const QString &ad, int satir, const Ondalik &miktar);

// Field of a form that holds a stock card, with what is on the shelf below when the card carries its sums.
class StokAlani : public SeciciAlan {
public:
    StokAlani(const QString &etiket, Kap &kap, const Satir &stok = {}, bool degisir = true);
};
