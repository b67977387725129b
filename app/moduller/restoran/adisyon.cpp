/*
 * Reads the service's ticket JSON for display: the lines to be paid, a heading, and how long ago
 * something happened. Nothing is kept between calls. For the elapsed time the text first becomes a
 * wall clock reading, which is then compared with the caller's clock.
 */
#include "adisyon.h"

QList<QJsonObject> adisyon::odenecekler(const QJsonObject &adisyon)
{
    QList<QJsonObject> sonuc = nesneler(adisyon["kalemler"]);
    sonuc.removeIf([](const QJsonObject &k) { return json::bayrak(k["ikram"]); });
    return sonuc;
}

QString adisyon::baslik(const QJsonObject &adisyon, bool paket)
{
    const QString salon = metin(adisyon, "salon");
    const QString masa = metin(adisyon, "masa");
    return paket ? masa + " · " + salon : salon + " · " + masa;
}

QDateTime adisyon::an(const QString &metin)
{
    QString iso = metin;
    if (const auto bosluk = iso.indexOf(' '); bosluk >= 0)
        iso[bosluk] = 'T';
    return QDateTime::fromString(iso, Qt::ISODate);
}

// As the clock on the wall shows it. A time zone would be read from its file for each of hundreds of tables.
static QDateTime duvarSaati(const QString &metin)
{
    // A bare time is taken as it stands; other text goes through an() and is converted to local
    // time.
    const QTime saat = QTime::fromString(metin.mid(11), Qt::ISODate);
    if (saat.isValid())
        return {QDate::fromString(metin.left(10), Qt::ISODate), saat, Qt::UTC};
    const QDateTime t = adisyon::an(metin).toLocalTime();
    return {t.date(), t.time(), Qt::UTC};
}

QString adisyon::gecenSure(const QString &andan, const QDateTime &simdi)
{
    const QDateTime once = duvarSaati(andan);
    if (!once.isValid())
        return {};
    const qint64 saniye = once.secsTo(QDateTime(simdi.date(), simdi.time(), Qt::UTC));
    // A start that lies in the future counts as 0 minutes.
    const qint64 dakika = std::clamp<qint64>(saniye / 60, 0, 99999);
    return dakika < 60 ? QString("%1 dk").arg(dakika) : QString("%1 sa %2 dk").arg(dakika / 60).arg(dakika % 60);
}
