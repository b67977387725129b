#include "kur_servisi.h"

#include "cekirdek/json.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

QString GunlukKur::kusur(QDate bugun) const
{
    if (!alis.y(6).pozitif() || !satis.y(6).pozitif())
        return u"Kurlar sıfırdan büyük olmalıdır."_s;
    if (alis > satis)
        return u"Alış kuru satış kurundan büyük olamaz."_s;
    if (tarih > bugun) // it would be the latest one until then
        return u"Kur tarihi bugünden sonra olamaz."_s;
    return {};
}

Gorev<TcmbKurlari> KurServisi::tcmbdenAl()
{
    const QJsonObject yanit = co_await api.post(u"doviz/tcmb"_s);
    (void)senkron.calistir();
    co_return TcmbKurlari{yanit["tarih"].toString(), yanit["yazilan"].toInt(), json::bayrak(yanit["onbellek"])};
}

Gorev<> KurServisi::kaydet(GunlukKur kur)
{
    if (const QString neden = kur.kusur(bugun.deger()); !neden.isNull())
        throw KuralHatasi(neden);
    co_await api.post(u"doviz/kur"_s, QJsonObject{{"tarih", Bicim::sunucuTarih(kur.tarih)},
                                                  {"kod", kur.kod},
                                                  {"alis", kur.alis.m(6)},
                                                  {"satis", kur.satis.m(6)}});
    (void)senkron.calistir();
}
