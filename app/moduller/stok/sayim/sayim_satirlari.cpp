/*
 * Converts count lines from and to JSON and merges three states of a draft: as it was opened, as
 * one has filled it in, and as it is stored now. Lines are paired by card and by their order
 * within the card. The merge first goes through the stored lines and then adds one's own lines
 * that are not among them.
 */
#include "sayim_satirlari.h"

#include <QHash>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

QList<SayimSatiri> sayimSatirlari(const QString &json)
{
    QList<SayimSatiri> sonuc;
    for (const QJsonValue &s : QJsonDocument::fromJson(json.toUtf8()).array())
        sonuc << SayimSatiri{s["stok_id"].toString(), s["kod"].toString(),     s["ad"].toString(),
                             s["birim"].toString(),   s["sayilan"].toString(), s["zaman"].toString()};
    return sonuc;
}

QString sayimJson(const QList<SayimSatiri> &satirlar)
{
    QJsonArray sonuc;
    for (const SayimSatiri &s : satirlar)
        sonuc << QJsonObject{{"stok_id", s.stokId}, {"kod", s.kod},         {"ad", s.ad},
                             {"birim", s.birim},    {"sayilan", s.sayilan}, {"zaman", s.zaman}};
    return QString::fromUtf8(QJsonDocument(sonuc).toJson(QJsonDocument::Compact));
}

namespace {

// A card that lies in two places may have two lines: the second one answers to the second one.
class Eslesme {
public:
    // Holds pointers into the given list, which must outlive this object and stay unchanged.
    explicit Eslesme(const QList<SayimSatiri> &satirlar)
    {
        for (const SayimSatiri &s : satirlar)
            kalanlar[s.stokId] << &s;
    }
    // Each call uses up a line, so the second line of a card gets the second match and a third one
    // gets null.
    const SayimSatiri *al(const SayimSatiri &satir)
    {
        auto &ayniKart = kalanlar[satir.stokId];
        return ayniKart.isEmpty() ? nullptr : ayniKart.takeFirst();
    }

private:
    QHash<QString, QList<const SayimSatiri *>> kalanlar;
};

// Two absent lines count as equal, an absent and a present one don't. Quantities are compared as
// text, so "5" and "5.0" differ.
bool ayni(const SayimSatiri *a, const SayimSatiri *b) { return a && b ? a->sayilan == b->sayilan : a == b; }

} // namespace

SayimBirlesimi sayimBirlestir(const QList<SayimSatiri> &acilan, const QList<SayimSatiri> &girilen,
                              const QList<SayimSatiri> &simdiki)
{
    SayimBirlesimi sonuc;
    Eslesme acilista(acilan);
    Eslesme bende(girilen);
    for (const SayimSatiri &satir : simdiki) {
        // Both are taken before any `continue`, or later lines of the same card would be paired
        // wrongly.
        const SayimSatiri *once = acilista.al(satir);
        const SayimSatiri *benim = bende.al(satir);
        const bool baskasiDegistirdi = !ayni(once, &satir);
        if (!benim && !baskasiDegistirdi)
            continue; // taken away by me
        // Opened with 5: mine 7 and stored 5 gives 7; mine 5 and stored 6 gives 6; mine 7 and
        // stored 6 gives 7 and reports the 6 as a conflict. If both arrived at 7, there is none.
        const bool degistirdim = benim && !ayni(benim, once) && !ayni(benim, &satir);
        if (degistirdim && baskasiDegistirdi)
            sonuc.cakisanlar << satir;
        // The same quantity counted again at another time keeps my line, and so the newer time
        // with it.
        const bool yenidenSaydim = ayni(benim, &satir) && (!once || benim->zaman != once->zaman);
        sonuc.satirlar << (degistirdim || yenidenSaydim ? *benim : satir);
    }
    // The matches above are used up, so the second pass needs fresh ones.
    Eslesme simdi(simdiki);
    Eslesme yineAcilista(acilan);
    for (const SayimSatiri &satir : girilen) {
        const SayimSatiri *once = yineAcilista.al(satir);
        if (!simdi.al(satir) && !ayni(once, &satir)) // not one that another has taken away
            sonuc.satirlar << satir;
    }
    return sonuc;
}
