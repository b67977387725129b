#include "hizmetler_ekrani.h"

#include "hizmet_formu.h"
#include "moduller/stok/hizmet_servisi.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/veri_tablosu.h"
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
    auto *ara = new AramaKutusu("Kod veya hizmet adı…", 280);
    auto *tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari(), 700);
    tablo->birimVer("hizmet · Faturada hizmet satırı stok hareketi oluşturmaz");
    tablo->aramaMetniVer([](const Satir &h) { return h.metin("kod") + ' ' + h.metin("ad"); });
    tablo->aramaKutusuVer(ara);

    HizmetServisi &servis = hizmetServisiSaglayici(kap);
    const QList<Eylem<Satir>> eylemler{
        {.ad = "Yeni Hizmet",
         .ikon = "arti",
         .tur = DugmeTuru::birincil,
         .tus = "F2",
         .yap = [=, this] { (void)tablo->kaydedileniSec(hizmetFormuAc(this, kap)); }},
        {.ad = "Düzenle",
         .ikon = "duzenle",
         .tus = "Enter",
         .kayitla = [=, this](const Satir &hizmet) { (void)tablo->kaydedileniSec(hizmetFormuAc(this, kap, hizmet)); }},
        {.ad = "Sil",
         .ikon = "sil",
         .tur = DugmeTuru::tehlikeli,
         .tus = "Del",
         .kayitla = sorarak<Satir>(
             this, {"Hizmeti sil", "Sil", [](const Satir &h) { return '"' + h.metin("ad") + "\" silinsin mi?"; }},
             yazarak<Satir>(
                 this, [&](const Satir &hizmet) { return servis.sil(hizmet); }, "Hizmet silindi."))},
    };
    setLayout(sutun({
        new SayfaBasligi(*this, {.baslik = "Hizmetler", .altBaslik = "Stok › Hizmetler", .renk = R::turuncu},
                         eylemDugmeleri(this, tablo, eylemler)),
        new AracSatiri(kabuk, {ara}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    listeyiGoster(tablo, hizmetlerSaglayici(kap),
                  {.baslik = "Hizmet kartı yok",
                   .aciklama = "Danışmanlık, işçilik, kira gibi stoksuz kalemler için hizmet kartı açın."});
}
