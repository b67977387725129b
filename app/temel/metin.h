// Texts that people read and search, with their Turkish letters.
#pragma once

#include <QList>
#include <QString>

QString buyukHarf(QString metin); // i gives İ, ı gives I

// What people call a stored value; the value itself when the list lacks it.
QString gorunenAd(const QList<std::pair<QString, QString>> &adlar, const QString &deger);

// True when the text contains the searched one, whatever the case of either. An empty search finds everything.
bool eslesir(const QString &metin, const QString &aranan);
QString aramaBicimi(QString metin); // how `eslesir` compares: for long lists, whose texts are then prepared once

// Names stand in the order of the Turkish alphabet: signs, digits, then the letters, whatever their case. The database
// sorts that way with "COLLATE TURKCE".
QString siraBicimi(QString metin);                             // for long lists: the results compare plainly
int turkceKarsilastir(std::string_view a, std::string_view b); // UTF-8; below 0 when a comes first
