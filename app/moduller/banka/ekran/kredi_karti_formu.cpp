/*
 * Builds the two-column form for one credit card and opens it together with the action that saves
 * it. An empty row means a new card, which in this code changes only the title. The same row fills
 * the fields and later goes to kartKaydet beside the changed values.
 */
#include "kredi_karti_formu.h"

#include "moduller/banka/banka_servisi.h"
#include "moduller/doviz/ekran/doviz_alanlari.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_alanlari.h"

Gorev<std::optional<QString>> krediKartiFormuAc(QWidget *kimden, Kap &kap, Satir kart)
{
    const bool yeni = kart.bos();
    KayitAlanlari alanlar(kart);
    auto *banka = alanlar.metin("banka_adi", "Banka", {.zorunlu = true, .uzunluk = 60});
    auto *govde = new AlanIzgarasi(
        2, {banka, alanlar.metin("tanim", "Kart Adı", {.zorunlu = true, .uzunluk = 60}),
            alanlar.metin("kart_no_son4", "Kart No (son 4 hane)", {.uzunluk = 4, .izinli = "0123456789"}),
            alanlar.bagla("doviz_kod", paraBirimiAlani(kart)),
            alanlar.tamSayi("hesap_kesim_gunu", "Hesap Kesim Günü", 2, 0),
            alanlar.tamSayi("son_odeme_gunu", "Son Ödeme Günü", 2, 0), alanlar.tutar("limit_tutar", "Limit"),
            alanlar.onay("aktif", "Aktif", true)});
    return formAc(kimden, {.baslik = yeni ? "Yeni Kredi Kartı" : "Kart — " + kart.metin("tanim"), .ikon = "banka"},
                  govde, [=, &servis = bankaServisiSaglayici(kap)] {
                      // Both lambdas name servis as a reference, since a plain [=] would copy the
                      // service itself. The fields and the row are copies, so saving doesn't lean
                      // on locals of this function.
                      return yaz(
                          banka, [=, &servis] { return servis.kartKaydet(alanlar.degisenler(), kart); },
                          "Kredi kartı kaydedildi.");
                  });
}
