/*
 * Lists the expense types in a table and lets them be added, edited and deleted. One form serves
 * both adding and editing: without a row it starts from defaults, with one it is filled from that
 * row and later hands the same row to turKaydet, so that the service can tell what was opened from
 * what was changed. The table follows masrafTurleriSaglayici, and what the form gives back is
 * passed to kaydedileniSec.
 */
#include "masraf_turleri_ekrani.h"

#include "masraf_gorunumu.h"
#include "moduller/masraf/masraf_servisi.h"
#include "moduller/masraf/masraflar.h"
#include "moduller/stok/ekran/kart_alanlari.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_alanlari.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "temel/metin.h"

static Gorev<std::optional<QString>> masrafTuruFormuAc(QWidget *kimden, Kap &kap, Satir tur = {})
{
    const bool yeni = tur.bos();
    KayitAlanlari alanlar(tur);
    auto *ad = alanlar.metin("ad", "Ad", {.zorunlu = true, .uzunluk = 40});
    auto *kdv =
        alanlar.bagla("kdv_orani", new KdvAlani("KDV oranı", KdvAlani::oku(tur["kdv_orani"])), &KdvAlani::saklanan);
    // A new type starts with the cash box; an existing one shows what its row holds.
    auto *odeme = alanlar.bagla("odeme_turu", new SecimAlani<>("Varsayılan ödeme yeri", odemeYeriEtiketleri,
                                                               {.deger = yeni ? "kasa" : tur.metin("odeme_turu")}));
    auto *aktif = alanlar.onay("aktif", "Aktif", true);
    // This is no coroutine and returns before the user has saved, so the callback copies the
    // fields and the row; only the service is held by reference.
    return formAc(kimden,
                  {.baslik = yeni ? "Yeni Masraf Türü" : "Masraf Türü",
                   .ikon = "masraf",
                   .renk = masrafModulRengi,
                   .genislik = 480},
                  new AlanIzgarasi(2, {genisAlan(ad), kdv, odeme, aktif}), [=, &servis = masrafServisiSaglayici(kap)] {
                      return yaz(
                          ad, [=, &servis] { return servis.turKaydet(alanlar.degisenler(), tur); },
                          "Masraf türü kaydedildi.");
                  });
}

static QList<Sutun<Satir>> listeSutunlari()
{
    auto kdv = miktarSutunu("KDV", "kdv_orani", {.genislik = 80});
    // Replaces the plain figure of the column, so that a rate of 20 reads %20, the sign in front
    // as Turkish has it.
    kdv.metin = [](const Satir &t) { return '%' + Bicim::miktar(t["kdv_orani"]); };
    const auto odeme = [](const Satir &t) { return gorunenAd(odemeYeriEtiketleri, t.metin("odeme_turu")); };
    const auto durum = [](const Satir &t) {
        return t.bayrak("aktif") ? std::pair(QString("Aktif"), RozetTuru::basari)
                                 : std::pair(QString("Pasif"), RozetTuru::notr);
    };
    return {
        metinSutunu("Masraf Türü", "ad", {.esneklik = 3}),
        kdv,
        metinSutunu("Varsayılan ödeme", odeme, {.genislik = 200}),
        rozetSutunu("Durum", durum, {.genislik = 100}),
    };
}

MasrafTurleriEkrani::MasrafTurleriEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari(), 600);
    tablo->birimVer("tür");
    MasrafServisi &servis = masrafServisiSaglayici(kap);
    // Deletion is wrapped twice: sorarak asks with the name of the type, then yazarak runs turSil,
    // which refuses a type that has vouchers.
    const QList<Eylem<Satir>> eylemler{
        yeniEylemi("Yeni Tür", [=, this] { (void)tablo->kaydedileniSec(masrafTuruFormuAc(this, kap)); }),
        duzenleEylemi([=, this](const Satir &t) { (void)tablo->kaydedileniSec(masrafTuruFormuAc(this, kap, t)); }),
        silEylemi(sorarak<Satir>(
            this, {"Masraf türünü sil", "Sil", [](const Satir &t) { return t.metin("ad") + " silinsin mi?"; }},
            yazarak<Satir>(
                this, [&servis](const Satir &t) { return servis.turSil(t); }, "Masraf türü silindi."))),
    };
    setLayout(listeSayfasi(this,
                           {.baslik = "Masraf Türleri",
                            .altBaslik = "Masraf › Masraf Türleri",
                            .ikon = "masraf",
                            .renk = masrafModulRengi},
                           {}, tablo, eylemler));
    listeyiGoster(tablo, masrafTurleriSaglayici(kap), {.baslik = "Masraf türü yok", .ikon = "masraf"});
}
