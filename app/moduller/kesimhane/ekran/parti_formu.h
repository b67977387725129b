// One purchase of animals or carcasses.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

// `parti` is a row of partilerSaglayici, empty for a new one. Gives the id.
Gorev<std::optional<QString>> partiFormuAc(QWidget *kimden, Kap &kap, Satir parti = {});
