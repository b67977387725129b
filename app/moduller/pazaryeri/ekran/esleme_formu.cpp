/*
 * A dialog that edits how one product is offered in one store and saves it with a single PUT.
 * Removal takes the same path as an ordinary save: the button raises `kaldir`, which lets
 * validation pass and makes kaydet() send an empty barcode. When a save brings no answer,
 * `olmayinca` is called before the form reports failure.
 */
#include "esleme_formu.h"

#include "moduller/pazaryeri/pazaryeri_hesaplari.h"
#include "pazaryeri_rengi.h"

EslemeFormu::EslemeFormu(Kap &kap, const QString &magazaId, const EslenenUrun &urun, std::function<void()> olmayinca)
    : FormPenceresi({.baslik = urun.ad, .ikon = "pazaryeri", .renk = pazaryeriRengi, .genislik = 560})
    , kap(kap)
    , yol(hesapYolu(magazaId, "urunler/" + ApiIstemci::parca(urun.stokId)))
    , olmayinca(std::move(olmayinca))
{
    // A product without a mapping starts from its own barcode, with the defaults of
    // PazaryeriEslemesi for the rest.
    const PazaryeriEslemesi esleme = urun.esleme.value_or(PazaryeriEslemesi{.barkod = urun.barkod});
    barkod =
        new MetinAlani("Pazaryerindeki barkod",
                       {.deger = esleme.barkod,
                        .ipucu = "Ürünü pazaryerine yüklerken yazdığınız barkod. Boş bırakılırsa eşleme kaldırılır.",
                        .uzunluk = 60});
    ozelFiyat = new TutarAlani("Bu mağazaya özel fiyat (KDV dahil, boş = mağaza kuralı)", {.deger = esleme.ozelFiyat});
    aktif = new OnayKutusu("Bu üründe stok/fiyat gönder", esleme.aktif);
    const QString fiyat = urun.fiyat ? Bicim::tutar(*urun.fiyat) + " TL" : "fiyat yok";
    const QString nereden = esleme.ozelFiyat ? "Şu anda gönderilen: " : "Mağaza kuralıyla hesaplanan: ";
    auto *govde = sutun({barkod, ozelFiyat, new Yazi(nereden + fiyat, yaziTipi(13), R::ikincil), aktif}, 14);
    if (!urun.esleme) {
        govdeVer(govde);
        return;
    }
    auto *kaldirDugmesi = new AracDugmesi("Eşlemeyi kaldır", "sil", DugmeTuru::tehlikeli);
    connect(kaldirDugmesi, &QAbstractButton::clicked, this, [this] {
        // The flag is up for this one call only. Left up, it would turn the next ordinary save
        // into a removal.
        kaldir = true;
        kaydetmeyiBaslat(); // what is sent is made before it first waits
        kaldir = false;
    });
    govdeVer(govde, {kaldirDugmesi});
}

Gorev<bool> EslemeFormu::kaydet()
{
    // No price of its own goes out as JSON null and not as zero.
    const auto ozel = ozelFiyat->deger();
    const QJsonObject veri{{"barkod", kaldir ? "" : barkod->deger().trimmed()},
                           {"ozel_fiyat", ozel ? QJsonValue(ozel->metin()) : QJsonValue()},
                           {"aktif", aktif->deger()}};
    const auto yanit = co_await yaz(this, [&api = apiSaglayici(kap), yol = yol, veri] { return api.put(yol, veri); });
    if (!yanit)
        olmayinca();
    co_return yanit.has_value();
}
