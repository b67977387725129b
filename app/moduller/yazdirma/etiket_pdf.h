// Labels for the cards of the stock: one to a page on the rolls of label printers, or side by side on A4 sheets.
#pragma once

#include "ortak/baski.h"
#include "yazdirma_sablonu.h"

struct EtiketKalemi {
    Satir stok; // of stoklarSaglayici
    int adet;
};

extern const QList<std::pair<QString, QString>> etiketBoyutlari; // code and name, the usual one first

// The template says by `boyut` how large they are, and by `fiyat`, `barkod`, `kod` and `cerceve` what stands on them.
// Refused when there is nothing to print.
BaskiBelgesi etiketPdf(const QList<EtiketKalemi> &kalemler, const YazdirmaSablonu &sablon);
