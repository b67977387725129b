/*
 * Lists the programs that may use the company's data and runs the actions on them. The screen is
 * fed by a single answer: SunucuIcerigi passes it to goster, which keeps it in hesap and fills
 * both the introduction and the table from it. The permission column, the forms and the key window
 * are given hesap later, so it has to be set before they are of use. A row leads to menuAc, whose
 * entries start coroutines that take the row by value and finish by working through icerik or
 * reloading it.
 */
#include "api_uygulamalari_ekrani.h"

#include "api_anahtarlari.h"
#include "api_bildirimleri.h"
#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/simdiki_hali.h"

using namespace std::chrono_literals;

// The path of one application, shared by deleting, switching and renewing the secret. The id goes
// through parca because it becomes a single segment of the path.
static QString yolu(const QJsonObject &u) { return "api-uygulamalari/" + ApiIstemci::parca(alanMetni(u, "id")); }
static QString tirnakli(const QJsonObject &u) { return '"' + u["ad"].toString() + '"'; }

// Called from the constructor's initializer list, before there is an answer. The permission column
// therefore captures this and reads hesap when a cell's text is asked for, not while the columns
// are built.
QList<Sutun<QJsonObject>> ApiUygulamalariEkrani::sutunlar()
{
    auto ad = metinSutunu("Uygulama", uye("ad"), {.genislik = 170});
    ad.hucre = [](const QJsonObject &u) {
        Hucre h{.metin = u["ad"].toString(), .agirlik = QFont::DemiBold};
        if (u["test"].toBool())
            h.rozetler.append({"TEST", RozetTuru::uyari});
        return h;
    };
    auto kimlik = metinSutunu("client_id", uye("client_id"), {.genislik = 250, .sayisal = true});
    // The handler keeps its own copy of the id, since the row is only lent to this call.
    kimlik.hucre = [this](const QJsonObject &u) {
        const QString id = u["client_id"].toString();
        return Hucre{.metin = id, .basinca = [=, this] { anahtarKopyala(this, id, "client_id"); }};
    };
    // Puts the names from hesap in place of the permission codes. The pattern is escaped and
    // anchored so that it matches a whole entry: with codes "stok" and "stok_yaz", the first
    // leaves the entry "stok_yaz" alone. A code that hesap does not list is shown as it is.
    const auto izinler = [this](const QJsonObject &u) {
        QStringList adlar = metinler(u["kapsamlar"]);
        for (const QJsonObject &k : nesneler(hesap["kapsamlar"]))
            adlar.replaceInStrings(QRegularExpression('^' + QRegularExpression::escape(k["kod"].toString()) + '$'),
                                   k["ad"].toString());
        return adlar.join(", ");
    };
    const auto kullanim = [](const QJsonObject &u) {
        const QString zaman = u["son_kullanim"].toString();
        return zaman.isEmpty() ? QString("Hiç") : Bicim::tarihSaat(zaman);
    };
    auto sonKullanim = metinSutunu("Son kullanım", kullanim, {.genislik = 140});
    // Sorts on the service's raw value, not on the shown text, so an application without any use
    // has an empty key and not the word "Hiç".
    sonKullanim.siralama = [](const QJsonObject &u) -> SiraAnahtari { return u["son_kullanim"].toString(); };
    // The key is the number itself; as text, "1000 istek" would come before "90 istek".
    Sutun<QJsonObject> istek{
        .baslik = "24 saat",
        .metin = [](const QJsonObject &u) { return QString::number(u["istek_24s"].toInteger()) + " istek"; },
        .genislik = 90,
        .saga = true,
        .siralama = [](const QJsonObject &u) -> SiraAnahtari { return u["istek_24s"].toInteger(); }};
    const auto durum = [](const QJsonObject &u) {
        return u["aktif"].toBool() ? std::pair(QString("Açık"), RozetTuru::basari)
                                   : std::pair(QString("Durduruldu"), RozetTuru::notr);
    };
    // Without heading or text, and not hideable, so that the button to the menu cannot be lost
    // along with the column.
    Sutun<QJsonObject> islemler{
        .baslik = {}, .metin = [](const QJsonObject &) { return QString(); }, .genislik = 90, .gizlenebilir = false};
    islemler.hucre = [this](const QJsonObject &u) {
        return Hucre{.metin = {}, .dugmeler = {{"İşlemler", [=, this] { menuAc(u); }}}};
    };
    return {ad,
            kimlik,
            metinSutunu("Şirket", uye("sirket"), {.genislik = 120}),
            sarili(metinSutunu("İzinler", izinler)),
            sonKullanim,
            istek,
            rozetSutunu("Durum", durum, {.genislik = 100}),
            islemler};
}

