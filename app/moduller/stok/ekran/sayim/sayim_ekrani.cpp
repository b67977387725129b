#include "sayim_ekrani.h"

#include "cekirdek/senkron/tazele.h"
#include "moduller/stok/sayim/sayim_servisi.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/sirket.h"
#include "sayim_formu.h"

Deger<Satirlar> &sayimlarSaglayici(Kap &kap)
{
    return kap.tek<sayimlarSaglayici>([&] {
        return sirketSorgusu(kap,
                             "SELECT t.*, d.ad AS depo_ad,"
                             " CASE WHEN json_valid(t.satirlar) THEN json_array_length(t.satirlar) ELSE 0 END"
                             " AS kalem_sayisi FROM sayim_taslaklari t LEFT JOIN depolar d ON d.id = t.depo_id"
                             " WHERE t.silindi = 0 AND t.sirket_id = ? ORDER BY t.olusturma DESC, t.rowid DESC",
                             {"sayim_taslaklari", "depolar"});
    });
}

static QList<Sutun<Satir>> sayimSutunlari()
{
    auto tarih = tarihSutunu("Tarih", "olusturma", {.genislik = 160});
    tarih.metin = [](const Satir &s) { return Bicim::tarihSaat(s["olusturma"]); };
    const auto durum = [](const Satir &s) {
        return sayimIslendi(s) ? std::pair(QString("İşlendi"), RozetTuru::basari)
                               : std::pair(QString("Taslak"), RozetTuru::uyari);
    };
    return {
        tarih,
        metinSutunu("Sayım Adı", "ad", {.esneklik = 3}),
        metinSutunu("Depo", "depo_ad", {.genislik = 140}),
        miktarSutunu("Kalem", "kalem_sayisi", {.genislik = 80}),
        rozetSutunu("Durum", durum, {.genislik = 110}),
    };
}

SayimEkrani::SayimEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *yeni = new AracDugmesi("Yeni Sayım", "arti", DugmeTuru::birincil, "F2");
    auto *ac = new AracDugmesi("Aç", "duzenle", DugmeTuru::cerceveli, "Enter");
    auto *isleDugmesi = new AracDugmesi("İşle", "tamam");
    auto *silDugmesi = new AracDugmesi("Sil", "sil", DugmeTuru::tehlikeli);

    tablo = new VeriTablosu<Satir>(kabuk, sayimSutunlari(), 700);
    tablo->birimVer("sayım · Taslak kaydedilir, sonra işlenir (en çok 500 kalem)");
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Stok Sayımı", .altBaslik = "Stok › Sayım", .ikon = "stok", .renk = R::turuncu},
                         {yeni, ac, isleDugmesi, silDugmesi}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));
    new KisayolKapsami(this, {{"F2", yeni}});

    const auto secimeGore = [=, this] {
        const auto secili = tablo->secili();
        ac->setEnabled(secili.has_value());
        for (auto *dugme : {isleDugmesi, silDugmesi})
            dugme->setEnabled(secili && !sayimIslendi(*secili));
    };
    secimeGore();
    connect(tablo, &TabloGorunumu::secimDegisti, this, secimeGore);
    connect(tablo, &TabloGorunumu::acildi, this, [this] {
        if (const auto sayim = tablo->secili())
            (void)tablo->kaydedileniSec(sayimFormuAc(this, kap, *sayim));
    });
    connect(ac, &QAbstractButton::clicked, tablo, &TabloGorunumu::acildi);
    connect(yeni, &QAbstractButton::clicked, this, [this] { (void)tablo->kaydedileniSec(sayimFormuAc(this, kap)); });
    connect(isleDugmesi, &QAbstractButton::clicked, this, [this] { (void)isle(); });
    connect(silDugmesi, &QAbstractButton::clicked, this, [this] { (void)sil(); });

    listeyiBekle(tablo, sayimlarSaglayici(kap));
    sayimlarSaglayici(kap).izle(this, [this](const Satirlar &sayimlar) {
        tablo->bosVer(new BosDurum({.baslik = "Sayım yok",
                                    .aciklama = "Depo seçip ürünleri barkodla ekleyin, sayılan miktarları girin, "
                                                "taslak kaydedip işleyin.",
                                    .ikon = "stok"}));
        tablo->satirlariVer(sayimlar);
    });
}

Gorev<> SayimEkrani::isle()
{
    const auto sayim = tablo->secili();
    if (!sayim)
        co_return;
    const QString soru = '"' + sayim->metin("ad") +
                         "\" işlensin mi? Sayılan ile mevcut arasındaki farklar stok hareketi olarak yazılır; işlenen "
                         "sayım değiştirilemez.";
    if (!co_await onayIste(this, "Sayımı işle", "İşle", soru))
        co_return;
    const auto hareket = co_await yaz(this, [&kap = kap, id = sayim->metin("id")]() -> Gorev<int> {
        co_await tazele(senkronSaglayici(kap)); // the differences follow from all that has moved
        co_return co_await sayimServisiSaglayici(kap).isle(id);
    });
    if (hareket)
        bildir(this, QString("Sayım işlendi: %1 kalemde fark hareketi yazıldı.").arg(*hareket));
}

Gorev<> SayimEkrani::sil()
{
    const auto sayim = tablo->secili();
    if (!sayim || !co_await onayIste(this, "Taslağı sil", "Sil", // somebody has counted all this
                                     '"' + sayim->metin("ad") + "\" ve sayılan kalemleri silinsin mi?", true))
        co_return;
    co_await yaz(
        this, [&servis = sayimServisiSaglayici(kap), sayim = *sayim] { return servis.sil(sayim); }, "Taslak silindi.");
}
