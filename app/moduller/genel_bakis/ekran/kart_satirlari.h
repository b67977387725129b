// Lines of a card, which can open what they name.
#pragma once

#include "ortak/bilesenler/temel.h"

struct KartSatirBicimi {
    QString baslik;
    QString altBaslik = {};
    QString deger = {};
    QString altDeger = {};
    bool gecikmis = false;              // what stands last is red
    std::function<void()> basinca = {}; // without it the line only tells
};
// `yoksa` stands there when there is none.
QLayout *kartSatirlari(const QList<KartSatirBicimi> &satirlar, const QString &yoksa);
