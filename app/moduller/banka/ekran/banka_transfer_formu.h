// Money that goes between bank accounts and cash boxes in lira, in any direction.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QWidget>

Gorev<std::optional<QString>> bankaTransferFormuAc(QWidget *kimden, Kap &kap); // gives what its rows share
