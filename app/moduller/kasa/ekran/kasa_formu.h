// The card of a cash box.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"
#include "ortak/tema/renkler.h"

#include <QWidget>

inline const QColor kasaRengi = R::c(0x059669); // of all that belongs to the cash boxes

// A new box, or the given one. Gives the id of what was saved.
Gorev<std::optional<QString>> kasaFormuAc(QWidget *kimden, Kap &kap, Satir kasa = {});
