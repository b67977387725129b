// What all reports share.
#pragma once

#include "temel/ondalik.h"

#include <QDate>

struct Donem { // both days belong to it
    QDate ilk;
    QDate son;

    bool operator==(const Donem &) const = default;
};
QString donemMetni(const Donem &donem); // 01.03.2025 – 31.03.2025
QList<Donem> aylara(const Donem &donem); // its months, the first and the last one as far as they belong to it
QVariantList donemDegerleri(const Donem &donem); // for "tarih >= ? AND tarih < ?", with or without a time of day

int aySirasi(QDate gun);      // months since the year 0
int aySirasi(QStringView ay); // of a text that begins with yyyy-MM; whatever it says, it is a month of that year
QString ayAdi(int sira);      // Mar 2025
QString ayAnahtari(int sira); // 2025-03

// To one place; none of a whole that is zero.
std::optional<Ondalik> yuzde(const Ondalik &pay, const Ondalik &butun);
QString yuzdeMetni(const std::optional<Ondalik> &oran); // %12,5, a dash for none

template <class T, class Alan> Ondalik topla(const QList<T> &satirlar, Alan alan)
{
    Ondalik toplam;
    for (const T &s : satirlar)
        toplam += std::invoke(alan, s);
    return toplam;
}
