// The card of a warehouse.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

// A new warehouse, or the given one: a row of depolarOzetSaglayici. Gives the id of what was saved.
Gorev<std::optional<QString>> depoFormuAc(QWidget *kimden, Kap &kap, Satir depo = {});
