/*
 * Builds a search window over the shared list of accounts and a form field that opens it. The
 * field takes what the window returns as its value, then finds that account again by id to write
 * its balance below, and repeats this when its value or the list of accounts changes. A separate
 * function turns a row of another table into one that the field can start with.
 */
#include "cari_sec.h"

#include "cari_formu.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "ortak/bilesenler/kayit_sec.h"
#include "ortak/yetki.h"

Gorev<std::optional<Satir>> cariSec(QWidget *kimden, Kap &kap, Cariler hangileri)
{
    return kayitSec(
        kimden, {.baslik = "Cari Bul",
                 .ikon = "cari",
                 .aramaMetni = [](const Satir &cari) { return cari.metin("arama"); },
                 .satirlar = carilerSaglayici(kap),
                 .guncel = [&kap] { return carilerSaglayici(kap).guncel(); },
                 .sutunlar = {metinSutunu("Kod", "kod", {.genislik = 110}),
                              metinSutunu("Unvan / Ad Soyad", cariAdi, {.esneklik = 3}),
                              metinSutunu("İl", "il", {.genislik = 110}),
                              tutarSutunu("Bakiye", cariBakiye, {.genislik = 140, .yazi = bakiyeMetni})},
                 .suzgec =
                     [=](const Satir &c) {
                         // With `hepsi` a passive account can still be picked and just the deleted
                         // ones drop out. Otherwise `aktif` alone decides.
                         return hangileri == Cariler::hepsi ? !c.bayrak("silindi") : c.bayrak("aktif");
                     },
                 .yeniEkle = [&kap](QWidget *secici, const QString &ad) { return cariFormuAc(secici, kap, {}, ad); },
                 .yeniMetni = "Yeni Cari Oluştur",
                 .yeniYetkisi = yetkiVar(kap, "cari.olustur")});
}

// Without `degisir` the field gets an empty `sec`, so it has no search window to open.
CariAlani::CariAlani(const QString &etiket, Kap &kap, const Satir &cari, Cariler hangileri, bool degisir)
    : SeciciAlan(etiket, {.sec = degisir ? [=, this, &kap] { return cariSec(this, kap, hangileri); }
                                         : std::function<Gorev<std::optional<Satir>>()>(),
                          .metin = kodluCariAdi,
                          .deger = cari,
                          .zorunlu = true})
{
    // The balance comes from a fresh lookup by id, as the row in the field may be old or, when
    // `cariKarti` made it, hold no amounts. If the account isn't found, the text below stays as it
    // was.
    const auto bakiyeGoster = [this, &kap] {
        if (const Satir simdiki = cariBul(kap, id()); !simdiki.bos())
            altMetinVer("Bakiye: " + bakiyeMetni(cariBakiye(simdiki)));
    };
    connect(this, &AlanCercevesi::degisti, this, bakiyeGoster);
    carilerSaglayici(kap).izle(this, [bakiyeGoster](const Satirlar &) { bakiyeGoster(); });
}

Satir cariKarti(const Satir &kayit)
{
    // The keys are renamed to those of an account row: `cari_id` becomes `id`, and `cari_ad_`
    // becomes `ad`.
    return cariMetni(kayit).isEmpty() ? Satir()
                                      : Satir{{"id", kayit["cari_id"]},
                                              {"kod", kayit["cari_kod"]},
                                              {"unvan", kayit["unvan"]},
                                              {"ad", kayit["cari_ad_"]},
                                              {"soyad", kayit["soyad"]}};
}
