// Reads amounts and dates as people type them into fields. Stored and displayed texts are read by Bicim.
#pragma once

#include "temel/ondalik.h"

#include <QDate>

// "1.500" is fifteen hundred where thousands are marked, as in amounts of money, or else one and a half, as in weights.
// Nothing for what fits neither way of writing, such as 1,500.00 or 1.5000: a guess could be wrong a thousandfold.
std::optional<Ondalik> yazilanTutar(const QString &metin, bool binlikli);
bool taneyle(const QString &birim);       // of these there are thousands, but no thousandths
bool barkodOlabilir(const Ondalik &sayi); // too long for an amount: it was scanned into the wrong field

bool tarihBicimli(const QString &metin);  // day.month.year, whether or not there is such a day
bool olasiYil(int yil);                   // in a company's books; any other is a slip of the finger
QDate yazilanTarih(const QString &metin); // real days only
// In January people go on writing the old year, and into the papers of the old one the new. Others write 2072 for 2027.
bool yiliSupheli(QDate gun);
void yiliOnayla(QDate gun); // old books are typed in page by page: their year isn't doubted again
