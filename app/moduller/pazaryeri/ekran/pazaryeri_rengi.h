// The colour of every screen of the marketplaces.
#pragma once

#include "ortak/tema/renkler.h"

inline const QColor pazaryeriRengi = R::c(0xD97706);
