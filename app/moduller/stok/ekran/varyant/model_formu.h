// A product in several kinds: its attributes, and the stock card of every kind.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

// A new product, or the given one. Refuses with a notice what the user may not do.
Gorev<> modelFormuAc(QWidget *kimden, Kap &kap, Satir model = {});
