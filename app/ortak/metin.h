// Turkish letters in texts that people read and search.
#pragma once

#include <QString>

QString buyukHarf(QString metin); // i gives İ, ı gives I

// True when the text contains the searched one, whatever the case of either. An empty search finds everything.
bool eslesir(const QString &metin, const QString &aranan);
QString aramaBicimi(QString metin); // how `eslesir` compares: for long lists, whose texts are then prepared once

// Below 0 when a stands before b in the Turkish alphabet. Digits and signs follow the letters.
int turkceKarsilastir(const QString &a, const QString &b);
