// Turns the texts of a table into the values of a report: days and amounts leave the program as such.
#pragma once

#include "moduller/rapor/disa_aktar/rapor_verisi.h"

RaporHucresi aktarimHucresi(const QString &metin, bool tutar); // amounts are read only where a column holds them
double aktarimGenisligi(int genislik, int esneklik);           // in characters
