#pragma once

#include "cekirdek/veritabani/vt_dosyasi.h"

// The subscription whose last period the invoice has billed, also when either has got another account since; empty for
// none. Without the invoice it is due for that again, as long as the period lasts.
Satir faturalananAbonelik(VtDosyasi &d, const Satir &belge);
