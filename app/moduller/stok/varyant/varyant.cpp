/*
 * Turns attributes into JSON and back, spreads their values into combinations and shortens values
 * to parts of a code. The functions share no state; what ties them together is the order of the
 * attributes, as a combination holds its values in that order and varyantJson pairs them by
 * position.
 */
#include "varyant.h"

#include "cekirdek/json.h"
#include "ortak/json_listesi.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

QList<Ozellik> ozellikleriCoz(const QString &json)
{
    QList<Ozellik> sonuc;
    const QJsonArray dizi = QJsonDocument::fromJson(json.toUtf8()).array();
    for (const QJsonValue &oge : dizi) {
        const QJsonValue degerler = oge["degerler"];
        // One attribute without an array of values voids the whole list, so that no half-read
        // model goes on.
        if (!degerler.isArray())
            return {};
        Ozellik ozellik{.ad = alanMetni(oge, "ad"), .degerler = {}};
        for (const QJsonValue &deger : degerler.toArray())
            ozellik.degerler << deger.toVariant().toString();
        sonuc << ozellik;
    }
    return sonuc;
}

QString ozelliklerJson(const QList<Ozellik> &ozellikler)
{
    QJsonArray dizi;
    for (const Ozellik &o : ozellikler)
        dizi << QJsonObject{{"ad", o.ad}, {"degerler", QJsonArray::fromStringList(o.degerler)}};
    return QString::fromUtf8(QJsonDocument(dizi).toJson(QJsonDocument::Compact));
}

QList<QStringList> kombinasyonlar(const QList<Ozellik> &ozellikler)
{
    if (ozellikler.isEmpty())
        return {};
    // One empty combination to start from; with none there would be nothing to extend. S, M and
    // then A, B give S A, S B, M A, M B.
    QList<QStringList> sonuc{{}};
    for (const Ozellik &o : ozellikler) {
        QList<QStringList> uzayan;
        uzayan.reserve(sonuc.size() * o.degerler.size());
        for (const QStringList &onceki : std::as_const(sonuc))
            for (const QString &deger : o.degerler)
                uzayan << (onceki + QStringList(deger));
        sonuc = uzayan;
    }
    return sonuc;
}

qint64 kombinasyonSayisi(const QList<Ozellik> &ozellikler)
{
    qint64 sayi = ozellikler.isEmpty() ? 0 : 1;
    for (const Ozellik &o : ozellikler)
        sayi *= o.degerler.size();
    return sayi;
}

QString varyantJson(const QList<Ozellik> &ozellikler, const QStringList &degerler)
{
    Alanlar uyeler;
    // degerler is read by the same index, so it must be at least as long as ozellikler.
    for (qsizetype i = 0; i < ozellikler.size(); ++i)
        uyeler.append({ozellikler[i].ad.trimmed(), degerler[i]});
    return QString::fromUtf8(json::nesne(uyeler));
}

QString varyantMetni(const QString &json)
{
    QStringList degerler;
    for (const auto &[ad, deger] : json::uyeler(json.toUtf8()).value_or(Alanlar()))
        degerler << deger.toString();
    return degerler.join(" / ");
}

QString kodParca(const QString &deger)
{
    static const QString turkce = "ÇĞİÖŞÜ";
    // Each letter stands at the place of its Turkish twin above, so both texts must keep the same
    // order and length.
    static const QString latin = "CGIOSU";
    QString sonuc;
    for (QChar harf : deger.toUpper()) {
        if (const qsizetype yer = turkce.indexOf(harf); yer >= 0)
            harf = latin[yer];
        if ((harf >= u'A' && harf <= u'Z') || (harf >= u'0' && harf <= u'9'))
            sonuc += harf;
    }
    // Cut only after blanks and signs are gone: "Açık Mavi" gives ACIKMA.
    return sonuc.left(6);
}
