/*
 * Shows one of two lists for a chosen number of days: goods without a sale or customers who no
 * longer buy. A reading yields a Sonuc, goster() makes the table of that kind if it isn't there
 * yet and fills it, and the table's listelendi signal then leads to ozetle(), which updates the
 * cards. At most one of urunTablo and musteriTablo is set, and that pointer tells the rest of the
 * code which list is on show. A short timer gathers database changes that touch the listed rows
 * into one new reading.
 */
#include "hareketsiz_ekrani.h"

#include "ortak/bilesenler/rapor_doldur.h"

// Whole days from son to bugun, so 1 March to 31 March gives 30. Without a valid date there is no
// number at all, which callers must tell apart from 0, a sale today.
static std::optional<qint64> gecenGun(QDate son, QDate bugun)
{
    return son.isValid() ? std::optional(son.daysTo(bugun)) : std::nullopt;
}

HareketsizEkrani::HareketsizEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    musteriler = new FiltreSecimi<bool>({{false, "Satmayan ürünler"}, {true, "Kaybedilen müşteriler"}}, 200);
    gun = new FiltreSecimi<int>(
        {{30, "Son 30 gün"}, {60, "Son 60 gün"}, {90, "Son 90 gün"}, {180, "Son 6 ay"}, {365, "Son 1 yıl"}}, 140, 90);
    // These two decide what is read from the database, so a change needs a new reading. The search
    // box isn't among them, as it is handed to the table and works on rows already there.
    for (SecimTemeli *secim : std::initializer_list<SecimTemeli *>{musteriler, gun})
        connect(secim, &SecimTemeli::degisti, this, [this] { icerik->baskasiniYukle(); });
    ara = new AramaKutusu("Ara…", 200);

    auto *ozetler = new OzetDizisi;
    // The cards are made once and refilled later by kartlariVer(). Three is the larger need:
    // customers take three, goods two.
    for (int i = 0; i < 3; ++i) {
        kartlar << new OzetKarti({.kompakt = kabuk == KabukTuru::Mobil});
        ozetler->ekle(kartlar.last());
    }
    // Stays empty until the first result, because the kind of table is known only then.
    tabloYeri = sutun({});
    auto *govde = new QWidget;
    govde->setLayout(sutun({sayfaPayi(kabuk, ozetler), esnek(tabloYeri)}));
    icerik = new RaporIcerigi(
        kap,
        [this] {
            // The filters and the date are fixed when the reading is asked for. The same bugun
            // goes into the query and back with the result, so the days shown agree with the limit
            // even if midnight passes in between.
            return [gun = gun->deger(), musterili = musteriler->deger(),
                    bugun = QDate::currentDate()](VtDosyasi &d, const QString &sirketId) {
                // urunler starts without a value and gets one for goods alone. goster() tells the
                // two kinds apart by this, so an empty list of goods still counts as goods.
                Sonuc s{gun, bugun, {}, {}};
                if (musterili)
                    s.musteriler = kayipMusteriler(d, sirketId, bugun, gun);
                else
                    s.urunler = hareketsizUrunler(d, sirketId, bugun, gun);
                return s;
            };
        },
        [this](const Sonuc &yeni) { goster(yeni); }, govde);

    setFocusProxy(ara);
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Satmayan Ürün ve Kaybedilen Müşteri",
                          .altBaslik = "Raporlar › Gelişmiş › Hareketsizler",
                          .ikon = "uyari",
                          .renk = Renk::gelismisRapor},
                         {yenileDugmesi([this] { icerik->yenile(); }),
                          disaAktarDugmeleri(this, kap, [this] { return disaAktar(); }, icerik)}),
        new AracSatiri(kabuk, {musteriler, gun, ara}),
        esnek(icerik),
    }));

    // What is listed here moves seldom, so whatever moves it is a reason to read it again.
    tazeleme.setSingleShot(true);
    // Each start() begins the wait again, so a run of changes less than 500 ms apart ends in a
    // single reading after the last of them.
    tazeleme.setInterval(500);
    connect(&tazeleme, &QTimer::timeout, this, [this] {
        if (!isVisible())
            return; // it is read anew when it is shown
        // With a reading still under way, waits another 500 ms instead of starting a second; the
        // change may have come too late for the first.
        if (icerik->okunuyor())
            return tazeleme.start();
        icerik->tazele();
    });
    connect(&veritabaniSaglayici(kap), &Baglanti::degisti, this, [this](const Degisenler &d) {
        // A table that isn't set counts as not touched, so just the list on show is compared.
        // Changes to goods or customers outside it cause no reading, unless the change is marked
        // toplu.
        const auto listede = [](const auto *tablo, const QSet<QString> &idler) {
            return tablo && std::ranges::any_of(tablo->gorunenler().tumu(),
                                                [&](const auto &s) { return idler.contains(s.id); });
        };
        if (d.toplu || listede(urunTablo, d.stoklar) || listede(musteriTablo, d.cariler))
            tazeleme.start();
    });
}

