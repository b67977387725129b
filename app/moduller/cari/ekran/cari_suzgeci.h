// The two filters that every list of accounts has: whether an account is in use, and who owes whom.
#pragma once

#include "cekirdek/veritabani/satir.h"
#include "ortak/bilesenler/secim.h"

FiltreSecimi<> *durumSuzgeci();
FiltreSecimi<> *bakiyeSuzgeci();
bool suzgectenGecer(const Satir &cari, const QString &durum, const QString &bakiye);
