/*
 * Sends documents and receipts as e-documents, and guards against sending one twice when an answer
 * is lost. gor gives the user a snapshot; gonder syncs, compares it with the books, sets a lock in
 * the local database, posts, and has the lock settled by the outcome. Receipts get no such lock:
 * makbuzKes compares the service's list from before and after instead. What is open, the numbers
 * already seen and the receipts in doubt are held in memory, while locks left from an earlier run
 * are taken up by the constructor.
 */
#include "ebelge_servisi.h"

#include "cekirdek/senkron/kayit_kurallari.h"
#include "moduller/fatura/belge_durumu.h"
#include "ortak/json_listesi.h"

using namespace Qt::StringLiterals;

EbelgeServisi::EbelgeServisi(YerelVeritabani &veritabani, ApiIstemci &api, SenkronMotoru &motor,
                             OturumYoneticisi &oturum)
    : veritabani(veritabani)
    , api(api)
    , motor(motor)
    , oturum(oturum)
{
    (void)kalanlariKesinlestir();
}

EbelgeServisi &ebelgeServisiSaglayici(Kap &kap)
{
    return kap.tek<ebelgeServisiSaglayici>([&] {
        return std::make_unique<EbelgeServisi>(veritabaniSaglayici(kap), apiSaglayici(kap), senkronSaglayici(kap),
                                               oturumSaglayici(kap));
    });
}

// ---------------------------------------------------------------- what the user sees
static QString icerik(const Satir &satir, const std::function<bool(const QString &)> &gider)
{
    // The mark after each value tells "ab", "c" from "a", "bc", and the one after each row keeps
    // rows apart, so text that moves from one field to the next still counts as a change.
    QString sonuc;
    for (qsizetype i = 0; i < satir.hepsi().size(); ++i)
        if (gider(satir.sutunlar()[i]))
            sonuc += satir[int(i)].toString() + u'\x1f';
    return sonuc + u'\x1e';
}

static GorulenBelge belgeOku(VtDosyasi &d, const QString &id)
{
    const auto belge = d.satirOku("belgeler", id);
    if (!belge || belge->bayrak("silindi"))
        throw KuralHatasi("Belge bulunamadı; bu arada silinmiş olabilir.");
    GorulenBelge g{.belge = *belge, .cari = d.satirOku("cariler", belge->metin("cari_id")).value_or(Satir())};
    // A change in the shared columns, the state fields or arsiv alone must not make gonder report
    // that the document has changed. Cancelled, archived and already sent documents are caught by
    // gonderilebilir.
    const auto belgedeki = [](const QString &ad) {
        return !kayit::ortakSutunlar.contains(ad) && !kayit::durumAlanlari.contains(ad) && ad != "arsiv";
    };
    // Of the customer's card only these fields count; an edit to another one doesn't hold up the
    // sending.
    static const QSet<QString> alicidaki{"unvan", "ad",   "soyad", "vergi_dairesi", "vergi_no", "tc_kimlik_no",
                                         "adres", "ulke", "il",    "ilce",          "eposta"};
    g.icerik = icerik(g.belge, belgedeki) + icerik(g.cari, [](const QString &ad) { return alicidaki.contains(ad); });
    // The id decides between lines of equal sira. Without it they could come in another order next
    // time and look like a change.
    for (const Satir &s :
         d.oku("SELECT * FROM belge_satirlari WHERE belge_id = ? AND silindi = 0 ORDER BY sira, id", {id})) {
        g.icerik += icerik(s, belgedeki);
        ++g.satirSayisi;
    }
    return g;
}

Gorev<std::optional<GorulenBelge>> EbelgeServisi::gor(QString belgeId)
{
    // The map holds only a weak pointer, and the copies of the GorulenBelge keep it alive. While
    // one exists, a second caller gets an error if it is being sent and nullopt if it is merely
    // open. Once the last copy is gone, the document can be opened again.
    if (const auto baskasi = gorulenler.value(belgeId).lock()) {
        if (*baskasi)
            throw KuralHatasi("Bu belge şu anda gönderiliyor.");
        co_return std::nullopt;
    }
    const auto yolda = std::make_shared<bool>(false);
    // Entered before the first wait, so that a second call made during the reading finds it. If
    // the reading throws, yolda goes with this coroutine and the entry lapses.
    gorulenler[belgeId] = yolda;
    co_return co_await yenidenGor({.belge = {{"id", belgeId}}, .yolda = yolda});
}

