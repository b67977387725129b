// Periods and months: how they are asked for, remembered and called.
#pragma once

#include <QDate>
#include <QVariantList>

struct Donem { // both days belong to it
    QDate ilk;
    QDate son;

    bool operator==(const Donem &) const = default;
};
QString donemMetni(const Donem &donem);          // 01.03.2025 – 31.03.2025
QList<Donem> aylara(const Donem &donem);         // its months, the first and the last one as far as they belong to it
QVariantList donemDegerleri(const Donem &donem); // for "tarih >= ? AND tarih < ?", with or without a time of day

int aySirasi(QDate gun);      // months since the year 0
int aySirasi(QStringView ay); // of a text that begins with yyyy-MM; whatever it says, it is a month of that year
QString ayKisaltmasi(int ay); // Mar, of 1 to 12
QString ayAdi(int sira);      // Mar 2025
QString ayAnahtari(int sira); // 2025-03
QString donem(QDate gun);     // the same: what is done once a month remembers by it what was done
