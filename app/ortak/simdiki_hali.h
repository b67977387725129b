// Records and settings of the service that others may have changed since they were read. It takes them as a whole.
#pragma once

#include "json_listesi.h"

// What its newest list says of a record that stood in an older one. Where it has gone, it is as it was: saving it then
// says so.
inline QJsonObject simdikiHali(const QList<QJsonObject> &liste, const QJsonObject &kayit)
{
    for (const QJsonObject &biri : liste)
        if (biri["id"] == kayit["id"])
            return biri;
    return kayit;
}

// What a form has by now, where it had `alinan` when it was filled from `okunan`: what others have changed since, and
// this user has not, goes back as it stands there by now.
inline QJsonObject digerlerininkiyle(QJsonObject yeni, const QJsonObject &alinan, const QJsonObject &okunan,
                                     const QJsonObject &simdiki)
{
    for (const QString &alan : yeni.keys())
        if (yeni[alan] == alinan[alan] && simdiki[alan] != okunan[alan])
            yeni[alan] = simdiki[alan];
    return yeni;
}
