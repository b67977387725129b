/*
 * Shows the company's credit cards in a table, with actions to add, edit and delete them. The
 * table is made first because the actions, the page and the list all take it; the rows come last,
 * from kartlarTumSaglayici. Adding and editing both end in krediKartiFormuAc, and what that gives
 * is handed to kaydedileniSec of the table.
 */
#include "kredi_kartlari_ekrani.h"

#include "kredi_karti_formu.h"
#include "moduller/banka/banka_hesaplari.h"
#include "moduller/banka/banka_servisi.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/sorgu.h"

static QList<Sutun<Satir>> listeSutunlari()
{
    // A card without stored digits gets an empty cell, not bare dots; "1234" is shown as "••••
    // 1234".
    const auto no = [](const Satir &k) {
        const QString haneler = k.metin("kart_no_son4");
        return haneler.isEmpty() ? QString() : "•••• " + haneler;
    };
    const auto gunler = [](const Satir &k) { return k.metin("hesap_kesim_gunu") + " / " + k.metin("son_odeme_gunu"); };
    return {
        kayitAdiSutunu("Kart", "tanim", {.esneklik = 2}),
        metinSutunu("Banka", "banka_adi", {.esneklik = 2}),
        metinSutunu("Kart No", no, {.genislik = 110, .sayisal = true}),
        metinSutunu("Kesim / Son Ödeme", gunler, {.genislik = 140}),
        tutarSutunu("Limit", "limit_tutar", {.genislik = 120}),
        tutarSutunu("Kart Borcu", [](const Satir &k) { return Sorgu::tl(k["borc_k"]); }, {.genislik = 130}),
    };
}

KrediKartlariEkrani::KrediKartlariEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari(), 760);
    tablo->birimVer("kart");
    // The delete action captures this reference by reference, so it reaches the service itself and
    // not a local of the constructor. The service has to live as long as the actions do.
    BankaServisi &servis = bankaServisiSaglayici(kap);
    // The casts to void drop what kaydedileniSec returns: nothing here waits for the form to
    // close.
    const QList<Eylem<Satir>> eylemler{
        yeniEylemi("Yeni Kart", [=, this] { (void)tablo->kaydedileniSec(yeniKrediKartiFormuAc(this, kap)); }),
        duzenleEylemi([=, this](const Satir &k) { (void)tablo->kaydedileniSec(krediKartiFormuAc(this, kap, k)); }),
        silEylemi(sorarak<Satir>(
            this, {"Kartı sil", "Sil", [](const Satir &k) { return '"' + k.metin("tanim") + "\" silinsin mi?"; }},
            yazarak<Satir>(
                this, [&](const Satir &kart) { return servis.kartSil(kart); }, "Kart silindi."))),
    };
    setLayout(listeSayfasi(this, {.baslik = "Kredi Kartları", .altBaslik = "Banka › Kredi Kartları", .ikon = "banka"},
                           {}, tablo, eylemler));
    listeyiGoster(tablo, kartlarTumSaglayici(kap),
                  {.baslik = "Firma kredi kartı yok",
                   .aciklama = "Kartla yapılan ödemeleri (tediye, masraf) izlemek için kart tanımlayın.",
                   .ikon = "banka"});
}
