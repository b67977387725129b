// The colour of every screen of the web shop.
#pragma once

#include "ortak/tema/renkler.h"

inline const QColor eticaretRengi = R::c(0x0EA5E9);
