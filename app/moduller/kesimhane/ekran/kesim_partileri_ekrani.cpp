/*
 * Shows the purchased batches with their cost and state, and offers the actions on them, from the
 * batch form to entering a slaughter for the selected one. The full list comes from
 * partilerSaglayici and is searched in the table by a text put together from each row. Because
 * that list can take a while, a coroutine first fills the table with a shorter result from the
 * service and steps back as soon as the list is there or has failed.
 */
#include "kesim_partileri_ekrani.h"

#include "et_ayar_formu.h"
#include "kesimhane_rengi.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/kesimhane/kesimhane_servisi.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/gezinme.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "parti_formu.h"

static QString tedarikci(const Satir &parti) { return parti.metin("cari_id").isEmpty() ? "—" : cariAdi(parti); }

// The same sum serves the column and its total: a purchase of 1000 with 250 of extra cost counts
// as 1250.
static Ondalik maliyet(const Satir &parti) { return ond(parti["alis_tutar"]) + ond(parti["ek_maliyet"]); }

// Any state other than "acik" shows as closed, an empty one included.
static std::pair<QString, RozetTuru> durum(const Satir &parti)
{
    return parti.metin("durum") == "acik" ? std::pair("Açık", RozetTuru::bilgi) : std::pair("Kapalı", RozetTuru::notr);
}

static QList<Sutun<Satir>> listeSutunlari()
{
    return {
        metinSutunu("Parti No", "parti_no", {.genislik = 120, .sayisal = true}),
        tarihSutunu("Tarih", "tarih", {.genislik = 100}),
        metinSutunu("Tedarikçi", tedarikci, {.esneklik = 2}),
        metinSutunu("Tür", [](const Satir &p) { return p.metin("tur") == "canli" ? "Canlı" : "Karkas"; },
                    {.genislik = 80}),
        metinSutunu("Hayvan", "hayvan_turu", {.genislik = 110}),
        miktarSutunu("Adet", "adet", {.genislik = 70}),
        tutarSutunu("Kilo", "kg", {.genislik = 110, .toplamli = true, .ondalik = 3}),
        tutarSutunu("Alış + Ek Maliyet", maliyet, {.genislik = 150, .toplamli = true}),
        miktarSutunu("İşlem", "islem_sayisi", {.genislik = 70}),
        rozetSutunu("Durum", durum, {.genislik = 90}),
    };
}

// The newest ones stand there until the list has been read.
static Gorev<> ilkleriGoster(VeriTablosu<Satir> &tablo, Kap &kap)
{
    // The coroutine holds the table and the Kap by reference across its waits, so both have to
    // live until it ends.
    Deger<Satirlar> &partiler = partilerSaglayici(kap);
    // Neither loaded nor failed. It is asked again after each wait, as the list can settle in the
    // meantime.
    const auto okunuyor = [&] { return !partiler.yuklendi() && !partiler.hata(); };
    if (!okunuyor())
        co_return;
    tablo.ilkSatirlariVer({}); // no count and no totals yet
    try {
        // If this read fails, the table just stays without early rows and the wait below goes on.
        const Satirlar ilkler = co_await kesimhaneServisiSaglayici(kap).ilkPartiler();
        // The full list may have come first; the few early rows must not replace it then.
        if (okunuyor())
            tablo.ilkSatirlariVer(ilkler);
    } catch (const std::exception &) { // the whole list will tell
    }
    // A loop, because a change of the value need not mean that the reading has ended. The cast
    // names the base class that declares the signal.
    while (okunuyor())
        co_await QtFuture::connect(static_cast<DegerTemeli *>(&partiler), &DegerTemeli::degisti);
    // Only a failed read gets here without data. The empty list ends the provisional state, in
    // which the table would otherwise remain.
    if (!partiler.yuklendi())
        tablo.satirlariVer({}); // why is told in their place
}

KesimPartileriEkrani::KesimPartileriEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *ara = new AramaKutusu("Parti no, tedarikçi, küpe no…", 280);
    auto *tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari(), 1100);
    tablo->birimVer("parti");
    tablo->aktarimVer(kap, "Kesim Partileri");
    // One text for each row, so a search can hit the batch number, the supplier as displayed, the
    // ear tags or the kind of animal.
    tablo->aramaMetniVer([](const Satir &p) {
        return QStringList{p.metin("parti_no"), tedarikci(p), p.metin("kupe_nolar"), p.metin("hayvan_turu")}.join(' ');
    });
    tablo->aramaKutusuVer(ara);

    KesimhaneServisi &servis = kesimhaneServisiSaglayici(kap);
    const EylemYetkisi islem{"kesimhane.islem"};
    // The new and edit actions hand the running form to kaydedileniSec, so that the saved batch
    // becomes the selected row. Nothing here waits for the outcome, hence the casts to void.
    const QList<Eylem<Satir>> eylemler{
        yeniEylemi(
            "Yeni Parti", [=, this] { (void)tablo->kaydedileniSec(partiFormuAc(this, kap)); }, islem),
        duzenleEylemi([=, this](const Satir &p) { (void)tablo->kaydedileniSec(partiFormuAc(this, kap, p)); }, islem),
        {.ad = "Kesim Gir",
         .ikon = "kesimhane",
         .kayitla =
             [this](const Satir &p) {
                 // The route carries the batch id besides the type, so the form can start from
                 // this batch; the batch number is only for the title.
                 rotaAc(this, "/kesimhane/islem?tur=kesim&parti=" + p.metin("id"), "Kesim · " + p.metin("parti_no"));
             }},
        silEylemi(sorarak<Satir>(
            this, {"Partiyi sil", "Sil", [](const Satir &p) { return p.metin("parti_no") + " silinsin mi?"; }},
            yazarak<Satir>(
                this, [&](const Satir &parti) { return servis.partiSil(parti); }, "Parti silindi."))),
        {.ad = "Satış Yöntemi",
         .ikon = "ayarlar",
         .yetki = gizleyen("kesimhane.tanim", "Bu işlem için yetkiniz yok."),
         .yap = [this] { (void)etAyarFormuAc(this, kap); }},
    };
    setLayout(listeSayfasi(
        this, {.baslik = "Partiler", .altBaslik = "Et Entegre › Partiler", .ikon = "kesimhane", .renk = kesimhaneRengi},
        {ara}, tablo, eylemler));

    // The flag tells an empty list from a search without hits, and only the first gets the hint on
    // how to enter a batch.
    listeyiGoster(tablo, partilerSaglayici(kap), [](bool listeBos) {
        return new BosDurum({.baslik = listeBos ? "Parti yok" : "Aramaya uyan parti yok",
                             .aciklama = listeBos ? "Hayvan / karkas alımını parti olarak girin (F2)." : "",
                             .ikon = "kesimhane"});
    });
    (void)ilkleriGoster(*tablo, kap);
}