ApiUygulamalariEkrani::ApiUygulamalariEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , tanitimYeri(sutun({}))
    , tablo(new VeriTablosu<QJsonObject>(kabuk, sutunlar(), 1160,
                                         [](const QJsonObject &u) { return alanMetni(u, "id"); }))
{
    // An empty object means a new application to formuAc. The toolbar and the empty list share
    // this handler.
    const auto yeni = [this] { (void)formuAc({}); };
    tablo->birimVer("uygulama");
    tablo->setMinimumHeight(300);
    tablo->bosVer(bosDurum({.baslik = "Henüz API uygulaması yok",
                            .aciklama = "Bağlanmak istediğiniz yazılım için \"Yeni Uygulama\" deyin.",
                            .ikon = "disari"},
                           "Yeni Uygulama", yeni));
    // Opening a row brings up the same menu as its button. The signal carries no row, so the
    // selection is asked, and it may be empty.
    connect(tablo, &TabloGorunumu::acildi, this, [this] {
        if (const auto u = tablo->secili())
            menuAc(*u);
    });
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 0; // the list keeps its own
    icerik = new SunucuIcerigi(kap,
                               {.yol = "api-uygulamalari",
                                .goster = [this](const QJsonObject &yanit) { goster(yanit); },
                                .hataBasligi = "Yüklenemedi"},
                               new Kaydirma(sutun({pay(tanitimYeri, kenar, 0, kenar, 0), bosluk(12), esnek(tablo)})));
    connect(icerik, &SunucuIcerigi::durumDegisti, tablo, &TabloGorunumu::secimDegisti); // for the buttons
    // simdiDegil gives the reason why a button cannot be used now, or an empty text when it can.
    // The form for a new application is built from hesap, so it has to wait for an answer.
    setLayout(listeSayfasi<QJsonObject>(
        this, {.baslik = "API Uygulamaları", .altBaslik = "Ayarlar › API Uygulamaları", .ikon = "disari"}, {}, tablo,
        {{.ad = "Yeni Uygulama",
          .ikon = "arti",
          .tur = DugmeTuru::birincil,
          .yap = yeni,
          .simdiDegil = [this] { return icerik->yuklendi() ? QString() : QString("Uygulamalar henüz alınamadı."); }},
         {.ad = "Yenile", .ikon = "yenile", .yap = [this] { (void)icerik->yukle(); }}},
        icerik));
}