// The day limit and the date must be stored before the rows go in: the column of elapsed days
// reads bugun through a pointer, and ozetle() takes gelenGun once the rows are listed.
void HareketsizEkrani::goster(const Sonuc &yeni)
{
    gelenGun = yeni.gun;
    bugun = yeni.bugun;
    if (yeni.urunler) {
        // The table is made anew only when the kind changes; another day limit just brings new
        // rows.
        if (!urunTablo)
            urunTablosu();
        satirlariVer(urunTablo, *yeni.urunler,
                     {"Satmayan ürün yok",
                      QString("Stoktaki her ürün son %1 günde en az bir kez satılmış.").arg(yeni.gun), "stok"},
                     "ürün");
    } else {
        if (!musteriTablo)
            musteriTablosu();
        // Names the day limit, so it is set with each result. The footer of the goods has no such
        // number and is set once, when that table is made.
        musteriTablo->altBilgiVer(QString("Daha önce satış yapılmış, son %1 günde satış yapılmamış cariler"
                                          " · son 12 ay alışına göre sıralı")
                                      .arg(yeni.gun));
        satirlariVer(musteriTablo, yeni.musteriler,
                     {"Kaybedilen müşteri yok",
                      QString("Son %1 günde alışverişi kesilen müşteri bulunamadı.").arg(yeni.gun), "cari"},
                     "müşteri");
    }
}

