// What the screens of expenses share in their looks.
#pragma once

#include "ortak/tema/renkler.h"

inline const QColor masrafModulRengi = R::c(0xDC2626);
