/*
 * Turns stock rows into inventory rows, reading nothing but the rows it is given, so it can run on
 * another thread.
 */
#include "envanter.h"

#include "ortak/sorgu.h"
#include "stoklar.h"

QList<EnvanterSatiri> envanterCikar(const Satirlar &stoklar)
{
    QList<EnvanterSatiri> envanter;
    envanter.reserve(stoklar.size());
    for (const Satir &s : stoklar) {
        // Quantity and average cost are taken once and serve both their own columns and the value,
        // so the figures of a row agree.
        const Ondalik kalan = stokMiktar(s);
        const Ondalik maliyet = ortalamaMaliyet(s);
        envanter.append({.id = s.metin("id"),
                         .kod = s.metin("kod"),
                         .ad = s.metin("ad"),
                         .birim = s.metin("birim"),
                         .giris = Sorgu::adet(s["giris_m"]),
                         .cikis = Sorgu::adet(s["cikis_m"]),
                         .kalan = kalan,
                         .maliyet = maliyet,
                         .tutar = (kalan * maliyet).y(2)});
    }
    return envanter;
}
