// The subscriptions, one list for the whole program.
#pragma once

#include "cekirdek/kap.h"
#include "cekirdek/veritabani/izlenen.h"
#include "temel/ondalik.h"

// Every live one with its account, as `cariMetni` reads that; those in use first, by the day of their invoice.
Deger<Satirlar> &aboneliklerSaglayici(Kap &kap);

Ondalik aylikGelir(const Satirlar &abonelikler); // of those in use, without VAT
