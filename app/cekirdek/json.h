// JSON text whose members keep their order. QJsonObject sorts them.
#pragma once

#include "veritabani/satir.h"

#include <QByteArray>
#include <QJsonValue>

#include <optional>

namespace json {
void metinYaz(QByteArray &cikti, QStringView metin);
void degerYaz(QByteArray &cikti, const QVariant &deger); // a scalar; throws for anything without a JSON form
QByteArray nesne(const Alanlar &alanlar);

bool bayrak(const QJsonValue &deger); // the service sends its flags as true, 1 or "1"

std::optional<Alanlar> uyeler(const QByteArray &metin); // of an object, as they are stored; none for any other text
} // namespace json
