// What the screens of instalments and subscriptions share in their looks.
#pragma once

#include "moduller/taksit/taksitler.h"
#include "ortak/bilesenler/sutun.h"

inline const QColor taksitRengi = R::c(0x6366F1);

inline QColor vadeRengi(const Satir &taksit) { return taksitGecikti(taksit) ? R::hata : R::metin; }
