#include "hizmetler_ekrani.h"

#include "hizmet_formu.h"
#include "moduller/stok/hizmet_servisi.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/bildirim.h"
#include "temel/metin.h"

static QList<Sutun<Satir>> listeSutunlari()
{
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
    auto *yeni = new AracDugmesi("Yeni Hizmet", "arti", DugmeTuru::birincil, "F2");
    auto *duzenleDugmesi = new AracDugmesi("Düzenle", "duzenle", DugmeTuru::cerceveli, "Enter");
    auto *silDugmesi = new AracDugmesi("Sil", "sil", DugmeTuru::tehlikeli, "Del");
    auto *ara = new AramaKutusu("Kod veya hizmet adı…", 280);

    tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari(), 700);
    tablo->birimVer("hizmet · Faturada hizmet satırı stok hareketi oluşturmaz");
    tablo->aramaMetniVer([](const Satir &h) { return h.metin("kod") + ' ' + h.metin("ad"); });

    setLayout(sutun({
        new SayfaBasligi(*this, {.baslik = "Hizmetler", .altBaslik = "Stok › Hizmetler", .renk = R::turuncu},
                         {yeni, duzenleDugmesi, silDugmesi}),
        new AracSatiri(kabuk, {ara}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));
    new KisayolKapsami(this, {{"F2", yeni}, {"Del", silDugmesi}});

    tablo->secimIster({duzenleDugmesi, silDugmesi});
    connect(tablo, &TabloGorunumu::acildi, this, &HizmetlerEkrani::duzenle);
    tablo->aramaKutusuVer(ara);
    connect(yeni, &QAbstractButton::clicked, this, [this] { (void)tablo->kaydedileniSec(hizmetFormuAc(this, kap)); });
    connect(duzenleDugmesi, &QAbstractButton::clicked, this, &HizmetlerEkrani::duzenle);
    connect(silDugmesi, &QAbstractButton::clicked, this, [this] { (void)sil(); });

    listeyiBekle(tablo, hizmetlerSaglayici(kap));
    hizmetlerSaglayici(kap).izle(this, [this](const Satirlar &hizmetler) {
        tablo->bosVer(
            new BosDurum({.baslik = "Hizmet kartı yok",
                          .aciklama = "Danışmanlık, işçilik, kira gibi stoksuz kalemler için hizmet kartı açın.",
                          .ikon = "belge"}));
        tablo->satirlariVer(hizmetler);
    });
}

void HizmetlerEkrani::duzenle()
{
    if (const auto hizmet = tablo->secili())
        (void)tablo->kaydedileniSec(hizmetFormuAc(this, kap, *hizmet));
}

Gorev<> HizmetlerEkrani::sil()
{
    const auto hizmet = tablo->secili();
    if (!hizmet || !co_await onayIste(this, "Hizmeti sil", "Sil", '"' + hizmet->metin("ad") + "\" silinsin mi?", true))
        co_return;
    co_await yaz(
        this, [&servis = hizmetServisiSaglayici(kap), hizmet = *hizmet] { return servis.sil(hizmet); },
        "Hizmet silindi.");
}
