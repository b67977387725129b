// Invoices as their bookkeepers want them: a flat sheet with a row for each line, beside it what the document, its
// account and its payments say.
#pragma once

#include "cekirdek/veritabani/baglanti.h"
#include "ortak/disa_aktar/rapor_verisi.h"

// The documents are named by their row numbers in `belgeler`. `tur` is the kind that all of them have, which some
// headings follow; empty when they are of several.
Gorev<RaporVerisi> faturaExcelVerisi(Baglanti &baglanti, std::vector<qint64> belgeler, QString baslik, QString tur);
