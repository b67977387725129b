// What the user has changed on a form. Card forms save only this, so that a value which another device has changed
// while the form was open is not set back.
#pragma once

#include "cekirdek/veritabani/satir.h"

// Both are read from the form: when it was opened, and now.
inline Alanlar degisenAlanlar(const Alanlar &acilista, const Alanlar &simdi)
{
    Alanlar sonuc;
    for (const auto &[ad, deger] : simdi)
        if (const QVariant *ilk = acilista.bul(ad); !ilk || *ilk != deger)
            sonuc.append({ad, deger});
    return sonuc;
}

// The same for values: what the user changed since he opened the record, on top of what it is now. Fields that only make
// sense together are given as one tuple. A record without a number has been given none: the one that it has stays.
template <class T, class... Alan> T duzeltilen(const T &acilan, const T &girilen, T simdiki, const Alan &...alanlar)
{
    const auto birlikteAl = [&](auto... a) {
        if (((girilen.*a != acilan.*a) || ...))
            ((simdiki.*a = girilen.*a), ...);
    };
    const auto al = [&](const auto &a) {
        if constexpr (requires { girilen.*a; })
            birlikteAl(a);
        else
            std::apply(birlikteAl, a);
    };
    (al(alanlar), ...);
    if constexpr (requires { girilen.evrakNo; })
        if (!girilen.evrakNo.isEmpty())
            al(&T::evrakNo);
    return simdiki;
}

// A field of the record as it will stand: what is stored, with the changes on top.
inline QVariant sonHali(const Satir &kayit, const Alanlar &degisenler, QStringView ad)
{
    const QVariant *yeni = degisenler.bul(ad);
    return yeni ? *yeni : kayit[ad];
}
