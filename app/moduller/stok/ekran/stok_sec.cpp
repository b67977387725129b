/*
 * Offers the stock cards in a picker and wraps that picker as a form field. Both use the rows of
 * stoklarSaglayici.
 */
#include "stok_sec.h"

#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/kayit_sec.h"
#include "ortak/yetki.h"
#include "stok_formu.h"

// The filter hides passive cards. Creating a card on the way passes the searched text on to the
// new card's form.
Gorev<std::optional<Satir>> stokSec(QWidget *kimden, Kap &kap)
{
    auto miktar = miktarSutunu("Miktar", stokMiktar, {.genislik = 110});
    miktar.metin = miktarMetni;
    return kayitSec(
        kimden,
        {.baslik = "Stok Bul",
         .ikon = "stok",
         .aramaMetni = stokAramaMetni,
         .satirlar = stoklarSaglayici(kap),
         .guncel = [&kap] { return stoklarSaglayici(kap).guncel(); },
         .sutunlar = {metinSutunu("Kod", "kod", {.genislik = 110}), metinSutunu("Ürün Adı", "ad", {.esneklik = 3}),
                      miktar, tutarSutunu("Satış Fiyatı", "satis1")},
         .suzgec = [](const Satir &s) { return s.bayrak("aktif"); },
         .yeniEkle = [&kap](QWidget *secici, const QString &aranan) { return stokFormuAc(secici, kap, {}, aranan); },
         .yeniMetni = "Yeni Ürün Ekle",
         .yeniYetkisi = yetkiVar(kap, "stok.olustur")});
}

void zatenSatirda(QWidget *baglam, const QString &ad, int satir, const Ondalik &miktar)
{
    bildir(baglam,
           QString("\"%1\" zaten %2. satırda; miktarı %3 oldu.")
               .arg(ad, QString::number(satir + 1), Bicim::miktar(miktar)),
           RozetTuru::uyari);
}

// With degisir false the field gets an empty function instead of the picker. The quantity line
// needs giris_m in the row; without it the text is empty, rather than a stock of zero.
StokAlani::StokAlani(const QString &etiket, Kap &kap, const Satir &stok, bool degisir)
    : SeciciAlan(etiket,
                 {.sec = degisir ? [this, &kap] { return stokSec(this, kap); }
                                 : std::function<Gorev<std::optional<Satir>>()>(),
                  .metin = [](const Satir &s) { return s.metin("kod") + " · " + s.metin("ad"); },
                  .altMetin = [](const Satir &s) { return s.var("giris_m") ? "Mevcut: " + miktarMetni(s) : QString(); },
                  .deger = stok,
                  .zorunlu = true})
{
}
