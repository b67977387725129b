#include "transferler_ekrani.h"

#include "moduller/depo/depo_servisi.h"
#include "moduller/depo/depolar.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/yetki_iste.h"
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
    auto *yeni = new AracDugmesi("Yeni Transfer", "arti", DugmeTuru::birincil, "F2");
    auto *detayDugmesi = new AracDugmesi("Detay", "goz", DugmeTuru::cerceveli, "Enter");
    auto *silDugmesi = new AracDugmesi("Sil", "sil", DugmeTuru::tehlikeli, "Del");

    auto *ara = new AramaKutusu("Transfer no, depo, açıklama…", 260);
    tablo = new VeriTablosu<Satir>(kabuk, transferSutunlari(), 1060, [](const Satir &t) { return t.metin("bag_id"); });
    tablo->birimVer("transfer");
    tablo->aramaMetniVer([](const Satir &t) {
        return QStringList{t.metin("evrak_no"), t.metin("kaynak_ad"), t.metin("hedef_ad"), t.metin("aciklama")}.join(
            ' ');
    });

    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Depo Transferleri",
                          .altBaslik = "Stok › Depo Transferleri",
                          .ikon = "depo",
                          .renk = R::turuncu},
                         {yeni, detayDugmesi, silDugmesi}),
        new AracSatiri(kabuk, {ara}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));
    for (QWidget *dugme : {yeni, silDugmesi})
        dugme->setVisible(yetkiVar(kap, "depo.transfer"));
    new KisayolKapsami(this, {{"F2", yeni}, {"Del", silDugmesi}});

    tablo->secimIster({detayDugmesi, silDugmesi});
    connect(tablo, &TabloGorunumu::acildi, this, &TransferlerEkrani::detay);
    tablo->aramaKutusuVer(ara);

    connect(yeni, &QAbstractButton::clicked, this, [this] { (void)tablo->kaydedileniSec(transferFormuAc(this, kap)); });
    connect(detayDugmesi, &QAbstractButton::clicked, this, &TransferlerEkrani::detay);
    connect(silDugmesi, &QAbstractButton::clicked, this, [this] { (void)sil(); });

    listeyiBekle(tablo, *transferler);
    transferler->izle(this, [this](const Satirlar &satirlar) {
        bosGoster();
        tablo->satirlariVer(satirlar);
    });
}

void TransferlerEkrani::bosGoster()
{
    AracDugmesi *yeni = nullptr;
    if (yetkiVar(kap, "depo.transfer")) {
        yeni = new AracDugmesi("Yeni Transfer", "arti", DugmeTuru::birincil);
        connect(yeni, &QAbstractButton::clicked, this,
                [this] { (void)tablo->kaydedileniSec(transferFormuAc(this, kap)); });
    }
    tablo->bosVer(new BosDurum({.baslik = "Transfer yok", .ikon = "depo"}, yeni));
}

void TransferlerEkrani::detay()
{
    if (const auto transfer = tablo->secili())
        (void)transferDetayAc(this, kap, *transfer);
}

Gorev<> TransferlerEkrani::sil()
{
    const auto transfer = tablo->secili();
    if (!transfer || !yetkiIste(this, kap, "depo.transfer", "Depo transferi yetkiniz yok.") ||
        !co_await onayIste(this, "Transferi sil", "Sil",
                           transfer->metin("evrak_no") + " ve tüm stok hareketleri silinsin mi?", true))
        co_return;
    co_await yaz(
        this, [&servis = depoServisiSaglayici(kap), transfer = *transfer] { return servis.transferSil(transfer); },
        "Transfer silindi.");
}
