/*
 * Reads the text of a table cell back as a date or, in amount columns, as a number, and keeps the
 * text where neither fits.
 */
#include "tablo_aktarimi.h"

#include "temel/bicim.h"

#include <QRegularExpression>

RaporHucresi aktarimHucresi(const QString &metin, bool tutar)
{
    static const QRegularExpression gun("^\\d\\d\\.\\d\\d\\.\\d{4}$");
    static const QRegularExpression sayi("^-?[\\d.]+(,\\d+)?$");
    if (gun.match(metin).hasMatch())
        if (const QDate tarih = Bicim::tarihCoz(metin).date(); Bicim::tarih(tarih) == metin) // a real one
            return tarih;
    if (!tutar)
        return metin;
    const QString duz = QString(metin).remove(u'\u20BA').remove("TL").replace(u'\u2212', u'-').trimmed();
    if (!sayi.match(duz).hasMatch())
        return metin;
    // Dots group thousands and the comma starts the decimals: "1.234,50" is read as "1234.50".
    const auto deger = Ondalik::coz(QString(duz).remove(u'.').replace(u',', u'.'));
    return deger ? RaporHucresi(*deger) : RaporHucresi(metin);
}

double aktarimGenisligi(int genislik, int esneklik)
{
    // Without a width of its own, a column of stretch 1 gets 140 / 7 = 20 characters.
    return std::clamp((genislik ? genislik : esneklik * 140) / 7.0, 8.0, 60.0);
}
