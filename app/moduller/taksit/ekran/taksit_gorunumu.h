// What the instalment screens share in their looks.
#pragma once

#include "moduller/taksit/taksitler.h"
#include "ortak/bilesenler/sutun.h"

namespace taksit {

inline const QColor renk = R::c(0x4F46E5);

inline QColor vadeRengi(const Satir &taksit) { return taksitGecikti(taksit) ? R::hata : R::metin; }

} // namespace taksit
