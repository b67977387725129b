// Two devices of one company pay staff and expenses and finish tasks, without a network and with a bad one, in an order
// that is the same for a seed. Afterwards no kuruş is missing or there twice, and all screens say the same. More seeds
// than those of every run: ZELMORA_TOHUM=200 build/asan/tests/deneme_moduller --gtest_filter='*BuroMutabakati*'
#include "cihaz.h"
#include "deneme.h"

#include "moduller/banka/banka_hesaplari.h"
#include "moduller/banka/banka_servisi.h"
#include "moduller/genel_bakis/pano.h"
#include "moduller/gorev/gorev_servisi.h"
#include "moduller/kasa/kasa_servisi.h"
#include "moduller/kasa/kasalar.h"
#include "moduller/masraf/masraf_servisi.h"
#include "moduller/personel/personel_servisi.h"
#include "moduller/personel/personeller.h"
#include "moduller/rapor/finans_aylari.h"
#include "ortak/donem.h"
#include "ortak/sirket.h"

#include <random>

namespace {
// Everything random is drawn through sec() from the one generator uretec, which starts from the
// test parameter. An added, removed or moved draw therefore shifts all choices after it, and a
// seed that failed before then plays a different story.
class BuroMutabakati : public testing::TestWithParam<int> {
protected:
    // yeniYerler() has to run before the templates are added, since they store yerler[1].id. They
    // keep that first bank account for good: the test replaces yerler before its first step, so
    // yerSil() never draws the account that the rent is paid from.
    BuroMutabakati()
    {
        a.girisYap();
        b.girisYap();
        yeniYerler();
        masrafTuru = servis.ekle("masraf_turleri", {{"ad", "Ofis"}});
        for (const char *ad : {"Ayşe", "Veli", "Ali"})
            servis.ekle("personeller", {{"ad_soyad", ad}, {"net_maas", "400.05"}});
        for (const char *ad : {"Kira", "Aidat"})
            servis.ekle("masraf_sablonlari", {{"ad", ad},
                                              {"masraf_turu_id", masrafTuru},
                                              {"tutar", "33.33"},
                                              {"odeme_turu", "banka"},
                                              {"banka_hesap_id", yerler[1].id},
                                              {"gun", 1}});
        for (const char *ad : {"Sayım", "Yedek"})
            servis.ekle("gorevler", {{"baslik", ad}, {"son_tarih", "2026-03-10 18:00:00"}, {"tekrar", "gunluk"}});
        // What was added after the sync inside yeniYerler() reaches the devices only here. The
        // voucher numbers are prepared while the service still runs, because the steps of each
        // round begin with it stopped.
        for (Cihaz *c : {&a, &b}) {
            EXPECT_TRUE(c->esitle());
            bekle(numaraSaglayici(c->kap()).hazirla("masraf_fisi", 50));
        }
    }

    // The order is a contract: 0 is cash, 1 the bank, 2 the card and 3 an account that exists
    // already. personelAdimi() draws from the first two, yerSil() from the first three and
    // masrafAdimi() from all four. Called anew for every round, as a place may have been deleted
    // in the one before.
    void yeniYerler()
    {
        const QString banka = "Mavi Yelken";
        yerler = {{"kasa", servis.ekle("kasalar", {{"ad", "Fuar"}})},
                  {"banka", servis.ekle("banka_hesaplari", {{"banka_adi", banka}, {"tanim", "TL"}})},
                  {"kredi_karti", servis.ekle("kredi_kartlari", {{"banka_adi", banka}, {"tanim", "Saha"}})},
                  {"cari", servis.oku("SELECT id FROM cariler ORDER BY id").first().metin("id")}};
        EXPECT_TRUE(a.esitle() && b.esitle());
    }

