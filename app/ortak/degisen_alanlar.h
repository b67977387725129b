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

// The same for values: what differs between `acilista` and `girilen` is taken over. Fields that belong together are
// given in one call.
template <class T, class... Alan> void degiseniAl(T &kayit, const T &acilista, const T &girilen, Alan T::*...alanlar)
{
    if (((girilen.*alanlar != acilista.*alanlar) || ...))
        ((kayit.*alanlar = girilen.*alanlar), ...);
}

// A field of the record as it will stand: what is stored, with the changes on top.
inline QVariant sonHali(const Satir &kayit, const Alanlar &degisenler, QStringView ad)
{
    const QVariant *yeni = degisenler.bul(ad);
    return yeni ? *yeni : kayit[ad];
}
