/*
 * Puts together the list page for products that come in variants. The constructor builds the
 * search box, the explanation and the table first, because the actions and the layout below
 * capture or place them. Adding and editing go through the same form, whose pending result is
 * handed to the table; deleting asks first and then calls the variant service. The rows come from
 * the provider of models, which is joined to the table as the last step.
 */
#include "stok_modelleri_ekrani.h"

#include "model_formu.h"
#include "moduller/stok/stoklar.h"
#include "moduller/stok/varyant/varyant_servisi.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/veri_tablosu.h"

// Turns the stored attributes of a model into one line of text. Beden with S and M plus Renk with
// Siyah becomes "Beden: S, M · Renk: Siyah"; a model without attributes gives an empty text.
static QString ozellikMetni(const Satir &model)
{
    QStringList parcalar;
    for (const Ozellik &o : ozellikleriCoz(model.metin("ozellikler")))
        parcalar << o.ad + ": " + o.degerler.join(", ");
    return parcalar.join(" · ");
}

static QList<Sutun<Satir>> listeSutunlari()
{
    return {
        metinSutunu("Model Kodu", "kod", {.genislik = 140, .sayisal = true}),
        metinSutunu("Ürün", "ad", {.esneklik = 2}),
        metinSutunu("Özellikler", ozellikMetni, {.esneklik = 3}),
        miktarSutunu("Varyant", "varyant_sayisi", {.genislik = 90}),
    };
}

StokModelleriEkrani::StokModelleriEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *ara = new AramaKutusu("Model kodu, adı…", 280);
    auto *aciklama =
        (new Yazi("Beden, renk gibi seçenekleri olan ürünler. Her seçenek (ör. \"Tişört M / Kırmızı\") ayrı "
                  "bir stok kartı olur: kendi barkodu, stoğu ve fiyatı vardır; faturada ve satışta normal "
                  "ürün gibi seçilir.",
                  yaziTipi(12.5), R::ikincil))
            ->sarili();
    auto *tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari());
    // A search looks at the code and the name only, so a word that appears just in the attributes
    // column finds nothing.
    tablo->aramaMetniVer([](const Satir &m) { return m.metin("kod") + ' ' + m.metin("ad"); });
    tablo->aramaKutusuVer(ara);

    // This is a reference to the service, which is why the delete action below may capture it with
    // [&] and still use it after the constructor has returned. A plain local variable captured in
    // that way would be gone by then.
    VaryantServisi &servis = varyantServisiSaglayici(kap);
    const QList<Eylem<Satir>> eylemler{
        yeniEylemi(
            "Yeni Varyantlı Ürün", [=, this] { (void)tablo->kaydedileniSec(modelFormuAc(this, kap)); },
            {"stok.olustur", EylemYetkisi::soldur}),
        duzenleEylemi([=, this](const Satir &m) { (void)tablo->kaydedileniSec(modelFormuAc(this, kap, m)); }),
        {.ad = "Sil",
         .ikon = "sil",
         .tur = DugmeTuru::tehlikeli,
         .yetki = {"stok.sil", EylemYetkisi::soldur},
         .kayitla =
             sorarak<Satir>(this, {"Modeli sil", "Sil", [](const Satir &m) { return m.metin("ad") + " silinsin mi?"; }},
                            yazarak<Satir>(
                                this, [&](const Satir &model) { return servis.sil(model); }, "Silindi."))},
    };
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Varyantlı Ürünler",
                          .altBaslik = "Stok › Varyantlı Ürünler",
                          .ikon = "stok",
                          .renk = R::turuncu},
                         eylemDugmeleri(this, tablo, eylemler)),
        pay(sutun({aciklama}), kabuk == KabukTuru::Mobil ? 14 : 18, 0, 18, 12),
        new AracSatiri(kabuk, {ara}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    listeyiGoster(tablo, stokModelleriSaglayici(kap),
                  {.baslik = "Varyantlı ürün yok",
                   .aciklama = "Ör. \"Basic Tişört\" — Beden: S, M, L · Renk: Siyah, Beyaz → 6 stok "
                               "kartı tek seferde açılır.",
                   .ikon = "stok"});
}
