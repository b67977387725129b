// The company's cash boxes.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

Deger<Satirlar> &kasalarSaglayici(Kap &kap); // with `bakiye_k`, the balance in hundredths
