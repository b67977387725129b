// Coupons of the web shop as the service sends them, in the words of their list.
#pragma once

#include <QDate>
#include <QJsonObject>

namespace kupon {
QString degeri(const QJsonObject &k);      // what it gives: "%10 indirim · 500,00 TL ve üzeri"
QString suresi(const QJsonObject &k);      // "01.09.2026 – …"
QString ayrintilari(const QJsonObject &k); // its note, when it is valid, how often it was used

enum class Durum { aktif, suresiDoldu, pasif };
Durum durumu(const QJsonObject &k, QDate bugun); // it can still be used on its last day
} // namespace kupon
