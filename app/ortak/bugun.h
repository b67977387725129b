// The present day, for what depends on it while the program stays open over midnight.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"

#include <QDate>

Deger<QDate> &bugunSaglayici(Kap &kap);
