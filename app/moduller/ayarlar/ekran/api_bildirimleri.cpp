/*
 * Edits an application's webhook settings, tests them, and lists the notifications sent to it and
 * the requests it made. In the form, saving and testing both write through ayarlariYaz, which also
 * moves the state that counts as saved, so a test leaves no unsaved changes behind. The two lists
 * differ in path, columns and empty text, and share listeGoster, which fetches the rows before it
 * opens a window. The column helpers keep the shown text apart from the value that sorts.
 */
#include "api_bildirimleri.h"

#include "api_anahtarlari.h"
#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/json_listesi.h"

static QString uygulamaYolu(const QJsonObject &u)
{
    return "api-uygulamalari/" + ApiIstemci::parca(alanMetni(u, "id"));
}

// ---------------------------------------------------------------- settings
static QList<KodSecenegi> olaySecenekleri(const QJsonObject &hesap, const QStringList &izinler)
{
    // Scope names by code, so that a locked event can name the permission it lacks.
    QHash<QString, QString> kapsamAdlari;
    for (const QJsonObject &k : nesneler(hesap["kapsamlar"]))
        kapsamAdlari[k["kod"].toString()] = k["ad"].toString();
    QList<KodSecenegi> secenekler;
    for (const QJsonObject &o : nesneler(hesap["olaylar"])) {
        const QString kod = o["kod"].toString();
        const QString kapsam = o["kapsam"].toString();
        // An event whose scope the application lacks stays in the list, with the reason as its
        // text. For code "a" and missing scope "b" that reads: a · "b" izni gerekir, with the
        // scope's name in place of "b" if the service gave one.
        const bool izinli = izinler.contains(kapsam);
        secenekler.append({kod, o["ad"].toString(),
                           izinli ? kod : kod + " · \"" + kapsamAdlari.value(kapsam, kapsam) + "\" izni gerekir",
                           izinli});
    }
    return secenekler;
}

WebhookFormu::WebhookFormu(Kap &kap, const QJsonObject &hesap, const QJsonObject &uygulama)
    : FormPenceresi({.baslik = uygulama["ad"].toString() + " — bildirimler (webhook)",
                     .ikon = "zil",
                     .genislik = 560,
                     .vazgecMetni = "Kapat"})
    , kap(kap)
    , yol(uygulamaYolu(uygulama))
    , adres(new MetinAlani("Bildirim adresi (https://)", {.deger = uygulama["webhook_url"].toString(),
                                                          .yerTutucu = "https://magazam.example/zelmora",
                                                          .uzunluk = 500}))
    , olaylar(
          new KodSecimi(olaySecenekleri(hesap, metinler(uygulama["kapsamlar"])), metinler(uygulama["webhook_olaylar"])))
    , sirYeri(sutun({}))
    , deneme(new AracDugmesi("Kaydet ve test gönder"))
{
    // A test needs somewhere to send to, so the button follows the trimmed address; spaces alone
    // count as empty.
    const auto adresVar = [this] { deneme->setEnabled(!adres->deger().trimmed().isEmpty()); };
    connect(adres, &AlanCercevesi::degisti, this, adresVar);
    connect(deneme, &QAbstractButton::clicked, this, [this] { (void)dene(); });
    // The signal reports changes, so the first state of the button is set by hand.
    adresVar();
    // Taken from the fields, not from `uygulama`, so that both sides of the comparison in
    // kaydedilmemis() have been through the same trimming and the form opens as unchanged.
    kaydedilen = veri();
    sirriGoster(uygulama["webhook_sir"].toString());
    govdeVer(sutun({(new Yazi("Seçtiğiniz olaylarda (fatura kesildi, stok değişti…) Zelmora yazılımınızın adresine "
                              "anında bildirim gönderir. Programdan, mobilden ya da API'den yapılan tüm değişiklikler "
                              "bildirilir. Adresi boş bırakırsanız bildirim kapanır.",
                              yaziTipi(13), R::ikincil))
                        ->sarili(),
                    adres, new Yazi("Olaylar", yaziTipi(13.5, QFont::Bold)), olaylar, sirYeri},
                   12),
             {deneme});
}

void WebhookFormu::sirriGoster(const QString &sir)
{
    // An empty widget takes the place when there is no secret, which also removes a row shown
    // earlier.
    yerineKoy(sirYeri, sir.isEmpty() ? new QWidget : anahtarSatiri("İmza sırrı (X-Zelmora-Imza doğrulaması)", sir));
}

QJsonObject WebhookFormu::veri() const
{
    // The same object is sent and compared with `kaydedilen`; a space added at the end of the
    // address is therefore no change.
    return {{"webhook_url", adres->deger().trimmed()},
            {"webhook_olaylar", QJsonArray::fromStringList(olaylar->secilenler())}};
}

