// Prints a table as a paginated report.
#pragma once

#include "ortak/baski.h"
#include "ortak/firma_bilgisi.h"
#include "rapor_verisi.h"

BaskiBelgesi raporPdfOlustur(const RaporVerisi &veri, const FirmaBilgisi &firma);
