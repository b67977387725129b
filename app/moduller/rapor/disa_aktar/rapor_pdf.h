// Prints a table as a paginated report.
#pragma once

#include "moduller/yazdirma/yazdirma_servisi.h"
#include "rapor_verisi.h"

QByteArray raporPdfOlustur(const RaporVerisi &veri, const FirmaBilgisi &firma);
