// Moves an amount from one account to another: the one owes more, the other less.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QWidget>

Gorev<bool> virmanFormuAc(QWidget *kimden, Kap &kap); // true when one was saved
