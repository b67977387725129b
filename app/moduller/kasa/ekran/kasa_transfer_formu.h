// Money that is carried from one cash box to another.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QWidget>

Gorev<std::optional<QString>> kasaTransferFormuAc(QWidget *kimden, Kap &kap); // gives what its rows share
