/*
 * Shows the two kinds of home page pictures as two cards in one list, and opens the form that adds
 * or edits one. The server's answers and the groups of the goods land in gorseller, sayfalar and
 * kategoriler, which the cards' summaries and the form read. goster() redraws both cards from that
 * state whenever the pictures, the groups or the permission change.
 */
#include "banner_ekrani.h"

#include "banner_formu.h"
#include "cekirdek/json.h"
#include "cekirdek/saglayicilar.h"
#include "moduller/tanimlar/tanimlar.h"
#include "ortak/bilesenler/sayfa.h"

BannerSliderEkrani::BannerSliderEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    // Both calls come first, because the list and the page header below take the cards and buttons
    // that kur() creates.
    kur(slider, "Slider Ekle", DugmeTuru::birincil,
        {.aciklama = "Ana sayfanın en üstündeki büyük kayan görseller. Önerilen boyut 1920×800 px (yatay). Sıra "
                     "yukarı/aşağı oklarla değişir.",
         .yok = "Henüz slider yok — mağazada mağaza adınız ve sloganınız görünür.",
         .resimBoyu = {140, 60}});
    kur(banner, "Banner Ekle", DugmeTuru::cerceveli,
        {.aciklama = "Ürünlerin altındaki yan yana iki kampanya kutusu. Önerilen boyut 900×506 px.",
         .yok = "Henüz banner yok — bu bölüm mağazada gizli.",
         .resimBoyu = {110, 62}});
    liste = new IcerikListesi(kap,
                              {.yol = "eticaret/banner",
                               .sonra = [this](QObject *soran) { return sayfalariOku(soran); },
                               .goster =
                                   [this](const QJsonObject &yanit) {
                                       gorseller = yanit;
                                       goster();
                                   }},
                              icerikSayfasi(kabuk, {slider.kart, banner.kart}));
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Banner / Slider",
                          .altBaslik = "E-Ticaret › Banner / Slider",
                          .ikon = "eticaret",
                          .renk = eticaretRengi},
                         {slider.ekle, banner.ekle}),
        esnek(liste),
    }));
    liste->izinDegisince([this] { goster(); });
    // The groups arrive on their own, before or after the pictures. The cards are redrawn because
    // their summaries name a link's target with the help of kategoriler.
    gruplarSaglayici(kap, "stok").izle(this, [this](const Satirlar &gruplar) {
        kategoriler = gruplar;
        goster();
    });
}

void BannerSliderEkrani::kur(Tur &tur, const QString &ekleMetni, DugmeTuru ekleTuru, IcerikKartiBicimi bicim)
{
    tur.ekle = new AracDugmesi(ekleMetni, "arti", ekleTuru);
    connect(tur.ekle, &QAbstractButton::clicked, this, [this, ad = tur.ad] { ac(ad, {}); });
    // Reads sayfalar and kategoriler when it is called, not when the card is built, so a redraw
    // picks up what has arrived since.
    bicim.ozetle = [this](const QJsonObject &g) {
        const QString baslik = alanMetni(g, "baslik").simplified();
        return IcerikOzeti{.baslik = baslik.isEmpty() ? "(Yazısız görsel)" : baslik,
                           .altMetin = linkAdi(alanMetni(g, "link"), sayfalar, kategoriler),
                           .resim = alanMetni(g, "onizleme"),
                           .rozet = json::bayrak(g["aktif"]) ? QString() : "Gizli"};
    };
    bicim.ac = [this, ad = tur.ad](const QJsonObject &g) { ac(ad, g); };
    bicim.sil = [this](const QJsonObject &g) {
        (void)liste->sil("Sil", "Bu görsel mağazadan kaldırılsın mı?",
                         "eticaret/banner/" + ApiIstemci::parca(alanMetni(g, "id")));
    };
    bicim.sirala = [this](const QStringList &idler) { (void)liste->sirala("eticaret/banner/sira", idler); };
    tur.kart = new IcerikKarti(kabuk, bicim);
}

Gorev<> BannerSliderEkrani::sayfalariOku(QObject *soran)
{
    const QJsonObject yanit = co_await apiSaglayici(kap).vazgecilirGet(soran, "eticaret/sayfa");
    sayfalar = nesneler(yanit["sayfalar"]);
}

void BannerSliderEkrani::goster()
{
    const bool izinli = liste->izinli();
    // The braces copy both structs, but the copies hold the same widget pointers, so the calls
    // reach the real cards and buttons.
    for (const Tur &tur : {slider, banner}) {
        const QList<QJsonObject> hepsi = nesneler(gorseller[tur.ad]);
        tur.kart->ver(QString("%1 (%2/%3)").arg(tur.baslik).arg(hepsi.size()).arg(tur.enCok), hepsi, izinli);
        // Adding waits for the first load, since the count means nothing before it. With two
        // pictures of at most two, the banner card reads "Orta banner (2/2)" and its button is
        // off.
        tur.ekle->setEnabled(izinli && liste->yuklendi() && hepsi.size() < tur.enCok);
    }
}

// The kind and the picture are copied into the lambda, so it does not depend on the caller's
// references. The known pictures and the pages are read only when the form is made.
void BannerSliderEkrani::ac(const QString &tur, const QJsonObject &gorsel)
{
    (void)liste->ac([=, this] { return new BannerFormu(kap, tur, gorsel, nesneler(gorseller[tur]), sayfalar); });
}
