// Pictures for the sample shop's home page, all painted here.
#pragma once

#include <QColor>
#include <QImage>
#include <QStringList>

namespace servis {
// A wide one, with some of these on it: domates, zeytin, ekmek, peynir, yumurta, bal, cay, kahve, kebap.
QImage vitrinResmi(const QColor &renk, const QStringList &yiyecekler);
} // namespace servis
