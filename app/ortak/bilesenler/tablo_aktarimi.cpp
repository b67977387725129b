#include "tablo_aktarimi.h"

#include "temel/bicim.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

RaporHucresi aktarimHucresi(const QString &metin, bool tutar)
{
    static const QRegularExpression gun(u"^\\d\\d\\.\\d\\d\\.\\d{4}$"_s);
    static const QRegularExpression sayi(u"^-?[\\d.]+(,\\d+)?$"_s);
    if (gun.match(metin).hasMatch())
        if (const QDate tarih = Bicim::tarihCoz(metin).date(); Bicim::tarih(tarih) == metin) // a real one
            return tarih;
    if (!tutar)
        return metin;
    const QString duz = QString(metin).remove(u'\u20BA').remove(u"TL"_s).replace(u'\u2212', u'-').trimmed();
    if (!sayi.match(duz).hasMatch())
        return metin;
    const auto deger = Ondalik::coz(QString(duz).remove(u'.').replace(u',', u'.'));
    return deger ? RaporHucresi(*deger) : RaporHucresi(metin);
}

double aktarimGenisligi(int genislik, int esneklik)
{
    return std::clamp((genislik ? genislik : esneklik * 140) / 7.0, 8.0, 60.0);
}
