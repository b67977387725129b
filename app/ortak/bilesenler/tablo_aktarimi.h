// Turns the texts of a table into the values of a report: days and amounts leave the program as such.
#pragma once

#include "ortak/disa_aktar/rapor_verisi.h"
#include "sutun.h"

RaporHucresi aktarimHucresi(const QString &metin, bool tutar); // amounts are read only where a column holds them
double aktarimGenisligi(int genislik, int esneklik);           // in characters

// The columns in view, or what stands in for them in an Excel file.
template <class T>
QList<Sutun<T>> aktarilanSutunlar(const QList<Sutun<T>> &tanimlar, const QList<int> &gorunenler, bool excel)
{
    QList<Sutun<T>> sonuc;
    for (int s : gorunenler)
        if (excel && !tanimlar[s].aktarSutunlari.isEmpty())
            sonuc << tanimlar[s].aktarSutunlari;
        else
            sonuc << tanimlar[s];
    return sonuc;
}

template <class T> QList<RaporSutunu> aktarimBasliklari(const QList<Sutun<T>> &sutunlar)
{
    QList<RaporSutunu> sonuc;
    for (const auto &s : sutunlar)
        sonuc << RaporSutunu{.baslik = s.baslik,
                             .sayisal = s.saga,
                             .genislik = aktarimGenisligi(s.genislik, s.esneklik),
                             .miktar = s.miktar};
    return sonuc;
}

// The row itself gives the numbers whose texts hold more than digits. The totals have none.
template <class T, class Metin>
QList<RaporHucresi> aktarimSatiri(const QList<Sutun<T>> &sutunlar, Metin metin, const T *satir = nullptr)
{
    QList<RaporHucresi> sonuc;
    for (const auto &s : sutunlar) {
        sonuc << aktarimHucresi(metin(s), s.sayisal && s.saga);
        const auto *yazi = std::get_if<QString>(&sonuc.last());
        if (const auto sayi = yazi && !yazi->isEmpty() && satir && s.sayi ? s.sayi(*satir) : std::nullopt)
            sonuc.last() = YaziliSayi{*sayi, *yazi};
    }
    return sonuc;
}
