/*
 * Compares the sales and profit of two periods by product, customer or group, and shows a separate
 * chart of monthly sales. A change of period or grouping loads anew; the result reaches goster,
 * which rebuilds the table if the grouping differs and hands it the rows. Each listing of the
 * table then calls ozetle, which fills the cards from the visible rows and records what the export
 * may use. The state received last and the state last listed are therefore kept apart, in gelen
 * and gosterilen.
 */
#include "donem_karsilastirma_ekrani.h"

#include "ortak/bilesenler/grafik.h"

// Only a gain needs a sign added; a loss brings its own minus and zero stays without one.
static QString isaretli(const Ondalik &tutar) { return (tutar.pozitif() ? "+" : "") + Bicim::tutar(tutar); }

DonemKarsilastirmaEkrani::DonemKarsilastirmaEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    tur = new FiltreSecimi<Karsilastirma>({{Karsilastirma::ayOncekiAy, "Bu ay ↔ geçen ay"},
                                           {Karsilastirma::ayGecenYil, "Bu ay ↔ geçen yılın aynı ayı"},
                                           {Karsilastirma::yilGecenYil, "Bu yıl ↔ geçen yıl (aynı güne kadar)"}},
                                          290);
    Secenekler<AnalizGrubu> gruplar;
    for (const AnalizGrubu g : {AnalizGrubu::urun, AnalizGrubu::musteri, AnalizGrubu::grup})
        gruplar.append({g, analizGrubuAdi(g) + " bazında"});
    grup = new FiltreSecimi<AnalizGrubu>(gruplar, 170);
    // The search box isn't among these: it filters rows that are already there and needs no new
    // load.
    for (SecimTemeli *secim : std::initializer_list<SecimTemeli *>{tur, grup})
        connect(secim, &SecimTemeli::degisti, this, [this] { icerik->baskasiniYukle(); });
    ara = new AramaKutusu("Ara…", 200);

    auto *ozetler = new OzetDizisi;
    // Goes through the addresses of the members, so that each new card is stored in its member and
    // shown in this order. ozetle needs all four.
    for (OzetKarti **kart : {&onceKarti, &simdiKarti, &satisKarti, &karKarti})
        ozetler->ekle(*kart = new OzetKarti({.kompakt = kabuk == KabukTuru::Mobil}));
    tabloYeri = sutun({});
    auto *tabloKutusu = new QWidget;
    // The table sits in a scrolled column, which gives it no height limit of its own.
    tabloKutusu->setFixedHeight(520);
    tabloKutusu->setLayout(tabloYeri);
    auto *govde =
        new Kaydirma(sutun({sayfaPayi(kabuk, ozetler), sayfaPayi(kabuk, satir({aylikGrafik()})), tabloKutusu}));

    // Worked out at each call, so a screen left open overnight compares up to the new day on its
    // next load.
    const auto simdikiler = [this] { return karsilastirmaAraligi(tur->deger(), QDate::currentDate()); };
    icerik = new SatisIcerigi(
        kap,
        [=] {
            const KarsilastirmaDonemleri d = simdikiler();
            return QList<Donem>{d.once, d.simdi};
        },
        [=, this] {
            // Period and grouping are copied before the calculation starts, so it doesn't touch
            // the widgets. They come back inside the result, which thus stays labelled with the
            // choices it was made for, even if the user has changed them since.
            return [donemler = simdikiler(), grup = grup->deger()](const SatisVerisi &veri) {
                return Sonuc{donemler, grup, karsilastir(veri, donemler, grup)};
            };
        },
        [this](const Sonuc &yeni) { goster(yeni); }, govde);

    setFocusProxy(ara);
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Dönem Karşılaştırma",
                          .altBaslik = "Raporlar › Gelişmiş › Dönem Karşılaştırma",
                          .ikon = "grafik",
                          .renk = Renk::gelismisRapor},
                         {yenileDugmesi([this] {
                              icerik->yenile();
                              grafik->yenile();
                          }),
                          disaAktarDugmeleri(this, kap, [this] { return disaAktar(); }, icerik)}),
        new AracSatiri(kabuk, {tur, grup, ara}),
        esnek(icerik),
    }));
}

