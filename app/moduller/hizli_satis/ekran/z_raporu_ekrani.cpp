/*
 * Shows the sales figures of one day as three cards and prints them. The report widget computes a
 * ZVeri for the day in sorulan; the result is kept in gosterilen, laid out by sayfa and later
 * printed by yazdir. Printing is open only while the day asked for and the day shown agree and
 * nothing is loading.
 */
#include "z_raporu_ekrani.h"

#include "ortak/bilesenler/pdf_onizle.h"

// sorulan is declared before gun, so it already holds today's date when the field is built from
// it.
ZRaporuEkrani::ZRaporuEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , gun(new TarihAlani("Gün", {.deger = sorulan}))
    , yazdirDugmesi(new AracDugmesi("Yazdır", "yazdir", DugmeTuru::birincil))
{
    gun->setMaximumWidth(200);
    auto *yer = sutun({});
    icerik = new RaporIcerigi(
        kap,
        [this] {
            // The day is copied into the job, so a date picked while it runs doesn't change what
            // it computes.
            return [gun = sorulan](VtDosyasi &d, const QString &sirketId) { return zHesapla(d, sirketId, gun); };
        },
        [=, this](const ZVeri &yeni) {
            gosterilen = yeni;
            yerineKoy(yer, sayfa(yeni));
        },
        new Kaydirma(yer));
    icerik->gunVer(gun, sorulan);
    // Never another day's figures under the new date.
    connect(icerik, &YuklenenIcerik::durumDegisti, this,
            [this] { yazdirDugmesi->setEnabled(gosterilen && gosterilen->gun == sorulan && !icerik->yukleniyor()); });
    // Nothing has been loaded yet; the handler above opens the button once there are figures.
    yazdirDugmesi->setEnabled(false);
    connect(yazdirDugmesi, &QAbstractButton::clicked, this, [this] { (void)yazdir(); });
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Gün Sonu (Z) Raporu",
                          .altBaslik = "Hızlı Satış › Gün Sonu",
                          .ikon = "raporlar",
                          .renk = R::turuncu},
                         {yenileDugmesi([this] { icerik->yenile(); }), yazdirDugmesi}),
        sayfaPayi(kabuk, sutun({gun}), 12),
        esnek(icerik),
    }));
}

QWidget *ZRaporuEkrani::sayfa(const ZVeri &z) const
{
    const auto satir = [](const QString &ad, const QString &deger) {
        return new BilgiSatiri(ad, deger, {.sayisal = true});
    };
    const auto gri = [](const QString &metin) { return new Yazi(metin, yaziTipi(13), R::ikincil); };
    auto *ozet = sutun({satir("Satış adedi", QString::number(z.satis))}, 10);
    if (z.iptal)
        ozet->addWidget(satir("İptal edilen", QString::number(z.iptal)));
    ozet->addWidget(satir("Toplam satış", Bicim::tutar(z.toplam) + " TL"));
    auto *odemeler = sutun({}, 10);
    for (const auto &[tur, tutar] : z.odemeler)
        odemeler->addWidget(satir(zOdemeAdi(tur), Bicim::tutar(tutar) + " TL"));
    if (z.odemeler.isEmpty())
        odemeler->addWidget(gri("Bu gün satış yok."));
    auto *kdvler = sutun({}, 10);
    for (const ZVeri::Kdv &k : z.kdvler)
        kdvler->addWidget(satir('%' + k.oran + " · matrah " + Bicim::tutar(k.matrah), Bicim::tutar(k.kdv)));
    if (z.kdvler.isEmpty())
        kdvler->addWidget(gri("—"));

    class Kartlar : public Akis {
    public:
        Kartlar() : Akis({}, 14, 14, Qt::AlignTop) {}

    protected:
        // A card is 360 wide or as wide as the room allows: 800 gives 360, 340 gives 340.
        int genislik(const QLayoutItem *, int toplam) const override { return std::min(360, toplam); }
    };
    auto *kartlar = new Kartlar;
    for (const auto &[baslik, renk, govde] :
         {std::tuple("Özet", Renk::mavi, ozet), std::tuple("Ödeme türleri", Renk::kazanc, odemeler),
          std::tuple("KDV dökümü", Renk::mor, kdvler)}) {
        // Keeps the rows at the top when a card is taller than they need.
        govde->addStretch();
        kartlar->ekle(new Kart({.baslik = baslik, .renk = renk}, govde));
    }
    auto *w = new QWidget;
    const int alt = kabuk == KabukTuru::Mobil ? 148 : 18; // the last figures come out from under the assistant's button
    w->setLayout(sayfaPayi(kabuk, sutun({kartlar, esnek()}), alt));
    return w;
}

Gorev<> ZRaporuEkrani::yazdir()
{
    // Copied before the first wait, so the print keeps the day that was on screen at the click
    // even if another one loads meanwhile. The button is enabled only when gosterilen has a value.
    const ZVeri z = *gosterilen;
    const FirmaBilgisi firma = co_await firmaBilgisi(kap);
    co_await pdfOnizle(this, zPdf(z, firma));
}
