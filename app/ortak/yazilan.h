// Reads amounts and dates as people type them into fields. Stored and displayed texts are read by Bicim.
#pragma once

#include "ondalik.h"

#include <QDate>

// Shown with `ondalik` places, "1.500" is fifteen hundred up to two places, and one and a half from three on.
std::optional<Ondalik> yazilanTutar(const QString &metin, int ondalik);

bool tarihBicimli(const QString &metin);  // day.month.year, whether or not there is such a day
QDate yazilanTarih(const QString &metin); // real days only
