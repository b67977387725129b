// What the screens of staff share in their looks.
#pragma once

#include "ortak/tema/renkler.h"

inline const QColor personelRengi = R::c(0x14B8A6);
