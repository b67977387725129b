#include "sayim_satirlari.h"

#include <QHash>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

#include <optional>

QList<SayimSatiri> sayimSatirlari(const QString &json)
{
    QList<SayimSatiri> sonuc;
    for (const QJsonValue &s : QJsonDocument::fromJson(json.toUtf8()).array())
        sonuc << SayimSatiri{s["stok_id"].toString(), s["kod"].toString(), s["ad"].toString(), s["birim"].toString(),
                             s["sayilan"].toString()};
    return sonuc;
}

QString sayimJson(const QList<SayimSatiri> &satirlar)
{
    QJsonArray sonuc;
    for (const SayimSatiri &s : satirlar)
        sonuc << QJsonObject{
            {"stok_id", s.stokId}, {"kod", s.kod}, {"ad", s.ad}, {"birim", s.birim}, {"sayilan", s.sayilan}};
    return QString::fromUtf8(QJsonDocument(sonuc).toJson(QJsonDocument::Compact));
}

namespace {

// A card that lies in two places may have two lines: the second one answers to the second one.
class Eslesme {
public:
    explicit Eslesme(const QList<SayimSatiri> &satirlar)
    {
        for (const SayimSatiri &s : satirlar)
            kalanlar[s.stokId] << s.sayilan;
    }
    std::optional<QString> al(const QString &stokId)
    {
        QStringList &sayilanlar = kalanlar[stokId];
        return sayilanlar.isEmpty() ? std::nullopt : std::optional(sayilanlar.takeFirst());
    }

private:
    QHash<QString, QStringList> kalanlar;
};

} // namespace

SayimBirlesimi sayimBirlestir(const QList<SayimSatiri> &acilan, const QList<SayimSatiri> &girilen,
                              const QList<SayimSatiri> &simdiki)
{
    SayimBirlesimi sonuc;
    Eslesme acilista(acilan);
    Eslesme bende(girilen);
    for (SayimSatiri satir : simdiki) {
        const auto once = acilista.al(satir.stokId);
        const auto benim = bende.al(satir.stokId);
        const bool baskasiDegistirdi = once != satir.sayilan;
        if (!benim && !baskasiDegistirdi)
            continue; // taken away by me
        if (benim && benim != once && benim != satir.sayilan) {
            if (baskasiDegistirdi)
                sonuc.cakisanlar << satir;
            satir.sayilan = *benim;
        }
        sonuc.satirlar << satir;
    }
    Eslesme simdi(simdiki);
    Eslesme yineAcilista(acilan);
    for (const SayimSatiri &satir : girilen) {
        const auto once = yineAcilista.al(satir.stokId);
        if (!simdi.al(satir.stokId) && once != satir.sayilan) // not one that another has taken away
            sonuc.satirlar << satir;
    }
    return sonuc;
}
