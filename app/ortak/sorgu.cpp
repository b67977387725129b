/*
 * Runs SQL on the local database, once or watched, and turns id lists into JSON and sums into
 * whole numbers.
 */
#include "sorgu.h"

#include <QJsonArray>
#include <QJsonDocument>

QFuture<std::optional<Satir>> Sorgu::tek(const QByteArray &sql, const QVariantList &degerler)
{
    return baglanti.okumaIsi([=](VtDosyasi &d) { return d.tek(sql, degerler); });
}

std::unique_ptr<IzlenenSorgu> Sorgu::izle(const QByteArray &sql, const QSet<QString> &tablolar,
                                          const std::function<QVariantList()> &degerler)
{
    return std::make_unique<IzlenenSorgu>(baglanti, tablolar, [=] {
        // The arguments are asked for here; the inner function carries them into the read as its
        // own copy.
        return [sql, d = degerler ? degerler() : QVariantList()](VtDosyasi &dosya) { return dosya.oku(sql, d); };
    });
}

QString Sorgu::idListesi(const QStringList &idler)
{
    return QString::fromUtf8(QJsonDocument(QJsonArray::fromStringList(idler)).toJson(QJsonDocument::Compact));
}

qint64 Sorgu::tamSayi(const QVariant &hucre)
{
    // A sum may come as 1250.0 or as "1250"; a text that is no number gives 0.
    switch (hucre.typeId()) {
    case QMetaType::Double:
        return std::llround(hucre.toDouble());
    case QMetaType::QString:
        return hucre.toString().trimmed().toLongLong();
    default:
        return hucre.toLongLong();
    }
}
