// What lies on the shelf and what it is worth, card by card.
#pragma once

#include "cekirdek/veritabani/satir.h"
#include "temel/ondalik.h"

struct EnvanterSatiri {
    QString id;
    QString kod;
    QString ad;
    QString birim;
    Ondalik giris;
    Ondalik cikis;
    Ondalik kalan;
    Ondalik maliyet; // of one unit
    Ondalik tutar;   // to the kuruş, so that the rows add up to their sum
};

// Of rows of `stokSorgusu`. Long lists belong in the background.
QList<EnvanterSatiri> envanterCikar(const Satirlar &stoklar);
