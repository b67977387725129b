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
inline QStringList metinler(const QJsonValue &liste) { return liste.toVariant().toStringList(); }