// It has nothing to do with the choices above, so it is read once and beside them.
QWidget *DonemKarsilastirmaEkrani::aylikGrafik()
{
    auto *yer = sutun({});
    auto *govde = new QWidget;
    govde->setMinimumHeight(300);
    govde->setLayout(yer);
    auto *kartGovdesi = sutun({});
    auto *kart = new Kart({.baslik = "Aylık satış", .renk = Renk::sari}, kartGovdesi);
    using Sonuc = std::pair<int, QList<qint64>>;
    grafik = new RaporIcerigi(
        kap,
        [] {
            // The year before the current one is fixed here and returned with the numbers, so the
            // title and the legend fit them even when the year turns in between.
            return [yil = QDate::currentDate().year() - 1](VtDosyasi &d, const QString &sirketId) {
                return Sonuc(yil, aylikSatislar(d, sirketId, yil));
            };
        },
        [=](const Sonuc &sonuc) {
            const auto [yil, aylar] = sonuc;
            QStringList adlar;
            QList<Ondalik> onceki;
            QList<Ondalik> simdiki;
            // The list holds 24 months in a row, first the earlier year: March is ay 2, found at 2
            // and at 14. The amounts are whole hundredths, so 123456 becomes 1234.56.
            for (int ay = 0; ay < 12; ++ay) {
                adlar << ayKisaltmasi(ay + 1);
                onceki << Ondalik::basamakli(aylar[ay], 2);
                simdiki << Ondalik::basamakli(aylar[ay + 12], 2);
            }
            kart->baslikVer(QString("Aylık satış: %1 ve %2").arg(yil).arg(yil + 1));
            // Takes the place of the chart from the load before, so refreshing doesn't stack them.
            yerineKoy(yer, grupluCubukGrafik(adlar,
                                             {{QString::number(yil), R::c(0x94A3B8), onceki},
                                              {QString::number(yil + 1), Renk::mavi, simdiki}},
                                             260));
        },
        govde);
    kartGovdesi->addWidget(grafik);
    return kart;
}

void DonemKarsilastirmaEkrani::goster(const Sonuc &yeni)
{
    // The columns depend on the grouping, so only a different one, or the first result, needs a
    // new table. With another period alone the table stays and gets new rows.
    const bool baskaSutunlar = !gelen || gelen->grup != yeni.grup;
    // Has to be set before the next steps: tabloKur reads the grouping from it, and the listing of
    // the rows makes ozetle copy it. The rows are left out, since the table holds them.
    gelen = Sonuc{yeni.donemler, yeni.grup, {}};
    if (baskaSutunlar)
        tabloKur();
    satirlariVer(tablo, yeni.satirlar, {"İki dönemde de satış yok", "Faturalı/irsaliyeli satış bulunamadı.", "grafik"});
}

