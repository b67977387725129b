// Spreads the amount of a sale over instalments.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QWidget>

Gorev<std::optional<QString>> taksitPlaniFormuAc(QWidget *kimden, Kap &kap); // gives the id of the plan
