/*
 * Keeps drafts in memory under generated keys until they are fetched, once each.
 */
#include "asistan_taslak.h"

#include <QDateTime>

using namespace Qt::StringLiterals;

QString AsistanTaslaklari::koy(const QJsonObject &taslak)
{
    // The counter keeps two drafts of the same millisecond from sharing a key.
    const QString anahtar = u"ai%1%2"_s.arg(QDateTime::currentMSecsSinceEpoch()).arg(sayac++);
    taslaklar.insert(anahtar, taslak);
    return anahtar;
}

std::optional<QJsonObject> AsistanTaslaklari::al(const QString &anahtar)
{
    if (!taslaklar.contains(anahtar))
        return {};
    return taslaklar.take(anahtar);
}

AsistanTaslaklari &asistanTaslakSaglayici(Kap &kap)
{
    return kap.tek<asistanTaslakSaglayici>([] { return std::make_unique<AsistanTaslaklari>(); });
}
