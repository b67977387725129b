#include "hizmet_formu.h"

#include "moduller/stok/ekran/kart_alanlari.h"
#include "moduller/stok/hizmet_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_alanlari.h"
#include "ortak/bilesenler/yetki_iste.h"

const Secenekler<QString> hizmetTurleri{{"satis", "Satış"}, {"alis", "Alış"}, {"masraf", "Masraf (gider kalemi)"}};

Gorev<std::optional<QString>> hizmetFormuAc(QWidget *kimden, Kap &kap, Satir hizmet)
{
    const bool yeni = hizmet.bos();
    if (!yetkiIste(kimden, kap, yeni ? "hizmet.olustur" : "hizmet.duzenle"))
        co_return std::nullopt;

    KayitAlanlari alanlar(hizmet);
    auto *kod = alanlar.metin("kod", "Hizmet Kodu", {.uzunluk = 30, .buyuk = true});
    auto *tur =
        alanlar.bagla("tur", new SecimAlani<>("Tür", hizmetTurleri, {.deger = yeni ? "satis" : hizmet.metin("tur")}));
    auto *ad = alanlar.metin("ad", "Hizmet Adı", {.zorunlu = true, .uzunluk = 250});
    auto *birim =
        alanlar.bagla("birim", new BirimAlani(kap, "Birim", {.deger = yeni ? "Adet" : hizmet.metin("birim")}));
    auto *kdv =
        alanlar.bagla("kdv_orani", new KdvAlani("KDV Oranı", KdvAlani::oku(hizmet["kdv_orani"])), &KdvAlani::saklanan);
    auto *fiyat = alanlar.sayi("fiyat", "Fiyat (KDV hariç)", {.ondalik = 4, .fiyat = true}, 6);
    auto *aktif = alanlar.onay("aktif", "Aktif", true);

    co_return co_await formAc(
        kimden, {.baslik = yeni ? "Yeni Hizmet" : "Hizmet — " + hizmet.metin("ad"), .renk = R::turuncu, .ilkOdak = ad},
        new AlanIzgarasi(2, {kod, tur, genisAlan(ad), birim, kdv, fiyat, aktif}),
        [=, &servis = hizmetServisiSaglayici(kap)] {
            return yaz(ad, [=, &servis] { return servis.kaydet(alanlar.degisenler(), hizmet); }, "Hizmet kaydedildi.");
        });
}
