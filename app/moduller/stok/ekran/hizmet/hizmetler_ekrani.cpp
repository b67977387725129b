/*
 * Lists the services and ties the actions for adding, editing and deleting to the table. Adding
 * and editing both open hizmetFormuAc, and its result goes to the table so that the saved row can
 * be selected. Deleting goes straight to the service class once the user has confirmed. The rows
 * come from hizmetlerSaglayici.
 */
#include "hizmetler_ekrani.h"

#include "hizmet_formu.h"
#include "moduller/stok/hizmet_servisi.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "temel/metin.h"

static QList<Sutun<Satir>> listeSutunlari()
{
    // Starts as a quantity column and then gets its own text, so a rate of 20 reads "%20".
    auto kdv = miktarSutunu("KDV", "kdv_orani", {.genislik = 70});
    kdv.metin = [](const Satir &h) { return '%' + Bicim::miktar(h["kdv_orani"]); };
    return {
        metinSutunu("Kod", "kod", {.genislik = 110, .sayisal = true}),
        metinSutunu("Hizmet", "ad", {.esneklik = 3}),
        metinSutunu("Tür", [](const Satir &h) { return gorunenAd(hizmetTurleri, h.metin("tur")); }, {.genislik = 170}),
        metinSutunu("Birim", "birim", {.genislik = 80}),
        tutarSutunu("Fiyat", "fiyat", {.genislik = 120}),
        kdv,
    };
}

HizmetlerEkrani::HizmetlerEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *ara = new AramaKutusu("Kod veya hizmet adı…", 280);
    auto *tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari(), 700);
    tablo->birimVer("hizmet · Faturada hizmet satırı stok hareketi oluşturmaz");
    tablo->aramaMetniVer([](const Satir &h) { return h.metin("kod") + ' ' + h.metin("ad"); });
    tablo->aramaKutusuVer(ara);

    // The delete action refers to this object long after the constructor has returned, so the
    // service has to live at least as long as the screen.
    HizmetServisi &servis = hizmetServisiSaglayici(kap);
    // For deleting, sorarak wraps yazarak: the question comes first, and the write follows only on
    // consent.
    const QList<Eylem<Satir>> eylemler{
        yeniEylemi("Yeni Hizmet", [=, this] { (void)tablo->kaydedileniSec(hizmetFormuAc(this, kap)); }),
        duzenleEylemi([=, this](const Satir &h) { (void)tablo->kaydedileniSec(hizmetFormuAc(this, kap, h)); }),
        silEylemi(sorarak<Satir>(
            this, {"Hizmeti sil", "Sil", [](const Satir &h) { return '"' + h.metin("ad") + "\" silinsin mi?"; }},
            yazarak<Satir>(
                this, [&](const Satir &hizmet) { return servis.sil(hizmet); }, "Hizmet silindi."))),
    };
    setLayout(listeSayfasi(this, {.baslik = "Hizmetler", .altBaslik = "Stok › Hizmetler", .renk = R::turuncu}, {ara},
                           tablo, eylemler));

    // The text given here is for an empty list and tells the user what a service card is good for.
    listeyiGoster(tablo, hizmetlerSaglayici(kap),
                  {.baslik = "Hizmet kartı yok",
                   .aciklama = "Danışmanlık, işçilik, kira gibi stoksuz kalemler için hizmet kartı açın."});
}
