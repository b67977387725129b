// How amounts, quantities and dates are shown, and how they are read back. Nothing else formats a number or a date.
#pragma once

#include "ondalik.h"

#include <QDateTime>

namespace Bicim {
QString tutar(const Ondalik &deger, int ondalik = 2);  // 1.234,50
QString tutar(const QVariant &deger, int ondalik = 2); // empty when it cannot be read
QString miktar(const Ondalik &deger);                  // up to four places, no trailing zeros
QString miktar(const QVariant &deger);
QString sayi(qint64 sayi);

QString tarih(const QVariant &deger);     // 05.03.2024
QString tarihSaat(const QVariant &deger); // 05.03.2024 14:07, local
QString sunucuTarih(QDate tarih);         // 2024-03-05: date columns and the server
QString isoGun(QDate tarih);              // the same, but the year without leading zeros
QString isoAn(const QDateTime &an);       // 2024-03-05T14:07:00.123: creation times

std::optional<Ondalik> ondalikCoz(const QVariant &deger);
QDateTime tarihCoz(const QVariant &deger); // invalid when it is no date
} // namespace Bicim

QString bakiyeMetni(const Ondalik &bakiye); // 1.234,50 B when the account owes us, A when we owe it
QString simdiStr();                         // 2024-03-05 14:07:09, local
