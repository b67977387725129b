// What all reports share.
#pragma once

#include "donem.h"
#include "temel/bicim.h"

// To one place; none of a whole that is zero.
inline std::optional<Ondalik> yuzde(const Ondalik &pay, const Ondalik &butun)
{
    return butun.sifir() ? std::nullopt : std::optional((pay * 100).bol(butun).y(1));
}

inline QString yuzdeMetni(const std::optional<Ondalik> &oran) // %12,5, a dash for none
{
    return oran ? u'%' + Bicim::miktar(*oran) : "—";
}

template <class T, class Alan> Ondalik topla(const QList<T> &satirlar, Alan alan)
{
    Ondalik toplam;
    for (const T &s : satirlar)
        toplam += std::invoke(alan, s);
    return toplam;
}
