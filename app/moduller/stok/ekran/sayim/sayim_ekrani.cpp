/*
 * Lists the stock counts of the company and lets the user open, process or delete them. A count
 * starts as a draft; once processed, it can be neither processed again nor deleted from here.
 * Processing is the delicate path: isle refreshes the data, collects warnings, asks the user,
 * refreshes again and only then lets the service write the differences as stock movements.
 */
#include "sayim_ekrani.h"

#include "cekirdek/senkron/tazele.h"
#include "moduller/stok/sayim/sayim_servisi.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/sirket.h"
#include "sayim_formu.h"

Deger<Satirlar> &sayimlarSaglayici(Kap &kap)
{
    // json_array_length fails on malformed JSON, so json_valid is asked first and a broken draft
    // counts 0 items instead of failing the whole list. The left join keeps a count whose
    // warehouse row cannot be found, and rowid orders counts created at the same moment.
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
    // A date column whose text is replaced to show the time as well, which tells several counts of
    // one day apart.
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
    auto *tablo = new VeriTablosu<Satir>(kabuk, sayimSutunlari(), 700);
    tablo->birimVer("sayım · Taslak kaydedilir, sonra işlenir (en çok 500 kalem)");

    SayimServisi &servis = sayimServisiSaglayici(kap);
    // Gives the reason why an action is barred, or an empty text when it is allowed. Processing
    // and deleting share it; opening does not use it, so a processed count can still be opened.
    const auto islendiyse = [](const Satir &sayim) { return sayimIslendi(sayim) ? "Bu sayım işlendi." : QString(); };
    const QList<Eylem<Satir>> eylemler{
        yeniEylemi("Yeni Sayım", [=, this] { (void)tablo->kaydedileniSec(sayimFormuAc(this, kap)); }),
        {.ad = "Aç",
         .ikon = "duzenle",
         .tus = "Enter",
         .kayitla = [=, this](const Satir &sayim) { (void)tablo->kaydedileniSec(sayimFormuAc(this, kap, sayim)); }},
        {.ad = "İşle",
         .ikon = "tamam",
         .kayitla = [this](const Satir &sayim) { (void)isle(sayim); },
         .engel = islendiyse},
        {.ad = "Sil",
         .ikon = "sil",
         .tur = DugmeTuru::tehlikeli,
         .kayitla = sorarak<Satir>(
             this,
             {"Taslağı sil", "Sil", // somebody has counted all this
              [](const Satir &s) { return '"' + s.metin("ad") + "\" ve sayılan kalemleri silinsin mi?"; }},
             yazarak<Satir>(
                 this, [&](const Satir &sayim) { return servis.sil(sayim); }, "Taslak silindi.")),
         .engel = islendiyse},
    };
    setLayout(listeSayfasi(
        this, {.baslik = "Stok Sayımı", .altBaslik = "Stok › Sayım", .ikon = "stok", .renk = R::turuncu}, {}, tablo,
        eylemler));

    listeyiGoster(tablo, sayimlarSaglayici(kap),
                  {.baslik = "Sayım yok",
                   .aciklama = "Depo seçip ürünleri barkodla ekleyin, sayılan miktarları girin, "
                               "taslak kaydedip işleyin.",
                   .ikon = "stok"});
}

// Takes the row by value, because it is still needed after several waits during which the table
// may have loaded new rows.
Gorev<> SayimEkrani::isle(Satir sayim)
{
    QString soru = '"' + sayim.metin("ad") +
                   "\" işlensin mi? Sayılan ile mevcut arasındaki farklar stok hareketi olarak yazılır; işlenen sayım "
                   "değiştirilemez. Sayımdan sonra satılan mal sayılandan düşülür.";
    // Refreshed before the question is put, so that the list of doubtful goods rests on the newest
    // movements. If this fails, the user may still go on, but the question then carries a warning.
    const bool guncel = co_await tazele(senkronSaglayici(kap)); // the differences follow from all that has moved
    const QStringList belirsizler = co_await sayimServisiSaglayici(kap).belirsizler(sayim.metin("id"));
    // Keeps the question readable: of 12 doubtful goods, ten are named and " …" stands for the
    // other two.
    constexpr int enCok = 10;
    if (!belirsizler.isEmpty())
        soru += "\n\nŞu malların sayımdan sonra girilen kayıtları sayılana dahil mi, belli değil; miktarları yanlış "
                "kalabilir. Emin değilseniz önce yeniden sayın: " +
                belirsizler.mid(0, enCok).join(", ") + (belirsizler.size() > enCok ? " …" : "");
    if (!guncel)
        soru += eksikHareketUyarisi;
    // The waits above leave time for another layer to open over this screen; the question is then
    // not put at all and nothing is processed. The last argument is true as soon as there is one
    // of the two warnings.
    if (Katman::acikMi(this) ||
        !co_await onayIste(this, "Sayımı işle", "İşle", soru, !guncel || !belirsizler.isEmpty()))
        co_return;
    // The question may have stood open for a long time, so the data is refreshed once more right
    // before the differences are worked out. The id is copied into the function, while kap is only
    // referred to.
    const auto hareket = co_await yaz(this, [&kap = kap, id = sayim.metin("id")]() -> Gorev<int> {
        co_await tazele(senkronSaglayici(kap)); // the differences follow from all that has moved
        co_return co_await sayimServisiSaglayici(kap).isle(id);
    });
    // Tests whether there is a result, not its size: a count without differences gives 0 and is
    // still reported as processed.
    if (hareket)
        bildir(this, QString("Sayım işlendi: %1 kalemde fark hareketi yazıldı.").arg(*hareket));
}
