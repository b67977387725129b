// What is expected of a carcass: the lines of a cut template.
#pragma once

#include "temel/ondalik.h"

struct SablonSatiri {
    QString stokId = {}; // empty: still to be chosen
    QString tur = QStringLiteral("urun");
    Ondalik beklenenOran = {}; // percent of the input
    Ondalik katsayi = 1;

    bool operator==(const SablonSatiri &) const = default;
};
QList<SablonSatiri> sablonSatirlari(const QString &json); // without waste, which follows from the others
QString sablonJson(const QList<SablonSatiri> &satirlar);
