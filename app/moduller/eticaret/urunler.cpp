/*
 * Reads the service's product list into records that can be shown and searched without going back
 * to the JSON. The second line and the search text of a product are put together once, while
 * reading, and the cover picture is passed on undecoded. The functions share no state.
 */
#include "urunler.h"

#include "cekirdek/api/api_istemci.h"
#include "cekirdek/json.h"
#include "ortak/json_listesi.h"
#include "temel/bicim.h"
#include "temel/metin.h"

QString urunFiyatMetni(const QJsonObject &urun)
{
    const Ondalik enAz = ond(urun["fiyat_min"].toVariant());
    const Ondalik enCok = ond(urun["fiyat_max"].toVariant());
    // Prices of 132 and 150 give "132,00 – 150,00 TL"; equal ones are written once.
    return Bicim::tutar(enAz) + (enAz == enCok ? QString() : " – " + Bicim::tutar(enCok)) + " TL";
}

// A missing count and 0 both become 1, which urunOku() then leaves out of the text.
int secenekSayisi(const QJsonObject &urun) { return std::max(1, urun["varyant"].toVariant().toInt()); }

static MagazaUrunu urunOku(const QJsonObject &o)
{
    MagazaUrunu u{.ref = alanMetni(o, "ref"),
                  .stokIdler = metinler(o["stok_idler"]),
                  .ad = alanMetni(o, "ad"),
                  .altMetin = {},
                  .aranan = {},
                  .onizleme = o["onizleme"],
                  .indirim = o["indirim"].toVariant().toInt(),
                  .gorselSayisi = o["gorsel_sayi"].toVariant().toInt(),
                  .aciklamali = json::bayrak(o["aciklama_var"]),
                  .stokta = json::bayrak(o["stokta"]),
                  .fiyatli = json::bayrak(o["fiyatli"])};
    const QString marka = alanMetni(o, "marka");
    // The code goes in first even when it is empty, because the search text below takes it as
    // parcalar[0].
    QStringList parcalar{alanMetni(o, "kod")};
    if (!marka.isEmpty())
        parcalar << marka;
    // Asked for by key, so that a product sent without prices doesn't get a price text all the
    // same.
    if (o.contains("fiyat_min"))
        parcalar << urunFiyatMetni(o);
    if (const int secenek = secenekSayisi(o); secenek > 1)
        parcalar << QString("%1 seçenek").arg(secenek);
    u.altMetin = parcalar.join(" · ");
    u.aranan = aramaBicimi(u.ad + ' ' + parcalar[0] + ' ' + marka);
    return u;
}

MagazaUrunleri magazaUrunleri(const QByteArray &yanit)
{
    const QJsonObject o = ApiIstemci::coz(yanit);
    MagazaUrunleri sonuc{{}, metinler(o["markalar"])};
    for (const QJsonValue urun : o["urunler"].toArray())
        sonuc.urunler << urunOku(urun.toObject());
    return sonuc;
}
