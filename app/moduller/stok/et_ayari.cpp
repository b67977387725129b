/*
 * Reads how a company keeps its meat stock and answers which card a sale is taken from. The
 * setting is JSON in the `ayarlar` table; the provider reads it again when that table or the
 * current company changes.
 */
#include "et_ayari.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/sirket.h"

#include <QJsonDocument>
#include <QJsonObject>

EtAyari EtAyari::coz(const QVariant &deger)
{
    // Unreadable text gives an empty object: the method then differs from "tek" and no links are
    // found.
    const QJsonObject ayar = QJsonDocument::fromJson(deger.toString().toUtf8()).object();
    const QJsonObject baglar = ayar["baglar"].toObject();
    EtAyari sonuc{.tek = ayar["yontem"] == "tek", .baglar = {}};
    for (auto bag = baglar.begin(); bag != baglar.end(); ++bag)
        sonuc.baglar.insert(bag.key(), bag->toVariant().toString());
    return sonuc;
}

// With A linked to M, a sale of A goes to M while `tek` is set; an unlinked card stands for
// itself.
QString EtAyari::kart(const QString &stokId) const { return tek ? baglar.value(stokId, stokId) : stokId; }

bool EtAyari::ayniSatir(const QString &urunKodu, const QString &stokId, const Satir &secilen) const
{
    const QString secilenKart = kart(secilen.metin("id"));
    if (stokId != secilenKart)
        return false;
    const bool parcali = baglar.values().contains(secilenKart); // older lines stay on it when the stocks are parted
    return !parcali || urunKodu == secilen.metin("kod");
}

EtAyari etAyariOku(VtDosyasi &d, const QString &sirketId)
{
    const auto satir =
        d.tek("SELECT deger FROM ayarlar WHERE sirket_id = ? AND anahtar = 'et_satis_yontemi'", {sirketId});
    return satir ? EtAyari::coz((*satir)[0]) : EtAyari();
}

Deger<EtAyari> &etAyariSaglayici(Kap &kap)
{
    return kap.tek<etAyariSaglayici>([&] {
        auto &sirket = sirketSaglayici(kap);
        // The outer function takes the company's id at the time of each read, and the inner one
        // carries a copy of it into the database work.
        auto ayar = std::make_unique<Izlenen<EtAyari>>(veritabaniSaglayici(kap), QSet<QString>{"ayarlar"}, [&sirket] {
            return [id = sirket.deger()](VtDosyasi &d) { return etAyariOku(d, id); };
        });
        ayar->bagliOl(sirket);
        return ayar;
    });
}
