// The colour of every screen of the butchery.
#pragma once

#include "ortak/tema/renkler.h"

inline const QColor kesimhaneRengi = R::c(0xDC2626);