Gorev<GorulenBelge> EbelgeServisi::yenidenGor(GorulenBelge gorulen)
{
    GorulenBelge yeni =
        co_await veritabani.okumaIsi([id = gorulen.belge.metin("id")](VtDosyasi &d) { return belgeOku(d, id); });
    // The same flag is carried over, so the document remains taken by whoever had it.
    yeni.yolda = gorulen.yolda;
    co_return yeni;
}

// ---------------------------------------------------------------- both sides in step
Gorev<> EbelgeServisi::esitle(int oturumNo)
{
    // Returns only after a whole round in the same session; otherwise it throws, with the reason
    // if there was a connection.
    const bool tamam = co_await motor.tamTur();
    api.ayniOturum(oturumNo);
    if (tamam)
        co_return;
    const SenkronDurumu &durum = motor.durum.deger();
    throw KuralHatasi(durum.cevrimici ? u"Gönderilmedi, çünkü kayıtlar sunucuyla eşitlenemedi: %1"_s.arg(durum.sonHata)
                                      : "E-belge göndermek için internet bağlantısı gerekli.");
}

// What of the document or its customer the service doesn't have yet: null when it has everything.
static QString bekleyen(VtDosyasi &d, const QString &belgeId, const QString &cariId)
{
    // Looks for waiting changes to the document, its lines and its customer. "hata IS NULL" is 0
    // for a refused packet and 1 for one that merely waits, so the refused one comes first and the
    // user learns the reason.
    const auto b =
        d.tek("SELECT b.tablo, g.hata FROM bekleyen_kayitlar b"
              " LEFT JOIN giden_kutusu g ON g.paket_id = b.paket_id WHERE (b.tablo = 'belgeler' AND"
              " b.kayit_id = ?1) OR (b.tablo = 'cariler' AND b.kayit_id = ?2) OR (b.tablo = 'belge_satirlari'"
              " AND b.kayit_id IN (SELECT id FROM belge_satirlari WHERE belge_id = ?1))"
              " ORDER BY g.hata IS NULL LIMIT 1",
              {belgeId, cariId});
    if (!b)
        return {};
    const QString ne = b->metin("tablo") == "cariler" ? "cari kartındaki" : "belgedeki";
    const QString neden = QJsonDocument::fromJson(b->metin("hata").toUtf8())["mesaj"].toString();
    return neden.isEmpty()
               ? u"Gönderilmedi: %1 son değişiklik henüz sunucuya ulaşmadı. Biraz sonra yeniden deneyin."_s.arg(ne)
               : u"Gönderilmedi: %1 son değişikliği sunucu kabul etmedi (%2)."_s.arg(ne, neden);
}

// Throws the first reason against sending. gonder calls it within its write, so the state that is
// checked is the one that gets locked.
static void gonderilebilir(VtDosyasi &d, const Satir &belge)
{
    if (belge.bayrak("iptal") || belge.bayrak("arsiv"))
        throw KuralHatasi("İptal edilmiş veya arşivdeki belge gönderilemez.");
    if (const QString durum = belge.metin("ebelge_durum"); !ebelgeGonderilebilir(durum))
        throw KuralHatasi(
            u"Bu belge daha önce gönderilmiş: %1 (%2)"_s.arg(belge.metin("ebelge_no"), ebelgeDurumMetni(durum)));
    if (const QString neden = bekleyen(d, belge.metin("id"), belge.metin("cari_id")); !neden.isNull())
        throw KuralHatasi(neden);
}

// ---------------------------------------------------------------- sending
struct EbelgeServisi::Yanit {
    std::optional<Gonderim> ebelge = {};
    std::exception_ptr ret = {}; // with neither of them nobody knows what has happened
};

Gorev<EbelgeServisi::Yanit> EbelgeServisi::iste(QString yol, std::optional<QJsonObject> govde)
{
    try {
        const QJsonObject yanit = co_await api.post(yol, govde);
        const QJsonObject ebelge = yanit["ebelge"].toObject();
        const QString no = ebelge["belge_no"].toString();
        if (no.isEmpty() || verilenNolar.contains(no)) // one that comes twice answers an older request
            co_return Yanit{};
        verilenNolar.insert(no);
        (void)oturum.benYenile();
        co_return Yanit{.ebelge = Gonderim{Gonderim::gonderildi, ebelge["tur"].toString(), no}};
    } catch (const ApiHatasi &hata) {
        // The refusal is handed back as a value because a handler can't contain co_await, and
        // gonder has to wait for a sync and lift its lock before it throws.
        if (hata.reddedildi())
            co_return Yanit{.ret = std::current_exception()};
    }
    co_return Yanit{};
}

