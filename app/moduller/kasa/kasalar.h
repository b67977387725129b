// The company's cash boxes.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/vt_dosyasi.h"

Deger<Satirlar> &kasalarSaglayici(Kap &kap); // with `bakiye_k`, the balance in hundredths

// Where cash goes that nobody has named a cash box for: the one of the company's settings, else its first one in lira.
// Empty when there is none.
QString varsayilanKasa(VtDosyasi &d, const QString &sirketId);
