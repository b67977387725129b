/*
 * Lays out one list of months as summary cards, two bar charts and a table. The reader given to
 * icerik fetches the months for the span chosen in sure, and the result is kept in aylar before
 * goster() draws from it. Cards and charts are built anew for each result, while the table stays
 * and only gets new rows. The export works from aylar too, so it carries the months last read.
 */
#include "finans_paneli_ekrani.h"

#include "ortak/bilesenler/grafik.h"
#include "ortak/bilesenler/rapor_doldur.h"
#include "ortak/bilesenler/veri_tablosu.h"

static QList<Sutun<FinansAyi>> sutunlar();

FinansPaneliEkrani::FinansPaneliEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    sure = new DilimliSecim({"6 ay", "12 ay", "24 ay"}, 1);
    // icerik is still unset here. The lambda reads the member when the choice changes, so nothing
    // may change the choice before the constructor has made icerik.
    connect(sure, &DilimliSecim::degisti, this, [this] { icerik->baskasiniYukle(); });
    auto *aciklama = new Yazi("Tutarlar KDV hariç; nakit akışı kasa + banka hesapları (transferler hariç).",
                              yaziTipi(11.5), R::ikincil);
    if (kabuk == KabukTuru::Mobil)
        aciklama->sarili();

    yer = sutun({});
    tablo = new SayfaTablosu<FinansAyi>(sutunlar(), 880, &FinansAyi::id);
    icerik = new RaporIcerigi(
        kap,
        [this] {
            // The shift doubles 6 once per step of the index: 0 gives 6, 1 gives 12, 2 gives 24.
            // The labels of sure must therefore stay in this order, each twice the one before. The
            // number is taken from the widget beforehand, so the reading itself touches nothing of
            // the screen.
            return [sayi = 6 << sure->secilen()](VtDosyasi &d, const QString &sirketId) {
                return finansAylari(d, sirketId, QDate::currentDate(), sayi);
            };
        },
        [this](const QList<FinansAyi> &yeni) {
            aylar = yeni;
            goster();
        },
        new Kaydirma(sutun({yer, sayfaPayi(kabuk, sutun({tablo, esnek()}), 18)})));

    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Finansal Panel",
                          .altBaslik = "Raporlar › Finansal Panel",
                          .ikon = "grafik",
                          .renk = Renk::rapor},
                         {yenileDugmesi([this] { icerik->yenile(); }),
                          disaAktarDugmeleri(this, kap, [this] { return disaAktar(); }, icerik)}),
        new AracSatiri(kabuk, {sure, aciklama}),
        esnek(icerik),
    }));
}

// Called after aylar has been replaced, since the cards, the charts and the table all read that
// member.
void FinansPaneliEkrani::goster()
{
    auto *ust = new QWidget;
    ust->setLayout(sayfaPayi(kabuk, sutun({ozetler(), ticaret(), nakit()}, 14), 12));
    yerineKoy(yer, ust);
    // The charts follow the list in its own order, the table runs backwards: months a, b, c become
    // rows c, b, a.
    tablo->satirlariVer({aylar.rbegin(), aylar.rend()});
}

QLayout *FinansPaneliEkrani::ozetler() const
{
    // Counts the months that came, not those asked for, so the caption fits the sums beside it.
    const QString sonAylar = QString("Son %1 ay").arg(aylar.size());
    const Ondalik fark = topla(aylar, &FinansAyi::fark);
    auto *kartlar = new OzetDizisi;
    const auto ekle = [&](Ozet ozet) {
        ozet.kompakt = kabuk == KabukTuru::Mobil;
        kartlar->ekle(new OzetKarti(ozet));
    };
    ekle({"Satış", Bicim::tutar(topla(aylar, &FinansAyi::satis)), sonAylar, Renk::mavi, "fatura"});
    ekle({"Alış + Masraf", Bicim::tutar(topla(aylar, &FinansAyi::alis) + topla(aylar, &FinansAyi::masraf)), sonAylar,
          Renk::turuncu, "masraf"});
    // Zero counts as a gain here: the loss colour is taken for a sum below zero.
    ekle({"Gelir − Gider", Bicim::tutar(fark), "Satış − alış − masraf", fark.negatif() ? Renk::kayip : Renk::kazanc,
          "grafik"});
    ekle({"Net Nakit Akışı", Bicim::tutar(topla(aylar, &FinansAyi::netNakit)), "Giriş − çıkış", R::c(0x1BAF7A), "kasa"});
    return kartlar;
}

