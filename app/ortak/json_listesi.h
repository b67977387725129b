// Lists as the service sends them.
#pragma once

#include <QJsonArray>
#include <QJsonObject>
#include <QStringList>

inline QList<QJsonObject> nesneler(const QJsonValue &liste)
{
    QList<QJsonObject> sonuc;
    for (const QJsonValue &biri : liste.toArray())
        sonuc << biri.toObject();
    return sonuc;
}
// A field as the service sends it: texts and numbers come either way.
inline QString alanMetni(const QJsonValue &kayit, const char *alan)
{
    return kayit[QLatin1String(alan)].toVariant().toString();
}
inline QStringList metinler(const QJsonValue &liste) { return liste.toVariant().toStringList(); }
inline QStringList kimlikler(const QList<QJsonObject> &kayitlar)
{
    QStringList sonuc;
    sonuc.reserve(kayitlar.size());
    for (const QJsonObject &k : kayitlar)
        sonuc << alanMetni(k, "id");
    return sonuc;
}
