// A trade document as a page: on sheets with a table of its lines, on roll paper as one strip. That is measured while
// it is made, so this is a call for the background.
#pragma once

#include "moduller/fatura/fatura_taslagi.h"
#include "ortak/baski.h"
#include "ortak/firma_bilgisi.h"
#include "yazdirma_sablonu.h"

BaskiBelgesi belgePdf(const FaturaTaslagi &belge, const YazdirmaSablonu &sablon, const FirmaBilgisi &firma);
