// Computed fields of custom screens: eger(tutar > 1000, tutar * 0.1, 0)
#pragma once

#include "cekirdek/hatalar.h"
#include "temel/ondalik.h"

// The formula cannot be read.
class FormulHatasi : public MesajliHata {
    using MesajliHata::MesajliHata;
};

namespace Formul {
// Names are looked up in lower case. A value that is missing or no number counts as 0, as does a division by zero.
Ondalik hesapla(const QString &formul, const QVariantMap &degerler);
} // namespace Formul
