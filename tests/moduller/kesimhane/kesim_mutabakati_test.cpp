/*
 * Plays random work on two devices that share one test server, then checks that the meat report
 * agrees with the stock list on both. The constructor sets up cards, a template and first
 * documents on one device and sends them before the other signs in. In each round the server is
 * stopped, the devices take turns at adim, and esitle brings them together once the server is
 * back. All choices come from one seeded generator, so an added or removed draw changes everything
 * after it for the same seed.
 */
#include "cihaz.h"
#include "deneme.h"

#include "moduller/depo/depo_servisi.h"
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/kesimhane/kesim_raporlari.h"
#include "moduller/kesimhane/kesimhane_servisi.h"
#include "moduller/kesimhane/sablon.h"
#include "moduller/stok/sayim/sayim_servisi.h"
#include "moduller/stok/stok_servisi.h"
#include "moduller/stok/stoklar.h"

#include <random>

namespace {
// Two butchers of one company buy, cut, sell, carry and count the same meat without a network, and correct and delete
// what they did, in an order that is the same for a seed. More seeds than that of every run: ZELMORA_TOHUM=20
// build/asan/tests/deneme_moduller --gtest_filter='*KesimMutabakati*'
class KesimMutabakati : public testing::TestWithParam<int> {
protected:
    KesimMutabakati()
    {
        a.girisYap();
        depolar = idler("SELECT id FROM depolar WHERE silindi = 0 ORDER BY id LIMIT 2");
        // One account serves all the documents, so they differ only in kind, card, warehouse, day,
        // quantity and price.
        cari = *bekle(a.vt().satirOku("cariler", idler("SELECT id FROM cariler WHERE silindi = 0 AND"
                                                       " doviz_kullan = 0 ORDER BY id LIMIT 1")
                                                     .first()));
        QList<SablonSatiri> hepsi; // makes meat of all cards
        for (const char *ad : {"Dana", "Karkas", "But", "Kol", "Kıyma", "Kemik"}) {
            kartlar << bekle(stokServisiSaglayici(a.kap()).kartKaydet({.alanlar = {{"ad", ad}, {"birim", "Kg"}}}));
            hepsi << SablonSatiri{.stokId = kartlar.last()};
        }
        bekle(kesimhane(a).sablonKaydet({{"ad", "Hepsi"}, {"tur", "parcalama"}, {"satirlar", sablonJson(hepsi)}}));
        // Every card gets a purchase and one operation is saved below, so the steps that correct
        // or delete have something to pick from at the start.
        for (const QString &kart : std::as_const(kartlar))
            belge(a, "alis_faturasi", kart);
        bekle(kesimhane(a).islemKaydet(islem()));
        say(a);
        EXPECT_TRUE(a.esitle());
        b.girisYap();
    }

    int sec(int n) { return int(uretec() % unsigned(n)); }
    // The list must not be empty, because its size is the divisor of the draw.
    template <class T> const T &sec(const QList<T> &liste) { return liste[sec(int(liste.size()))]; }
    QStringList idler(const QByteArray &sql, Cihaz &c)
    {
        QStringList sonuc;
        for (const Satir &s : bekle(c.vt().oku(sql)))
            sonuc << s[0].toString();
        return sonuc;
    }
    QStringList idler(const QByteArray &sql) { return idler(sql, a); }
    static KesimhaneServisi &kesimhane(Cihaz &c) { return kesimhaneServisiSaglayici(c.kap()); }
    static FaturaServisi &fatura(Cihaz &c) { return faturaServisiSaglayici(c.kap()); }
    QDate gun() { return bugun.addDays(-sec(10)); } // many fall on one day