Gorev<Gonderim> EbelgeServisi::gonder(GorulenBelge gorulen, QString yol, std::optional<QJsonObject> govde)
{
    const int oturumNo = api.oturumNo;
    *gorulen.yolda = true;
    // Clears the flag on every way out, exceptions included. Otherwise gor would go on saying that
    // the document is being sent.
    const auto bitti = qScopeGuard([yolda = gorulen.yolda] { *yolda = false; });
    co_await esitle(oturumNo);

    // One write: a save is either in it already, or meets the lock.
    const auto kilit = co_await veritabani.isle([gorulen](VtDosyasi &d) -> std::optional<GonderimKilidi> {
        const GorulenBelge simdiki = belgeOku(d, gorulen.belge.metin("id"));
        gonderilebilir(d, simdiki.belge);
        // The user agreed to other contents than these. No lock is set, and the caller learns it
        // as degisti.
        if (simdiki.icerik != gorulen.icerik)
            return {};
        for (const GonderimKilidi &k : GonderimKilidi::belirsizler(d)) // that pass has told what became of it
            if (k.belgeId == simdiki.belge.metin("id"))
                k.kaldir(d);
        // A lock that is still there belongs to a sending whose new state hasn't arrived by sync.
        if (GonderimKilidi::var(d, simdiki.belge))
            throw KuralHatasi("Bu belge gönderildi; yeni durumu birazdan görünür.");
        return GonderimKilidi::koy(d, simdiki.belge);
    });
    if (!kilit)
        co_return Gonderim{Gonderim::degisti};
    // Nothing has been posted yet, so the lock has to go before ayniOturum ends this; otherwise
    // the document would stay locked for no reason.
    if (api.oturumNo != oturumNo)
        co_await veritabani.isle([kilit](VtDosyasi &d) { kilit->kaldir(d); });
    api.ayniOturum(oturumNo);

    const Yanit yanit = co_await iste(yol, govde);
    if (yanit.ret) {
        co_await motor.tamTur(); // another device may have sent it: its new state comes before anybody here goes on
        co_await veritabani.isle([kilit](VtDosyasi &d) { kilit->kaldir(d); });
        std::rethrow_exception(yanit.ret);
    }
    (void)kesinlestir(*kilit, yanit.ebelge.has_value());
    if (yanit.ebelge)
        co_return *yanit.ebelge;
    // Neither a number nor a refusal came. The lock stays for kesinlestir to settle, and the
    // synced record is asked for what happened.
    api.ayniOturum(oturumNo);
    co_return co_await sonucuSor(kilit->belgeId);
}

Gorev<Gonderim> EbelgeServisi::sonucuSor(QString belgeId)
{
    // Without a whole round, a record that shows no sending proves nothing.
    if (!co_await motor.tamTur())
        co_return Gonderim{Gonderim::belirsiz};
    const auto belge = co_await veritabani.satirOku("belgeler", belgeId);
    if (!belge) // the books are those of another company by now
        co_return Gonderim{Gonderim::belirsiz};
    if (ebelgesiGitti(*belge))
        co_return Gonderim{Gonderim::gonderildi, {}, belge->metin("ebelge_no")};
    co_return Gonderim{Gonderim::izYok};
}

// A whole pass that begins after the answer brings what there is to know, however long it takes until one succeeds.
Gorev<> EbelgeServisi::kesinlestir(GonderimKilidi kilit, bool gitti)
{
    while (!co_await motor.tamTur()) {
        const QDateTime sonuncu = motor.durum.deger().sonSenkron;
        // The signal comes for other changes of the state too, so the wait goes on until the time
        // of the last sync itself has moved. Then the outer loop tries a round of its own.
        while (motor.durum.deger().sonSenkron == sonuncu)
            co_await QtFuture::connect(static_cast<DegerTemeli *>(&motor.durum), &DegerTemeli::degisti);
    }
    co_await veritabani.isle([=](VtDosyasi &d) { kilit.turdanSonra(d, gitti); });
}

Gorev<> EbelgeServisi::kalanlariKesinlestir() // of a program that ended before it knew
{
    const auto kilitler = co_await veritabani.okumaIsi(&GonderimKilidi::belirsizler);
    // These locks are settled side by side, none waiting for another. false is passed because no
    // answer is known for them.
    for (const GonderimKilidi &kilit : kilitler)
        (void)kesinlestir(kilit, false);
}

// ---------------------------------------------------------------- receipts
Gorev<std::optional<QJsonArray>> EbelgeServisi::makbuzlar(ApiIstemci::Sorgular sorgu)
{
    try {
        const QJsonObject yanit = co_await api.get("ebelge/belgeler", sorgu);
        // An empty list means that there are no receipts, nullopt that nobody knows. makbuzKes
        // must not take the second for the first, or it would count old receipts as new later on.
        if (yanit["data"].isArray())
            co_return yanit["data"].toArray();
    } catch (const ApiHatasi &) { // says no more than an unreadable answer
    }
    co_return std::nullopt;
}

