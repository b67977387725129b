/*
 * Builds what is printed about a company from its row in `sirketler` and from the general print
 * settings, which are JSON in a template row. Neither row has to exist: an empty row or an empty
 * object takes its place and the work goes on.
 */
#include "firma_bilgisi.h"

#include "ortak/sirket.h"

#include <QJsonDocument>
#include <QJsonObject>

static QString birlestir(QStringList parcalar, const QString &ara)
{
    // A null QString equals an empty one, so both kinds go and no separator is left over.
    parcalar.removeAll(QString());
    return parcalar.join(ara);
}

Gorev<FirmaBilgisi> firmaBilgisi(Kap &kap)
{
    const QString id = sirketSaglayici(kap).deger();
    Sorgu &sorgu = sorguSaglayici(kap);
    const Satir sirket = (co_await sorgu.tek("SELECT * FROM sirketler WHERE id = ?", {id})).value_or(Satir());
    // The default row wins; among equals the id keeps the choice the same each time.
    const auto genel = co_await sorgu.tek("SELECT ayarlar FROM yazdirma_sablonlari WHERE silindi = 0 AND sirket_id = ?"
                                          " AND belge_tur = '_genel' ORDER BY varsayilan DESC, id",
                                          {id});

    const auto alan = [&](const char *ad) { return sirket.metin(ad).trimmed(); };
    const QString daire = alan("vergi_dairesi");
    const QString no = alan("vergi_no");
    // The labels are added only to filled fields, since a bare "VKN " would count as a part.
    FirmaBilgisi f{.unvan = alan("unvan").isEmpty() ? alan("ad") : alan("unvan"),
                   .vergiSatiri = birlestir(
                       {daire.isEmpty() ? QString() : daire + " V.D.", no.isEmpty() ? QString() : "VKN " + no}, " · "),
                   .adres = birlestir({alan("adres"), birlestir({alan("ilce"), alan("il")}, " / ")}, " "),
                   .iletisim = birlestir({alan("telefon"), alan("eposta")}, " · ")};

    // Text that is no JSON object gives an empty one too.
    const QJsonObject ayar = genel ? QJsonDocument::fromJson(genel->metin("ayarlar").toUtf8()).object() : QJsonObject();
    f.iban = ayar["iban"].toString().trimmed();
    f.banka = ayar["banka"].toString().trimmed();
    f.altNot = ayar["alt_not"].toString().trimmed();
    f.logo.loadFromData(QByteArray::fromBase64(ayar["logo_b64"].toString().toLatin1()));
    co_return f;
}
