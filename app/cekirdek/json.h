// JSON text with the members in the order in which they are given. QJsonObject sorts them.
#pragma once

#include "veritabani/satir.h"

#include <QByteArray>

namespace json {
void metinYaz(QByteArray &cikti, QStringView metin);
void degerYaz(QByteArray &cikti, const QVariant &deger); // a scalar; throws for anything without a JSON form
QByteArray nesne(const Alanlar &alanlar);
} // namespace json
