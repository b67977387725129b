#include "adisyon_kapatma.h"

#include "adisyon.h"
#include "cekirdek/okunacaklar.h"
#include "cekirdek/saglayicilar.h"
#include "hesap.h"
#include "ortak/json_listesi.h"
#include "ortak/sirket.h"

using namespace std::chrono_literals;

AdisyonKapatma &adisyonKapatmaSaglayici(Kap &kap)
{
    return kap.tek<adisyonKapatmaSaglayici>([&] { return std::make_unique<AdisyonKapatma>(kap); });
}

AdisyonKapatma::AdisyonKapatma(Kap &kap) : Deger(QSet<QString>()), kap(kap)
{
    sirketSaglayici(kap).izle(this, [this](const QString &) { (void)sirada(); });
    // Whatever page is open: until then other devices show the table as one that hasn't paid.
    senkronDurumSaglayici(kap).izle(this, [this, calisiyordu = true](const SenkronDurumu &d) mutable {
        if (std::exchange(calisiyordu, d.calisiyor) && !d.calisiyor && d.cevrimici)
            (void)gonder();
    });
}

// ---------------------------------------------------------------- the queue
// A device setting, whose length is also what another user is told before he takes the device over.
static QList<QJsonObject> kuyruk(VtDosyasi &d)
{
    return nesneler(QJsonDocument::fromJson(d.ayarOku("rst_bekleyen_kapat").toUtf8()).array());
}
static void kuyrukYaz(VtDosyasi &d, const QList<QJsonObject> &kayitlar)
{
    QJsonArray dizi;
    for (const QJsonObject &k : kayitlar)
        dizi << k;
    d.ayarYaz("rst_bekleyen_kapat",
              dizi.isEmpty() ? QString() : QString::fromUtf8(QJsonDocument(dizi).toJson(QJsonDocument::Compact)));
}

Gorev<> AdisyonKapatma::kayda(AdisyonKapama kapama, QString belgeId)
{
    QJsonObject kayit{
        {"adisyon_id", kapama.adisyonId}, {"belge_id", belgeId}, {"sirket_id", apiSaglayici(kap).sirketId}};
    if (kapama.kalemler)
        kayit["kalemler"] = *kapama.kalemler;
    if (!kapama.surum.isNull())
        kayit["surum"] = kapama.surum;
    co_await veritabaniSaglayici(kap).isle([kayit](VtDosyasi &d) {
        QList<QJsonObject> kayitlar = kuyruk(d);
        if (std::ranges::none_of(kayitlar, [&](const QJsonObject &k) { return k["belge_id"] == kayit["belge_id"]; }))
            kuyrukYaz(d, kayitlar << kayit);
    });
}

// Read where it is written, so that a later answer is never an older state.
Gorev<QList<QJsonObject>> AdisyonKapatma::sirada()
{
    QList<QJsonObject> kayitlar = co_await veritabaniSaglayici(kap).isle([](VtDosyasi &d) { return kuyruk(d); });
    const QString sirket = apiSaglayici(kap).sirketId;
    kayitlar.removeIf([&](const QJsonObject &k) { return k["sirket_id"] != sirket; });
    QSet<QString> adisyonlar;
    bolunmusler.clear();
    for (const QJsonObject &k : kayitlar) {
        const QString id = k["adisyon_id"].toString();
        adisyonlar << id;
        if (k.contains("kalemler"))
            bolunmusler << id;
    }
    koy(adisyonlar);
    co_return kayitlar;
}

// ---------------------------------------------------------------- the service
static QString adisyonYolu(const QJsonObject &kayit, const QString &islem)
{
    return "restoran/adisyonlar/" + ApiIstemci::parca(kayit["adisyon_id"].toString()) + u'/' + islem;
}

// The ticket as it was when the bill was taken: the answer to something before it has come once more.
static bool eskiYanit(const QJsonObject &yanit, const QJsonObject &kayit)
{
    return kayit.contains("surum") && adisyon::metin(yanit, "durum") == "acik" &&
           adisyon::sayi(yanit, "surum") <= adisyon::sayi(kayit, "surum");
}

Gorev<AdisyonKapatma::Sonuc> AdisyonKapatma::gonder(QJsonObject kayit, bool yeniden)
{
    const QString belgeId = kayit["belge_id"].toString();
    QJsonObject istek{{"belge_id", belgeId}};
    if (kayit.contains("kalemler"))
        istek["kalemler"] = kayit["kalemler"];
    QString neden;
    try {
        ApiIstemci &api = apiSaglayici(kap);
        if (api.sirketId != kayit["sirket_id"].toString()) // another company was opened meanwhile
            co_return Sonuc::bekliyor;
        const auto sure = yeniden ? ApiIstemci::olaganSure : sabir;
        if (eskiYanit(co_await api.post(adisyonYolu(kayit, "kapat"), istek, sure), kayit))
            co_return Sonuc::bekliyor;
    } catch (const ApiHatasi &h) {
        const bool yok = h.durumKodu == 404; // twice, and it is believed
        if (!h.kesinRed() || (yok && !yeniden))
            co_return Sonuc::bekliyor;
        if (!yok)
            neden = h.mesaj +
                    (h.kod == "ADISYON_KAPALI"
                         ? " Başka bir satışla da alınmış olabilir; satışlara bakın, iki kez alındıysa "
                           "birini iptal edin."
                         : " Masaya bakın; hesabı yeniden almayın, " + hesap::elleKapatma(kayit.contains("kalemler")));
    }
    co_await veritabaniSaglayici(kap).isle([belgeId, neden](VtDosyasi &d) {
        QList<QJsonObject> kayitlar = kuyruk(d);
        if (!kayitlar.removeIf([&](const QJsonObject &k) { return k["belge_id"] == belgeId; }))
            return; // the sale and a pass may both have sent it
        kuyrukYaz(d, kayitlar);
        if (!neden.isEmpty())
            okunacaklar::ekle(d, "Satış kaydedildi ama masası kapatılamadı: " + neden);
    });
    co_await sirada();
    if (neden.isEmpty())
        co_return Sonuc::kapandi;
    if (!deger().contains(kayit["adisyon_id"].toString())) { // it is put right by hand, which a lock would forbid
        try {
            co_await apiSaglayici(kap).post(adisyonYolu(kayit, "kilit-birak"), {}, sabir);
        } catch (const ApiHatasi &) { // it runs out by itself
        }
    }
    co_return Sonuc::reddedildi;
}

Gorev<AdisyonKapatma::Sonuc> AdisyonKapatma::kapat(QString belgeId)
{
    for (const QJsonObject &kayit : co_await sirada())
        if (kayit["belge_id"] == belgeId)
            co_return co_await gonder(kayit, false);
    co_return Sonuc::kapandi; // a pass has been faster
}

Gorev<> AdisyonKapatma::gonder()
{
    if (!suren.isFinished()) {
        co_await suren;
        co_return;
    }
    QPromise<void> soz;
    soz.start();
    suren = soz.future();
    const auto bitir = qScopeGuard([&soz] { soz.finish(); });
    for (const QJsonObject &kayit : co_await sirada())
        co_await gonder(kayit, true);
}

Gorev<bool> AdisyonKapatma::bekliyor(QString adisyonId)
{
    co_await sirada();
    if (deger().contains(adisyonId))
        co_await gonder();
    co_return deger().contains(adisyonId);
}
