/*
 * Opens the card of a cash box: a new one when the given row is empty, otherwise that row. The
 * permission comes first and differs between the two; a refusal gives nullopt before any field is
 * made. The fields are bound to columns by name through one KayitAlanlari, whose changes go to the
 * service on saving.
 */
#include "kasa_formu.h"

#include "moduller/doviz/ekran/doviz_alanlari.h"
#include "moduller/kasa/kasa_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_alanlari.h"
#include "ortak/bilesenler/yetki_iste.h"

Gorev<std::optional<QString>> kasaFormuAc(QWidget *kimden, Kap &kap, Satir kasa)
{
    const bool yeni = kasa.bos();
    if (!yetkiIste(kimden, kap, yeni ? "kasa.olustur" : "kasa.duzenle"))
        co_return std::nullopt;

    KayitAlanlari alanlar(kasa);
    auto *ad = alanlar.metin("ad", "Kasa Adı", {.zorunlu = true, .uzunluk = 100});
    auto *govde = new AlanIzgarasi(2, {genisAlan(ad), alanlar.bagla("doviz_kod", paraBirimiAlani(kasa)),
                                       alanlar.metin("muhasebe_kodu", "Muhasebe Kodu", {.uzunluk = 30}),
                                       alanlar.metin("ozel_kod", "Özel Kod", {.uzunluk = 20}),
                                       alanlar.metin("yetkili", "Yetkili", {.uzunluk = 60}),
                                       alanlar.metin("sube", "Şube", {.uzunluk = 20}),
                                       alanlar.onay("aktif", "Aktif", true, "En az bir aktif kasa kalmalı"),
                                       genisAlan(alanlar.metin("aciklama", "Açıklama", {.uzunluk = 100}))});
    // The lambda copies alanlar and kasa, so the row as it was opened is still at hand when the
    // user saves, and goes to kartKaydet beside the changes.
    co_return co_await formAc(
        kimden, {.baslik = yeni ? "Yeni Kasa" : "Kasa — " + kasa.metin("ad"), .ikon = "kasa", .renk = kasaRengi}, govde,
        [=, &servis = kasaServisiSaglayici(kap)] {
            return yaz(
                ad, [=, &servis] { return servis.kartKaydet(alanlar.degisenler(), kasa); }, "Kasa kaydedildi.");
        });
}
