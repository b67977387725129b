// An expense, and what it is paid from.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

// A new one, or the given row of the vouchers' list. Gives the id of what was saved, and refuses with a notice what the
// user may not do.
Gorev<std::optional<QString>> masrafFormuAc(QWidget *kimden, Kap &kap, Satir fis = {});
