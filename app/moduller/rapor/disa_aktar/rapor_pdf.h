// Prints a table as a paginated report.
#pragma once

#include "moduller/yazdirma/yazdirma_servisi.h"
#include "ortak/baski.h"
#include "rapor_verisi.h"

BaskiBelgesi raporPdfOlustur(const RaporVerisi &veri, const FirmaBilgisi &firma);
