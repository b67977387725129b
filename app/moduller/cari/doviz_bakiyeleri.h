// What the accounts owe or are owed in foreign money.
#pragma once

#include "cekirdek/kap.h"
#include "cekirdek/veritabani/izlenen.h"

// One row for each account and currency in which it has movements: `doviz_kod`, the sums `borc_k` and `alacak_k` in
// hundredths of that currency, as the accounts have them in lira, and `tl_k`, the lira that were booked for both. It
// only lives as long as somebody looks at it.
std::unique_ptr<IzlenenSorgu> dovizBakiyeleriniIzle(Kap &kap);
