/*
 * Checks a day's rates and passes them to the server, or has the server fetch the central bank's;
 * after either call it starts a sync without waiting for it.
 */
#include "kur_servisi.h"

#include "cekirdek/json.h"
#include "temel/bicim.h"

QString GunlukKur::kusur(QDate bugun) const
{
    // Judged at the six decimals that are sent, so 0.0000001 counts as zero.
    if (!alis.y(6).pozitif() || !satis.y(6).pozitif())
        return "Kurlar sıfırdan büyük olmalıdır.";
    if (alis > satis)
        return "Alış kuru satış kurundan büyük olamaz.";
    if (tarih > bugun) // it would be the latest one until then
        return "Kur tarihi bugünden sonra olamaz.";
    // A null string means no fault, as callers test `isNull`.
    return {};
}

Gorev<TcmbKurlari> KurServisi::tcmbdenAl()
{
    const QJsonObject yanit = co_await api.post("doviz/tcmb");
    (void)senkron.calistir();
    co_return TcmbKurlari{yanit["tarih"].toString(), yanit["yazilan"].toInt(), json::bayrak(yanit["onbellek"])};
}

Gorev<> KurServisi::kaydet(GunlukKur kur)
{
    // Rates with a fault end in an exception before the request, whether or not the caller has
    // checked them.
    if (const QString neden = kur.kusur(bugun.deger()); !neden.isNull())
        throw KuralHatasi(neden);
    co_await api.post("doviz/kur", QJsonObject{{"tarih", Bicim::sunucuTarih(kur.tarih)},
                                               {"kod", kur.kod},
                                               {"alis", kur.alis.m(6)},
                                               {"satis", kur.satis.m(6)}});
    (void)senkron.calistir();
}
