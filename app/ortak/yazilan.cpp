#include "yazilan.h"

#include "bicim.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

static const QRegularExpression &gunAyYil()
{
    static const QRegularExpression desen(u"^(\\d{1,2})\\.(\\d{1,2})\\.(\\d{4})$"_s);
    return desen;
}

std::optional<Ondalik> yazilanTutar(const QString &metin, bool binlikli)
{
    static const QRegularExpression desen(u"^[-\u2212]?[1-9]\\d*(\\.\\d{3})+$"_s);
    QString sayi = metin.trimmed();
    if (binlikli && desen.match(sayi).hasMatch())
        sayi.remove(u'.');
    static const Ondalik barkod = 1'000'000'000'000LL; // thirteen digits, scanned into the wrong field
    const auto tutar = Bicim::ondalikCoz(sayi);
    return tutar && tutar->mutlak() < barkod ? tutar : std::nullopt;
}

bool tarihBicimli(const QString &metin) { return gunAyYil().match(metin.trimmed()).hasMatch(); }

QDate yazilanTarih(const QString &metin)
{
    const auto e = gunAyYil().match(metin.trimmed());
    if (!e.hasMatch()) {
        const QDate gun = Bicim::tarihCoz(metin).date();
        return gun.year() > 9999 ? QDate() : gun; // a slip of the finger
    }
    return {e.capturedView(3).toInt(), e.capturedView(2).toInt(), e.capturedView(1).toInt()};
}
