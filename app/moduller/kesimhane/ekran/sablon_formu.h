// The form of a cut template.
#pragma once

#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

// A new one, or the given one. Gives the id of what was saved.
Gorev<std::optional<QString>> sablonFormuAc(QWidget *kimden, Kap &kap, Satir sablon = {});
