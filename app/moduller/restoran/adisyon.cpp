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

QString adisyon::gecenSure(const QString &andan, const QDateTime &simdi)
{
    const QDateTime once = an(andan);
    if (!once.isValid())
        return {};
    const qint64 dakika = std::clamp<qint64>(once.secsTo(simdi) / 60, 0, 99999);
    return dakika < 60 ? QString("%1 dk").arg(dakika) : QString("%1 sa %2 dk").arg(dakika / 60).arg(dakika % 60);
}
