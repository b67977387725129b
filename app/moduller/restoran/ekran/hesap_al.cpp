/*
 * Takes a ticket's bill through the till while the ticket is locked at the service. hesapAl turns
 * away a ticket whose earlier closing still waits, locks it, turns its items into a PosSiparisi
 * and waits for the till page opened over the calling one. Three callbacks on that order tie the
 * sale to the ticket: one takes the lock again before the sale, one adds the closing to what is
 * stored, one sends it afterwards. A shared flag, satiliyor, tells the scope guard whether a sale
 * still needs the lock when hesapAl ends.
 */
#include "hesap_al.h"

#include "cekirdek/bekleme.h"
#include "cekirdek/saglayicilar.h"
#include "moduller/hizli_satis/ekran/hizli_satis_ekrani.h"
#include "moduller/restoran/adisyon.h"
#include "moduller/restoran/adisyon_kapatma.h"
#include "ortak/bilesenler/bekleyis.h"
#include "ortak/bilesenler/okunacaklari_goster.h"
#include "ortak/bilesenler/ust_sayfa.h"

#include <QTimer>

using namespace std::chrono_literals;

// ---------------------------------------------------------------- the lock
// While the money is counted nobody changes the ticket. The service knows the lock by the device, so the same device
// may take it again.
namespace {
// Each al and birak raises the ticket's number in sira, and a release goes on only while the
// number is still its own. So the last wish for a ticket wins, however long an earlier release has
// been retrying.
class AdisyonKilidi : public QObject {
public:
    explicit AdisyonKilidi(Kap &kap) : api(apiSaglayici(kap)) {}

    // With the version that the bill was made of, only if nothing has changed since.
    Gorev<QJsonObject> al(QString adisyonId, std::optional<QJsonObject> surum = {})
    {
        // Raised before the request goes out: a release loop still waiting for this ticket sees
        // the new number and gives up, instead of unlocking what is being taken here.
        ++sira[adisyonId];
        oturumlar[adisyonId] = api.oturumNo;
        try {
            co_return co_await api.post(yol(adisyonId, "kilit"), surum, AdisyonKapatma::sabir);
        } catch (const ApiHatasi &h) {
            // Without a refusal the request may have reached the service, so the ticket is noted
            // and birak will release it more than once.
            if (!h.reddedildi())
                yanitsizlar << adisyonId;
            throw;
        }
    }

    // Until the service has heard of it: a table that stays locked can't be served.
    Gorev<> birak(QString adisyonId)
    {
        const int no = ++sira[adisyonId];
        // A new session ends the loop too, since it must not go on with what an earlier session
        // asked for.
        const int oturum = oturumlar[adisyonId] = api.oturumNo;
        // The waits between attempts are 2, 4, 8, 16 and then 30 seconds each, because twice 16 is
        // cut to 30.
        for (auto ara = 2s; no == sira.value(adisyonId) && oturum == api.oturumNo; ara = std::min(2 * ara, 30s)) {
            try {
                co_await api.post(yol(adisyonId, "kilit-birak"));
                // remove is true only for a ticket that was noted, and forgets it at once. The
                // lock request that got no answer may be carried out after this release, so three
                // more follow 2, 10 and 30 seconds later, each only if nothing newer was asked
                // for.
                if (yanitsizlar.remove(adisyonId))
                    for (const auto sonra : {2s, 10s, 30s})
                        QTimer::singleShot(sonra, this, [=, this] {
                            if (no == sira.value(adisyonId) && oturum == api.oturumNo)
                                (void)gecKilidiBirak(adisyonId);
                        });
                co_return;
            } catch (const ApiHatasi &h) {
                // A final refusal would be repeated by the next attempt; other failures are tried
                // again.
                if (h.kesinRed())
                    co_return;
            }
            co_await olayaKadar(QDeadlineTimer(ara));
        }
    }

    // Whether this session has it, or has seen to it that it is free.
    bool ilgili(const QString &adisyonId) const { return oturumlar.value(adisyonId, -1) == api.oturumNo; }

private:
    Gorev<> gecKilidiBirak(QString adisyonId) // that got no answer, and was carried out after its release
    {
        // Nobody awaits this, and a later timer of the three may still get through, so a failure
        // is dropped.
        try {
            co_await api.post(yol(adisyonId, "kilit-birak"));
        } catch (const ApiHatasi &) {
        }
    }

    static QString yol(const QString &adisyonId, const char *islem)
    {
        return "restoran/adisyonlar/" + ApiIstemci::parca(adisyonId) + '/' + islem;
    }

    ApiIstemci &api;
    // A number and not a flag, so that a loop can tell its own request from a later one for the
    // same ticket.
    QHash<QString, int> sira;      // of what was last asked for a ticket
    // An entry stays after the release, so ilgili is also true for a ticket that this session has
    // given back.
    QHash<QString, int> oturumlar; // in which that was
    QSet<QString> yanitsizlar;     // nobody knows whether they are locked
};
} // namespace