static QList<Sutun<KarsilastirmaSatiri>> karsilastirmaSutunlari(AnalizGrubu g)
{
    const SutunBicimi tutar{.genislik = 130, .toplamli = true};
    const SutunBicimi kar{.genislik = 120, .toplamli = true};
    auto degisim = oranSutunu("Değişim", &KarsilastirmaSatiri::degisim, {.genislik = 90}, "yeni", 100'000);
    degisim.aktarSutunlari = {miktarSutunu("Değişim %", &KarsilastirmaSatiri::degisim, {.genislik = 90})};
    // The order matters elsewhere: tabloKur removes the first column when there is no code, and
    // disaAktar writes the total change into cell 5, counted from 0, which is Değişim.
    return {metinSutunu("Kod", &KarsilastirmaSatiri::kod, {.genislik = 100, .sayisal = true}),
            toplamliAdSutunu(analizGrubuAdi(g), &KarsilastirmaSatiri::ad, {.esneklik = 3}),
            tutarSutunu("Önceki Satış", &KarsilastirmaSatiri::onceSatis, tutar),
            tutarSutunu("Şimdiki Satış", &KarsilastirmaSatiri::simdiSatis, tutar),
            renkliTutarSutunu("Fark", &KarsilastirmaSatiri::fark, tutar),
            degisim,
            tutarSutunu("Önceki Kâr", &KarsilastirmaSatiri::onceKar, kar),
            tutarSutunu("Şimdiki Kâr", &KarsilastirmaSatiri::simdiKar, kar)};
}

void DonemKarsilastirmaEkrani::tabloKur()
{
    auto sutunlar = karsilastirmaSutunlari(gelen->grup);
    if (gelen->grup == AnalizGrubu::grup) // they have no code
        sutunlar.removeFirst();
    // Takes the same search box as the table before it, so the box in the toolbar goes on working
    // after a change of grouping.
    tablo = new VeriTablosu<KarsilastirmaSatiri>(kabuk, kayitSutunlari(kabuk, sutunlar), 1040);
    tablo->altBilgiVer("En çok değişen en üstte · satış KDV hariç");
    tablo->aramaMetniVer([](const KarsilastirmaSatiri &s) { return s.kod + ' ' + s.ad; });
    tablo->aramaKutusuVer(ara);
    // Connected before goster hands over the rows, so that the first listing fills the cards too.
    connect(tablo, &TabloGorunumu::listelendi, this, &DonemKarsilastirmaEkrani::ozetle);
    icerik->tabloVer(tablo);
    yerineKoy(tabloYeri, new ListeGovdesi(kabuk, tablo));
}

void DonemKarsilastirmaEkrani::ozetle()
{
    // From here on the export takes its headings from this state, which belongs to the rows now
    // listed.
    gosterilen = gelen;
    // Only visible rows count, so a search narrows the cards along with the table.
    const auto &satirlar = tablo->gorunenler();
    const Ondalik once = topla(satirlar, &KarsilastirmaSatiri::onceSatis);
    const Ondalik simdi = topla(satirlar, &KarsilastirmaSatiri::simdiSatis);
    const Ondalik onceKar = topla(satirlar, &KarsilastirmaSatiri::onceKar);
    const Ondalik simdiKar = topla(satirlar, &KarsilastirmaSatiri::simdiKar);
    int artan = 0;
    int azalan = 0;
    for (int i = 0; i < satirlar.sayi(); ++i) {
        // A row with equal sales in both periods counts as neither: 100 to 150 is a rise, 80 to 80
        // is nothing.
        const auto yon = satirlar[i].simdiSatis <=> satirlar[i].onceSatis;
        artan += yon > 0;
        azalan += yon < 0;
    }
    const bool kompakt = kabuk == KabukTuru::Mobil;
    onceKarti->ver({.baslik = "Önceki dönem",
                    .deger = Bicim::tutar(once),
                    .aciklama = donemMetni(gosterilen->donemler.once),
                    .renk = R::c(0x94A3B8),
                    .ikon = "takvim",
                    .kompakt = kompakt});
    simdiKarti->ver({.baslik = "Şimdiki dönem",
                     .deger = Bicim::tutar(simdi),
                     .aciklama = donemMetni(gosterilen->donemler.simdi),
                     .renk = Renk::mavi,
                     .ikon = "takvim",
                     .kompakt = kompakt});
    // The percentage is measured against the earlier period: from 1000 to 1250 it is 250 of 1000,
    // or 25. No change at all gets the colour of a gain.
    satisKarti->ver({.baslik = "Satış değişimi",
                     .deger = isaretli(simdi - once),
                     .aciklama = QString("%1 · %2 artan, %3 azalan")
                                     .arg(yuzdeMetni(yuzde(simdi - once, once)), Bicim::sayi(artan),
                                          Bicim::sayi(azalan)),
                     .renk = simdi < once ? Renk::kayip : Renk::kazanc,
                     .ikon = "grafik",
                     .kompakt = kompakt});
    karKarti->ver({.baslik = "Kâr değişimi",
                   .deger = isaretli(simdiKar - onceKar),
                   .aciklama = Bicim::tutar(onceKar) + " → " + Bicim::tutar(simdiKar),
                   .renk = simdiKar < onceKar ? Renk::kayip : Renk::kazanc,
                   .ikon = "yuzde",
                   .kompakt = kompakt});
}

RaporIsi DonemKarsilastirmaEkrani::disaAktar() const
{
    // Before the first listing there is neither a table nor a period to export, so the job is
    // empty.
    if (!gosterilen)
        return {};
    // The job takes copies of the periods, the grouping and the visible rows, so later changes on
    // the screen don't reach into it.
    return [donemler = gosterilen->donemler, grup = gosterilen->grup, satirlar = tablo->gorunenler()] {
        // Percentages of rows can't be added up, so the total change is worked out from the sums.
        // With rows of 100 to 150 and 900 to 900 it is 50 of 1000, or 5, although the first row
        // alone shows 50. The export uses the full set of columns, with the code even for groups,
        // so cell 5 stays the right one.
        RaporVerisi veri = raporDoldur({.baslik = "Dönem Karşılaştırma — " + analizGrubuAdi(grup) + " bazında",
                                        .altBaslik = "Önceki: " + donemMetni(donemler.once) + " · Şimdiki: " +
                                                     donemMetni(donemler.simdi) + " · satış KDV hariç"},
                                       karsilastirmaSutunlari(grup), satirlar.hepsi());
        (*veri.toplam)[5] =
            hucre(yuzde(topla(satirlar, &KarsilastirmaSatiri::fark), topla(satirlar, &KarsilastirmaSatiri::onceSatis)));
        return veri;
    };
}
