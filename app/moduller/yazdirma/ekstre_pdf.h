// The statement of one account over a period, on A4.
#pragma once

#include "moduller/cari/ekstre.h"
#include "ortak/baski.h"
#include "ortak/firma_bilgisi.h"

// Of what `ekstreOku` gave for the period, without the lines of documents.
BaskiBelgesi ekstrePdf(const Satir &cari, const Ekstre &ekstre, QDate ilk, QDate son, const FirmaBilgisi &firma);
