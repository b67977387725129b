// What a document does to those that it continues: the lines of an order count as delivered, a quotation is closed, a
// dispatch note is invoiced and hands its debt over. It follows from the source of the lines alone, so that all of it
// can be taken back.
#pragma once

#include "cekirdek/senkron/yerel_yazici.h"
#include "temel/ondalik.h"

#include <QJsonObject>

struct DevamSatiri {
    QString kaynakSatirId;
    Ondalik miktar;
};

// From the lines that the document had to those that it will have. Refuses a source that is closed to it.
Gorev<> kaynaklariIsle(IslemKurucu &k, QString belgeId, QList<DevamSatiri> eskiler, QList<DevamSatiri> yeniler);

// How a document counts as continued that another device has changed before it heard of that. What the customer holds
// stands, unless it was made from another sale. Nothing when the user has to decide.
std::optional<QJsonObject> devamEdileniBirlestir(const QJsonObject &onceki, const QJsonObject &alanlar,
                                                 const QJsonObject &sunucuda);
