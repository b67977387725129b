/*
 * Builds the form for one POS, new when the row is empty, and opens it with the action that saves
 * it. The account field is made without choices and gets them from the watched list of bank
 * accounts, so the form can be put together without waiting for that list.
 */
#include "pos_formu.h"

#include "moduller/banka/banka_hesaplari.h"
#include "moduller/banka/banka_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_alanlari.h"

Gorev<std::optional<QString>> posFormuAc(QWidget *kimden, Kap &kap, Satir pos)
{
    const bool yeni = pos.bos();
    KayitAlanlari alanlar(pos);
    auto *ad = alanlar.metin("tanim", "POS Adı", {.zorunlu = true, .uzunluk = 60});
    auto *hesap = alanlar.bagla("hesap_id",
                                new SecimAlani<>("Bağlı Hesap", {}, {.deger = pos.metin("hesap_id"), .zorunlu = true}));
    // The chosen account is read when the callback runs, not when the form opens. A list that
    // comes in later is therefore matched with what is selected by then.
    bankaHesaplariTumSaglayici(kap).izle(hesap, [=](const Satirlar &hesaplar) {
        hesap->setSecenekler(aktifSecenekler(hesaplar, hesap->deger(), hesapAdi));
    });
    auto *govde =
        new AlanIzgarasi(2, {ad, hesap, alanlar.tutar("komisyon_orani", "Komisyon (%)", {.deger = 0}, 3),
                             alanlar.tamSayi("vade_gun", "Valör (gün)", 3, 0),
                             alanlar.tamSayi("taksit", "Taksit", 2, 1), alanlar.onay("aktif", "Aktif", true)});
    return formAc(kimden, {.baslik = yeni ? "Yeni POS" : "POS — " + pos.metin("tanim"), .ikon = "banka"}, govde,
                  [=, &servis = bankaServisiSaglayici(kap)] {
                      return yaz(
                          ad, [=, &servis] { return servis.posKaydet(alanlar.degisenler(), pos); }, "POS kaydedildi.");
                  });
}
