#include "yazar_kasa_satisi.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/fatura/fatura_servisi.h"
#include "yazar_kasa_takibi.h"
#include "yazar_kasa_taslagi.h"

using namespace Qt::StringLiterals;

static Gorev<> belgeYaz(Kap &kap, QJsonObject satis)
{
    QJsonObject taslak = satis["taslak"].toObject();
    if (taslak["pos_id"].toString().isEmpty())
        taslak["pos_id"] = satis["pos_id"];
    satis["taslak"] = taslak;
    const auto cari = co_await veritabaniSaglayici(kap).satirOku(u"cariler"_s, taslak["cari_id"].toString());
    if (!cari || cari->bayrak("silindi"))
        throw KuralHatasi(u"Satışın müşterisi bu cihazda bulunamadı. Senkron yapıp yeniden deneyin."_s);
    co_await faturaServisiSaglayici(kap).kaydet(yazarKasaTaslagi(satis, *cari));
}

// When it gets lost, the list of receipts still shows the sale as open, and settling it there reports it again.
static Gorev<> sessizceBildir(ApiIstemci &api, QString yol)
{
    try {
        co_await api.post(yol);
    } catch (const std::exception &) {
    }
}

Gorev<QString> yazarKasaSatisiKaydet(Kap &kap, QJsonObject satis, bool bildirimiBekle)
{
    const QString belgeId = satis["belge_id"].toString();
    if (belgeId.isEmpty()) // without one the same sale could be saved twice
        throw KuralHatasi(u"Satışın kaydı okunamadı. Listeyi yenileyip yeniden deneyin."_s);

    YerelVeritabani &veritabani = veritabaniSaglayici(kap);
    bool kayitli = (co_await veritabani.satirOku(u"belgeler"_s, belgeId)).has_value();
    if (!kayitli && bildirimiBekle) {
        if (!co_await senkronSaglayici(kap).tamTur())
            throw KuralHatasi(u"Satışın başka bir cihazda kaydedilip kaydedilmediğine bakılamadı. İnternet "
                              u"bağlantınızı kontrol edip yeniden deneyin."_s);
        kayitli = (co_await veritabani.satirOku(u"belgeler"_s, belgeId)).has_value();
    }
    if (!kayitli)
        co_await belgeYaz(kap, satis);

    const QString yol = satisYolu(satis) + "/belge"_L1;
    if (bildirimiBekle)
        co_await apiSaglayici(kap).post(yol);
    else
        (void)sessizceBildir(apiSaglayici(kap), yol);
    co_return belgeId;
}