    // Gives 0 to n - 1, so n must be above zero.
    int sec(int n) { return int(uretec() % unsigned(n)); }
    Satir satir(Cihaz &c, const QByteArray &tablo) // a live one by chance; empty when there is none
    {
        // Sorted, so that a drawn index does not depend on the order in which SQLite happens to
        // return the rows. With an empty table nothing is drawn, since sec(0) would divide by
        // zero.
        const Satirlar hepsi = bekle(c.vt().oku("SELECT * FROM " + tablo + " WHERE silindi = 0 ORDER BY id"));
        return hepsi.isEmpty() ? Satir() : hepsi[sec(int(hepsi.size()))];
    }
    // From 1 to 100,000 kuruş, that is 0.01 to 1,000.00, and never zero.
    Ondalik tutar() { return Ondalik::basamakli(1 + sec(100'000), 2); }

    // Of eight draws one accrues the month for all staff, one deletes a person, two delete a
    // movement and four enter a new one. Person, movement, type and place are drawn before the
    // switch, whether the branch uses them or not.
    void personelAdimi(Cihaz &c)
    {
        PersonelServisi &p = personelServisiSaglayici(c.kap());
        const Satir kisi = satir(c, "personeller");
        const Satir hareket = satir(c, "personel_hareketleri");
        const QString tur = hareketTuruEtiketleri[sec(5)].first;
        const OdemeYeri yer = yerler[sec(2)];
        switch (sec(8)) {
        case 0:
            return void(bekle(p.topluTahakkuk(donem(gun), gun)));
        case 1:
            return bekle(p.kartSil(kisi));
        case 2:
        case 3:
            return hareket.bos() ? void() : bekle(p.hareketSil(hareket));
        default:
            // An accrual entered by hand is 400 or 401 while the salary on the card is 400.05, so
            // two devices without a network can book the same month with different sums. The rule
            // "a month is owed once" in yanlislar() looks at what comes of it.
            bekle(p.hareket({.personelId = kisi.metin("id"),
                             .tarih = gun,
                             .tur = tur,
                             .tutar = tur == "tahakkuk" ? 400 + sec(2) : tutar(),
                             .donem = donem(gun),
                             .yer = {yer.odemeTuru == "kasa" ? "nakit" : "dekont", yer.id}}));
        }
    }
    // Of six draws one issues the templates, one deletes, two save over an existing voucher and
    // two enter a new one. Without any voucher the saving branch gets an empty row and enters a
    // new one as well.
    void masrafAdimi(Cihaz &c)
    {
        MasrafServisi &m = masrafServisiSaglayici(c.kap());
        const Satir fis = satir(c, "masraf_fisleri");
        MasrafFisi yeni = fis.bos() ? MasrafFisi{.turId = masrafTuru, .tarih = gun} : masrafFisiOku(fis);
        // Half of the time the place changes too, so an edit can move a payment from the cash box
        // to the bank, the card or the account. The entry in the former place then has to go,
        // which "a voucher is paid from one place" checks.
        if (sec(2))
            yeni.odeme = yerler[sec(4)];
        switch (sec(6)) {
        case 0:
            return void(bekle(m.sablonlardanKes(bekle(c.vt().oku("SELECT * FROM masraf_sablonlari")), gun)));
        case 1:
            return fis.bos() ? void() : bekle(m.fisSil(fis));
        case 2:
        case 3:
            yeni.tutar = tutar();
            return void(bekle(m.fisKaydet(yeni, fis)));
        default:
            bekle(m.fisKaydet({.turId = masrafTuru, .tarih = gun, .tutar = tutar(), .odeme = yerler[sec(4)]}));
        }
    }
    // Seven times in eight the task gets one of the first three states, otherwise it is deleted.
    // Both devices may finish the same daily task while apart, and still only one successor may
    // remain.
    void gorevAdimi(Cihaz &c)
    {
        GorevServisi &g = gorevServisiSaglayici(c.kap());
        const Satir gorev = satir(c, "gorevler");
        if (!gorev.bos())
            bekle(sec(8) ? g.durum(gorev, gorevDurumlari[sec(3)].first) : g.sil(gorev));
    }
    void yerSil(Cihaz &c) // one of those that nobody here has paid from yet
    {
        switch (sec(3)) {
        case 0:
            return bekle(kasaServisiSaglayici(c.kap()).sil(*bekle(c.vt().satirOku("kasalar", yerler[0].id))));
        case 1:
            return bekle(
                bankaServisiSaglayici(c.kap()).hesapSil(*bekle(c.vt().satirOku("banka_hesaplari", yerler[1].id))));
        default:
            bekle(bankaServisiSaglayici(c.kap()).kartSil(*bekle(c.vt().satirOku("kredi_kartlari", yerler[2].id))));
        }
    }
    // Of 20 draws 0 to 8 go to staff, 9 to 16 to expenses, 17 and 18 to tasks, and 19 deletes a
    // place. Only a broken business rule is swallowed here; any other exception fails the test.
    void adim(Cihaz &c)
    {
        try {
            const int n = sec(20);
            n < 9 ? personelAdimi(c) : n < 17 ? masrafAdimi(c) : n < 19 ? gorevAdimi(c) : yerSil(c);
        } catch (const KuralHatasi &) { // such as a second salary
        }
    }

    // The service's books, to which both devices are equal by now.
    QStringList yanlislar()
    {
        // Each query returns the offenders, so no rows means that the rule holds. The payment
        // rules compare with IS NOT because group_concat gives NULL when there is no entry, and <>
        // would let that pass. Two entries show as well: '10.00,10.00' is not '10.00'. The rent
        // needs no grouping by month, as the whole run has one date.
        const std::pair<const char *, const char *> kurallar[] = {
            {"a month is owed once",
             "SELECT personel_id FROM personel_hareketleri WHERE silindi = 0 AND tur = 'tahakkuk'"
             " GROUP BY personel_id, donem HAVING COUNT(*) > 1"},
            {"the rent is paid once", "SELECT sablon_id FROM masraf_fisleri WHERE silindi = 0 AND sablon_id <> ''"
                                      " GROUP BY sablon_id HAVING COUNT(*) > 1"},
            {"what staff was paid has left one place",
             "SELECT h.aciklama FROM personel_hareketleri h WHERE silindi = 0 AND tur IN ('avans', 'odeme') AND borc "
             "IS NOT"
             " (SELECT group_concat(cikis) FROM (SELECT cikis FROM kasa_hareketleri WHERE silindi = 0 AND kaynak_id = "
             "h.id"
             " UNION ALL SELECT alacak FROM banka_hareketleri WHERE silindi = 0 AND kaynak_id = h.id))"},
            {"a voucher is paid from one place",
             "SELECT f.fis_no FROM masraf_fisleri f WHERE silindi = 0 AND odeme_turu || ' ' || tutar IS NOT (SELECT"
             " group_concat(yer) FROM (SELECT 'kasa ' || cikis AS yer FROM kasa_hareketleri WHERE silindi = 0 AND"
             " kaynak_id = f.id AND kasa_id = f.kasa_id UNION ALL SELECT IIF(kredi_karti_id <> '', 'kredi_karti ',"
             " 'banka ') || alacak FROM banka_hareketleri WHERE silindi = 0 AND kaynak_id = f.id UNION ALL SELECT "
             "'cari '"
             " || alacak FROM cari_hareketleri WHERE silindi = 0 AND kaynak_id = f.id))"},
            {"nothing is left of what was deleted",
             "SELECT kaynak_id FROM (SELECT kaynak_id, silindi FROM kasa_hareketleri UNION ALL SELECT kaynak_id, "
             "silindi"
             " FROM banka_hareketleri UNION ALL SELECT kaynak_id, silindi FROM cari_hareketleri) WHERE silindi = 0 AND"
             " kaynak_id IN (SELECT id FROM personel_hareketleri WHERE silindi = 1 UNION ALL SELECT id FROM "
             "masraf_fisleri"
             " WHERE silindi = 1)"},
            {"a task is followed by one",
             "SELECT baslik FROM gorevler WHERE silindi = 0 GROUP BY baslik, son_tarih HAVING COUNT(*) > 1"},
        };
        QStringList sonuc;
        for (const auto &[kural, sql] : kurallar)
            for (const Satir &s : servis.oku(sql))
                sonuc << QString(kural) + ": " + s[0].toString();
        return sonuc;
    }

    // What the screens of a device say, in kuruş.
    QStringList ekranlarda(Cihaz &c)
    {
        // Sums a column that is in whole kuruş already, so nothing is rounded here.
        const auto topla = [](Deger<Satirlar> &liste, const char *alan) {
            qint64 toplam = 0;
            for (const Satir &s : bekle(liste.ilk()))
                toplam += s.sayi(alan);
            return QString::number(toplam);
        };
        const auto kurus = [](const Ondalik &tutar) { return QString::number((tutar * 100).tamSayi()); };
        const auto belgeler = belgeGunleriniIzle(c.kap());
        const PanoTutarlari pano = panoTutarlari(bekle(belgeler->ilk()), {}, PanoDonemi::bugun, gun);
        // The company is read while the lambda is being made, before the database work begins.
        const FinansAyi ay = bekle(c.vt().isle([&, sirket = sirketSaglayici(c.kap()).deger()](VtDosyasi &d) {
            return finansAylari(d, sirket, gun, 1).first();
        }));
        // Compared position by position with beklenen(), so the order of both lists must stay the
        // same.
        return {topla(personellerSaglayici(c.kap()), "bakiye_k"),
                topla(kasalarSaglayici(c.kap()), "bakiye_k"),
                topla(bankaHesaplariTumSaglayici(c.kap()), "bakiye_k"),
                topla(kartlarTumSaglayici(c.kap()), "borc_k"),
                kurus(pano.masraf),
                kurus(ay.masraf),
                kurus(ay.cikis)};
    }
    QStringList beklenen()
    {
        // The source has to end in a WHERE clause, because a further condition is appended; hence
        // the "WHERE 1" of some callers. Each row is rounded to kuruş before the sum, which keeps
        // fractions of floating point from adding up. TOTAL gives 0 for no rows, where SUM would
        // give NULL.
        const auto toplam = [&](const QByteArray &ifade, const QByteArray &kaynak) {
            return servis
                .oku("SELECT CAST(TOTAL(ROUND((" + ifade + ") * 100)) AS INTEGER) FROM " + kaynak +
                     " AND silindi = 0")[0][0]
                .toLongLong();
        };
        const auto odenen = [&](const char *sutun) {
            return toplam("borc", QByteArray("personel_hareketleri WHERE ") + sutun + " <> ''") +
                   toplam("tutar", QByteArray("masraf_fisleri WHERE ") + sutun + " <> ''");
        };
        const qint64 kasa = odenen("kasa_id");
        const qint64 banka = odenen("banka_hesap_id");
        QStringList sonuc;
        // Nothing in the test pays money in, so a cash box or bank account stands at minus what
        // was paid from it. A single voucher of 33.33 from the bank gives 0, 0, -3333, 0, 3333,
        // its matrah in kuruş, and 3333.
        for (const qint64 k :
             {toplam("alacak - borc", "personel_hareketleri WHERE 1"), -kasa, -banka,
              toplam("tutar", "masraf_fisleri WHERE kredi_karti_id <> ''"), toplam("tutar", "masraf_fisleri WHERE 1"),
              toplam("matrah", "masraf_fisleri WHERE 1"), kasa + banka})
            sonuc << QString::number(k);
        return sonuc;
    }

    // Taken once, so a run that passes midnight stays in one day and one month.
    const QDate gun = QDate::currentDate();
    std::mt19937 uretec{unsigned(GetParam())};
    // The order of these members matters: the devices need the address of the service, which needs
    // the folder. They are destroyed in reverse, so the folder goes last.
    QTemporaryDir klasor;
    DenemeServisi servis{klasor.path(), {.olcek = 0, .gecikme = std::chrono::milliseconds(30)}};
    Cihaz a{servis.adres()};
    Cihaz b{servis.adres()};
    QString masrafTuru;
    QList<OdemeYeri> yerler;
};
} // namespace

// Four rounds build on the same books. In each the devices first work apart, then alternate
// between steps and syncs over a faulty network, and are finally brought together and compared
// with the service.
TEST_P(BuroMutabakati, noKurusIsLostOrThereTwice)
{
    // The 7 and the 3 drawn below are the lengths of these two lists. A new entry is never chosen
    // unless its number grows too.
    static constexpr Kusur kusurlar[] = {Kusur::yavas,      Kusur::sunucuHatasi,  Kusur::cop,       Kusur::ulasmaz,
                                         Kusur::gecUygular, Kusur::yanitsizKapat, Kusur::yarimGovde};
    const QStringList yollar{"senkron/gonder", "senkron/al", "senkron/kayit"};
    for (int tur = 0; tur < 4; ++tur) {
        // Has to come before the service stops, as it adds rows there and syncs both devices.
        yeniYerler();
        servis.dur();
        for (Cihaz *c : {&a, &b})
            for (int i = 4 + sec(8); i > 0; --i)
                adim(*c);
        servis.basla();
        for (int i = sec(4); i > 0; --i)
            servis.kusurVer(yollar[sec(3)], kusurlar[sec(7)]);
        // One device takes a step, then the other syncs. The result is not looked at, since a
        // fault may make the sync fail.
        for (int i = 0; i < 4; ++i) {
            adim(i % 2 ? a : b);
            (i % 2 ? b : a).esitle();
        }
        // Faults that no request has met yet would otherwise spoil the syncs below, which must
        // succeed.
        servis.kusurlariSil();

        // One pass is not enough: a syncs before b, so it learns only in the next pass what b has
        // sent. Entries that stand at 'hata' are given up in between, and that has to spread as
        // well.
        for (int i = 0; i < 3; ++i)
            for (Cihaz *c : {&a, &b}) {
                EXPECT_TRUE(c->esitle());
                for (const Satir &s : bekle(c->vt().oku("SELECT sira FROM giden_kutusu WHERE durum = 'hata'")))
                    bekle(c->motor().vazgec(s.sayi("sira")));
            }
        for (Cihaz *c : {&a, &b}) {
            EXPECT_TRUE(c->esitle());
            EXPECT_EQ(farklar(c->vt(), servis), QStringList());
            // The wait gives the screens time to follow the database; the comparison after it
            // prints both lists if they still differ.
            EXPECT_TRUE(olunca([&] { return ekranlarda(*c) == beklenen(); }));
            EXPECT_EQ(ekranlarda(*c), beklenen());
        }
        // Stops at the first bad round, because the later ones would carry its error along.
        ASSERT_EQ(yanlislar(), QStringList()) << "round " << tur;
    }
}

// The end of the range is exclusive. Without the variable its value is 0, which leaves seeds 1 and
// 2; with 200 it is 1 to 200.
INSTANTIATE_TEST_SUITE_P(Tohumlar, BuroMutabakati,
                         testing::Range(1, 1 + std::max(2, qEnvironmentVariableIntValue("ZELMORA_TOHUM"))));
