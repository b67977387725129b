/*
 * Shows the VAT of a chosen period as summary cards, a table by rate and a table by month, and
 * exports the table by rate. The constructor hands icerik a job that works out the figures and a
 * callback that keeps the answer in gosterilen and passes it to goster(). The page has to be built
 * before an answer comes, because sayfa() makes the tables and the place for the cards that
 * goster() fills. Exports start from gosterilen, so they match the figures on screen and not a
 * period picked since.
 */
#include "kdv_raporu_ekrani.h"

#include "ortak/bilesenler/rapor_doldur.h"

// The sign of the difference picks the name: −30 is "Devreden KDV", 30 is "Ödenecek KDV", and so
// is 0, which is not negative. Callers print the absolute value next to it, since the name already
// tells the direction.
static QString farkAdi(const Ondalik &fark) { return fark.negatif() ? "Devreden KDV" : "Ödenecek KDV"; }

KdvRaporuEkrani::KdvRaporuEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    // The lambda reads icerik through this when the period changes, so it may be written before
    // icerik is made on the next line.
    donem = new DonemSecici([this](QDate, QDate) { icerik->baskasiniYukle(); });
    icerik = new RaporIcerigi(
        kap,
        [this] {
            // The dates are copied out of the picker here, so the job holds plain values and never
            // reaches into the widget while it works.
            return [donem = Donem{donem->ilk(), donem->son()}](VtDosyasi &d, const QString &sirketId) {
                // The period travels with its figures, so that the export can name the period that
                // these figures belong to.
                return Sonuc(donem, kdvHesapla(d, sirketId, donem));
            };
        },
        [this](const Sonuc &yeni) {
            gosterilen = yeni;
            goster(yeni.second);
        },
        new Kaydirma(sayfa()));
    icerik->donemVer(donem);

    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "KDV Raporu",
                          .altBaslik = "Raporlar › KDV Raporu",
                          .ikon = "yuzde",
                          .renk = Renk::rapor},
                         {yenileDugmesi([this] { icerik->yenile(); }),
                          disaAktarDugmeleri(this, kap, [this] { return disaAktar(); }, icerik)}),
        new AracSatiri(kabuk, {donem}),
        esnek(icerik),
    }));
}

QLayout *KdvRaporuEkrani::ozetler(const KdvSonucu &kdv) const
{
    auto *kartlar = new OzetDizisi;
    // Each card goes through here, so that the compact form for mobile is set in one place.
    const auto ekle = [&](Ozet ozet) {
        ozet.kompakt = kabuk == KabukTuru::Mobil;
        kartlar->ekle(new OzetKarti(ozet));
    };
    const Ondalik fark = kdv.fark();
    ekle({"Hesaplanan KDV", Bicim::tutar(kdv.hesaplanan()), "Satış belgeleri", Renk::mavi, "fatura"});
    ekle({"İndirilecek KDV", Bicim::tutar(kdv.indirilecek()), "Alış + masraf", Renk::turuncu, "masraf"});
    // The amount is shown without its sign. A difference of −30 gives "Devreden KDV" with 30 in
    // the colour for gains, one of 30 gives "Ödenecek KDV" with 30 in the colour for losses.
    ekle({farkAdi(fark), Bicim::tutar(fark.mutlak()), "Hesaplanan − indirilecek",
          fark.negatif() ? Renk::kazanc : Renk::kayip, "yuzde"});
    // The withheld VAT gets a fourth card when there is some; otherwise there are three.
    if (kdv.tevkifat.pozitif())
        ekle({"Tevkif Edilen KDV", Bicim::tutar(kdv.tevkifat), "Satışlarda alıcı öder", Renk::mor, "belge"});
    return kartlar;
}

template <class T> static QList<Sutun<T>> esitPaylasan(QList<Sutun<T>> sutunlar) // all but the first one
{
    // Starts at 1, so the first column keeps its own width while the others give theirs up. A list
    // with one column or none comes back as it was.
    for (int i = 1; i < sutunlar.size(); ++i)
        sutunlar[i].genislik = 0;
    return sutunlar;
}

template <class T> static T *karttaki(T *tablo) // its corners show what it lies on
{
    // The palette is a copy: one role is changed in it and the whole is set again, so the other
    // colours stay. The table is handed back so that the call can wrap the expression that makes
    // it.
    QPalette p = tablo->palette();
    p.setColor(QPalette::Window, R::yuzey);
    tablo->setPalette(p);
    return tablo;
}

