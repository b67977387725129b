// The instalments of a plan, and the way to collect them.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

Gorev<> planDetayAc(QWidget *kimden, Kap &kap, Satir plan); // a row of taksitPlanlariSaglayici
