/*
 * Lists the company's instalment plans and lets the user add, open or delete one. A watched query
 * feeds the table, and what is left, the badge and the search text are worked out from each row.
 * Adding goes through the plan form and deleting through TaksitServisi. The query counts overdue
 * instalments by today's date, so it has to run again when the day changes.
 */
#include "taksit_planlari_ekrani.h"

#include "moduller/cari/cari_servisi.h"
#include "moduller/taksit/taksit_servisi.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/bugun.h"
#include "ortak/sorgu.h"
#include "ortak/yetki.h"
#include "plan_detayi.h"
#include "plan_formu.h"
#include "taksit_gorunumu.h"

// odenen_k is a sum made with Sorgu::kurus, so tl() turns it back into lira first. A total of 1200
// with 200 down and 300 collected leaves 700.
static Ondalik planKalani(const Satir &p) { return ond(p["toplam"]) - ond(p["pesinat"]) - Sorgu::tl(p["odenen_k"]); }

static std::pair<QString, RozetTuru> durumRozeti(const Satir &p)
{
    // What is left decides first: a plan with nothing to come is closed, whatever its count of
    // overdue instalments.
    if (!planKalani(p).pozitif())
        return {"Kapandı", RozetTuru::basari};
    const qint64 geciken = p.sayi("geciken");
    return geciken ? std::pair(QString("%1 geciken").arg(geciken), RozetTuru::hata)
                   : std::pair(QString("Açık"), RozetTuru::bilgi);
}

static QList<Sutun<Satir>> planSutunlari(KabukTuru kabuk)
{
    QList<Sutun<Satir>> sutunlar{
        tarihSutunu("Tarih", "tarih", {.genislik = 100}),
        sarili(metinSutunu("Cari", cariMetni, {.esneklik = 3})),
        metinSutunu("Fatura", "belge_no", {.genislik = 150, .sayisal = true}),
        miktarSutunu("Taksit", "taksit_sayisi", {.genislik = 70}),
        tutarSutunu("Toplam", "toplam", {.genislik = 120}),
        tutarSutunu("Peşinat", "pesinat", {.genislik = 110}),
        tutarSutunu("Kalan", planKalani, {.genislik = 120}),
        rozetSutunu("Durum", durumRozeti, {.genislik = 130}),
    };
    // Index 1 is the account column in the list above, so the two must change together.
    if (kabuk == KabukTuru::Mobil)
        sutunlar.move(1, 0); // the account heads the card
    return sutunlar;
}

TaksitPlanlariEkrani::TaksitPlanlariEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , planlar(taksitPlanlariSaglayici(kap))
{
    auto *ara = new AramaKutusu("Cari, fatura no…", 260);
    auto *tablo = new VeriTablosu<Satir>(kabuk, planSutunlari(kabuk), 980);
    tablo->birimVer("plan · Plan cari hareketi yazmaz (borç faturadan gelir); taksit tahsilatı cari tahsilatı olarak "
                    "kaydedilir.");
    // The note has no column, yet a search finds a plan by it.
    tablo->aramaMetniVer(
        [](const Satir &p) { return cariMetni(p) + ' ' + p.metin("belge_no") + ' ' + p.metin("aciklama"); });
    tablo->aramaKutusuVer(ara);

    TaksitServisi &servis = taksitServisiSaglayici(kap);
    // Used twice, by the action and by the button of the empty list, so both select the new plan
    // in the same way.
    const auto yeniPlan = [=, this] { (void)tablo->kaydedileniSec(taksitPlaniFormuAc(this, kap)); };
    const QList<Eylem<Satir>> eylemler{
        yeniEylemi("Taksitli Satış", yeniPlan, {"taksit.olustur", EylemYetkisi::gizle}),
        {.ad = "Taksitler",
         .ikon = "liste",
         .tus = "Enter",
         .kayitla = [this](const Satir &plan) { (void)planDetayAc(this, kap, plan); }},
        {.ad = "Sil", // at once, and so without a key
         .ikon = "sil",
         .tur = DugmeTuru::tehlikeli,
         .yetki = {"taksit.sil", EylemYetkisi::gizle},
         .kayitla = yazarak<Satir>(
             this, [&](const Satir &plan) { return servis.planSil(plan); }, "Plan silindi.")},
    };
    setLayout(listeSayfasi(this,
                           {.baslik = "Taksit Planları",
                            .altBaslik = "Taksit / Abonelik › Planlar",
                            .ikon = "taksit",
                            .renk = taksitRengi},
                           {ara}, tablo, eylemler));

    // The button of the empty list asks for the same right as the action; without that right only
    // the plain notice appears.
    listeyiGoster(tablo, *planlar, [=, this](bool) {
        const BosBicimi yok{.baslik = "Taksit planı yok", .ikon = "taksit"};
        return yetkiVar(kap, "taksit.olustur") ? bosDurum(yok, "Taksitli Satış", yeniPlan) : new BosDurum(yok);
    });
    // What was due yesterday is overdue today.
    connect(&bugunSaglayici(kap), &DegerTemeli::degisti, this, [this] { planlar->yenile(); });
}