// The table on screen and the exported file both take their columns from here, so a change to them
// shows in both.
static QList<Sutun<KdvOrani>> oranSutunlari()
{
    const SutunBicimi tutar{.toplamli = true};
    auto oran = toplamliAdSutunu("KDV Oranı", [](const KdvOrani &o) { return '%' + QString::number(o.oran); },
                                 {.genislik = 110});
    // Sorted by number, because as text "%10" would come before "%8".
    oran.siralama = [](const KdvOrani &o) -> SiraAnahtari { return qint64(o.oran); };
    return esitPaylasan<KdvOrani>({oran, tutarSutunu("Satış Matrahı", &KdvOrani::satisMatrahi, tutar),
                                   tutarSutunu("Hesaplanan KDV", &KdvOrani::satisKdv, tutar),
                                   tutarSutunu("Alış/Gider Matrahı", &KdvOrani::alisMatrahi, tutar),
                                   tutarSutunu("İndirilecek KDV", &KdvOrani::alisKdv, tutar),
                                   tutarSutunu("Fark", &KdvOrani::fark, tutar)});
}

static SayfaTablosu<KdvOrani> *oranTablosu()
{
    auto *tablo = new SayfaTablosu<KdvOrani>(oranSutunlari(), 820,
                                             [](const KdvOrani &o) { return QString::number(o.oran); });
    tablo->bosVer(new BosDurum({.baslik = "Bu dönemde KDV hareketi yok", .ikon = "yuzde"}));
    return karttaki(tablo);
}

static SayfaTablosu<KdvAyi> *ayTablosu()
{
    const SutunBicimi tutar{.toplamli = true};
    auto ay = toplamliAdSutunu("Ay", [](const KdvAyi &a) { return ayAdi(a.ay); }, {.genislik = 120});
    // Sorted by the number of the month, as the names would fall into alphabetical order.
    ay.siralama = [](const KdvAyi &a) -> SiraAnahtari { return qint64(a.ay); };
    auto fark = tutarSutunu("Ödenecek / Devreden", &KdvAyi::fark, tutar);
    // Words replace the sign in the text: −250 reads as 250 with "devreden" after it, 250 as 250
    // with "ödenecek". The value of the column is still the signed difference.
    fark.metin = [](const KdvAyi &a) {
        return Bicim::tutar(a.fark().mutlak()) + (a.fark().negatif() ? " devreden" : " ödenecek");
    };
    return karttaki(new SayfaTablosu<KdvAyi>(
        esitPaylasan<KdvAyi>({ay, tutarSutunu("Hesaplanan", &KdvAyi::hesaplanan, tutar),
                              tutarSutunu("İndirilecek", &KdvAyi::indirilecek, tutar), fark}),
        640, [](const KdvAyi &a) { return QString::number(a.ay); }));
}

// Builds the page once, while the constructor makes icerik, and sets the fields that goster() uses
// later.
QLayout *KdvRaporuEkrani::sayfa()
{
    // Left empty here, since the number of cards depends on the answer.
    ozetYeri = sutun({});
    oranlar = oranTablosu();
    aylar = ayTablosu();
    ayKarti = new Kart({.baslik = "Aylık", .renk = Renk::mavi, .icBosluk = 12}, sutun({aylar}));
    auto *bilgi = new Yazi("Bilgi amaçlıdır: beyanname öncesi kontrol için. Önceki dönemden devreden KDV ve özel matrah "
                           "işlemleri dahil değildir.",
                           yaziTipi(11.5), R::ikincil);
    auto *oranKarti = new Kart({.baslik = "Oran Bazında", .renk = Renk::rapor, .icBosluk = 12}, sutun({oranlar}));
    return sutun(
        {ozetYeri, sayfaPayi(kabuk, sutun({oranKarti, ayKarti, bilgi->sarili(), esnek()}, 14), 18)});
}

void KdvRaporuEkrani::goster(const KdvSonucu &kdv)
{
    // The cards are made anew for each answer, as the fourth one may come or go. The two tables
    // stay and just get new rows.
    auto *kartlar = new QWidget;
    kartlar->setLayout(sayfaPayi(kabuk, ozetler(kdv), 12));
    yerineKoy(ozetYeri, kartlar);
    oranlar->satirlariVer(kdv.oranlar);
    aylar->satirlariVer(kdv.aylar);
    // With a single month the table would repeat the totals of the period, so its card is shown
    // from two months on.
    ayKarti->setVisible(kdv.aylar.size() > 1);
}

RaporIsi KdvRaporuEkrani::disaAktar() const
{
    // The job takes a copy of the answer, so a later reading that replaces gosterilen does not
    // change a file that is being made.
    return [sonuc = *gosterilen] {
        const auto &[donem, kdv] = sonuc;
        const Ondalik fark = kdv.fark();
        QString altBaslik = donemMetni(donem) + " · " + farkAdi(fark) + ": " + Bicim::tutar(fark.mutlak()) + " TL";
        // The same condition as for the fourth card, so the file mentions withheld VAT just when
        // the screen does.
        if (kdv.tevkifat.pozitif())
            altBaslik += " · satışlarda tevkif edilen KDV: " + Bicim::tutar(kdv.tevkifat) + " TL";
        return raporDoldur({.baslik = "KDV Raporu", .altBaslik = altBaslik}, oranSutunlari(), kdv.oranlar);
    };
}
