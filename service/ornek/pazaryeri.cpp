// Two stores on marketplaces for a first look: what they offer, and their first orders.
#include "../deneme_servisi.h"
#include "ornek_sirket.h"

#include <QJsonArray>

using namespace Qt::StringLiterals;

void servis::ornekPazaryeriKur(DenemeServisi &servis)
{
    const QString yol = u"pazaryeri/hesaplar"_s;
    // A single store or order is enough to leave everything as it is.
    if (!servis.oku("SELECT 1 FROM pzr_magazalar UNION SELECT 1 FROM pzr_siparisler LIMIT 1").isEmpty())
        return;
    QJsonObject magaza{{"saglayici", "sanal"},      {"ad", u"Deneme Mağazam"_s},
                       {"fiyat_tipi", "yuzde"},     {"fiyat_deger", "10"},
                       {"guvenlik_stoku", "2"},     {"aktif", true},
                       {"kargo_vkn", "9990001112"}, {"kargo_unvan", u"Örnek Kargo A.Ş."_s}};
    // The id in the reply builds the path for the later calls to this store.
    const QString deneme = yol + u'/' + servis.baskaCihaz("POST", yol, magaza)["id"].toString();
    // The same object serves for the second store; what is not set again here, such as
    // `guvenlik_stoku`, carries over.
    magaza["saglayici"] = "trendyol";
    magaza["ad"] = u"Trendyol Mağazam"_s;
    magaza["satici_id"] = "100200";
    magaza["api_anahtar"] = "ornek-anahtar";
    magaza["api_sifre"] = "ornek";
    magaza["fiyat_deger"] = "15";
    const QString pazar = yol + u'/' + servis.baskaCihaz("POST", yol, magaza)["id"].toString();
    // Matching comes before sending stock, for each store in turn.
    for (const QString &m : {deneme, pazar})
        for (const QString &islem : {u"/otomatik-esle"_s, u"/stok-gonder"_s})
            servis.baskaCihaz("POST", m + islem);
    servis.baskaCihaz("POST", deneme + u"/deneme-siparis"_s);
    servis.baskaCihaz("POST", pazar + u"/deneme-siparis"_s, {{"bekleyen", 3}});
    // The fetch stands between the two calls that make orders, so those of the last call come too
    // late for it.
    servis.baskaCihaz("POST", pazar + u"/siparis-cek"_s);
    servis.baskaCihaz("POST", pazar + u"/deneme-siparis"_s, {{"bekleyen", 2}}); // for whoever fetches them
}
