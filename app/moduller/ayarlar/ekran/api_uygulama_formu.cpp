/*
 * Creates an API application or edits the name and permissions of an existing one; an empty
 * `uygulama` means creating, and decides which fields exist and which request is sent. Editing is
 * a plain put. Creating goes through `gonderim` with two jobs, one that sends and one that looks
 * whether the application was made already, and a secret in the answer is shown before the form
 * returns its result.
 */
#include "api_uygulama_formu.h"

#include "api_anahtarlari.h"
#include "cekirdek/saglayicilar.h"
#include "ortak/json_listesi.h"

using namespace std::chrono_literals;

// Somebody new may read everything, and change nothing.
static QStringList ilkKapsamlar(const QJsonObject &hesap, const QJsonObject &uygulama)
{
    // An existing application keeps its own list even when that is empty; the read-only default is
    // for one that has no list. Of "stok.okuma" and "stok.yazma" the first alone starts selected.
    if (uygulama["kapsamlar"].isArray())
        return metinler(uygulama["kapsamlar"]);
    QStringList okuma;
    for (const QJsonObject &k : nesneler(hesap["kapsamlar"]))
        if (k["kod"].toString().endsWith(".okuma"))
            okuma << k["kod"].toString();
    return okuma;
}

ApiUygulamaFormu::ApiUygulamaFormu(Kap &kap, const QJsonObject &hesap, const QJsonObject &uygulama)
    : FormPenceresi({.baslik = uygulama.isEmpty() ? "Yeni API uygulaması" : "API uygulamasını düzenle",
                     .ikon = "disari",
                     .genislik = 480,
                     .kaydetMetni = uygulama.isEmpty() ? "Oluştur" : "Kaydet"})
    , kap(kap)
    , hesap(hesap)
    , uygulama(uygulama)
    , ad(new MetinAlani(
          "Uygulama adı",
          {.deger = uygulama["ad"].toString(), .zorunlu = true, .yerTutucu = "Örn. E-ticaret sitem", .uzunluk = 120}))
{
    auto *govde = sutun({ad}, 12);
    // The test box and the company are made for a new application alone, so veri() has to check
    // both pointers before using them.
    if (uygulama.isEmpty()) {
        test = new OnayKutusu("Test ortamı (sandbox)", false,
                              "Yazılımcınız gerçek verinize dokunmadan denesin: ayrı bir test firmasında çalışır, "
                              "e-fatura gerçekten gönderilmez.");
        Secenekler<QString> sirketler;
        for (const QJsonObject &s : nesneler(hesap["sirketler"]))
            sirketler.append({s["id"].toString(), s["kod"].toString() + " · " + s["ad"].toString()});
        // A single company is chosen beforehand; with none or several the field starts unselected
        // and, being required, asks for a choice.
        sirket =
            new SecimAlani<>("Şirket", sirketler,
                             {.deger = sirketler.size() == 1 ? sirketler.first().first : QString(), .zorunlu = true});
        // A test application gets its own company, so the choice is hidden while the box is
        // ticked.
        connect(test, &AlanCercevesi::degisti, this, [this] { sirket->setVisible(!test->deger()); });
        govde->addWidget(test);
        govde->addWidget(sirket);
    }
    QList<KodSecenegi> secenekler;
    for (const QJsonObject &k : nesneler(hesap["kapsamlar"]))
        secenekler.append({k["kod"].toString(), k["ad"].toString(), k["kod"].toString()});
    govde->addWidget(new Yazi("İzinler", yaziTipi(13.5, QFont::Bold)));
    govde->addWidget(kapsamlar = new KodSecimi(secenekler, ilkKapsamlar(hesap, uygulama)));
    if (!uygulama.isEmpty())
        govde->addWidget((new Yazi("İzinler değişince uygulamanın açık oturumları kapanır, yeniden token alması "
                                   "gerekir.",
                                   yaziTipi(12), R::ikincil))
                             ->sarili());
    govdeVer(govde);
}