static QString idsi(const QJsonValue &makbuz) { return alanMetni(makbuz, "id"); }

Gorev<Gonderim> EbelgeServisi::makbuzKes(QJsonObject makbuz)
{
    const int oturumNo = api.oturumNo;
    const QString cariId = makbuz["cari_id"].toString();
    co_await esitle(oturumNo);
    // An earlier receipt for this customer that got no answer is looked up first. If it is found
    // and equals this one, its result is returned and nothing is sent; if the list can't be read,
    // the result is belirsiz, also without sending. Only izYok lets the new one go on.
    if (belirsizMakbuzlar.contains(cariId)) {
        const bool ayni = belirsizMakbuzlar.value(cariId).makbuz == makbuz;
        const Gonderim onceki = co_await makbuzuAra(cariId);
        // makbuzuAra has already dropped the trace of the earlier receipt, so the same request
        // made again gets past this point.
        if (onceki.sonuc == Gonderim::gonderildi && !ayni)
            throw KuralHatasi(u"Yanıtı gelmeyen önceki makbuz gönderilmiş: %1. Bu makbuz gönderilmedi; o da gerekiyorsa "
                              "yeniden gönderin."_s.arg(onceki.belgeNo));
        if (onceki.sonuc != Gonderim::izYok)
            co_return onceki;
    }

    const auto cari = co_await veritabani.isle([cariId](VtDosyasi &d) {
        // No document is given, so only waiting changes to the customer's card can stop the
        // receipt.
        if (const QString neden = bekleyen(d, {}, cariId); !neden.isNull())
            throw KuralHatasi(neden);
        return d.satirOku("cariler", cariId);
    });
    if (!cari || cari->bayrak("silindi"))
        throw KuralHatasi("Cari bulunamadı; bu arada silinmiş olabilir.");
    const QString gun = makbuz["tarih"].toString();
    const QString vergiNo = cari->metin("vergi_no");
    // What it takes to recognise the receipt later: its contents, a search narrowed to this
    // customer and day, and the ids that were there before.
    MakbuzIzi iz{.makbuz = makbuz,
                 .sorgu = {{"yon", "giden"},
                           {"tur", "esmm"},
                           {"ara", vergiNo.isEmpty() ? cari->metin("tc_kimlik_no") : vergiNo},
                           {"baslangic", gun},
                           {"bitis", gun}}};
    // This has to be read before the post, since a receipt counts as new only by not being in it.
    // If it can't be read, nothing is sent.
    const auto oncekiler = co_await makbuzlar(iz.sorgu);
    if (!oncekiler)
        throw KuralHatasi("Gönderilmedi: makbuz listesi sunucudan okunamadı. Biraz sonra yeniden deneyin.");
    for (const QJsonValue &onceki : *oncekiler) {
        iz.oncekiler.insert(idsi(onceki));
        // With these numbers known, iste doesn't take the number of an older receipt for an answer
        // to this request.
        verilenNolar.insert(onceki["belge_no"].toString());
    }
    api.ayniOturum(oturumNo);

    const Yanit yanit = co_await iste("ebelge/smm", makbuz);
    if (yanit.ret)
        std::rethrow_exception(yanit.ret);
    motor.tetikle();
    if (yanit.ebelge) {
        belirsizMakbuzlar.remove(cariId);
        co_return *yanit.ebelge;
    }
    api.ayniOturum(oturumNo);
    // Stored before the search, so that the trace remains for the customer's next receipt if
    // nothing is found now.
    belirsizMakbuzlar[cariId] = iz;
    co_return co_await makbuzuAra(cariId);
}

Gorev<Gonderim> EbelgeServisi::makbuzuAra(QString cariId)
{
    if (!belirsizMakbuzlar.contains(cariId))
        co_return Gonderim{Gonderim::izYok};
    const MakbuzIzi iz = belirsizMakbuzlar.value(cariId);
    const auto simdikiler = co_await makbuzlar(iz.sorgu);
    if (!simdikiler)
        co_return Gonderim{Gonderim::belirsiz};
    // If the ids were a and b before and are a, b and c now, c is the receipt that was sent.
    for (const QJsonValue &makbuz : *simdikiler)
        if (!iz.oncekiler.contains(idsi(makbuz))) {
            belirsizMakbuzlar.remove(cariId);
            co_return Gonderim{Gonderim::gonderildi, {}, makbuz["belge_no"].toString()};
        }
    co_return Gonderim{Gonderim::izYok}; // it may still come: the customer's next one looks again
}
