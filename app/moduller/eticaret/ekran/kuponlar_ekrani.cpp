/*
 * Lists the coupons and leads to creating, editing and deleting them. liste loads them from the
 * server and hands each answer to a function that stores it in kuponlar and calls goster, which
 * brings the whole view up to date. Rows report clicks by signals, and every change goes through
 * liste, so kuponlar is replaced only by what the server sent.
 */
#include "kuponlar_ekrani.h"

#include "kupon_formu.h"
#include "kupon_satiri.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/simdiki_hali.h"

// The list is read from here; a deletion appends the id of the coupon.
static const QString kuponYolu = "eticaret/kupon";

KuponlarEkrani::KuponlarEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , yeni(new AracDugmesi("Yeni Kupon", "arti", DugmeTuru::birincil, "F2"))
    , ilk(new AracDugmesi("İlk kuponu oluştur", "arti", DugmeTuru::birincil))
    , bos(new BosDurum(
          {"Henüz kupon yok",
           "İndirim kuponu oluşturun (ör. HOSGELDIN10 → %10 indirim). Müşteri sepette kodu yazınca indirim "
           "uygulanır; siparişe ve faturaya iskonto olarak yansır.",
           "eticaret"},
          ilk))
    , satirlar(new KayanSatirlar(
          [this] { return yeniSatir(); },
          [this](QWidget *satir, const QJsonObject &k) { static_cast<KuponSatiri *>(satir)->ver(k, liste->izinli()); }))
    , kart(new Kart({.baslik = " ", .renk = eticaretRengi, .icBosluk = 0}, pay(sutun({satirlar}), 1, 0, 1, 3)))
    , dolu(icerikSayfasi(kabuk, {kart}))
{
    auto *govde = new QWidget;
    // Both share the column, and goster shows just one of them.
    govde->setLayout(sutun({esnek(bos), esnek(dolu)}));
    // The function that fills the rows and goster both use liste, which gets its value only here,
    // so no row may be filled earlier.
    liste = new IcerikListesi(kap,
                              {.yol = kuponYolu,
                               .goster =
                                   [this](const QJsonObject &yanit) {
                                       kuponlar = nesneler(yanit["kuponlar"]);
                                       goster();
                                   }},
                              govde);
    setLayout(sutun({
        new SayfaBasligi(
            *this,
            {.baslik = "Kuponlar", .altBaslik = "E-Ticaret › Kuponlar", .ikon = "eticaret", .renk = eticaretRengi},
            {yeni}),
        esnek(liste),
    }));
    new KisayolKapsami(this, {{"F2", yeni}});
    // The empty object is what makes ac open a form for a new coupon.
    for (AracDugmesi *d : {yeni, ilk})
        connect(d, &QAbstractButton::clicked, this, [this] { ac({}); });
    // The buttons in the rows depend on the right too, so a change of it runs the same goster as a
    // new list does.
    liste->izinDegisince([this] { goster(); });
}

QWidget *KuponlarEkrani::yeniSatir()
{
    auto *satir = new KuponSatiri(kabuk == KabukTuru::Mobil);
    // The signal brings the coupon along, so it does not matter that the row may show another one
    // later.
    connect(satir, &KuponSatiri::acilsin, this, &KuponlarEkrani::ac);
    connect(satir, &KuponSatiri::silinsin, this, [this](const QJsonObject &k) {
        (void)liste->sil("Kuponu sil", alanMetni(k, "kod") + " silinsin mi? Kullanılmış siparişler etkilenmez.",
                         kuponYolu + '/' + ApiIstemci::parca(alanMetni(k, "id")));
    });
    return satir;
}

void KuponlarEkrani::goster()
{
    // Loading must be over as well, because the form is given kuponlar as the coupons already
    // known.
    yeni->setEnabled(liste->izinli() && liste->yuklendi());
    ilk->setVisible(liste->izinli());
    bos->setVisible(kuponlar.isEmpty());
    dolu->setVisible(!kuponlar.isEmpty());
    kart->baslikVer(QString("Kuponlar (%1)").arg(kuponlar.size()));
    // Also needed when the coupons are the same and only the right has changed: each row is then
    // filled again with the new izinli.
    satirlar->ver(kuponlar);
}

void KuponlarEkrani::ac(const QJsonObject &kupon)
{
    // The form is made inside the function, so it exists only if liste can start, and it gets
    // kuponlar as it is by then.
    if (kupon.isEmpty())
        return (void)liste->ac([this] { return new KuponFormu(kap, {}, kuponlar); });
    // Others may have changed it since the list was read, and the form saves all of it.
    (void)liste->getirVeAc(kuponYolu, [=, this](const QJsonObject &yanit) {
        // The answer is the whole list and has to be taken first: simdikiHali then looks for the
        // coupon in the fresh kuponlar.
        liste->al(yanit);
        return new KuponFormu(kap, simdikiHali(kuponlar, kupon), kuponlar);
    });
}