bool ApiUygulamaFormu::dogrula()
{
    if (!FormPenceresi::dogrula())
        return false;
    // The base class has checked the fields by now; an empty permission list gets its own message
    // and blocks saving.
    if (kapsamlar->secilenler().isEmpty())
        bildir(this, "En az bir izin seçin.", RozetTuru::uyari);
    return !kapsamlar->secilenler().isEmpty();
}

QJsonObject ApiUygulamaFormu::veri() const
{
    QJsonObject v{{"ad", ad->deger().trimmed()}, {"kapsamlar", QJsonArray::fromStringList(kapsamlar->secilenler())}};
    // The test box wins over a company chosen before it was ticked: the hidden value is not sent.
    // When editing, neither key is added.
    if (test && test->deger())
        v["test"] = true;
    else if (sirket)
        v["sirket_id"] = sirket->deger();
    return v;
}

Gorev<ApiUygulamaFormu::Sonuc> ApiUygulamaFormu::kaydet()
{
    ApiIstemci &api = apiSaglayici(kap);
    if (!uygulama.isEmpty())
        co_return co_await yaz(
            this,
            [&api, yol = "api-uygulamalari/" + ApiIstemci::parca(alanMetni(uygulama, "id")), veri = veri()] {
                return api.put(yol, veri);
            },
            "Kaydedildi.");

    if (test->deger())
        bildir(this, "Test firması hazırlanıyor, birkaç saniye sürebilir…");
    // Ids known before sending. They let `yapilmis` tell an older application of the same name
    // from the one made now.
    QStringList eskiler;
    for (const QJsonObject &u : nesneler(hesap["uygulamalar"]))
        eskiler << alanMetni(u, "id");
    // The sending job returns no value, so its answer travels through this shared object. It stays
    // empty if no answer arrives, and then no key window opens.
    const auto yanit = std::make_shared<QJsonObject>();
    const TekGonderim::Is gonder = [&api, yanit, veri = veri()]() -> Gorev<> {
        *yanit = co_await api.post("api-uygulamalari", veri, 120s);
    };
    // What was made unseen has keys that nobody knows; the list tells how to get new ones.
    const TekGonderim::Yapilmis yapilmis = [&api, eskiler, veri = veri()]() -> Gorev<bool> {
        for (const QJsonObject &u : nesneler((co_await api.get("api-uygulamalari"))["uygulamalar"])) {
            // Test applications match by their test flag, the others by company.
            const bool ayniYer = veri["test"].toBool() ? u["test"].toBool() : u["sirket_id"] == veri["sirket_id"];
            // With id 7 in `eskiler`, and 7 and 9 both matching in name and place, 7 is passed
            // over and 9 is taken as the one just made.
            if (u["ad"] != veri["ad"] || !ayniYer || eskiler.contains(alanMetni(u, "id")))
                continue;
            // Arrays compare in order, so the same permissions in another order are written again
            // too, with the same outcome.
            if (u["kapsamlar"] != veri["kapsamlar"]) // chosen anew since
                co_await api.put("api-uygulamalari/" + ApiIstemci::parca(alanMetni(u, "id")),
                                 {{"ad", veri["ad"]}, {"kapsamlar", veri["kapsamlar"]}});
            co_return true;
        }
        co_return false;
    };
    // Turns the valueless task into one that yields the answer. The inner lambda is a coroutine
    // and takes parameters instead of captures: parameters are kept in the coroutine's own frame,
    // while captures would vanish with the temporary lambda at its first wait.
    const auto sonuc = co_await yaz(this, [=, this]() -> Gorev<QJsonObject> {
        return [](Gorev<> gonderilen, std::shared_ptr<QJsonObject> yanit) -> Gorev<QJsonObject> {
            co_await std::move(gonderilen);
            co_return *yanit;
        }(gonderim.gonder(gonder, yapilmis), yanit);
    });
    if (sonuc && sonuc->contains("client_secret")) // before the form goes, and maybe the program with it
        anahtarGoster(this, hesap, *sonuc);
    co_return sonuc;
}
