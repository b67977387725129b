// What all reports share.
#pragma once

#include "donem.h"
#include "temel/ondalik.h"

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
