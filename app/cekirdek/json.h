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

inline bool evet(const QJsonValue &deger) { return deger.toVariant().toBool(); } // the server says true or 1

std::optional<Alanlar> uyeler(const QByteArray &metin); // of an object, as they are stored; none for any other text
} // namespace json
