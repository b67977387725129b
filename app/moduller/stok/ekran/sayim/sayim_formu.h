// A count: which goods lie in a warehouse, and how many of each.
#pragma once

#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

// A new count, or the given one. Gives the id of what was saved; an applied count is only shown.
Gorev<std::optional<QString>> sayimFormuAc(QWidget *kimden, Kap &kap, Satir sayim = {});