// Each entry of tanimlar pairs a name and a colour with the field to plot, so another series needs
// just another entry.
static QWidget *grafikKarti(const KartBicimi &bicim, const QList<FinansAyi> &aylar,
                            const QList<std::tuple<const char *, QColor, Ondalik FinansAyi::*>> &tanimlar, int boy)
{
    QStringList etiketler;
    for (const FinansAyi &ay : aylar)
        etiketler << ay.etiket;
    QList<GrafikSerisi> seriler;
    for (const auto &[ad, renk, alan] : tanimlar) {
        // A series starts empty and gets one value per month, in the same order as etiketler;
        // value i therefore belongs to label i.
        seriler.append({ad, renk, {}});
        for (const FinansAyi &ay : aylar)
            seriler.last().degerler << ay.*alan;
    }
    return new Kart(bicim, sutun({grupluCubukGrafik(etiketler, seriler, boy)}));
}

QWidget *FinansPaneliEkrani::ticaret() const
{
    return grafikKarti({.baslik = "Satış · Alış · Masraf (aylık, KDV hariç)", .renk = Renk::mavi}, aylar,
                       {{"Satış", Renk::mavi, &FinansAyi::satis},
                        {"Alış", Renk::turuncu, &FinansAyi::alis},
                        {"Masraf", R::c(0x9333EA), &FinansAyi::masraf}},
                       260);
}
QWidget *FinansPaneliEkrani::nakit() const
{
    return grafikKarti({.baslik = "Nakit Akışı (kasa + banka)", .renk = R::c(0x1BAF7A)}, aylar,
                       {{"Giriş", R::c(0x1BAF7A), &FinansAyi::giris}, {"Çıkış", R::c(0x6250D6), &FinansAyi::cikis}},
                       220);
}

static QList<Sutun<FinansAyi>> sutunlar()
{
    auto ay = toplamliAdSutunu("Ay", &FinansAyi::etiket, {.genislik = 90});
    // Sorts by id instead of the label shown, as text would put the months in order of their
    // letters.
    ay.siralama = [](const FinansAyi &a) -> SiraAnahtari { return a.id; };
    QList<Sutun<FinansAyi>> sutunlar{ay};
    // Ay goes into the list directly and so keeps its width of 90; what passes through here loses
    // its own.
    const auto ekle = [&](Sutun<FinansAyi> s) {
        s.genislik = 0; // all share the width
        sutunlar << s;
    };
    const SutunBicimi tutar{.toplamli = true};
    ekle(tutarSutunu("Satış", &FinansAyi::satis, tutar));
    ekle(tutarSutunu("Alış", &FinansAyi::alis, tutar));
    ekle(tutarSutunu("Masraf", &FinansAyi::masraf, tutar));
    ekle(renkliTutarSutunu("Gelir − Gider", &FinansAyi::fark, tutar));
    ekle(tutarSutunu("Nakit Giriş", &FinansAyi::giris, tutar));
    ekle(tutarSutunu("Nakit Çıkış", &FinansAyi::cikis, tutar));
    ekle(renkliTutarSutunu("Net Nakit", &FinansAyi::netNakit, tutar));
    return sutunlar;
}

RaporIsi FinansPaneliEkrani::disaAktar() const
{
    // The job holds its own reversed copy, in the order goster() gives the table, so a later
    // reading can't change the rows under a running export.
    return [aylar = QList<FinansAyi>(aylar.rbegin(), aylar.rend())] {
        return raporDoldur(
            {.baslik = "Finansal Panel",
             .altBaslik =
                 QString("Son %1 ay · tutarlar KDV hariç · nakit: kasa + banka (transferler hariç)").arg(aylar.size())},
            sutunlar(), aylar);
    };
}