// Built again for each answer, because the addresses and the test section come from it. The
// handlers hold copies of the addresses, so a later change of hesap does not reach them.
QWidget *ApiUygulamalariEkrani::tanitim()
{
    const auto adresYazisi = [](const QString &adres) {
        return (new Yazi(adres, rakamTipi(12), R::ikincil))->secilebilir();
    };
    const auto dugme = [this](const QString &ad, const QString &ikon, std::function<void()> yap) {
        auto *d = new AracDugmesi(ad, ikon);
        connect(d, &QAbstractButton::clicked, this, std::move(yap));
        return d;
    };
    auto *adresler = new Akis({}, 10, 8);
    const QString dokuman = hesap["dokuman"].toString();
    // The button appears only when dokumanSitesi finds a site name to put on it.
    if (const QString site = dokumanSitesi(dokuman); !site.isEmpty())
        adresler->ekle(dugme("API dokümanı (" + site + ")", "disari", [dokuman] { tarayicidaAc(dokuman); }));
    const QString adres = hesap["api_adresi"].toString();
    adresler->ekle(dugme("API adresini kopyala", "belge", [=, this] { anahtarKopyala(this, adres, "API adresi"); }));
    adresler->ekle(adresYazisi(adres));
    auto *govde = sutun({(new Yazi("E-ticaret siteniz, B2B portalınız ya da başka bir programınız carilerinizi, "
                                   "stoklarınızı ve faturalarınızı Zelmora API ile okuyabilir; cari, stok, fatura ve "
                                   "tahsilat ekleyebilir, e-fatura gönderebilir. Her bağlantı için ayrı bir uygulama "
                                   "oluşturun ve yalnız gereken izinleri verin. Anahtarları yazılımcınıza iletin.",
                                   yaziTipi(13), R::ikincil))
                             ->sarili(),
                         adresler},
                        12);
    // The test section, with the button that resets the test data, is there only if the service
    // says that a test environment exists.
    if (const QJsonValue test = hesap["test_ortami"]; test["var"].toBool()) {
        govde->addWidget(cizgi());
        govde->addLayout(
            new Akis({new Rozet("Test ortamı", RozetTuru::uyari), adresYazisi(test["api_adresi"].toString()),
                      dugme("Test verisini sıfırla", "yenile", [this] { (void)testSifirla(); })},
                     10, 8));
    }
    return new Kart(
        {.baslik = "Zelmora'yı kendi yazılımınıza bağlayın", .eylem = new Rozet("Ücretsiz", RozetTuru::basari)}, govde);
}

// hesap is set first: tanitim and the permission column both read it.
void ApiUygulamalariEkrani::goster(const QJsonObject &yanit)
{
    hesap = yanit;
    yerineKoy(tanitimYeri, tanitim());
    tablo->satirlariVer(nesneler(hesap["uygulamalar"]));
}

void ApiUygulamalariEkrani::menuAc(const QJsonObject &u)
{
    auto *menu = new QMenu(this);
    // popup returns at once while the menu is still open, so the menu lives on the heap and
    // deletes itself when it closes.
    menu->setAttribute(Qt::WA_DeleteOnClose);
    const auto ekle = [&](const QString &ad, std::function<void()> yap) {
        connect(menu->addAction(ad), &QAction::triggered, this, std::move(yap));
    };
    // Each handler copies u, because the caller's object may be gone by the time an entry is
    // chosen.
    ekle("Ad / izinleri düzenle", [=, this] { (void)formuAc(u); });
    ekle("Bildirimler (webhook)", [=, this] { (void)webhookAc(u); });
    ekle("Gönderilen bildirimler", [=, this] { (void)teslimleriGoster(this, u); });
    ekle("Son istekler", [=, this] { (void)istekleriGoster(this, u); });
    ekle("Gizli anahtarı yenile", [=, this] { (void)sirYenile(u); });
    ekle(u["aktif"].toBool() ? "Durdur" : "Aç", [=, this] { aktiflik(u); });
    menu->addSeparator();
    ekle("Sil", [=, this] { (void)sil(u); });
    // The row may have been opened by keyboard with the pointer elsewhere. The menu opens at the
    // pointer only if that is over the table, otherwise at the table's centre.
    const QRect alan(tablo->mapToGlobal(QPoint()), tablo->size());
    menu->popup(alan.contains(QCursor::pos()) ? QCursor::pos() : alan.center());
}

