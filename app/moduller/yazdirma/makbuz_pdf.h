// The receipt of a collection or a payment: on A5 across, on A4 or on roll paper.
#pragma once

#include "ortak/baski.h"
#include "ortak/firma_bilgisi.h"
#include "yazdirma_sablonu.h"

// Of a movement of `cari_hareketleri` and the account that it belongs to.
BaskiBelgesi makbuzPdf(const Satir &hareket, const Satir &cari, const YazdirmaSablonu &sablon,
                       const FirmaBilgisi &firma);
