// The card of a POS device.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

// A new device, or the given one. Gives the id of what was saved.
Gorev<std::optional<QString>> posFormuAc(QWidget *kimden, Kap &kap, Satir pos);
inline Gorev<std::optional<QString>> yeniPosFormuAc(QWidget *kimden, Kap &kap) { return posFormuAc(kimden, kap, {}); }
