/*
 * Opens the form for a service card and saves it. hizmetFormuAc checks the right, binds each field
 * to its column and hands formAc a function that passes the changed values to kaydet. An empty
 * hizmet means a new card throughout, which decides the right, the defaults, the title and the
 * check for a second card of the same name.
 */
#include "hizmet_formu.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/stok/ekran/kart_alanlari.h"
#include "moduller/stok/hizmet_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_alanlari.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/sirket.h"

const Secenekler<QString> hizmetTurleri{{"satis", "Satış"}, {"alis", "Alış"}, {"masraf", "Masraf (gider kalemi)"}};

static Gorev<std::optional<QString>> kaydet(QWidget &form, Kap &kap, Alanlar degerler, Satir hizmet)
{
    // Only a new card is compared with the others, so editing does not ask about a name that
    // already exists twice.
    if (hizmet.bos()) {
        // An active card is preferred to a passive one, and the name of a passive one is marked as
        // such in the question.
        const Satirlar ayniAdli = co_await veritabaniSaglayici(kap).oku(
            "SELECT ad || IIF(aktif, '', ' (pasif)') AS kart FROM hizmetler WHERE silindi = 0 AND sirket_id = ?"
            " AND tur = ? AND ad = ? COLLATE TURKCE ORDER BY aktif DESC LIMIT 1", // what is sold may be bought as well
            {sirketSaglayici(kap).deger(), degerler.deger(u"tur"), degerler.deger(u"ad")});
        if (!co_await ikinciKartOnaylandi(&form, ayniAdli.value(0).metin("kart")))
            co_return std::nullopt;
    }
    co_return co_await yaz(
        &form, [&servis = hizmetServisiSaglayici(kap), degerler, hizmet] { return servis.kaydet(degerler, hizmet); },
        "Hizmet kaydedildi.");
}

Gorev<std::optional<QString>> hizmetFormuAc(QWidget *kimden, Kap &kap, Satir hizmet)
{
    // The right is checked before any field is built; a refusal ends in nullopt, as giving up at
    // the question about a second card does.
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
    // A new card has no rate, so oku falls back to 20. saklanan writes the choice back in the
    // stored form, 20 as "20.00".
    auto *kdv =
        alanlar.bagla("kdv_orani", new KdvAlani("KDV Oranı", KdvAlani::oku(hizmet["kdv_orani"])), &KdvAlani::saklanan);
    auto *fiyat = alanlar.sayi("fiyat", "Fiyat (KDV hariç)", {.ondalik = 4, .fiyat = true}, 6);
    auto *aktif = alanlar.onay("aktif", "Aktif", true);

    // The changed values are gathered when the function runs, not when the form opens.
    co_return co_await formAc(
        kimden, {.baslik = yeni ? "Yeni Hizmet" : "Hizmet — " + hizmet.metin("ad"), .renk = R::turuncu, .ilkOdak = ad},
        new AlanIzgarasi(2, {kod, tur, genisAlan(ad), birim, kdv, fiyat, aktif}),
        [=, &kap] { return kaydet(*ad, kap, alanlar.degisenler(), hizmet); });
}
