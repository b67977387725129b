// How the company sells meat: every part from its own stock, or all of them from one main card.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QWidget>

Gorev<> etAyarFormuAc(QWidget *kimden, Kap &kap);
