/*
 * Lists the cash boxes with their balances and offers the actions on them. The table follows
 * kasalarSaglayici, so the actions don't reload it themselves. The card form gives back the id of
 * what it saved, and the table takes that to select the row.
 */
#include "kasalar_ekrani.h"

#include "kasa_formu.h"
#include "kasa_hareket_formu.h"
#include "kasa_transfer_formu.h"
#include "moduller/kasa/kasa_servisi.h"
#include "moduller/kasa/kasalar.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/sorgu.h"

static QList<Sutun<Satir>> listeSutunlari()
{
    return {
        kayitAdiSutunu("Kasa Adı", "ad", {.esneklik = 3}),
        metinSutunu("Para Birimi", "doviz_kod", {.genislik = 100}),
        metinSutunu("Yetkili", "yetkili", {.esneklik = 2}),
        metinSutunu("Şube", "sube", {.genislik = 110}),
        tutarSutunu("Bakiye", [](const Satir &k) { return Sorgu::tl(k["bakiye_k"]); },
                    {.genislik = 150, .toplamli = true}),
    };
}

KasalarEkrani::KasalarEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari(), 700);
    tablo->birimVer("kasa · Bakiye hareketlerden hesaplanır (alt tarih sınırı yok)");

    KasaServisi &servis = kasaServisiSaglayici(kap);
    // Kept as a named action because the toolbar and the page for an empty list both offer it.
    const auto yeniKasa = [=, this] { (void)tablo->kaydedileniSec(kasaFormuAc(this, kap)); };
    // Deleting is wrapped in two steps: sorarak asks the user by the name of the box, and yazarak
    // then runs the service call and reports that it is done.
    const QList<Eylem<Satir>> eylemler{
        yeniEylemi("Yeni Kasa", yeniKasa),
        duzenleEylemi([=, this](const Satir &kasa) { (void)tablo->kaydedileniSec(kasaFormuAc(this, kap, kasa)); }),
        {.ad = "Gelir / Gider",
         .ikon = "arti",
         .yap =
             [=, this] {
                 // The selected row becomes the box of the new entry. Without a selection the id
                 // is empty, and the form then picks one itself, an active lira box before the
                 // others.
                 const auto kasa = tablo->secili();
                 (void)kasaHareketFormuAc(this, kap, {.kasaId = kasa ? kasa->metin("id") : QString()});
             }},
        {.ad = "Transfer", .ikon = "yenile", .yap = [this] { (void)kasaTransferFormuAc(this, kap); }},
        silEylemi(sorarak<Satir>(
            this, {"Kasayı sil", "Sil", [](const Satir &k) { return '"' + k.metin("ad") + "\" silinsin mi?"; }},
            yazarak<Satir>(
                this, [&](const Satir &kasa) { return servis.sil(kasa); }, "Kasa silindi."))),
    };
    setLayout(listeSayfasi(this,
                           {.baslik = "Kasalar", .altBaslik = "Kasa › Kasalar", .ikon = "kasa", .renk = kasaRengi}, {},
                           tablo, eylemler));
    listeyiGoster(tablo, kasalarSaglayici(kap),
                  [=](bool) { return bosDurum({.baslik = "Kasa yok", .ikon = "kasa"}, "Yeni Kasa", yeniKasa); });
}
