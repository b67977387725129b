// For lists that keep in view what another device has deleted, as long as money stands open there.
#pragma once
#include "cekirdek/veritabani/satir.h"

// The column `ad` of the table that the query calls `t`: a deleted card says so in its name. `gorunenAd` is what people
// read where that isn't the column itself.
inline QByteArray silinenAdi(const QByteArray &t, const QByteArray &ad, const QByteArray &gorunenAd = {})
{
    const QByteArray sutun = t + '.' + ad;
    return "IIF(" + t + ".silindi, " + (gorunenAd.isEmpty() ? sutun : gorunenAd) + " || ' (silindi)', " + sutun +
           ") AS " + ad;
}

// All columns, with that name; a deleted card can't be chosen.
inline QByteArray silinenlerleSutunlar(const QByteArray &t, const QByteArray &ad, const QByteArray &gorunenAd = {})
{
    return silinenAdi(t, ad, gorunenAd) + ", " + t + ".aktif AND NOT " + t + ".silindi AS aktif, " + t + ".*";
}

// By the user's own choice. A deleted card that is still listed has money or goods open, and stands with the active
// ones.
inline bool pasifMi(const Satir &kart) { return !kart.bayrak("aktif") && !kart.bayrak("silindi"); }
