// Fills the file of a report from the columns of its table.
#pragma once

#include "tablo_aktarimi.h"

// All columns leave, also hidden ones, or what stands in for them in files. Figures are exact, however the table writes
// them. Totals have the columns that the table adds up.
template <class T>
RaporVerisi raporDoldur(RaporVerisi rapor, const QList<Sutun<T>> &sutunlar, const QList<const T *> &satirlar)
{
    QList<Sutun<T>> aktarilan;
    for (const Sutun<T> &s : sutunlar)
        aktarilan << (s.aktarSutunlari.isEmpty() ? QList<Sutun<T>>{s} : s.aktarSutunlari);
    for (const Sutun<T> &s : std::as_const(aktarilan))
        rapor.sutunlar << RaporSutunu{.baslik = s.baslik,
                                      .sayisal = s.saga,
                                      .genislik = std::max<double>(s.baslik.size(), s.genislik ? s.genislik / 8.0
                                                                                    : s.saga   ? 16
                                                                                               : 12 * s.esneklik),
                                      .miktar = s.miktar};
    for (const T *satir : satirlar) {
        QList<RaporHucresi> hucreler;
        for (const Sutun<T> &s : std::as_const(aktarilan)) {
            const auto sayi = s.sayi ? s.sayi(*satir) : std::nullopt;
            hucreler << (sayi ? RaporHucresi(*sayi) : s.sayi ? RaporHucresi() : aktarimHucresi(s.metin(*satir), false));
        }
        rapor.satirlar << hucreler;
    }
    if (std::ranges::none_of(aktarilan, [](const Sutun<T> &s) { return bool(s.toplam); }))
        return rapor;
    rapor.toplam.emplace();
    for (const Sutun<T> &s : std::as_const(aktarilan)) {
        Ondalik toplam;
        if (s.toplam && s.sayi)
            for (const T *satir : satirlar)
                toplam += s.sayi(*satir).value_or(Ondalik());
        *rapor.toplam << (!s.toplam ? RaporHucresi() : s.sayi ? RaporHucresi(toplam) : s.toplam(satirlar));
    }
    return rapor;
}
template <class T>
RaporVerisi raporDoldur(const RaporVerisi &rapor, const QList<Sutun<T>> &sutunlar, const QList<T> &satirlar)
{
    QList<const T *> hepsi;
    for (const T &satir : satirlar)
        hepsi << &satir;
    return raporDoldur(rapor, sutunlar, hepsi);
}
