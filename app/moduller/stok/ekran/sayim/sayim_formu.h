// A count: which goods lie in a warehouse, and how many of each.
#pragma once

#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

void sayimFormuAc(QWidget *kimden, Kap &kap, const Satir &sayim = {}); // an applied count is only shown