    void belge(Cihaz &c, const QString &tur, const QString &kart)
    {
        FaturaTaslagi t(tur);
        t.cari = cari;
        t.tarih = gun();
        // The name "Et" is the mark by which adim finds these documents again; the two must stay
        // the same.
        FaturaSatiri s("stok", "Et");
        s.stokId = kart;
        s.depoId = sec(depolar);
        // From 0.001 to 90.000 kg, never zero.
        s.miktar = Ondalik::basamakli(1 + sec(90'000), 3);
        s.fiyat = 100 + 100 * sec(4);
        t.satirlar << s;
        bekle(fatura(c).kaydet(t));
    }
    IslemTaslagi islem()
    {
        IslemTaslagi t(sec(3) ? "parcalama" : "soguma");
        t.depoId = sec(depolar);
        t.tarih = gun().startOfDay().addSecs(60 * sec(1440));
        t.girdiStokId = sec(kartlar);
        t.girdiKg = 10 + sec(60);
        t.girdiMaliyet = 1000 * sec(5);
        // Chilling gives back the same card one kilo lighter. Cutting draws its limit anew on each
        // pass: the first always runs and a fourth never does, so there are one to three outputs.
        // At 3 kg each at most, they stay below the smallest input of 10 kg.
        if (t.soguma())
            t.ciktilar = {{.stokId = t.girdiStokId, .kg = t.girdiKg - 1}};
        else
            for (int i = 0; i <= sec(3); ++i)
                t.ciktilar << CiktiTaslagi{.stokId = sec(kartlar), .kg = Ondalik::basamakli(1 + sec(3'000), 3)};
        return t;
    }
    void say(Cihaz &c)
    {
        auto &sayim = sayimServisiSaglayici(c.kap());
        QList<SayimSatiri> satirlar;
        for (const QString &kart : std::as_const(kartlar))
            if (sec(2))
                satirlar << SayimSatiri{.stokId = kart, .ad = "Et", .sayilan = QString::number(sec(200))};
        // With no card drawn there is no count at all, rather than an empty one.
        if (!satirlar.isEmpty())
            bekle(sayim.isle(bekle(sayim.kaydet("Tartım", sec(depolar), satirlar))));
    }
    void adim(Cihaz &c)
    {
        // Both lists are read from the device that takes the step, as the other may hold different
        // records until the next esitle.
        const QStringList islemler = idler("SELECT id FROM kesim_islemleri WHERE silindi = 0 ORDER BY id", c);
        const QStringList belgeler = idler("SELECT b.id FROM belgeler b JOIN belge_satirlari s ON s.belge_id = b.id"
                                           " WHERE b.silindi = 0 AND s.ad = 'Et' ORDER BY b.id",
                                           c);
        // Of sixteen draws, 0 to 2 buy, 3 to 5 sell, 6 to 8 cut or chill, 9 carries, 10 counts, 11
        // and 12 correct an operation, 13 and 14 delete, and 15 changes a document.
        const int is = sec(16);
        if (is < 3)
            return belge(c, sec(3) ? "alis_faturasi" : "mustahsil_makbuzu", sec(kartlar));
        if (is < 6)
            return belge(c, sec(QStringList{"satis_faturasi", "satis_irsaliyesi"}), sec(kartlar));
        if (is < 9)
            return void(bekle(kesimhane(c).islemKaydet(islem())));
        if (is == 9) {
            // 1 - kaynak is the other of the two warehouses, so goods are never carried to where
            // they already are.
            const int kaynak = sec(2);
            return void(bekle(depoServisiSaglayici(c.kap()).transfer(
                "Reyona", depolar[1 - kaynak], depolar[kaynak],
                {{.stok = Satir{{"id", sec(kartlar)}, {"ad", "Et"}}, .miktar = 1 + sec(30)}}, gun())));
        }
        if (is == 10)
            return say(c);
        if (is < 13) {
            // The correction is a whole new draft that takes over only id and yuklenen, so card,
            // day, warehouse and outputs can all change at once.
            IslemTaslagi yeni = islem();
            const IslemTaslagi eski = bekle(kesimhane(c).yukle(sec(islemler)));
            yeni.id = eski.id;
            yeni.yuklenen = eski.yuklenen;
            return void(bekle(kesimhane(c).islemKaydet(yeni)));
        }
        if (is == 13)
            return bekle(kesimhane(c).islemSil(sec(islemler)));
        if (is == 14)
            return bekle(fatura(c).sil(sec(belgeler)));
        FaturaTaslagi t = bekle(fatura(c).yukle(sec(belgeler)));
        t.satirlar[0].miktar = 1 + sec(90);
        // A new day can move the document to another place in the order of movements, not just
        // change its quantity.
        t.tarih = gun();
        bekle(fatura(c).kaydet(t));
    }

    void esitle()
    {
        // One round is not enough: a goes first and cannot yet see what b sends after it.
        for (int tur = 0; tur < 2; ++tur)
            for (Cihaz *c : {&a, &b}) {
                EXPECT_TRUE(c->esitle()) << c->motor().durum.deger().sonHata.toStdString();
                // Entries in the outbox marked 'hata' are given up, and the device then
                // synchronizes again to end on a settled state.
                for (const QString &sira : idler("SELECT sira FROM giden_kutusu WHERE durum = 'hata'", *c))
                    bekle(c->motor().vazgec(sira.toLongLong()));
                EXPECT_TRUE(c->esitle());
            }
    }

    const QDate bugun = QDate::currentDate();
    // The order of these members matters: the server needs the folder, and both devices need the
    // server's address.
    std::mt19937 uretec{unsigned(GetParam())};
    QTemporaryDir klasor;
    DenemeServisi servis{klasor.path(), {.gecikme = std::chrono::milliseconds(30)}};
    Cihaz a{servis.adres()};
    Cihaz b{servis.adres()};
    QStringList depolar;
    QStringList kartlar;
    Satir cari;
};
} // namespace

TEST_P(KesimMutabakati, TheReportHasWhatTheShelfHas)
{
    int yapilan = 0;
    for (int tur = 0; tur < 10; ++tur) {
        servis.dur();
        for (int i = 0; i < 50; ++i)
            try {
                adim(i % 2 ? a : b);
                ++yapilan;
            } catch (const KuralHatasi &) { // such as a document of which another continues
            }
        servis.basla();
        esitle();
    }
    // Refused steps are not counted; this bound keeps a run in which most were refused from
    // passing.
    EXPECT_GT(yapilan, 450);

    for (Cihaz *c : {&a, &b}) {
        EXPECT_EQ(farklar(c->vt(), servis), QStringList());
        // Both lists come from one reading job on the device's own database. The report covers
        // thirty days, more than the ten over which gun spreads the work.
        const auto [liste, rapor] = bekle(c->vt().okumaIsi([this, sirket = c->durum().sirketId](VtDosyasi &d) {
            return std::pair(stokSorgusu(d, sirket, {.idler = kartlar}),
                             kesimRaporlari(d, sirket, {bugun.addDays(-30), bugun}, bugun));
        }));
        QStringList rafta;
        QStringList raporda;
        // Cards at zero or below are left out, since the report is expected to list only meat that
        // is there.
        for (const Satir &stok : liste)
            if (stokMiktar(stok).pozitif())
                rafta << stok.metin("ad") + ' ' + stokMiktar(stok).metin();
        for (const EtStoku &s : rapor.stoklar)
            if (kartlar.contains(s.id))
                raporda << s.ad + ' ' + s.kg.metin();
        rafta.sort();
        raporda.sort();
        EXPECT_EQ(raporda, rafta);
        // Two empty lists would be equal too, so there has to be something to compare.
        EXPECT_GT(rafta.size(), 1);
    }
}

// Without the variable the value is 0 and only seed 1 runs; with 20, seeds 1 to 20 do.
INSTANTIATE_TEST_SUITE_P(Tohum, KesimMutabakati,
                         testing::Range(1, 1 + std::max(1, qEnvironmentVariableIntValue("ZELMORA_TOHUM"))));
