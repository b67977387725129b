// The recipe of a product: which raw materials one unit of it takes, what they cost, and what is left of its price.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

// Gives the id of the product whose recipe was saved, an empty one when the recipe was removed.
Gorev<std::optional<QString>> receteFormuAc(QWidget *kimden, Kap &kap, Satir urun);
