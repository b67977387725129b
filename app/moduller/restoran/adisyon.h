// The bill of a table or of a package order, as the service keeps it. The program holds no copy of its own, so it stays
// the JSON that it came as.
#pragma once

#include "cekirdek/json.h"
#include "ortak/json_listesi.h"
#include "temel/bicim.h"
#include "temel/ondalik.h"

namespace adisyon {
inline Ondalik sayi(const QJsonObject &o, const char *alan) { return ond(o[QLatin1String(alan)].toVariant()); }
inline QString metin(const QJsonObject &o, const char *alan) { return alanMetni(o, alan); }

QList<QJsonObject> odenecekler(const QJsonObject &adisyon); // its lines that aren't on the house
QString baslik(const QJsonObject &adisyon, bool paket); // "Bahçe · B7"; of a package order its own label comes first
QDateTime an(const QString &metin);                     // the service parts day and hour by a blank or a T
QString gecenSure(const QString &andan, const QDateTime &simdi); // "2 sa 5 dk"; empty when it can't be read
} // namespace adisyon
