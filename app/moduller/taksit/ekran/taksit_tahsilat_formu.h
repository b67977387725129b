// Collects an instalment, whole or in part.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

Gorev<bool> tahsilatFormuAc(QWidget *kimden, Kap &kap, Satir taksit); // a row of taksitlerSaglayici
