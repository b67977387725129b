/*
 * Lists the blog's posts in a card, or invites the user to write the first one where there is
 * none. The list's answer fills yazilar, from which goster() sets the card and chooses between the
 * two views. Opening a post fetches it by its own path before the form is made, while a new one
 * starts from an empty object. Both forms get yazilar as the known posts.
 */
#include "blog_yonetimi_ekrani.h"

#include "blog_formu.h"
#include "cekirdek/json.h"
#include "ortak/bilesenler/sayfa.h"

static const QString blogYolu = "eticaret/blog";

static QString yazininYolu(const QJsonObject &y) { return blogYolu + '/' + ApiIstemci::parca(alanMetni(y, "id")); }

static IcerikOzeti yaziOzeti(const QJsonObject &y)
{
    const QString gun = alanMetni(y, "yayin").left(10); // a time behind it would make today's post one of tomorrow
    // Compares text, which works because year, month and day stand in this order with leading
    // zeros: "2025-03-10" comes after "2025-03-09". Today's post is not ahead.
    const bool ileride = gun > Bicim::sunucuTarih(QDate::currentDate());
    IcerikOzeti ozet{.baslik = alanMetni(y, "baslik"),
                     .altMetin = Bicim::tarih(gun) + " · " + alanMetni(y, "okunma") + " okunma",
                     .resim = alanMetni(y, "onizleme"),
                     .rozet = "Taslak"};
    // A draft keeps its badge whatever its date; only an active post is told apart as published or
    // dated ahead.
    if (json::bayrak(y["aktif"])) {
        ozet.rozet = ileride ? "İleri tarihli" : "Yayında";
        ozet.rozetTuru = ileride ? RozetTuru::uyari : RozetTuru::basari;
    }
    return ozet;
}

// The class declares ilk before bos, so the button exists when the empty view takes it. Changing
// the order of the members would pass on an unset pointer.
BlogYonetimiEkrani::BlogYonetimiEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , yeni(new AracDugmesi("Yeni Yazı", "arti", DugmeTuru::birincil, "F2"))
    , ilk(new AracDugmesi("İlk yazıyı ekle", "arti", DugmeTuru::birincil))
    , bos(new BosDurum({"Henüz blog yazısı yok",
                        "Kampanyalarınızı, ürün önerilerinizi ve haberlerinizi yazın; mağazanın ana sayfasında ve Blog "
                        "sayfasında görünür, Google'da bulunmanıza yardım eder.",
                        "belge"},
                       ilk))
{
    // The form is filled from the fetched post and not from the list's entry. liste is set only
    // further down, which is fine because this runs on a click.
    const auto ac = [this](const QJsonObject &y) {
        (void)liste->getirVeAc(yazininYolu(y),
                               [this](const QJsonObject &tam) { return new BlogFormu(kap, tam, yazilar); });
    };
    const auto sil = [this](const QJsonObject &y) {
        (void)liste->sil("Yazıyı sil", '"' + alanMetni(y, "baslik") + "\" silinsin mi?", yazininYolu(y));
    };
    kart = new IcerikKarti(kabuk, {.resimBoyu = {96, 60}, .ozetle = yaziOzeti, .ac = ac, .sil = sil});
    dolu = icerikSayfasi(kabuk, {kart});
    // Holds both views at once; goster() makes one of them visible and hides the other.
    auto *govde = new QWidget;
    govde->setLayout(sutun({esnek(bos), esnek(dolu)}));
    // Built after the card and both views, since the answer that it passes on goes to goster(),
    // which uses them.
    liste = new IcerikListesi(kap,
                              {.yol = blogYolu,
                               .goster =
                                   [this](const QJsonObject &yanit) {
                                       yazilar = nesneler(yanit["yazilar"]);
                                       goster();
                                   }},
                              govde);
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Blog Yönetimi",
                          .altBaslik = "E-Ticaret › Blog Yönetimi",
                          .ikon = "eticaret",
                          .renk = eticaretRengi},
                         {yeni}),
        esnek(liste),
    }));
    new KisayolKapsami(this, {{"F2", yeni}});
    for (AracDugmesi *d : {yeni, ilk})
        connect(d, &QAbstractButton::clicked, this, &BlogYonetimiEkrani::yeniYazi);
    // Permission decides on the buttons and on what the card allows, so a change of it needs a
    // redraw even when the posts are the same.
    liste->izinDegisince([this] { goster(); });
}

void BlogYonetimiEkrani::goster()
{
    // Also waits for the list, because the form takes the known posts from it.
    yeni->setEnabled(liste->izinli() && liste->yuklendi());
    // Hidden rather than disabled: without permission the empty view keeps its text but offers no
    // button.
    ilk->setVisible(liste->izinli());
    bos->setVisible(yazilar.isEmpty());
    dolu->setVisible(!yazilar.isEmpty());
    kart->ver(QString("Yazılar (%1)").arg(yazilar.size()), yazilar, liste->izinli());
}

void BlogYonetimiEkrani::yeniYazi()
{
    (void)liste->ac([this] { return new BlogFormu(kap, {}, yazilar); });
}
