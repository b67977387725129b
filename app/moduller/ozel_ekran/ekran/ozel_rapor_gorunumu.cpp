/*
 * Shows one grouped report at a time, with a chip for each when there are several. tabloKur makes
 * an empty table with the columns of the chosen report, and hesapla fills it with groups counted
 * in the background. New filters, another chip and becoming visible all lead to hesapla, which
 * shows only the result of the latest request.
 */
#include "ozel_rapor_gorunumu.h"

#include "ortak/bilesenler/cip.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"

OzelRaporGorunumu::OzelRaporGorunumu(const Ekran &ekran, const OzelEkranTanim &tanim, const Deger<Satirlar> &kayitlar,
                                     int &secilen)
    : kap(ekran.kap)
    , kabuk(ekran.kabuk)
    , tanim(tanim)
    , kayitlar(kayitlar)
    , secilen(secilen)
    , yer(sutun({}))
{
    // Needs at least one report. The index may date from a longer list: 3 becomes 1 when two
    // reports are left.
    secilen = std::clamp(secilen, 0, int(tanim.raporlar.size()) - 1);
    auto *govde = sutun({});
    if (tanim.raporlar.size() > 1) {
        auto *cipler = new Akis({}, 8, 8);
        auto *grup = new QButtonGroup(this);
        for (int i = 0; i < tanim.raporlar.size(); ++i) {
            auto *cip = new Cip(tanim.raporlar[i].ad, {.secili = i == secilen});
            grup->addButton(cip);
            cipler->ekle(cip);
            connect(cip, &QAbstractButton::clicked, this, [=, this] {
                // The bare name would be the lambda's copy of the constructor's parameter; the
                // member refers to the owner's variable.
                this->secilen = i;
                tabloKur();
                (void)hesapla();
            });
        }
        govde->addLayout(pay(cipler, kabuk == KabukTuru::Mobil ? 14 : 18, 0, 18, 10));
    }
    tabloKur();
    govde->addLayout(yer, 1);
    setLayout(govde);
}

static Sutun<OzelGrup> toplamSutunu(const OzelAlan &a, int sira)
{
    // `sira` is the place in toplamlar, so the columns must keep the order of toplananAlanlar.
    auto s = tutarSutunu(a.etiket, [sira](const OzelGrup &g) { return g.toplamlar[sira]; },
                         {.toplamli = true, .ondalik = a.ondalik});
    s.genislik = 0; // shares the width with the others
    return s;
}

void OzelRaporGorunumu::tabloKur()
{
    const OzelAlan *alan = tanim.alan(rapor().grupla);
    auto ad = metinSutunu(rapor().ayAy() ? "Ay" : alan ? alan->etiket : rapor().grupla, &OzelGrup::ad, {.esneklik = 2});
    // Sorts by the group's id, not by the text on show.
    ad.siralama = [](const OzelGrup &g) { return SiraAnahtari(g.id); };
    ad.toplam = [](const auto &) { return QString("Toplam"); };
    const auto sayi = [](const OzelGrup &g) { return Ondalik(g.sayi); };
    QList<Sutun<OzelGrup>> sutunlar{ad, miktarSutunu("Kayıt", sayi, {.genislik = 90, .toplamli = true})};
    const QList<OzelAlan> toplananlar = toplananAlanlar(tanim, rapor());
    for (int i = 0; i < toplananlar.size(); ++i)
        sutunlar << toplamSutunu(toplananlar[i], i);
    tablo = new VeriTablosu<OzelGrup>(kabuk, sutunlar, 600);
    tablo->aktarimVer(kap, tanim.ad + " — " + rapor().ad);
    listeyiBekle(tablo, kayitlar);
    yerineKoy(yer, new ListeGovdesi(kabuk, tablo));
}

void OzelRaporGorunumu::ver(const OzelSuzgec &yeniSuzgec, const QString &yeniAranan)
{
    suzgec = yeniSuzgec;
    aranan = yeniAranan;
    (void)hesapla();
}

Gorev<> OzelRaporGorunumu::hesapla()
{
    // Counted before the early return, so a call while hidden also outdates a running one. Showing
    // the widget asks again with the filters kept by ver.
    const int no = ++istek;
    if (!isVisible() || !kayitlar.yuklendi())
        co_return;
    // The work gets copies, since the members may change while it runs.
    const QList<OzelGrup> gruplar =
        co_await arkaPlanda([tanim = tanim, rapor = rapor(), kayitlar = kayitlar.deger(), suzgec = suzgec,
                             aranan = aranan] { return ozelGrupla(tanim, rapor, kayitlar, suzgec, aranan); });
    // If request 1 ends after request 2 has begun, its groups are dropped; the table may already
    // have the columns of another report.
    if (no != istek)
        co_return;
    int sayi = 0;
    for (const OzelGrup &g : gruplar)
        sayi += g.sayi;
    tablo->altBilgiVer(QString("%1 grup · %2 kayıt").arg(gruplar.size()).arg(sayi));
    tablo->satirlariVer(gruplar);
}