static AdisyonKilidi &adisyonKilidiSaglayici(Kap &kap)
{
    // Every caller has to share the same maps, or a new lock couldn't stop an older release.
    return kap.tek<adisyonKilidiSaglayici>([&] { return std::make_unique<AdisyonKilidi>(kap); });
}

// ---------------------------------------------------------------- the bill
struct HesapKayitlari { // what the sale needs of the books
    QSet<QString> stoklar;
    Satir cari;
};

static Gorev<HesapKayitlari> kayitlariOku(Kap &kap, QList<QJsonObject> kalemler, QString cariId, EtAyari et)
{
    QStringList idler;
    // The left side of << is evaluated first, so idler.last() is the stock id that was appended
    // just before, and et.kart gets the id of the same item.
    for (const QJsonObject &k : kalemler)
        idler << adisyon::metin(k, "stok_id") << et.kart(idler.last());
    idler.removeDuplicates();
    // The ids travel as one JSON text that json_each unfolds, so a single placeholder serves
    // however many items there are.
    const QString liste =
        QString::fromUtf8(QJsonDocument(QJsonArray::fromStringList(idler)).toJson(QJsonDocument::Compact));
    co_return co_await veritabaniSaglayici(kap).kisaOkuma([=](VtDosyasi &d) {
        HesapKayitlari k;
        for (const Satir &s :
             d.oku("SELECT id FROM stoklar WHERE silindi = 0 AND id IN (SELECT value FROM json_each(?))", {liste}))
            k.stoklar << s.metin("id");
        // A customer that is missing or marked as deleted gives an empty row, not an error.
        k.cari = d.tek("SELECT * FROM cariler WHERE silindi = 0 AND id = ?", {cariId}).value_or(Satir());
        return k;
    });
}

// The till goes on when its page has gone, so what it calls belongs to no page.
static Gorev<bool> satisOncesi(Kap &kap, QPointer<QWidget> kasa, QString adisyonId, QJsonValue surum,
                               std::shared_ptr<bool> satiliyor)
{
    const Bekleyis bekleyis(kasa, "Sunucudan yanıt bekleniyor…");
    try {
        // surum is the version that the till's lines were made of, so a ticket changed since then
        // is refused. Only after the answer is satiliyor set, and from then on the guard in
        // hesapAl leaves the lock alone.
        co_await adisyonKilidiSaglayici(kap).al(adisyonId, QJsonObject{{"surum", surum}});
        *satiliyor = true;
        co_return true;
    } catch (const ApiHatasi &h) {
        if (kasa)
            bildir(kasa, h.mesaj + " Satış kaydedilmedi" + (h.reddedildi() ? "." : "; yeniden deneyin."),
                   RozetTuru::hata);
    }
    co_return false;
}

static Gorev<> kayittanSonra(Kap &kap, QPointer<QWidget> pencere, QString belgeId, bool bolunmus)
{
    // The sale is stored by now, so no outcome here takes it back; the user is only told what
    // became of the table. pencere is checked after the wait because the window may have gone.
    const auto sonuc = co_await adisyonKapatmaSaglayici(kap).kapat(belgeId);
    if (sonuc == AdisyonKapatma::Sonuc::reddedildi && pencere)
        (void)okunacaklariGoster(kap, pencere); // the till's page goes meanwhile
    if (sonuc == AdisyonKapatma::Sonuc::bekliyor && pencere)
        co_await onayIste(pencere, "Masa güncellenemedi", "Anladım",
                          "Satış kaydedildi ama internet olmadığı için masa henüz güncellenemedi. Bağlantı gelince "
                          "kendiliğinden düzelir. " +
                              QString(bolunmus ? hesap::kalanSonra : "Bu masadan YENİDEN hesap almayın."));
}

static Gorev<bool> kasadaSat(QPointer<Ekran> ekran, PosSiparisi siparis)
{
    auto *kasa = new HizliSatisEkrani({ekran->kap, ekran->kabuk, "/hizli-satis"}, std::move(siparis));
    // Shared, because the handler belongs to the page and not to this coroutine. It starts as
    // false, so a page that closes without bitti counts as not sold.
    const auto satildi = std::make_shared<bool>(false);
    QObject::connect(kasa, &HizliSatisEkrani::bitti, kasa, [kasa, satildi](bool s) {
        *satildi = s;
        ustSayfaKapat(kasa);
    });
    co_await ustSayfaAc(ekran, kasa);
    co_return *satildi;
}

