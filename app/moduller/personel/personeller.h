// The staff, one list for the whole program. Movements and leave are too many for that: their screens read them
// themselves.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"
#include "temel/ondalik.h"

// All of them, first those who are there. With `bakiye_k`, what the company owes each in hundredths of a lira, and
// `kullanilan_izin`, the days of this year's leave that are used up.
Deger<Satirlar> &personellerSaglayici(Kap &kap);

Ondalik kalanIzin(const Satir &personel); // of this year, in days
