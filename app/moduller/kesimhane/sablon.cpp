/*
 * Converts the lines of a cut template to compact JSON text and back; both functions spell out the
 * same four keys, so a key renamed in one must be renamed in the other.
 */
#include "sablon.h"

#include "ortak/json_listesi.h"

#include <QJsonDocument>

QList<SablonSatiri> sablonSatirlari(const QString &json)
{
    QList<SablonSatiri> sonuc;
    // An entry whose `tur` is missing or no string is read as "urun", while "fire" entries are
    // dropped here.
    for (const QJsonObject &s : nesneler(QJsonDocument::fromJson(json.toUtf8()).array()))
        if (const QString tur = s["tur"].toString("urun"); tur != "fire")
            sonuc << SablonSatiri{.stokId = s["stok_id"].toString(),
                                  .tur = tur,
                                  .beklenenOran = ond(s["beklenen_oran"].toVariant()),
                                  .katsayi = ond(s["katsayi"].toVariant())};
    return sonuc;
}

QString sablonJson(const QList<SablonSatiri> &satirlar)
{
    QJsonArray liste;
    for (const SablonSatiri &s : satirlar)
        liste << QJsonObject{{"stok_id", s.stokId.isEmpty() ? QJsonValue() : QJsonValue(s.stokId)},
                             {"tur", s.tur},
                             {"beklenen_oran", s.beklenenOran.m(2)},
                             {"katsayi", s.katsayi.m(3)}};
    return QString::fromUtf8(QJsonDocument(liste).toJson(QJsonDocument::Compact));
}