Gorev<bool> hesapAl(Ekran *acan, HesapIstegi istek)
{
    // The page may be closed during any wait below, so it is held weakly and checked before use,
    // while kap is fetched from it now.
    const QPointer<Ekran> ekran = acan;
    const QPointer<QWidget> pencere = acan->window();
    Kap &kap = acan->kap;
    const QString id = istek.adisyonId;
    AdisyonKilidi &kilit = adisyonKilidiSaglayici(kap);
    const auto uyar = [&](const QString &metin) {
        if (ekran)
            bildir(ekran, metin, RozetTuru::uyari);
    };

    // Asked before the lock is taken and the guard exists, so turning the user away leaves nothing
    // to release.
    if (AdisyonKapatma &kapatma = adisyonKapatmaSaglayici(kap); co_await kapatma.bekliyor(id)) {
        uyar(kapatma.odendi(id)
                 ? "Bu hesap alındı; masa, internet gelince kendiliğinden boşalır. YENİDEN hesap almayın."
                 : QString("Bölünmüş hesap masaya henüz işlenemedi (internet). ") + hesap::kalanSonra);
        co_return false;
    }
    QJsonObject adisyon;
    // The first reason not to open the till. Later checks run only while it is empty, and it is
    // shown once at the end.
    QString kusur;
    // Also when the till's page has been taken away, unless its sale goes on without it.
    const auto satiliyor = std::make_shared<bool>(false);
    // Set up before al, so that a lock request that failed without an answer is released as well.
    // ilgili keeps it from acting on a lock of an earlier session.
    auto birak = qScopeGuard([kilit = QPointer(&kilit), id, satiliyor] {
        if (kilit && kilit->ilgili(id) && !*satiliyor)
            (void)kilit->birak(id);
    });
    try {
        adisyon = co_await kilit.al(id);
        if (ekran && istek.guncel)
            istek.guncel(adisyon);
        QList<QJsonObject> kalemler = adisyon::odenecekler(adisyon);
        if (istek.secim && !hesap::masadakineUydur(*istek.secim, kalemler))
            kusur = "Seçilen ürünler masada değişmiş; yeniden seçin.";
        const EtAyari et = co_await etAyariSaglayici(kap).ilk();
        const HesapKayitlari kayitlar = co_await kayitlariOku(kap, kalemler, adisyon::metin(adisyon, "cari_id"), et);
        PosSiparisi siparis{.baslik = adisyon::baslik(adisyon, istek.paket) + (istek.secim ? " (bölünmüş hesap)" : ""),
                            .cari = kayitlar.cari,
                            .satirlar = hesap::satirlar(kalemler, istek.secim, kayitlar.stoklar, et),
                            .elleKapatma = hesap::elleKapatma(istek.secim.has_value())};
        if (kusur.isEmpty() && siparis.satirlar.isEmpty())
            kusur = "Hesaba girecek ürün yok.";
        if (kusur.isEmpty() && siparis.satirlar.size() > hesap::enCokSatir)
            kusur = QString("Bir satışa en çok %1 farklı ürün sığar. \"İşlemler › Hesabı böl\" ile parça parça alın.")
                        .arg(hesap::enCokSatir);
        if (kusur.isEmpty() && ekran) {
            const AdisyonKapama kapama{id, istek.secim ? std::optional(hesap::odenenler(*istek.secim)) : std::nullopt,
                                       adisyon["surum"]};
            // The callbacks copy what they need, since the sale may outlast this coroutine; only
            // kap is held by reference and has to live longer.
            siparis.satisOncesi = [=, &kap, surum = adisyon["surum"]] {
                return satisOncesi(kap, pencere, id, surum, satiliyor);
            };
            siparis.kayittaBirlikte = [=, &kap](QString belgeId) {
                return adisyonKapatmaSaglayici(kap).kayda(kapama, belgeId);
            };
            siparis.kayittanSonra = [=, &kap, bolunmus = istek.secim.has_value()](QString belgeId) {
                return kayittanSonra(kap, pencere, belgeId, bolunmus);
            };
            QStringList fiyatsizlar; // the waiter who ordered them couldn't give them one
            for (const FaturaSatiri &s : std::as_const(siparis.satirlar))
                if (s.fiyat.sifir())
                    fiyatsizlar << s.ad;
            // A missing price is only a warning, because it can be entered at the till that opens
            // next.
            if (!fiyatsizlar.isEmpty())
                uyar(fiyatsizlar.join(", ") + " fiyatsız. Satırı düzenleyip fiyatını girin.");
            if (co_await kasadaSat(ekran, siparis)) {
                birak.dismiss(); // closing the ticket has taken the lock away
                co_return true;
            }
        }
    } catch (const std::exception &) {
        if (ekran)
            hataGoster(ekran);
    }
    // Reached when the till never opened or closed without a sale. Clearing satiliyor lets the
    // guard release the lock on return, even if satisOncesi had set it.
    if (!kusur.isEmpty())
        uyar(kusur);
    *satiliyor = false;
    co_return false;
}

static Gorev<> kalanKilidiBirak(Kap &kap, QString adisyonId)
{
    // A bill that was paid stays locked until its table is closed.
    if (!co_await adisyonKapatmaSaglayici(kap).bekliyor(adisyonId) && !adisyonKilidiSaglayici(kap).ilgili(adisyonId))
        co_await adisyonKilidiSaglayici(kap).birak(adisyonId);
}

void kalanKilitleriBirak(Kap &kap, const QStringList &adisyonlar)
{
    // Each ticket runs on its own, so one that keeps retrying doesn't hold up the others.
    for (const QString &id : adisyonlar)
        (void)kalanKilidiBirak(kap, id);
}
