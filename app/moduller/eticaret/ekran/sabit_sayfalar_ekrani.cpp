/*
 * Manages the fixed pages of the shop: it lists them with their number, opens them for editing,
 * deletes them and stores their order. Replies are kept in sayfalar, and goster draws the card
 * from that field and the permission, so a change of permission needs no new reading. A new page
 * goes straight to its form, while an existing one is fetched again first.
 */
#include "sabit_sayfalar_ekrani.h"

#include "cekirdek/json.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/simdiki_hali.h"
#include "sayfa_formu.h"

SabitSayfalarEkrani::SabitSayfalarEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , yeni(new AracDugmesi("Yeni Sayfa", "arti", DugmeTuru::birincil, "F2"))
{
    connect(yeni, &QAbstractButton::clicked, this, [this] { ac({}); });
    // The card is made before liste, whose content it becomes. Its lambdas reach liste through
    // this when the user acts, by which time it has been assigned.
    kart = new IcerikKarti(
        kabuk,
        {.aciklama = "Hakkımızda, Gizlilik, KVKK, Mesafeli Satış Sözleşmesi gibi sayfalar. Hazır taslak metinler "
                     "mağaza bilgilerinizle dolar; yasal metinleri bir hukuk danışmanına kontrol ettirmenizi öneririz. "
                     "\"Alt menüde göster\" işaretliler mağazanın en altında listelenir.",
         .ozetle =
             [](const QJsonObject &s) {
                 // Being hidden outweighs the footer: a page with footer set but aktif unset is
                 // marked "Gizli". An active page outside the footer gets an empty badge text.
                 const bool aktif = json::bayrak(s["aktif"]);
                 const bool altMenude = json::bayrak(s["footer"]);
                 return IcerikOzeti{.baslik = alanMetni(s, "baslik"),
                                    .altMetin = "/sayfa/" + alanMetni(s, "slug"),
                                    .rozet = !aktif      ? "Gizli"
                                             : altMenude ? "Alt menüde"
                                                         : "",
                                    .rozetTuru = aktif ? RozetTuru::bilgi : RozetTuru::notr};
             },
         .ac = [this](const QJsonObject &s) { ac(s); },
         .sil =
             [this](const QJsonObject &s) {
                 (void)liste->sil("Sayfayı sil", '"' + alanMetni(s, "baslik") + "\" sayfası silinsin mi?",
                                  "eticaret/sayfa/" + ApiIstemci::parca(alanMetni(s, "id")));
             },
         .sirala = [this](const QStringList &idler) { (void)liste->sirala("eticaret/sayfa/sira", idler); }});
    liste = new IcerikListesi(kap,
                              {.yol = "eticaret/sayfa",
                               .goster =
                                   [this](const QJsonObject &yanit) {
                                       // The field has to be replaced before goster runs, because
                                       // goster takes no argument and reads it.
                                       sayfalar = nesneler(yanit["sayfalar"]);
                                       goster();
                                   }},
                              icerikSayfasi(kabuk, {kart}));
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Sabit Sayfalar",
                          .altBaslik = "E-Ticaret › Sabit Sayfalar",
                          .ikon = "eticaret",
                          .renk = eticaretRengi},
                         {yeni}),
        esnek(liste),
    }));
    new KisayolKapsami(this, {{"F2", yeni}});
    liste->izinDegisince([this] { goster(); });
}

void SabitSayfalarEkrani::goster()
{
    // A new page waits for the loaded list as well as the permission, since its form is given the
    // pages known so far.
    yeni->setEnabled(liste->izinli() && liste->yuklendi());
    kart->ver(QString("Sayfalar (%1)").arg(sayfalar.size()), sayfalar, liste->izinli());
}

void SabitSayfalarEkrani::ac(const QJsonObject &sayfa)
{
    // An empty object stands for a new page; there is nothing to fetch, so the form opens with the
    // list at hand.
    if (sayfa.isEmpty())
        return (void)liste->ac([this] { return new SayfaFormu(kap, {}, sayfalar); });
    // Others may have written it anew since the list was read, and the form saves all of it.
    (void)liste->getirVeAc("eticaret/sayfa", [=, this](const QJsonObject &yanit) {
        // Taken over first, so that simdikiHali finds the page as it is in this reply. The capture
        // holds its own copy of sayfa, which outlasts the call.
        liste->al(yanit);
        return new SayfaFormu(kap, simdikiHali(sayfalar, sayfa), sayfalar);
    });
}
