/*
 * Turns report cells into the text that is shown for them, and a report title into a file name.
 */
#include "rapor_verisi.h"

#include "temel/bicim.h"

#include <QRegularExpression>

QString hucreMetni(const RaporHucresi &hucre, bool sayisal)
{
    if (const auto *metin = std::get_if<QString>(&hucre))
        return *metin;
    // Two places at least, more when the value has them: 1.5 is given two, 1.234 three.
    if (const auto *ondalik = std::get_if<Ondalik>(&hucre))
        return Bicim::tutar(*ondalik, std::max(2, ondalik->ondalikSayisi()));
    if (const auto *sayi = std::get_if<qint64>(&hucre))
        return sayisal ? Bicim::tutar(Ondalik(*sayi)) : QString::number(*sayi);
    if (const auto *gun = std::get_if<QDate>(&hucre))
        return Bicim::tarih(*gun);
    if (const auto *yazili = std::get_if<YaziliSayi>(&hucre))
        return yazili->metin;
    return {};
}

QString hucreMetni(const RaporHucresi &hucre, const RaporSutunu &sutun)
{
    // Only an Ondalik in a quantity column is treated differently; whatever else stands there
    // falls back to the general form.
    const auto *ondalik = std::get_if<Ondalik>(&hucre);
    return ondalik && sutun.miktar ? Bicim::miktar(*ondalik) : hucreMetni(hucre, sutun.sayisal);
}

QString dosyaAdi(const QString &baslik, QDate bugun)
{
    // Both strings must keep the same order and length, since the position in one picks the letter
    // in the other. "Satış Raporu" on 5 March 2024 gives "Satis_Raporu_20240305".
    static const QString turkce = "çğıöşüÇĞİÖŞÜ";
    static const QString latin = "cgiosuCGIOSU";
    QString ad = baslik;
    for (QChar &harf : ad) {
        if (const qsizetype i = turkce.indexOf(harf); i >= 0)
            harf = latin[i];
    }
    static const QRegularExpression digerleri("[^A-Za-z0-9]+");
    return ad.replace(digerleri, "_") + u'_' + bugun.toString(u"yyyyMMdd");
}
