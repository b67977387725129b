// Instalment plans and their instalments, as the screens list them.
#pragma once

#include "cekirdek/kap.h"
#include "cekirdek/veritabani/izlenen.h"
#include "moduller/cari/taksit_odemesi.h"

// Each reader has lists of its own and pauses them while nobody can see them. Every row has `cari_kod`, `unvan`, `ad`
// and `soyad` of its account.

// Newest first, each with `belge_no` of its invoice and, of its instalments:
//   odenen_k   what has been collected, in kuruş
//   geciken    how many are overdue
std::unique_ptr<IzlenenSorgu> taksitPlanlariSaglayici(Kap &kap);

// In the order of their dues, with `taksit_sayisi` of the plan and `cep` and `tel1` of the account: all instalments of
// a plan, or without one those of all plans that are still open.
std::unique_ptr<IzlenenSorgu> taksitlerSaglayici(Kap &kap, const QString &planId = {});

bool taksitGecikti(const Satir &taksit);