Gorev<bool> WebhookFormu::ayarlariYaz()
{
    // Read once, before the wait. What is typed while the request runs is not in `yeni`, and so
    // still counts as unsaved afterwards.
    const QJsonObject yeni = veri();
    const auto yanit = co_await yaz(this, [&api = apiSaglayici(kap), yol = yol, yeni] { return api.put(yol, yeni); });
    // After a failure `kaydedilen` keeps its old value, so the form goes on reporting unsaved
    // changes.
    if (yanit) {
        kaydedilen = yeni;
        // The secret comes from the answer, so one that the service first gives with this save
        // appears without reopening the form.
        sirriGoster((*yanit)["uygulama"]["webhook_sir"].toString());
    }
    co_return yanit.has_value();
}

Gorev<WebhookFormu::Sonuc> WebhookFormu::kaydet()
{
    // A running test is already writing the settings; saving meanwhile is refused, which keeps the
    // form open until the test is over.
    if (deneniyor || !co_await ayarlariYaz())
        co_return false;
    bildir(this, adres->deger().trimmed().isEmpty() ? "Bildirimler kapatıldı." : "Kaydedildi.");
    co_return true;
}

Gorev<> WebhookFormu::dene()
{
    // The order matters: when the fields are invalid, `||` stops before the exchange and the flag
    // stays unset. Otherwise exchange sets it and returns the old value, so a second call during a
    // test sees true and leaves.
    if (!alanlariDogrula(this) || std::exchange(deneniyor, true))
        co_return;
    deneme->setMesgul(true);
    // The test request carries no settings of its own, so the fields are written first, and a
    // failed write skips the test.
    if (co_await ayarlariYaz()) {
        const auto yanit =
            co_await yaz(this, [&api = apiSaglayici(kap), yol = yol] { return api.post(yol + "/webhook-test"); });
        if (yanit) {
            // An answer from the service doesn't yet mean that the notification arrived; that is
            // told by "durum" inside "teslim". With "tamam" and code 200 the message ends in (HTTP
            // 200), otherwise it gives the reported error.
            const QJsonValue teslim = (*yanit)["teslim"];
            if (teslim["durum"] == "tamam")
                bildir(this, QString("Deneme bildirimi ulaştı (HTTP %1).").arg(teslim["yanit_kodu"].toInt()));
            else
                bildir(this, "Deneme bildirimi ulaşmadı: " + teslim["hata"].toString(), RozetTuru::uyari);
        }
    }
    // Reached after a failed write or test too, so that the button and kaydet() work again.
    deneme->setMesgul(false);
    deneniyor = false;
}

// ---------------------------------------------------------------- lists
static Sutun<QJsonObject> zamanSutunu(const char *alan)
{
    // The lambdas keep the bare pointer, not a copy of the text, so `alan` must outlive the table;
    // the callers pass string literals.
    auto s = metinSutunu("Zaman",
                         [alan](const QJsonObject &k) { return Bicim::tarihSaat(k[QLatin1String(alan)].toVariant()); },
                         {.genislik = 150, .sayisal = true});
    // Sorts by the text as it came from the service, not by the formatted date in the cell.
    s.siralama = [alan](const QJsonObject &k) -> SiraAnahtari { return k[QLatin1String(alan)].toString(); };
    return s;
}
static Sutun<QJsonObject> sayiSutunu(const QString &baslik, const char *alan, int genislik, const QString &birim = {})
{
    // One reader for both the text and the sort key. A missing field reads as 0. Sorting by number
    // puts 90 before 1000, which sorting by the shown "90 ms" and "1000 ms" would reverse.
    const auto sayi = [alan](const QJsonObject &k) { return k[QLatin1String(alan)].toInteger(); };
    return {.baslik = baslik,
            .metin = [=](const QJsonObject &k) { return QString::number(sayi(k)) + birim; },
            .genislik = genislik,
            .saga = true,
            .sayisal = true,
            .siralama = [=](const QJsonObject &k) -> SiraAnahtari { return sayi(k); }};
}

