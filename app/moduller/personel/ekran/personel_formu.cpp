/*
 * Opens the card of a person for creating or editing and gives back what the form ends with. The
 * fields are made through one KayitAlanlari, which knows the original row and later tells what
 * changed. On saving, the changes and that row go to the staff service.
 */
#include "personel_formu.h"

#include "moduller/personel/personel_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_alanlari.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "personel_gorunumu.h"

Gorev<std::optional<QString>> personelFormuAc(QWidget *kimden, Kap &kap, Satir personel)
{
    // An empty row stands for a new person. It decides which right is asked for, as creating and
    // editing are granted separately, and which title the form bears.
    const bool yeni = personel.bos();
    if (!yetkiIste(kimden, kap, yeni ? "personel.olustur" : "personel.duzenle"))
        co_return std::nullopt;

    KayitAlanlari alanlar(personel);
    auto *ad = alanlar.metin("ad_soyad", "Ad Soyad", {.zorunlu = true, .uzunluk = 80});
    auto *govde = new AlanIzgarasi(
        2, {genisAlan(ad), alanlar.metin("tc_kimlik_no", "TC Kimlik No", {.uzunluk = 11}),
            alanlar.metin("gorev", "Görev", {.uzunluk = 60}),
            alanlar.metin("telefon", "Telefon", {.yerTutucu = "05xx xxx xx xx", .uzunluk = 20}),
            alanlar.metin("eposta", "E-posta", {.uzunluk = 120}), alanlar.tarih("giris_tarihi", "İşe giriş"),
            alanlar.tarih("cikis_tarihi", "İşten çıkış"), alanlar.sayi("net_maas", "Net maaş (TL)"),
            alanlar.sayi("yillik_izin_hakki", "Yıllık izin hakkı (gün)", {.deger = Ondalik(14), .ondalik = 1}, 1),
            genisAlan(alanlar.metin("iban", "IBAN",
                                    {.yerTutucu = "TR00 0000 0000 0000 0000 0000 00", .uzunluk = 34, .buyuk = true})),
            genisAlan(alanlar.metin("notlar", "Not", {.uzunluk = 255})), alanlar.onay("aktif", "Aktif", true)});

    co_return co_await formAc(kimden,
                              {.baslik = yeni ? "Yeni Personel" : personel.metin("ad_soyad"),
                               .ikon = "personel",
                               .renk = personelRengi,
                               .genislik = 640},
                              govde, [=, &servis = personelServisiSaglayici(kap)] {
                                  // The changes are gathered when the save runs, not when the form
                                  // is built. The closure holds its own copies of alanlar and
                                  // personel, and only the service by reference.
                                  return yaz(
                                      ad, [=, &servis] { return servis.kartKaydet(alanlar.degisenler(), personel); },
                                      "Personel kaydedildi.");
                              });
}
