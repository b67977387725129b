/*
 * Lists the transfers between warehouses from a watched query and puts a search box, actions and
 * an empty state around the table. A new transfer goes through `transferFormuAc`, whose result
 * picks the row to select; Enter opens the detail, and deletion asks first and then calls the
 * service. The constructor wires this up once, and later changes reach the table through the
 * query.
 */
#include "transferler_ekrani.h"

#include "moduller/depo/depo_servisi.h"
#include "moduller/depo/depolar.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/sorgu.h"
#include "ortak/yetki.h"
#include "transfer_detayi.h"
#include "transfer_formu.h"

static QList<Sutun<Satir>> transferSutunlari()
{
    return {
        tarihSutunu("Tarih", "tarih", {.genislik = 100}),
        metinSutunu("Transfer No", "evrak_no", {.genislik = 150, .sayisal = true}),
        metinSutunu("Kaynak Depo", "kaynak_ad", {.esneklik = 2}),
        metinSutunu("Hedef Depo", "hedef_ad", {.esneklik = 2}),
        metinSutunu("Açıklama", "aciklama", {.esneklik = 2}),
        miktarSutunu("Kalem", "kalem", {.genislik = 80}),
        miktarSutunu("Miktar", [](const Satir &t) { return Sorgu::adet(t["miktar_m"]); }, {.genislik = 110}),
        tutarSutunu("Tutar (alış)", [](const Satir &t) { return Sorgu::tl(t["tutar_k"]); }, {.genislik = 130}),
    };
}

TransferlerEkrani::TransferlerEkrani(const EkranBaglami &baglam) : Ekran(baglam), transferler(transferlerSaglayici(kap))
{
    auto *ara = new AramaKutusu("Transfer no, depo, açıklama…", 260);
    // Rows are told apart by `bag_id`, the same value the transfer form gives once it has saved,
    // which is how `kaydedileniSec` can find the new row.
    auto *tablo =
        new VeriTablosu<Satir>(kabuk, transferSutunlari(), 1060, [](const Satir &t) { return t.metin("bag_id"); });
    tablo->birimVer("transfer");
    tablo->aramaMetniVer([](const Satir &t) {
        return QStringList{t.metin("evrak_no"), t.metin("kaynak_ad"), t.metin("hedef_ad"), t.metin("aciklama")}.join(
            ' ');
    });
    tablo->aramaKutusuVer(ara);

    DepoServisi &servis = depoServisiSaglayici(kap);
    // Covers the new and the delete action; the detail asks for no permission here.
    const auto yetki = gizleyen("depo.transfer", "Depo transferi yetkiniz yok.");
    // Shared by the action and the empty state's button, so both select what was saved.
    const auto yeniTransfer = [=, this] { (void)tablo->kaydedileniSec(transferFormuAc(this, kap)); };
    const QList<Eylem<Satir>> eylemler{
        yeniEylemi("Yeni Transfer", yeniTransfer, yetki),
        {.ad = "Detay",
         .ikon = "goz",
         .tus = "Enter",
         .kayitla = [this](const Satir &transfer) { (void)transferDetayAc(this, kap, transfer); }},
        silEylemi(sorarak<Satir>(
                      this,
                      {"Transferi sil", "Sil",
                       [](const Satir &t) { return t.metin("evrak_no") + " ve tüm stok hareketleri silinsin mi?"; }},
                      yazarak<Satir>(
                          this, [&](const Satir &transfer) { return servis.transferSil(transfer); },
                          "Transfer silindi.")),
                  yetki),
    };
    setLayout(listeSayfasi(
        this,
        {.baslik = "Depo Transferleri", .altBaslik = "Stok › Depo Transferleri", .ikon = "depo", .renk = R::turuncu},
        {ara}, tablo, eylemler));

    // The permission is looked up when the empty state is built; without it the same text appears
    // with no button.
    listeyiGoster(tablo, *transferler, [=, this](bool) {
        const BosBicimi yok{.baslik = "Transfer yok", .ikon = "depo"};
        return yetkiVar(kap, "depo.transfer") ? bosDurum(yok, "Yeni Transfer", yeniTransfer) : new BosDurum(yok);
    });
}