// Asks first, and opens the window with what came.
static Gorev<> listeGoster(Ekran &ekran, QString baslik, QString yol, QString alan, QList<Sutun<QJsonObject>> sutunlar,
                           BosBicimi bos)
{
    // The texts and columns are parameters by value because they are used after this wait, when
    // the caller's own may be gone. `ekran` is a reference and has to live until the list is
    // closed.
    const auto yanit = co_await yaz(&ekran, [&api = apiSaglayici(ekran.kap), yol] { return api.get(yol); });
    if (!yanit)
        co_return;
    QList<QJsonObject> satirlar = nesneler((*yanit)[alan]);
    // Neither list is asked for an id of its own; the position in the answer serves as row key, so
    // two identical rows become 0 and 1.
    for (qsizetype i = 0; i < satirlar.size(); ++i)
        satirlar[i]["_sira"] = i; // equal ones stay distinct
    auto *tablo = new VeriTablosu<QJsonObject>(ekran.kabuk, sutunlar, 760,
                                               [](const QJsonObject &k) { return alanMetni(k, "_sira"); });
    tablo->bosVer(new BosDurum(bos));
    tablo->satirlariVer(satirlar);
    tablo->setMinimumHeight(440);
    // The list is for reading, so the save step has nothing to write and answers true at once.
    co_await formAc(&ekran,
                    {.baslik = baslik, .ikon = bos.ikon, .genislik = 820, .kaydetMetni = {}, .vazgecMetni = "Kapat"},
                    sutun({esnek(tablo)}), []() -> Gorev<bool> { co_return true; });
}

Gorev<> teslimleriGoster(Ekran *ekran, QJsonObject u)
{
    // A code of 0, or none, is left out: "tamam" with 200 gives "Ulaştı · 200", "hata" without a
    // code gives "Ulaşmadı". Any other state is shown as still to be retried.
    const auto durum = [](const QJsonObject &t) {
        const QString d = t["durum"].toString();
        const int kod = t["yanit_kodu"].toInt();
        const QString ek = kod ? " · " + QString::number(kod) : QString();
        return d == "tamam"  ? std::pair("Ulaştı" + ek, RozetTuru::basari)
               : d == "hata" ? std::pair("Ulaşmadı" + ek, RozetTuru::uyari)
                             : std::pair("Tekrar denenecek" + ek, RozetTuru::notr);
    };
    auto durumSutunu = rozetSutunu("Durum", durum, {.genislik = 170});
    // Sorts by the state alone, so deliveries in one state stay together whatever their response
    // codes.
    durumSutunu.siralama = [](const QJsonObject &t) -> SiraAnahtari { return t["durum"].toString(); };
    return listeGoster(*ekran, u["ad"].toString() + " — gönderilen bildirimler",
                       uygulamaYolu(u) + "/webhook-teslimleri", "teslimler",
                       {zamanSutunu("olusturma"), metinSutunu("Olay", uye("olay"), {.genislik = 120}), durumSutunu,
                        sayiSutunu("Deneme", "deneme", 80), sarili(metinSutunu("Hata", uye("son_hata")))},
                       {.baslik = "Henüz bildirim yok",
                        .aciklama = "Webhook adresi ve olaylar seçildiğinde gönderilen bildirimler burada görünür.",
                        .ikon = "zil"});
}

Gorev<> istekleriGoster(Ekran *ekran, QJsonObject u)
{
    // Cuts the common base out of the path to leave room for what differs: "/api/acik/v1/stok"
    // becomes "/stok". A path without the base is shown whole.
    const auto adres = [](const QJsonObject &i) {
        static const QString taban = "/api/acik/v1";
        QString yol = i["yol"].toString();
        if (const qsizetype yer = yol.indexOf(taban); yer >= 0)
            yol.remove(yer, taban.size());
        return yol;
    };
    // Codes below 400 count as success. 200 without an error code shows "200"; 404 with the error
    // "yok" shows "404 · yok" as a warning.
    const auto sonuc = [](const QJsonObject &i) {
        const int durum = i["durum"].toInt();
        const QString hata = i["hata_kodu"].toString();
        return std::pair(QString::number(durum) + (hata.isEmpty() ? QString() : " · " + hata),
                         durum < 400 ? RozetTuru::basari : RozetTuru::uyari);
    };
    auto sonucSutunu = rozetSutunu("Sonuç", sonuc, {.genislik = 150});
    sonucSutunu.siralama = [](const QJsonObject &i) -> SiraAnahtari { return i["durum"].toInteger(); };
    return listeGoster(*ekran, u["ad"].toString() + " — son istekler", uygulamaYolu(u) + "/gunluk", "istekler",
                       {zamanSutunu("zaman"), metinSutunu("İşlem", uye("yontem"), {.genislik = 80}),
                        metinSutunu("Adres", adres), sonucSutunu, sayiSutunu("Süre", "sure_ms", 90, " ms")},
                       {.baslik = "Henüz istek yok",
                        .aciklama = "Uygulama API'ye bağlandığında istekler burada görünür.",
                        .ikon = "liste"});
}
