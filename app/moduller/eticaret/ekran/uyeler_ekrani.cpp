/*
 * Lists the shop's members by status and search text, and opens the form for one of them or for a
 * new one. Whatever changes the question makes icerik ask the service again; it then fetches the
 * groups if they are out of date and hands the answer to goster. Opening a row first fetches the
 * member in full through ayrintiAl, then waits for the form, and loads the list anew unless the
 * user gave up. The groups and the members seen so far are kept between loads, because the form
 * needs both.
 */
#include "uyeler_ekrani.h"

#include "cekirdek/api/gecersiz_yanit.h"
#include "cekirdek/json.h"
#include "cekirdek/saglayicilar.h"
#include "eticaret_rengi.h"
#include "moduller/eticaret/uye.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/cip_secimi.h"
#include "ortak/bilesenler/satir_listesi.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/yetki.h"
#include "uye_formu.h"

// The same right that uyeFormuAc asks for; if the two differed, the page would offer editing and
// the form would open locked.
static const QString yetki = "eticaret.siparis";

static SatirOzeti uyeOzeti(const QJsonObject &uye)
{
    // The person's name goes in the second line only where there is a firm's name.
    QStringList alt{alanMetni(uye, "unvan").isEmpty() ? QString() : kisiAdi(uye), alanMetni(uye, "eposta"),
                    alanMetni(uye, "telefon")};
    // Empty parts go before joining, or a member without a phone would end in a loose dot.
    alt.removeAll(QString());
    SatirOzeti ozet{.baslik = uyeAdi(uye), .altMetin = alt.join(" · ")};
    // The sign is told by word and colour, not by a minus: 250 and -250 show the same figure, the
    // first as "borç" in the error colour, the second as "bakiye" in green. Without a readable
    // balance the amount stays blank.
    if (const auto bakiye = Bicim::ondalikCoz(uye["bakiye"].toVariant())) {
        ozet.tutar = Bicim::tutar(bakiye->mutlak()) + " TL";
        ozet.tutarAlti = (bakiye->pozitif() ? "borç · " : "bakiye · ") + alanMetni(uye, "cari_kod");
        ozet.tutarRengi = bakiye->pozitif() ? R::hata : R::yesil.darker(115);
    }
    if (const QString grup = alanMetni(uye, "grup"); !grup.isEmpty())
        ozet.rozetler.append({grup, RozetTuru::bilgi});
    // Tested first, so an applicant who isn't active yet gets one badge and not "Pasif" as well.
    if (json::bayrak(uye["onay_bekliyor"]))
        ozet.rozetler.append({"Onay bekliyor", RozetTuru::uyari});
    else if (!json::bayrak(uye["aktif"]))
        ozet.rozetler.append({"Pasif", RozetTuru::notr});
    return ozet;
}

EticaretUyelerEkrani::EticaretUyelerEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , durum(new CipSecimi({{"", "Tümü"}, {"onay", "Onay bekleyen"}, {"aktif", "Aktif"}, {"pasif", "Pasif"}}, ""))
{
    auto *yeni = new AracDugmesi("Yeni Üye", "arti", DugmeTuru::birincil, "F2");
    auto *yenileDugmesi = new AracDugmesi("Yenile", "yenile");
    auto *ara = new AramaKutusu("Ad, firma, e-posta, telefon…", 280);
    // Serves both a click on the row and the edit button. The button needs the right, the row
    // doesn't: without it the form opens for reading.
    const auto uyeAc = [this](const QJsonObject &uye) { (void)ac(uye); };
    liste = new SatirListesi(kabuk,
                             {.baslik = "Üyeler",
                              .renk = eticaretRengi,
                              .ozetle = uyeOzeti,
                              .ac = uyeAc,
                              .eylemler = {{.ikon = "duzenle",
                                            .ad = "Düzenle",
                                            .yap = uyeAc,
                                            .gorunur = [this](const QJsonObject &) { return yetkiVar(kap, yetki); }}},
                              .tutar = TutarYeri::sonda,
                              .rozetEni = 220});
    liste->bosVer(new BosDurum({"Üye yok",
                                "Mağazadan üye olanlar ve bayi başvuruları burada listelenir. \"Yeni Üye\" ile "
                                "bayilerinize kendiniz hesap da açabilirsiniz.",
                                "cari"}));
    liste->aramaKutusuVer(ara);
    icerik = new SunucuIcerigi(kap,
                               {.yol = "eticaret/uye",
                                .sorgu =
                                    [this] {
                                        // Built anew for each request, so it takes the chip and
                                        // the search text as they are at that moment.
                                        ApiIstemci::Sorgular sorgu{{"durum", durum->deger()}, {"q", aranan}};
                                        // "Tümü" has an empty value, so neither it nor an empty
                                        // search reaches the service as a condition.
                                        sorgu.removeIf([](const auto &s) { return s.second.isEmpty(); });
                                        return sorgu;
                                    },
                                .sonra = [this](QObject *soran) { return gruplariAl(soran); },
                                .goster = [this](const QJsonObject &yanit) { goster(yanit); }},
                               liste);
    setFocusProxy(ara);
    setLayout(sutun({
        new SayfaBasligi(
            *this, {.baslik = "Üyeler", .altBaslik = "E-Ticaret › Üyeler", .ikon = "eticaret", .renk = eticaretRengi},
            {yeni, yenileDugmesi}),
        new AracSatiri(kabuk, {ara, durum}),
        esnek(icerik),
    }));
    new KisayolKapsami(this, {{"F2", yeni}});

    // The empty object is what tells ac, and later the form, that a new member is meant.
    connect(yeni, &QAbstractButton::clicked, this, [this] { (void)ac({}); });
    connect(yenileDugmesi, &QAbstractButton::clicked, this, &EticaretUyelerEkrani::yenile);
    // For another set of members: the list goes back to its top, as the old position means nothing
    // there.
    const auto baskalari = [this] {
        liste->basaDon();
        icerik->baskasiniYukle();
    };
    connect(durum, &CipSecimi::degisti, this, baskalari);
    connect(ara, &QLineEdit::textChanged, this, [=, this](const QString &metin) {
        // Stores the new text and compares it with the former one, both trimmed: going from "ali"
        // to "ali " asks nothing.
        if (std::exchange(aranan, metin.trimmed()) != metin.trimmed())
            baskalari();
    });
    // Waits for the list too, since the form is handed the groups and members that came with it.
    const auto duzenle = [=, this] { yeni->setEnabled(icerik->yuklendi() && yetkiVar(kap, yetki)); };
    connect(icerik, &SunucuIcerigi::durumDegisti, this, duzenle);
    // Another session may bring other rights; the rows are redrawn because their edit button
    // depends on them.
    oturumSaglayici(kap).izle(this, [=, this](const OturumDurumu &) {
        duzenle();
        liste->tazele();
    });
}

