// The exchange rates that arrive by sync.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"
#include "temel/ondalik.h"

#include <QMap>

struct DovizKuru {
    Ondalik alis;
    Ondalik satis;
    QString tarih;

    bool operator==(const DovizKuru &) const = default;
};

Deger<QMap<QString, DovizKuru>> &sonKurSaglayici(Kap &kap); // the latest rate of each currency
