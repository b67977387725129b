// What the service's newest list says of a record that stood in an older one. Where it has gone, it is as it was:
// saving it then says so.
#pragma once

#include "json_listesi.h"

inline QJsonObject simdikiHali(const QList<QJsonObject> &liste, const QJsonObject &kayit)
{
    for (const QJsonObject &biri : liste)
        if (biri["id"] == kayit["id"])
            return biri;
    return kayit;
}