Gorev<> EticaretUyelerEkrani::gruplariAl(QObject *soran) // not again for each letter of a search
{
    if (!gruplarEski)
        co_return;
    const QJsonObject yanit = co_await apiSaglayici(kap).vazgecilirGet(soran, "eticaret/grup");
    gruplar = nesneler(yanit["gruplar"]);
    // Cleared only after the answer has come; if the request fails or is given up, the next load
    // tries again.
    gruplarEski = false;
}

Gorev<QJsonObject> EticaretUyelerEkrani::ayrintiAl(QString id)
{
    ApiIstemci &api = apiSaglayici(kap);
    const QJsonObject uye = co_await api.get("eticaret/uye/" + ApiIstemci::parca(id));
    if (alanMetni(uye, "id") != id) // the form would make a new member of it
        throw gecersizYanit();
    const QString grup = alanMetni(uye, "grup_id");
    const auto budur = [&](const QJsonObject &g) { return alanMetni(g, "id") == grup; };
    // Without this the form would have no entry for the member's own group.
    if (!grup.isEmpty() && std::ranges::none_of(gruplar, budur)) // a colleague has made it since
        gruplar = nesneler((co_await api.get("eticaret/grup"))["gruplar"]);
    co_return uye;
}

void EticaretUyelerEkrani::yenile()
{
    // Set before loading, because gruplariAl looks at it in the course of that load; a plain
    // search leaves it alone and so reuses the groups.
    gruplarEski = true;
    (void)icerik->yukle();
}

void EticaretUyelerEkrani::goster(const QJsonObject &yanit)
{
    const QList<QJsonObject> gelenler = nesneler(yanit["uyeler"]);
    // Added to what earlier searches and filters brought, not put in its place, so the form knows
    // more members than those now listed. A member seen again takes the newer data.
    for (const QJsonObject &uye : gelenler)
        uyeler[alanMetni(uye, "id")] = uye;
    const int bekleyen = yanit["onay_bekleyen"].toVariant().toInt();
    // Three waiting gives "Onay bekleyen (3)"; with none the number goes away again.
    durum->etiketVer("onay", bekleyen > 0 ? QString("Onay bekleyen (%1)").arg(bekleyen) : "Onay bekleyen");
    liste->ver(gelenler);
}

Gorev<> EticaretUyelerEkrani::ac(QJsonObject uye)
{
    const bool yeni = uye.isEmpty();
    // A second click while a member is being fetched or the form is open does nothing. The right
    // is asked for here only for a new member, as one who exists can still be read.
    if (acik || (yeni && !yetkiIste(this, kap, yetki)))
        co_return;
    acik = true;
    // Frees the page for the next opening on whichever way out is taken. The pointer is guarded
    // because the page may be gone by the time the wait ends.
    const auto kapanis = qScopeGuard([ekran = QPointer(this)] {
        if (ekran)
            ekran->acik = false;
    });
    if (!yeni) {
        icerik->calisiyor(true);
        // The row's data may be older or shorter than the form needs, so the member is fetched
        // afresh.
        const auto ayrinti = co_await yaz(this, [this, id = alanMetni(uye, "id")] { return ayrintiAl(id); });
        icerik->calisiyor(false);
        if (!ayrinti || !isVisible()) // someone has gone on to another page
            co_return;
        uye = *ayrinti;
    }
    const UyeSonucu sonuc = co_await uyeFormuAc(this, kap, {uye, gruplar, uyeler.values()});
    // Nothing was sent, so the list still holds.
    if (sonuc == UyeSonucu::vazgecildi)
        co_return;
    if (sonuc == UyeSonucu::bilinmiyor)
        icerik->birak(); // it may be there, and nobody shall make it twice
    // Reached after an unknown outcome as well, so that the list shows what has become of it.
    yenile();
}
