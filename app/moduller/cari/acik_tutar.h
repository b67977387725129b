// What is still open of an invoice in lira: what was paid with it covers it first, other payments of the account cover
// the oldest dues first. Nothing for a document that has no such amount.
#pragma once

#include "cekirdek/veritabani/vt_dosyasi.h"
#include "temel/ondalik.h"

std::optional<Ondalik> acikTutar(VtDosyasi &d, const QString &belgeId);
