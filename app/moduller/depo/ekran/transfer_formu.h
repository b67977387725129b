// Moves goods from one warehouse to another.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

// From that warehouse, which may be a deleted one. Gives the `bag_id` of its movements once it is saved.
Gorev<std::optional<QString>> transferFormuAc(QWidget *kimden, Kap &kap, Satir depo = {});
