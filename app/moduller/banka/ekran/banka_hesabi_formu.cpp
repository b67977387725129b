/*
 * Opens the card of a bank account and saves it through the bank service. An empty row means a new
 * account, which decides the permission asked for, the title, the first focus and how the bank's
 * name is shown. The fields are registered under their column names in one collector, and saving
 * takes the changed ones from it.
 */
#include "banka_hesabi_formu.h"

#include "moduller/banka/banka_servisi.h"
#include "moduller/doviz/ekran/doviz_alanlari.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_alanlari.h"
#include "ortak/bilesenler/yetki_iste.h"

Gorev<std::optional<QString>> bankaHesabiFormuAc(QWidget *kimden, Kap &kap, Satir hesap)
{
    const bool yeni = hesap.bos();
    if (!yetkiIste(kimden, kap, yeni ? "banka.olustur" : "banka.duzenle"))
        co_return std::nullopt;

    KayitAlanlari alanlar(hesap);
    auto *banka = alanlar.metin("banka_adi", "Banka Adı", {.zorunlu = true, .uzunluk = 60});
    // An existing account shows its bank as plain text. The input field is made and registered in
    // both cases, and one of the two is hidden below, so the layout is the same for new and old.
    auto *bankaYazisi = new Yazi(hesap.metin("banka_adi"), yaziTipi(13, QFont::DemiBold), R::metin, true);
    bankaYazisi->setMinimumHeight(36);
    auto *sabitBanka = new AlanCercevesi("Banka", bankaYazisi);
    auto *tanim = alanlar.metin("tanim", "Hesap Tanımı",
                                {.zorunlu = true, .yerTutucu = "Vadesiz TL, Ticari USD…", .uzunluk = 60});
    auto *govde = new AlanIzgarasi(
        2,
        {sabitBanka, banka, alanlar.metin("sube", "Şube", {.uzunluk = 60}), tanim,
         alanlar.metin("hesap_no", "Hesap No", {.uzunluk = 30}),
         genisAlan(alanlar.metin("iban", "IBAN",
                                 {.yerTutucu = "TR00 0000 0000 0000 0000 0000 00", .uzunluk = 34, .buyuk = true})),
         alanlar.bagla("doviz_kod", paraBirimiAlani(hesap)),
         alanlar.metin("muhasebe_kodu", "Muhasebe Kodu", {.uzunluk = 30}),
         alanlar.tarih("acilis", "Açılış Tarihi"), alanlar.tarih("kapanis", "Kapanış Tarihi"),
         alanlar.onay("vadeli", "Vadeli hesap"), alanlar.onay("aktif", "Aktif", true)});
    (yeni ? sabitBanka : banka)->hide(); // its name is settled with the first save

    co_return co_await formAc(kimden,
                              {.baslik = yeni ? "Yeni Banka Hesabı" : "Hesap — " + hesap.metin("tanim"),
                               .ikon = "banka",
                               .ilkOdak = yeni ? banka : tanim},
                              govde, [=, &servis = bankaServisiSaglayici(kap)] {
                                  // The changed fields are collected when the save runs, not when
                                  // the card opens. `hesap` is the row as it was opened, and an
                                  // empty one makes the service create a new account.
                                  return yaz(
                                      tanim, [=, &servis] { return servis.hesapKaydet(alanlar.degisenler(), hesap); },
                                      "Banka hesabı kaydedildi.");
                              });
}
