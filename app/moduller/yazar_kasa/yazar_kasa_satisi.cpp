#include "yazar_kasa_satisi.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/kasa/kasalar.h"
#include "ortak/sirket.h"
#include "yazar_kasa_takibi.h"
#include "yazar_kasa_taslagi.h"

#include <QJsonArray>

using namespace Qt::StringLiterals;

static bool duruyor(VtDosyasi &d, const QString &tablo, const QJsonValue &id)
{
    const auto kayit = d.satirOku(tablo, id.toString());
    return kayit && !kayit->bayrak("silindi");
}

// The draft of the sale without what has been deleted since, for the receipt is there all the same. Goods without their
// card stay as text. For a sale that is settled later, the company's default cash box takes the place of one that has
// gone.
static QJsonObject bugunkuTaslak(VtDosyasi &d, const QJsonObject &satis, const QString &sirketId, bool sonradan)
{
    QJsonObject taslak = satis["taslak"].toObject();
    if (!duruyor(d, "banka_poslari", taslak["pos_id"]))
        taslak["pos_id"] = duruyor(d, "banka_poslari", satis["pos_id"]) ? satis["pos_id"] : QJsonValue();
    if (!duruyor(d, "kasalar", taslak["kasa_id"]))
        taslak["kasa_id"] = sonradan ? varsayilanKasa(d, sirketId) : QString();
    QJsonArray satirlar;
    for (const QJsonValue &s : taslak["satirlar"].toArray()) {
        QJsonObject satir = s.toObject();
        if (satir["tip"] == "stok" && !duruyor(d, "stoklar", satir["stok_id"])) {
            satir["tip"] = "manuel";
            satir["stok_id"] = QJsonValue();
        }
        satirlar << satir;
    }
    taslak["satirlar"] = satirlar;
    return taslak;
}

using Birlikte = std::function<Gorev<>(QString belgeId)>;

static Gorev<> belgeYaz(Kap &kap, QJsonObject satis, bool sonradan, Birlikte birlikte)
{
    YerelVeritabani &veritabani = veritabaniSaglayici(kap);
    const QJsonObject taslak =
        co_await veritabani.kisaOkuma([=, sirket = sirketSaglayici(kap).deger()](VtDosyasi &d) {
            return bugunkuTaslak(d, satis, sirket, sonradan);
        });
    satis["taslak"] = taslak;
    const auto cari = co_await veritabani.satirOku("cariler", taslak["cari_id"].toString());
    if (!cari || cari->bayrak("silindi"))
        throw KuralHatasi("Satışın müşterisi bu cihazda bulunamadı. Senkron yapıp yeniden deneyin.");
    FaturaServisi &faturalar = faturaServisiSaglayici(kap);
    const FaturaTaslagi belge = yazarKasaTaslagi(satis, *cari);
    if (sonradan && !birlikte) {
        co_await faturalar.kaydet(belge);
        co_return;
    }
    // At the counter nobody waits for the server to give a number.
    co_await veritabani.yazimda([belge, birlikte, &faturalar]() -> Gorev<> {
        const QString id = co_await faturalar.kaydet(belge);
        if (birlikte)
            co_await birlikte(id);
    });
}

// When it gets lost, the list of receipts still shows the sale as open, and settling it there reports it again.
static Gorev<> sessizceBildir(ApiIstemci &api, QString yol)
{
    try {
        co_await api.post(yol);
    } catch (const std::exception &) {
    }
}

Gorev<QString> yazarKasaSatisiKaydet(Kap &kap, QJsonObject satis, bool bildirimiBekle, Birlikte birlikte)
{
    const QString belgeId = satis["belge_id"].toString();
    if (belgeId.isEmpty()) // without one the same sale could be saved twice
        throw KuralHatasi("Satışın kaydı okunamadı. Listeyi yenileyip yeniden deneyin.");

    YerelVeritabani &veritabani = veritabaniSaglayici(kap);
    bool kayitli = (co_await veritabani.satirOku("belgeler", belgeId)).has_value();
    if (!kayitli && bildirimiBekle) {
        if (!co_await senkronSaglayici(kap).tamTur())
            throw KuralHatasi(u"Satışın başka bir cihazda kaydedilip kaydedilmediğine bakılamadı. İnternet "
                              u"bağlantınızı kontrol edip yeniden deneyin."_s);
        kayitli = (co_await veritabani.satirOku("belgeler", belgeId)).has_value();
    }
    if (!kayitli)
        co_await belgeYaz(kap, satis, bildirimiBekle, std::move(birlikte));

    const QString yol = satisYolu(satis) + "/belge";
    if (bildirimiBekle)
        co_await apiSaglayici(kap).post(yol);
    else
        (void)sessizceBildir(apiSaglayici(kap), yol);
    co_return belgeId;
}
