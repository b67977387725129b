// The company in four figures, for the phone's home page.
#pragma once

#include "cekirdek/kap.h"
#include "cekirdek/veritabani/izlenen.h"

// One row: the counts `cari`, `stok` and `kasa`, and the cash balance `kasa_k` in hundredths.
IzlenenSorgu &ozetSaglayici(Kap &kap);
