// A product in several kinds: its attributes, and the stock card of every kind.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

// A new product, or the given one. Gives the id of what was saved, and refuses with a notice what the user may not
// do.
Gorev<std::optional<QString>> modelFormuAc(QWidget *kimden, Kap &kap, Satir model = {});
