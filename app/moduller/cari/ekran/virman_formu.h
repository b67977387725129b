// Moves an amount from one account to another: the one owes more, the other less.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QWidget>

Gorev<std::optional<QString>> virmanFormuAc(QWidget *kimden, Kap &kap); // gives the id of one of its movements
