// Long lists of the service, taken apart away from the window.
#pragma once

#include "cekirdek/api/api_istemci.h"
#include "cekirdek/arka_plan.h"
#include "ortak/json_listesi.h"

// What `data` of the answer holds.
template <class T> Gorev<QList<T>> uzunYanit(ApiIstemci &api, QString yol)
{
    const QByteArray yanit = co_await api.getHam(yol);
    co_return co_await arkaPlanda([yanit] {
        QList<T> sonuc;
        for (const QJsonValue &biri : ApiIstemci::coz(yanit)[QLatin1String("data")].toArray())
            sonuc << T(biri.toObject());
        return sonuc;
    });
}
