/*
 * Edits one warehouse, or a new one when the given row is empty. The permission is asked before
 * any field is built, and only the changed fields go to DepoServisi, together with the row as it
 * was opened.
 */
#include "depo_formu.h"

#include "moduller/depo/depo_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_alanlari.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/yetki_iste.h"

Gorev<std::optional<QString>> depoFormuAc(QWidget *kimden, Kap &kap, Satir depo)
{
    const bool yeni = depo.bos();
    const bool olur = yeni ? yetkiIste(kimden, kap, "depo.olustur", "Depo ekleme yetkiniz yok.")
                           : yetkiIste(kimden, kap, "depo.duzenle", "Depo düzenleme yetkiniz yok.");
    if (!olur)
        co_return std::nullopt;

    KayitAlanlari alanlar(depo);
    auto *ad = alanlar.metin("ad", "Depo Adı", {.zorunlu = true, .uzunluk = 30});
    // Both forms of the name are in the grid and one is hidden below: a warehouse with movements
    // shows this fixed line, one without them the field.
    auto *sabitAd = new BilgiSatiri("Depo Adı", depo.metin("ad") + " (hareketi olduğu için değiştirilemez)");
    auto *yetkili = alanlar.metin("yetkili", "Yetkili", {.uzunluk = 60});
    auto *telefon = alanlar.metin("telefon", "Telefon", {.uzunluk = 20});
    auto *sube = alanlar.metin("sube", "Şube", {.uzunluk = 20});
    auto *adres = alanlar.metin("adres", "Adres", {.uzunluk = 255});
    auto *aktif = alanlar.onay("aktif", "Aktif", true);
    auto *govde = new AlanIzgarasi(2, {ad, genisAlan(sabitAd), yetkili, telefon, sube, genisAlan(adres), aktif});
    (depo.sayi("hareket_sayisi") ? static_cast<QWidget *>(ad) : sabitAd)->hide();
    // Without the box the default warehouse can't be made passive from here.
    if (depo.bayrak("varsayilan"))
        aktif->hide();

    co_return co_await formAc(
        kimden, {.baslik = yeni ? "Yeni Depo" : "Depo — " + depo.metin("ad"), .ikon = "depo", .renk = R::turuncu},
        govde, [=, &servis = depoServisiSaglayici(kap)] {
            // The opened row goes along so that the service can tell an existing warehouse from a
            // new one.
            return yaz(ad, [=, &servis] { return servis.kaydet(alanlar.degisenler(), depo); }, "Depo kaydedildi.");
        });
}
