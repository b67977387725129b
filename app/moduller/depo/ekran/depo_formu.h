// The card of a warehouse.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

// A new warehouse, or the given one: a row of depolarOzetSaglayici.
Gorev<bool> depoFormuAc(QWidget *kimden, Kap &kap, Satir depo = {});