// How long ago; a row without a date comes after all others.
template <class T> static Sutun<T> gecenSutunu(QDate T::*son, const QDate *bugun)
{
    // 99'999 stands in for a missing date in the value alone; the text, the sort key and the
    // export each treat that case on their own.
    auto s = miktarSutunu("Geçen", [=](const T &satir) { return Ondalik(gecenGun(satir.*son, *bugun).value_or(99'999)); },
                          {.genislik = 130});
    s.siralama = [=](const T &satir) -> SiraAnahtari { // in the background, which may outlive the screen
        // Works from the row's date alone and leaves *bugun untouched. The negated day number
        // grows with age: day 2460000 gives -2460000, and the older day 2459900 gives the larger
        // -2459900. A missing date gives 0, above any present-day date.
        const QDate gun = satir.*son;
        return gun.isValid() ? -gun.toJulianDay() : qint64(0);
    };
    s.metin = [=](const T &satir) {
        const auto gun = gecenGun(satir.*son, *bugun);
        return gun ? Bicim::sayi(*gun) + " gün" : "hiç satılmadı";
    };
    // Exports a bare number without the word for days. A missing date stays without a value, so
    // 99'999 never gets into this column.
    s.aktarSutunlari = {miktarSutunu(
        "Geçen Gün", [=](const T &satir) -> std::optional<Ondalik> { return gecenGun(satir.*son, *bugun); },
        {.genislik = 80})};
    return s;
}

// The columns keep the pointer, so the date must outlive them. On the screen it is the member
// bugun, in an export the copy held by the job.
static QList<Sutun<HareketsizUrun>> urunSutunlari(const QDate *bugun)
{
    auto miktar = miktarSutunu("Stok", &HareketsizUrun::miktar, {.genislik = 110});
    // Must come before the text is set below: the copy placed here keeps the plain quantity, and
    // the unit gets its own exported column. The other way round, the unit would go into both.
    miktar.aktarSutunlari = {miktar, metinSutunu("Birim", &HareketsizUrun::birim, {.genislik = 64})};
    miktar.metin = [](const HareketsizUrun &u) { return Bicim::miktar(u.miktar) + ' ' + u.birim; };
    return {metinSutunu("Kod", &HareketsizUrun::kod, {.genislik = 100, .sayisal = true}),
            toplamliAdSutunu("Ürün", &HareketsizUrun::ad, {.esneklik = 3}),
            miktar,
            tutarSutunu("Stok Değeri", &HareketsizUrun::deger, {.genislik = 130, .toplamli = true}),
            tarihSutunu("Son Satış", &HareketsizUrun::sonSatis),
            gecenSutunu(&HareketsizUrun::sonSatis, bugun)};
}

static QList<Sutun<KayipMusteri>> musteriSutunlari(const QDate *bugun)
{
    return {metinSutunu("Kod", &KayipMusteri::kod, {.genislik = 100, .sayisal = true}),
            toplamliAdSutunu("Cari", &KayipMusteri::ad, {.esneklik = 3}),
            metinSutunu("Telefon", &KayipMusteri::telefon, {.genislik = 140, .sayisal = true}),
            tarihSutunu("Son Alış", &KayipMusteri::sonAlis),
            gecenSutunu(&KayipMusteri::sonAlis, bugun),
            tutarSutunu("Son 12 Ay Alış", &KayipMusteri::yilAlisi, {.genislik = 130, .toplamli = true}),
            tutarSutunu("Bakiye", &KayipMusteri::bakiye, {.genislik = 140, .yazi = bakiyeMetni})};
}

void HareketsizEkrani::urunTablosu()
{
    // Clearing the other pointer keeps to one table at a time; ozetle(), disaAktar() and the
    // change handler choose their branch by it.
    musteriTablo = nullptr;
    urunTablo = new VeriTablosu<HareketsizUrun>(kabuk, kayitSutunlari(kabuk, urunSutunlari(&bugun)), 900);
    urunTablo->altBilgiVer("Stok değerine göre sıralı · paranızın en çok bağlı kaldığı ürünler üstte");
    urunTablo->aramaMetniVer([](const HareketsizUrun &u) { return u.kod + ' ' + u.ad; });
    urunTablo->aramaKutusuVer(ara);
    // Connected before goster() hands over the rows, so the first list reaches the cards as well.
    connect(urunTablo, &TabloGorunumu::listelendi, this, &HareketsizEkrani::ozetle);
    icerik->tabloVer(urunTablo);
    yerineKoy(tabloYeri, new ListeGovdesi(kabuk, urunTablo));
}

void HareketsizEkrani::musteriTablosu()
{
    // Mirrors urunTablosu(), except that the footer is left to goster().
    urunTablo = nullptr;
    musteriTablo = new VeriTablosu<KayipMusteri>(kabuk, kayitSutunlari(kabuk, musteriSutunlari(&bugun)), 980);
    musteriTablo->aramaMetniVer([](const KayipMusteri &m) { return m.kod + ' ' + m.ad; });
    musteriTablo->aramaKutusuVer(ara);
    connect(musteriTablo, &TabloGorunumu::listelendi, this, &HareketsizEkrani::ozetle);
    icerik->tabloVer(musteriTablo);
    yerineKoy(tabloYeri, new ListeGovdesi(kabuk, musteriTablo));
}

void HareketsizEkrani::ozetle()
{
    // Taken over here and not in goster(), so that the number on the cards and in the export
    // changes together with the rows they describe.
    gosterilenGun = gelenGun;
    if (urunTablo) {
        const auto &satirlar = urunTablo->gorunenler();
        return kartlariVer({{.baslik = "Satmayan ürün",
                             .deger = Bicim::sayi(satirlar.sayi()),
                             .aciklama = QString("%1 gündür satış yok").arg(gosterilenGun),
                             .renk = Renk::kayip,
                             .ikon = "stok"},
                            {.baslik = "Bağlı para",
                             .deger = Bicim::tutar(topla(satirlar, &HareketsizUrun::deger)),
                             .aciklama = "Alış maliyetiyle",
                             .renk = Renk::sari,
                             .ikon = "kasa"}});
    }
    const auto &satirlar = musteriTablo->gorunenler();
    // Adds up positive balances and counts the others as zero: 500, -200 and 100 make 600, not
    // 400. What is owed to one customer doesn't lessen what another owes.
    const Ondalik alacak =
        topla(satirlar, [](const KayipMusteri &m) { return m.bakiye.pozitif() ? m.bakiye : Ondalik(); });
    kartlariVer({{.baslik = "Kaybedilen müşteri",
                  .deger = Bicim::sayi(satirlar.sayi()),
                  .aciklama = QString("%1 gündür alışveriş yok").arg(gosterilenGun),
                  .renk = Renk::kayip,
                  .ikon = "cari"},
                 {.baslik = "Son 12 ay alışları",
                  .deger = Bicim::tutar(topla(satirlar, &KayipMusteri::yilAlisi)),
                  .aciklama = "KDV dahil toplam",
                  .renk = Renk::sari,
                  .ikon = "fatura"},
                 {.baslik = "Açık alacak",
                  .deger = Bicim::tutar(alacak),
                  .aciklama = "Bu carilerden",
                  .renk = Renk::mavi,
                  .ikon = "kasa"}});
}

void HareketsizEkrani::kartlariVer(const QList<Ozet> &yeni)
{
    // Goes through the cards, not the new values: with two values the third card is hidden, and a
    // fourth value would have no card to go to.
    for (int i = 0; i < kartlar.size(); ++i) {
        kartlar[i]->setVisible(i < yeni.size());
        if (i >= yeni.size())
            continue;
        Ozet ozet = yeni[i];
        ozet.kompakt = kabuk == KabukTuru::Mobil;
        kartlar[i]->ver(ozet);
    }
}

// Needs a result on show: without urunTablo it takes musteriTablo as set. The rows come from the
// table, so the export holds what is listed there.
RaporIsi HareketsizEkrani::disaAktar() const
{
    // The job captures copies of the limit, the date and the rows. &bugun below then means the
    // job's own date, which lives as long as the columns made during the call.
    if (urunTablo)
        return [gun = gosterilenGun, bugun = bugun, satirlar = urunTablo->gorunenler()] {
            return raporDoldur(
                {.baslik = QString("Satmayan Ürünler (%1+ gün satış yok)").arg(gun),
                 .altBaslik =
                     QString("Stokta olup son %1 günde satılmayan ürünler · stok değeri: ortalama alış maliyetiyle")
                         .arg(gun)},
                urunSutunlari(&bugun), satirlar.hepsi());
        };
    return [gun = gosterilenGun, bugun = bugun, satirlar = musteriTablo->gorunenler()] {
        RaporVerisi veri = raporDoldur({.baslik = QString("Kaybedilen Müşteriler (%1+ gün alışveriş yok)").arg(gun)},
                                       musteriSutunlari(&bugun), satirlar.hepsi());
        // Two of the columns are marked for totals; this leaves the customer export without a
        // total row.
        veri.toplam.reset();
        return veri;
    };
}
