#include "stok_modelleri_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "model_formu.h"
#include "moduller/stok/stoklar.h"
#include "moduller/stok/varyant/varyant_servisi.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/yetki.h"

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
    auto *yeni = new AracDugmesi("Yeni Varyantlı Ürün", "arti", DugmeTuru::birincil, "F2");
    auto *duzenleDugmesi = new AracDugmesi("Düzenle", "duzenle", DugmeTuru::cerceveli, "Enter");
    auto *silDugmesi = new AracDugmesi("Sil", "sil", DugmeTuru::tehlikeli);
    auto *ara = new AramaKutusu("Model kodu, adı…", 280);
    auto *aciklama =
        (new Yazi("Beden, renk gibi seçenekleri olan ürünler. Her seçenek (ör. \"Tişört M / Kırmızı\") ayrı "
                  "bir stok kartı olur: kendi barkodu, stoğu ve fiyatı vardır; faturada ve satışta normal "
                  "ürün gibi seçilir.",
                  yaziTipi(12.5), R::ikincil))
            ->sarili();

    tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari());
    tablo->aramaMetniVer([](const Satir &m) { return m.metin("kod") + ' ' + m.metin("ad"); });

    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Varyantlı Ürünler",
                          .altBaslik = "Stok › Varyantlı Ürünler",
                          .ikon = "stok",
                          .renk = R::turuncu},
                         {yeni, duzenleDugmesi, silDugmesi}),
        pay(sutun({aciklama}), kabuk == KabukTuru::Mobil ? 14 : 18, 0, 18, 12),
        new AracSatiri(kabuk, {ara}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));
    new KisayolKapsami(this, {{"F2", yeni}});

    const auto dugmeleriAyarla = [=, this] {
        const bool secili = tablo->secili().has_value();
        yeni->setEnabled(yetkiVar(kap, "stok.olustur"));
        duzenleDugmesi->setEnabled(secili);
        silDugmesi->setEnabled(secili && yetkiVar(kap, "stok.sil"));
    };
    oturumSaglayici(kap).izle(this, [=](const OturumDurumu &) { dugmeleriAyarla(); });
    connect(tablo, &TabloGorunumu::secimDegisti, this, dugmeleriAyarla);
    connect(tablo, &TabloGorunumu::acildi, this, &StokModelleriEkrani::duzenle);
    tablo->aramaKutusuVer(ara);
    connect(yeni, &QAbstractButton::clicked, this, [this] { (void)tablo->kaydedileniSec(modelFormuAc(this, kap)); });
    connect(duzenleDugmesi, &QAbstractButton::clicked, this, &StokModelleriEkrani::duzenle);
    connect(silDugmesi, &QAbstractButton::clicked, this, [this] { (void)sil(); });

    listeyiBekle(tablo, stokModelleriSaglayici(kap));
    stokModelleriSaglayici(kap).izle(this, [this](const Satirlar &modeller) {
        tablo->bosVer(new BosDurum({.baslik = "Varyantlı ürün yok",
                                    .aciklama = "Ör. \"Basic Tişört\" — Beden: S, M, L · Renk: Siyah, Beyaz → 6 stok "
                                                "kartı tek seferde açılır.",
                                    .ikon = "stok"}));
        tablo->satirlariVer(modeller);
    });
}

void StokModelleriEkrani::duzenle()
{
    if (const auto model = tablo->secili())
        (void)tablo->kaydedileniSec(modelFormuAc(this, kap, *model));
}

Gorev<> StokModelleriEkrani::sil()
{
    const auto model = tablo->secili();
    if (!model || !yetkiIste(this, kap, "stok.sil") ||
        !co_await onayIste(this, "Modeli sil", "Sil", model->metin("ad") + " silinsin mi?", true))
        co_return;
    co_await yaz(
        this, [&servis = varyantServisiSaglayici(kap), model = *model] { return servis.sil(model); }, "Silindi.");
}
