/*
 * Decides by patterns which way of writing a typed amount or date follows, and gives nothing, or
 * an invalid date, where none fits. Amounts are brought to a point decimal for Ondalik::coz. Doubt
 * about a year is a separate step: yiliSupheli asks, and yiliOnayla remembers the answer in a set
 * that both share until the program ends.
 */
#include "yazilan.h"

#include "temel/bicim.h"
#include "temel/metin.h"

#include <QRegularExpression>
#include <QSet>

static const QRegularExpression &gunAyYil()
{
    static const QRegularExpression desen("^(\\d{1,2})\\.(\\d{1,2})\\.(\\d{4})$");
    return desen;
}

std::optional<Ondalik> yazilanTutar(const QString &metin, bool binlikli)
{
    QString sayi = metin.trimmed().replace(u'\u2212', u'-');
    static const QRegularExpression binlikler("^-?[1-9]\\d{0,2}(\\.\\d{3})+(,\\d*)?$");
    static const QRegularExpression virgullu("^-?\\d*(,\\d*)?$");
    static const QRegularExpression noktali("^-?\\d*\\.\\d*$");
    static const QRegularExpression kurusSanilan("^-?0*[1-9]\\d*\\.\\d{3,}$"); // half a thousands mark: 1.5000
    static const QRegularExpression kodunSonu("^0\\d{2,}$"); // of a label that was scanned here: ST00518
    if (kodunSonu.match(sayi).hasMatch())
        return {};
    // Dots are thousands marks if there are several, if a comma follows or if binlikli is set:
    // 1.500,25 gives 1500.25 either way, but 1.500 without binlikli stays as it is and gives 1.5.
    if (binlikler.match(sayi).hasMatch() && (binlikli || sayi.count(u'.') > 1 || sayi.contains(u',')))
        sayi.remove(u'.');
    else if (!virgullu.match(sayi).hasMatch() &&
             (!noktali.match(sayi).hasMatch() || (binlikli && kurusSanilan.match(sayi).hasMatch())))
        return {};
    const auto tutar = Ondalik::coz(sayi.replace(u',', u'.'));
    return tutar && !barkodOlabilir(*tutar) ? tutar : std::nullopt;
}

bool taneyle(const QString &birim)
{
    // Entries must stand as aramaBicimi writes them: Takım is looked up as takim.
    static const QSet<QString> birimler{"adet",    "tane",   "paket", "koli",  "kutu",  "kasa",
                                        "çuval",   "teneke", "şişe",  "poşet", "palet", "rulo",
                                        "kavanoz", "deste",  "takim", "çift",  "düzine"};
    return birimler.contains(aramaBicimi(birim.trimmed()));
}

bool barkodOlabilir(const Ondalik &sayi)
{
    static const Ondalik onUcHane = 1'000'000'000'000LL;
    return sayi.mutlak() >= onUcHane;
}

bool tarihBicimli(const QString &metin) { return gunAyYil().match(metin.trimmed()).hasMatch(); }

bool olasiYil(int yil) { return yil >= 1900 && yil < 2200; }

static QSet<int> &onaylananYillar()
{
    static QSet<int> yillar;
    return yillar;
}
bool yiliSupheli(QDate gun)
{
    // On 10 January 2025, 15.12.2024 is 26 days away and passes, while 10.01.2024 is 366 away and
    // is doubted. An invalid date counts as 0 days away.
    return qAbs(gun.daysTo(QDate::currentDate())) > 320 && !onaylananYillar().contains(gun.year());
}
// Old papers are entered one after the other; but last year is typed by mistake throughout January.
void yiliOnayla(QDate gun)
{
    if (gun.year() < QDate::currentDate().year() - 1)
        onaylananYillar() << gun.year();
}

QDate yazilanTarih(const QString &metin)
{
    const auto e = gunAyYil().match(metin.trimmed());
    // Here tarihCoz would carry 31.02.2024 over to 2 March. QDate makes it invalid instead, with
    // year 0, which the range check turns down.
    const QDate gun = e.hasMatch()
                          ? QDate(e.capturedView(3).toInt(), e.capturedView(2).toInt(), e.capturedView(1).toInt())
                          : Bicim::tarihCoz(metin).date();
    return olasiYil(gun.year()) ? gun : QDate();
}