// The object comes by value because the coroutine outlives the call that started it. For an
// existing application formdanOnce must agree first, and simdikiHali then looks in the current
// list, as the row that was clicked may be out of date by then. A new one skips that check.
Gorev<> ApiUygulamalariEkrani::formuAc(QJsonObject uygulama)
{
    if (!uygulama.isEmpty() && !co_await icerik->formdanOnce())
        co_return;
    const auto yanit =
        co_await formAc(this, new ApiUygulamaFormu(kap, hesap, simdikiHali(nesneler(hesap["uygulamalar"]), uygulama)));
    // Reloads even if the form was closed without an answer.
    co_await icerik->yukle();
    // A new application whose answer has no client_secret exists, but its key was never seen; the
    // user is told to renew it. A form closed without an answer gives no warning.
    if (uygulama.isEmpty() && yanit && !yanit->contains("client_secret"))
        bildir(this,
               "Uygulama oluşturulmuş, ama gizli anahtarı görülemedi. \"İşlemler\" altında \"Gizli anahtarı yenile\" "
               "deyin.",
               RozetTuru::uyari);
}

// Always about an existing application, so formdanOnce is asked without exception.
Gorev<> ApiUygulamalariEkrani::webhookAc(QJsonObject uygulama)
{
    if (!co_await icerik->formdanOnce())
        co_return;
    co_await formAc(this, new WebhookFormu(kap, hesap, simdikiHali(nesneler(hesap["uygulamalar"]), uygulama)));
    co_await icerik->yukle();
}

Gorev<> ApiUygulamalariEkrani::sil(QJsonObject u)
{
    if (!co_await onayIste(this, "API uygulamasını sil", "Sil",
                           tirnakli(u) + " silinsin mi? Bu anahtarla çalışan bağlantılar hemen durur.", true))
        co_return;
    // The job copies u, as it may run on after this coroutine's caller has gone; the text it
    // returns is the message for success.
    co_await icerik->degistir([&api = apiSaglayici(kap), u]() -> Gorev<QString> {
        co_await api.sil(yolu(u));
        co_return "Silindi.";
    });
}

// Sends the opposite of the state in the row: with "aktif" true it puts false and reports that the
// application was stopped. Nothing is asked first, unlike in sil, since the same menu entry turns
// it back.
void ApiUygulamalariEkrani::aktiflik(const QJsonObject &u)
{
    (void)icerik->degistir([&api = apiSaglayici(kap), u]() -> Gorev<QString> {
        const bool acikti = u["aktif"].toBool();
        co_await api.put(yolu(u), {{"aktif", !acikti}});
        co_return acikti ? "Uygulama durduruldu." : "Uygulama açıldı.";
    });
}

Gorev<> ApiUygulamalariEkrani::sirYenile(QJsonObject u)
{
    if (!co_await onayIste(this, "Gizli anahtarı yenile", "Yenile",
                           tirnakli(u) + " için yeni gizli anahtar oluşturulur. Eski anahtar hemen çalışmaz; "
                                         "yazılımınızda yenisini girmeniz gerekir.",
                           true))
        co_return;
    // Goes through yaz and not icerik->degistir because the answer itself is needed: it holds the
    // new key. If the outcome stays unknown, the user is told to renew once more, which replaces
    // whatever key is valid then.
    const auto yanit =
        co_await yaz(this, [&api = apiSaglayici(kap), yol = yolu(u) + "/sir-yenile"] {
            return belirsizseSoyle(api.post(yol), "Anahtarın yenilenip yenilenmediği bilinmiyor; yeniden \"Gizli "
                                                  "anahtarı yenile\" deyin.");
        });
    if (yanit)
        anahtarGoster(this, hesap, *yanit);
    // Reloads after a failure too.
    co_await icerik->yukle();
}

Gorev<> ApiUygulamalariEkrani::testSifirla()
{
    if (!co_await onayIste(this, "Test verisini sıfırla", "Sıfırla",
                           "Test firmasındaki tüm kayıtlar silinip örnek veriyle baştan kurulur. Test uygulamalarının "
                           "anahtarları değişmez. Gerçek verinize dokunulmaz.",
                           true))
        co_return;
    // Said beforehand, because the request may take long; it is given 120 seconds.
    bildir(this, "Test firması yeniden kuruluyor…");
    co_await icerik->degistir([&api = apiSaglayici(kap)]() -> Gorev<QString> {
        co_await api.post("api-uygulamalari/test-sifirla", {}, 120s);
        co_return "Test verisi sıfırlandı.";
    });
}
