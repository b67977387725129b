/*
 * Lists the bank accounts with their balances in lira and offers the actions on them. One watched
 * list feeds both the table and the text beside its count, which carries the total of the lira
 * accounts. Creating and editing hand their pending result to the table, while the movement and
 * transfer forms are simply opened.
 */
#include "banka_hesaplari_ekrani.h"

#include "banka_hareket_formu.h"
#include "banka_hesabi_formu.h"
#include "banka_transfer_formu.h"
#include "moduller/banka/banka_hesaplari.h"
#include "moduller/banka/banka_servisi.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/sorgu.h"

static QList<Sutun<Satir>> listeSutunlari()
{
    return {
        kayitAdiSutunu("Banka", "banka_adi", {.esneklik = 2}),
        metinSutunu("Hesap", "tanim", {.esneklik = 2}),
        metinSutunu("Şube", "sube", {.genislik = 120}),
        metinSutunu("IBAN", "iban", {.genislik = 240, .sayisal = true}),
        metinSutunu("Para Birimi", "doviz_kod", {.genislik = 90}),
        tutarSutunu("Bakiye (TL karşılığı)", [](const Satir &h) { return Sorgu::tl(h["bakiye_k"]); },
                    {.genislik = 160}),
    };
}

// Adds up only the accounts kept in lira, although the balance column shows a lira value for the
// others too. An account with 1.000 TRY and a USD account worth 3.000 TL give 1.000 ₺, not 4.000.
static QString tlToplami(const Satirlar &hesaplar)
{
    Ondalik toplam;
    for (const Satir &h : hesaplar)
        if (h.metin("doviz_kod") == "TRY")
            toplam += Sorgu::tl(h["bakiye_k"]);
    return Bicim::tutar(toplam) + " ₺";
}

BankaHesaplariEkrani::BankaHesaplariEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari(), 860);
    BankaServisi &servis = bankaServisiSaglayici(kap);
    // Shared by the toolbar and by the button of the empty list, so that both open the same card
    // and pass its result to the table.
    const auto yeniHesap = [=, this] { (void)tablo->kaydedileniSec(yeniBankaHesabiFormuAc(this, kap)); };
    // These callbacks run after the constructor has returned, so `tablo` is copied into them. The
    // `[&]` of the delete action reaches only `servis`, which is itself a reference to the service
    // and not a local object.
    const QList<Eylem<Satir>> eylemler{
        yeniEylemi("Yeni Hesap", yeniHesap),
        duzenleEylemi([=, this](const Satir &h) { (void)tablo->kaydedileniSec(bankaHesabiFormuAc(this, kap, h)); }),
        {.ad = "Hareket",
         .ikon = "arti",
         .yap =
             [=, this] {
                 // Without a selected row the id stays empty, and the form then begins with the
                 // first account.
                 const auto hesap = tablo->secili();
                 (void)bankaHareketFormuAc(this, kap, {.hesapId = hesap ? hesap->metin("id") : QString()});
             }},
        {.ad = "Transfer", .ikon = "yenile", .yap = [this] { (void)bankaTransferFormuAc(this, kap); }},
        silEylemi(sorarak<Satir>(
            this, {"Hesabı sil", "Sil", [](const Satir &h) { return '"' + hesapAdi(h) + "\" silinsin mi?"; }},
            yazarak<Satir>(
                this, [&](const Satir &hesap) { return servis.hesapSil(hesap); }, "Hesap silindi."))),
    };
    setLayout(listeSayfasi(this, {.baslik = "Banka Hesapları", .altBaslik = "Banka › Hesaplar", .ikon = "banka"}, {},
                           tablo, eylemler));

    auto &hesaplar = bankaHesaplariTumSaglayici(kap);
    hesaplar.izle(tablo,
                  [=](const Satirlar &hepsi) { tablo->birimVer("hesap · TL hesaplar toplamı " + tlToplami(hepsi)); });
    listeyiGoster(tablo, hesaplar, [=](bool) {
        return bosDurum({.baslik = "Banka hesabı yok",
                         .aciklama = "Dekont, POS ve transferler için banka hesabı tanımlayın.",
                         .ikon = "banka"},
                        "Yeni Hesap", yeniHesap);
    });
}
