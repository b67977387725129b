// What one transfer moved.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

Gorev<> transferDetayAc(QWidget *kimden, Kap &kap, Satir transfer); // a row of transferlerSaglayici
