/*
 * Checks the reports on sales, profit, VAT, monthly finance, aging of dues and idle stock against
 * figures that can be worked out by hand. The fixture lays down one product, two parties, a depot
 * and a cash box. Tests then save documents through the services, or write rows straight into
 * tables where a service would not produce the wanted state, and read the reports back through
 * database jobs. Results are mostly flattened into short strings, so one comparison covers a whole
 * report row. The last two tests need no database and check only period and percentage arithmetic.
 */
#include "moduller/cari/cari_servisi.h"
#include "moduller/cek_senet/cek_servisi.h"
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/rapor/finans_aylari.h"
#include "moduller/rapor/hareketsiz.h"
#include "moduller/rapor/karsilastirma.h"
#include "moduller/rapor/kdv.h"
#include "moduller/rapor/stok_kar.h"
#include "moduller/rapor/yaslandirma.h"
#include "ortak/sirket.h"
#include "sirket.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

namespace {
// GoogleTest builds a new fixture object for each test, so the movement counter and the dates
// below start afresh every time. Expected sums rest on the rows inserted by the constructor, so
// changing a name, code or id here changes expectations in many tests.
class Raporlar : public Sirket {
protected:
    Raporlar()
    {
        ekle("cariler", {{"id", "ali"}, {"kod", "ALI"}, {"unvan", "Ali Ticaret"}, {"aktif", 1}});
        ekle("cariler", {{"id", "toptan"}, {"kod", "TOP"}, {"unvan", "Toptancı"}, {"aktif", 1}});
        ekle("gruplar", {{"id", "kahvalti"}, {"modul", "stok"}, {"seviye", 1}, {"ad", "Kahvaltılık"}});
        ekle("stoklar", {{"id", "bal"},
                         {"kod", "BAL"},
                         {"ad", "Çam Balı"},
                         {"birim", "Adet"},
                         {"grup_id", "kahvalti"},
                         {"aktif", 1}});
        ekle("depolar", {{"id", "ana"}, {"ad", "Ana Depo"}, {"aktif", 1}, {"varsayilan", 1}});
        ekle("kasalar", {{"id", "kasa"}, {"ad", "Merkez"}, {"aktif", 1}});
        // Gives each document type that belge() saves a number block, with the first three letters
        // of the type as prefix. Tests that use cheques add their own blocks.
        for (const char *tur : {"satis_faturasi", "alis_faturasi", "masraf_faturasi", "satis_irsaliyesi"})
            numaraBlogu(tur, QString(tur).left(3).toUpper());
    }

    // Saves a one-line document dated today and returns its id. Prices are given without VAT; the
    // totals expected in the tests show 20 percent on top, so 3 pieces at 100 become a debt of
    // 360.
    QString belge(const QString &tur, const QString &cari, Ondalik miktar, Ondalik fiyat,
                  const std::function<void(FaturaTaslagi &)> &duzelt = {})
    {
        FaturaTaslagi t(tur);
        t.cari = satir("cariler", cari);
        t.tarih = bugun;
        // An expense line is free text without a stock id, so it moves no goods and leaves the
        // product's cost alone.
        FaturaSatiri s(tur == "masraf_faturasi" ? "manuel" : "stok", "Çam Balı");
        if (tur != "masraf_faturasi")
            s.stokId = "bal";
        s.miktar = miktar;
        s.fiyat = fiyat;
        t.satirlar << s;
        // Runs last, so a test can override anything set above, such as the date, or add payments
        // before the draft is saved.
        if (duzelt)
            duzelt(t);
        return bekle(faturaServisiSaglayici(kap).kaydet(t));
    }
    // Writes an account movement for "ali" directly, with no document behind it, which lets a test
    // choose date, due date and amounts freely. The currency stays null unless given.
    void hareket(const char *tarih, const char *vade, const char *borc, const char *alacak,
                 const QVariant &doviz = {})
    {
        ekle("cari_hareketleri", {{"id", QString::number(++sayi)},
                                  {"cari_id", "ali"},
                                  {"tarih", tarih},
                                  {"vade", vade},
                                  {"islem_turu", "evrak"},
                                  {"borc", borc},
                                  {"alacak", alacak},
                                  {"doviz_kod", doviz}});
    }

    // Changes a row past the services, so marking a card as deleted here runs none of the checks
    // or follow-up work a service might do.
    void degistir(const QString &tablo, const QString &id, const Alanlar &alanlar)
    {
        bekle(v.isle([=](VtDosyasi &d) { d.satirGuncelle(tablo, id, alanlar); }));
    }
    // Runs a report function in a read job and waits for its result. The company is looked up
    // before the job starts and travels in the lambda by value, as does the function itself.
    template <class F> auto oku(F f)
    {
        return bekle(v.okumaIsi([f, sirket = sirketSaglayici(kap).deger()](VtDosyasi &d) { return f(d, sirket); }));
    }
    // Reads this month's sales anew on each call, so a test sees its latest changes. The cast is
    // needed because oku() is not const; it is harmless as the fixture objects themselves are not
    // const.
    SatisVerisi satislar() const
    {
        return const_cast<Raporlar *>(this)->oku(
            [ay = ay](VtDosyasi &d, const QString &s) { return satisKayitlari(d, s, {ay}); });
    }
    // Turns each aging row into "CODE b0 b1 b2 b3 b4". With true it lists what customers owe, with
    // false what is owed to them. The first bucket holds what is not overdue, the next what is 1
    // to 30 days late, then from 31 days, then up to 90, and the last from 91 days on. Parties
    // with nothing open give no row.
    QStringList yaslar(bool alacaklar, QDate gun)
    {
        QStringList sonuc;
        for (const YaslandirmaSatiri &s :
             oku([=](VtDosyasi &d, const QString &sirket) { return yaslandir(d, sirket, gun, alacaklar); })) {
            QStringList dilimler{s.kod};
            for (const Ondalik &dilim : s.dilimler)
                dilimler << dilim.metin();
            sonuc << dilimler.join(' ');
        }
        return sonuc;
    }

    // Taken once, so a test that runs past midnight keeps one idea of today. It must stay declared
    // before the month below, which is initialised from it.
    const QDate bugun = QDate::currentDate();
    const Donem ay{QDate(bugun.year(), bugun.month(), 1), QDate(bugun.year(), bugun.month(), bugun.daysInMonth())};
    int sayi = 0;
};
} // namespace

// Ten pieces bought, three of them sold, an expense: every report tells the same story.
TEST_F(Raporlar, aMonthByHand)
{
    // The purchase comes first so that the sale has a cost: 3 pieces at 80 make 240.
    belge("alis_faturasi", "toptan", 10, 80);
    // The sale comes to 360 with VAT, and 160 is paid in cash at once, which leaves 200 open for
    // the aging report.
    const QString satis = belge("satis_faturasi", "ali", 3, 100,
                                [](FaturaTaslagi &t) { t.odemeler = {{.yer = {"nakit", "kasa"}, .tutar = 160}}; });
    belge("masraf_faturasi", "toptan", 1, 50);

    const auto analiz = [this](AnalizGrubu grup) {
        QStringList sonuc;
        for (const AnalizSatiri &s : analizTopla(satislar(), grup))
            sonuc << QStringList{s.ad, s.satis.m(2), s.maliyet.m(2), s.kar().m(2), yuzdeMetni(s.karYuzde())}.join(' ');
        return sonuc;
    };
    // Sales 300 less cost 240 leave 60, and the percentage is taken on cost: 60 / 240 = 25. The
    // four groupings must agree because they add up the same single sale.
    const QString tutarlar = " 300.00 240.00 60.00 %25";
    EXPECT_EQ(analiz(AnalizGrubu::urun), QStringList("Çam Balı" + tutarlar));
    EXPECT_EQ(analiz(AnalizGrubu::musteri), QStringList("Ali Ticaret" + tutarlar));
    EXPECT_EQ(analiz(AnalizGrubu::grup), QStringList("Kahvaltılık" + tutarlar));
    EXPECT_EQ(analiz(AnalizGrubu::ay), QStringList(ayAdi(aySirasi(bugun)) + tutarlar));
    const auto kar = [this] {
        QStringList sonuc;
        for (const StokKarSatiri &s : stokKarHesapla(satislar()))
            sonuc << QStringList{s.ad, s.miktar.metin(), s.satis.m(2), s.maliyet.m(2), yuzdeMetni(s.karYuzde())}.join(
                ' ');
        return sonuc;
    };
    EXPECT_EQ(kar(), QStringList("Çam Balı 3 300.00 240.00 %25"));

    const auto kdv = [this] { return oku([ay = ay](VtDosyasi &d, const QString &s) { return kdvHesapla(d, s, ay); }); };
    // VAT on sales is 20 percent of 300. The deductible side takes purchase and expense together:
    // 160 + 10 = 170, so the difference is negative.
    EXPECT_EQ(kdv().hesaplanan(), Ondalik(60));
    EXPECT_EQ(kdv().indirilecek(), Ondalik(170));
    EXPECT_EQ(kdv().fark(), Ondalik(-110));
    const auto finans = [this] {
        // Asks for six months ending today; the last entry is the current month.
        const FinansAyi f = oku([b = bugun](VtDosyasi &d, const QString &s) { return finansAylari(d, s, b, 6); }).last();
        return QStringList{f.satis.m(2), f.alis.m(2), f.masraf.m(2), f.giris.m(2), f.cikis.m(2)}.join(' ');
    };
    EXPECT_EQ(finans(), "300.00 800.00 50.00 160.00 0.00");
    EXPECT_EQ(yaslar(true, bugun), QStringList{"ALI 200 0 0 0 0"});
    // Purchase and expense both with VAT: 960 + 60 = 1020.
    EXPECT_EQ(yaslar(false, bugun), QStringList{"TOP 1020 0 0 0 0"});

    // Deleting the invoice must take its cash payment along: the sale vanishes from profit, VAT
    // and dues, and the month's cash receipts fall from 160 to 0, while purchase and expense stay.
    bekle(faturaServisiSaglayici(kap).sil(satis));
    EXPECT_EQ(analiz(AnalizGrubu::musteri) + kar() + yaslar(true, bugun), QStringList());
    EXPECT_EQ(kdv().hesaplanan(), Ondalik());
    EXPECT_EQ(finans(), "0.00 800.00 50.00 0.00 0.00");
}

// Names and costs are those of today, and what is gone is named so.
TEST_F(Raporlar, cardsThatAreGoneAreNamedSo)
{
    belge("alis_faturasi", "toptan", 10, 80);
    belge("satis_faturasi", "ali", 1, 100);
    SatisVerisi veri = satislar();
    degistir("stoklar", "bal", {{"ad", "Kestane Balı"}});
    degistir("cariler", "ali", {{"silindi", 1}});
    // Rereads the card of "bal" alone into a copy of the records. The product therefore shows its
    // new name, while the customer, deleted in the meantime, keeps the name read earlier.
    veri = oku([veri](VtDosyasi &d, const QString &s) {
        SatisVerisi yeni = veri;
        yeni.kartlariOku(d, s, QSet<QString>{"bal"});
        return yeni;
    });
    EXPECT_EQ(analizTopla(veri, AnalizGrubu::urun)[0].ad, "Kestane Balı");
    EXPECT_EQ(analizTopla(veri, AnalizGrubu::musteri)[0].ad, "Ali Ticaret"); // not asked for again
    // A card marked as deleted still has its row, so its name and cost remain usable: the report
    // adds a mark to the name, and the profit stays 100 - 80 = 20.
    degistir("stoklar", "bal", {{"silindi", 1}});
    const AnalizSatiri s = analizTopla(satislar(), AnalizGrubu::urun)[0];
    EXPECT_EQ(s.ad + ' ' + s.maliyet.m(2), "Kestane Balı (silindi) 80.00");
    EXPECT_EQ(analizTopla(satislar(), AnalizGrubu::musteri)[0].ad, "Ali Ticaret (silindi)");
    ASSERT_EQ(stokKarHesapla(satislar()).size(), 1);
    EXPECT_EQ(stokKarHesapla(satislar())[0].kar(), Ondalik(20));
    for (const auto &[tablo, id] : {std::pair("stoklar", "bal"), std::pair("cariler", "ali")})
        bekle(v.satirSil(tablo, id)); // they never came
    // With the rows gone there is no name to show, so the analysis uses a placeholder and keeps
    // the sale. The stock profit list, by contrast, drops the product altogether.
    EXPECT_EQ(analizTopla(satislar(), AnalizGrubu::urun)[0].ad, "(silinmiş ürün)");
    EXPECT_EQ(analizTopla(satislar(), AnalizGrubu::musteri)[0].ad, "(silinmiş cari)");
    EXPECT_TRUE(stokKarHesapla(satislar()).isEmpty());
}

// Uses fixed dates, since the bucket limits are checked to the day.
TEST_F(Raporlar, paymentsCloseTheOldestDuesFirst)
{
    const QDate gun(2026, 6, 30);
    hareket("2026-01-01", "2026-03-22", "300.00", "0.00"); // 100 days ago
    hareket("2026-01-01", "2026-06-20", "500.00", "0.00");
    hareket("2026-06-25", "2026-06-25", "0.00", "350.00");
    // The 350 first closes the 300 due in March, then takes 50 off the 500 due on 20 June. The 450
    // left is 10 days late. Closing the newest first would have left 300 in the last bucket.
    EXPECT_EQ(yaslar(true, gun), QStringList{"ALI 0 450 0 0 0"});
    hareket("2026-06-26", "2026-06-26", "999.00", "0.00", "USD"); // another currency
    hareket("2026-07-01", "2026-07-01", "0.00", "450.00");        // after that day
    EXPECT_EQ(yaslar(true, gun), QStringList{"ALI 0 450 0 0 0"});
    // One day later the payment of 1 July counts and clears the 450. The dollar debt of 999 still
    // does not appear.
    EXPECT_EQ(yaslar(true, gun.addDays(1)), QStringList());

    // Earlier debits and credits cancel out at 800 each, so this credit stands alone on the
    // payable side. The checks walk its due date through 0, 30, 31, 90 and 91 days late.
    hareket("2026-08-01", "2026-10-01", "0.00", "100.00");
    EXPECT_EQ(yaslar(false, {2026, 10, 1}), QStringList{"ALI 100 0 0 0 0"});
    EXPECT_EQ(yaslar(false, {2026, 10, 31}), QStringList{"ALI 0 100 0 0 0"});
    EXPECT_EQ(yaslar(false, {2026, 11, 1}), QStringList{"ALI 0 0 100 0 0"});
    EXPECT_EQ(yaslar(false, {2026, 12, 30}), QStringList{"ALI 0 0 0 100 0"});
    EXPECT_EQ(yaslar(false, {2026, 12, 31}), QStringList{"ALI 0 0 0 0 100"});

    hareket("2026-12-20", "", "0.00", "100.00"); // due at once
    hareket("2026-12-21", "2026-12-21", "100.00", "0.00");
    // The debit closes the older credit of 1 October, not the one without a due date. The latter
    // ages from its own date, 20 December, and is 11 days late; had the empty date sorted first,
    // the rest would sit in the last bucket.
    EXPECT_EQ(yaslar(false, {2026, 12, 31}), QStringList{"ALI 0 100 0 0 0"});
}

TEST_F(Raporlar, whatAnInvoiceTakesBackOfADispatchNoteIsNoDueAnyMore)
{
    const auto gunOnce = [this](int gun) { return [=, this](FaturaTaslagi &t) { t.tarih = bugun.addDays(-gun); }; };
    belge("satis_faturasi", "ali", 1, 50, gunOnce(45));
    const QString irsaliye = belge("satis_irsaliyesi", "ali", 1, 100, gunOnce(10));
    const QDate kilit = bugun.addDays(-5);
    // The lock date falls between the dispatch note, 10 days old, and the invoice made from it
    // today. It is written after the two older documents have been saved.
    ekle("ayarlar", {{"anahtar", "donem_kilit_tarihi"}, {"deger", Bicim::sunucuTarih(kilit)}});
    FaturaTaslagi fatura = bekle(faturaServisiSaglayici(kap).donusumTaslagi(irsaliye, "satis_faturasi"));
    fatura.tarih = bugun;
    bekle(faturaServisiSaglayici(kap).kaydet(fatura));
    // The note's 120 must be neither doubled nor aged from the note's date: it is now due with
    // today's invoice. The other invoice, 50 plus VAT, is 45 days late.
    EXPECT_EQ(yaslar(true, bugun), QStringList{"ALI 120 0 60 0 0"});
    // Seen from the lock day the invoice does not exist yet, so the note's own debt stands, 5 days
    // late, and the older 60 is 40 days late. Converting the note must not alter that earlier
    // picture.
    EXPECT_EQ(yaslar(true, kilit), QStringList{"ALI 0 120 60 0 0"});

    degistir("cariler", "ali", {{"silindi", 1}});
    const auto liste = oku([gun = bugun](VtDosyasi &d, const QString &s) { return yaslandir(d, s, gun, true); });
    ASSERT_EQ(liste.size(), 1);
    EXPECT_EQ(liste[0].ad, "Ali Ticaret (silindi)");
}

TEST_F(Raporlar, aChequeThatComesBackEarlyPutsNoDebtOff)
{
    numaraBlogu("cek_senet", "CS");
    numaraBlogu("cek_senet_bordro", "BR");
    const auto gecen = [this](FaturaTaslagi &t) { t.tarih = bugun.addDays(-45); };
    const QString satis = belge("satis_faturasi", "ali", 1, 100, gecen);
    const QString alis = belge("alis_faturasi", "toptan", 1, 100, gecen);
    CekServisi &cekler = cekServisiSaglayici(kap);
    // The cheque covers the sale exactly, 100 plus VAT, and falls due far in the future. That
    // distance would show if the cheque's due date leaked into the aging.
    const QString cek = bekle(cekler.giris({.tur = "musteri_cek",
                                            .cariId = "ali",
                                            .evrakNo = "1",
                                            .tarih = bugun.addDays(-5),
                                            .vade = bugun.addDays(400),
                                            .tutar = 120}));
    // Reads the cheque row again before each change, so every step starts from the state the
    // previous one left. Inside this test the name hides the fixture's own degistir().
    const auto degistir = [&](const CekDegisimi &d) { bekle(cekler.durumDegistir(satir("cek_senetler", cek), d)); };
    const auto kalan = [&](const QString &fatura) {
        // An empty answer becomes -1, so that it cannot pass for an invoice that is fully paid.
        return bekle(cariServisiSaglayici(kap).faturaKalan(fatura)).value_or(-1);
    };
    // Endorsing the customer's cheque to the supplier settles both sides at once: the sale and the
    // purchase are each 120.
    degistir({.durum = "ciro_edildi", .tarih = bugun, .hedefCariId = "toptan"});
    EXPECT_EQ(yaslar(true, bugun) + yaslar(false, bugun), QStringList());
    EXPECT_EQ(kalan(satis) + kalan(alis), Ondalik());

    // When the cheque goes unpaid both debts reopen at their original age of 45 days, not at the
    // cheque's due date 400 days ahead.
    degistir({.durum = "odenmedi", .tarih = bugun});
    EXPECT_EQ(yaslar(true, bugun), QStringList{"ALI 0 0 120 0 0"});
    EXPECT_EQ(yaslar(false, bugun), QStringList{"TOP 0 0 120 0 0"});
    EXPECT_EQ(kalan(satis), Ondalik(120));
    EXPECT_EQ(kalan(alis), Ondalik(120));

    // Back in the portfolio, the cheque counts as the customer's payment again and closes the
    // sale.
    degistir({.durum = "portfoy", .tarih = bugun});
    EXPECT_EQ(yaslar(true, bugun), QStringList());
    EXPECT_EQ(kalan(satis), Ondalik());
}

// Another device may have written anything into a date.
TEST_F(Raporlar, aMisspeltDateStaysInItsYear)
{
    for (const char *tarih : {"2026", "2026-13-01", "2026/07/01"}) {
        const QString id = QString::number(++sayi);
        ekle("stok_hareketleri", {{"id", id},
                                  {"stok_id", "bal"},
                                  {"depo_id", "ana"},
                                  {"tarih", tarih},
                                  {"yon", -1},
                                  {"islem_turu", "fatura"},
                                  {"miktar", "1"},
                                  {"tutar", "10.00"}});
        ekle("kasa_hareketleri",
             {{"id", id}, {"kasa_id", "kasa"}, {"tarih", tarih}, {"islem_turu", "nakit"}, {"giris", "10.00"}});
    }
    const Donem ikiYil{{2025, 1, 1}, {2026, 12, 31}};
    // Each bad date is brought to a month of its year: "2026" goes to January, month 13 to
    // December, and the one with slashes keeps July.
    const auto aylar = oku([=](VtDosyasi &d, const QString &s) { return satisKayitlari(d, s, {ikiYil}); });
    QStringList satislar;
    for (const AnalizSatiri &s : analizTopla(aylar, AnalizGrubu::ay))
        satislar << s.id + u' ' + s.satis.metin();
    satislar.sort();
    EXPECT_EQ(satislar, QStringList({"2026-01 10", "2026-07 10", "2026-12 10"}));
    const auto grafik = oku([](VtDosyasi &d, const QString &s) { return aylikSatislar(d, s, 2025); });
    // The chart starts in January 2025, so entries from index 12 on belong to 2026. Amounts are
    // whole hundredths: three sales of 10.00 make 3000. The qint64 start value keeps the sum in 64
    // bits.
    EXPECT_EQ(std::accumulate(grafik.begin() + 12, grafik.end(), qint64()), 3000);
    const auto panel = oku([](VtDosyasi &d, const QString &s) { return finansAylari(d, s, {2026, 12, 31}, 6); });
    // July to December holds two of the three receipts; the one placed in January lies outside.
    EXPECT_EQ(topla(panel, &FinansAyi::giris), Ondalik(20)); // of the last six months
}

TEST_F(Raporlar, goodsAndCustomersThatStandStill)
{
    // Bought today, yet the product still counts as idle below: the last sale decides, not the
    // last purchase.
    belge("alis_faturasi", "toptan", 10, 80);
    belge("satis_irsaliyesi", "ali", 1, 100, [this](FaturaTaslagi &t) { t.tarih = bugun.addDays(-90); });
    const QString irsaliye = bekle(v.oku("SELECT id FROM belgeler WHERE tur = 'satis_irsaliyesi'"))[0].metin("id");
    const auto urunler = [this](int gun) {
        return oku([=, b = bugun](VtDosyasi &d, const QString &s) { return hareketsizUrunler(d, s, b, gun); });
    };
    const auto musteriler = [this](int gun) {
        return oku([=, b = bugun](VtDosyasi &d, const QString &s) { return kayipMusteriler(d, s, b, gun); });
    };
    // The limit is inclusive: a last sale exactly 90 days ago is found when asking for 90 days,
    // not for 91.
    EXPECT_TRUE(urunler(91).isEmpty());
    ASSERT_EQ(urunler(90).size(), 1);
    // Nine pieces are left at a cost of 80 each.
    EXPECT_EQ(urunler(90)[0].deger, Ondalik(720));
    EXPECT_EQ(urunler(90)[0].sonSatis, bugun.addDays(-90));
    EXPECT_TRUE(musteriler(91).isEmpty());
    ASSERT_EQ(musteriler(90).size(), 1);
    EXPECT_EQ(musteriler(90)[0].yilAlisi, Ondalik(120));

    FaturaTaslagi fatura = bekle(faturaServisiSaglayici(kap).donusumTaslagi(irsaliye, "satis_faturasi"));
    // The invoice carries the note's date, so the customer is still found at 90 days, and the
    // yearly figure can show whether note and invoice are both counted.
    fatura.tarih = bugun.addDays(-90);
    bekle(faturaServisiSaglayici(kap).kaydet(fatura));
    EXPECT_EQ(musteriler(90)[0].yilAlisi, Ondalik(120)); // bought once, not twice
}

// By their text these dates lie in the period, though in none of its months.
TEST_F(Raporlar, aDateThatCannotBeReadBreaksNoReport)
{
    belge("satis_faturasi", "ali", 1, 100);
    const QString yil = QString::number(bugun.year() - 1);
    // As text, "2025-99-01", "2025-1" and "20251399" all sort between "2025-01-01" and
    // "2026-12-31", so a text comparison on the period lets them through.
    for (const QString &tarih : {yil + "-99-01", yil + "-1", yil + "1399"}) {
        ekle("stok_hareketleri", {{"id", "h" + tarih},
                                  {"stok_id", "bal"},
                                  {"depo_id", "ana"},
                                  {"tarih", tarih},
                                  {"yon", -1},
                                  {"islem_turu", "fatura"},
                                  {"miktar", "1"},
                                  {"tutar", "10.00"}});
        ekle("belgeler", {{"id", "b" + tarih}, {"tur", "satis_faturasi"}, {"belge_no", tarih}, {"tarih", tarih}, {"matrah", "10.00"}});
    }
    const Donem ikiYil{{bugun.year() - 1, 1, 1}, {bugun.year(), 12, 31}};
    const auto aylar = oku([=, b = bugun](VtDosyasi &d, const QString &s) { return finansAylari(d, s, b, 24); });
    // The current month must hold the real sale alone, with none of the three broken dates landing
    // in it.
    EXPECT_EQ(aylar.last().satis, Ondalik(100));
    EXPECT_EQ(oku([=](VtDosyasi &d, const QString &s) { return aylikSatislar(d, s, ikiYil.ilk.year()); }).size(), 24);
    const SatisVerisi veri = oku([=](VtDosyasi &d, const QString &s) { return satisKayitlari(d, s, {ikiYil}); });
    // Grouping by product needs no month, so the three broken rows count here: 100 + 3 x 10 = 130.
    EXPECT_EQ(analizTopla(veri, AnalizGrubu::urun).first().satis, Ondalik(130));
    EXPECT_NO_THROW(oku([=](VtDosyasi &d, const QString &s) { return kdvHesapla(d, s, ikiYil); }));
}

// Both periods start on the first day of the month or year. The earlier one ends on the same day
// number, cut to the length of its month: 31 March is compared with 28 February, and 29 February
// with 28 February of a common year. January reaches back into December of the year before.
TEST(DonemKarsilastirma, endsOnTheSameDayOfTheEarlierPeriod)
{
    const struct {
        Karsilastirma tur;
        QDate bugun;
        const char *once;
        const char *simdi;
    } durumlar[] = {
        {Karsilastirma::ayOncekiAy, {2026, 3, 31}, "01.02.2026 – 28.02.2026", "01.03.2026 – 31.03.2026"},
        {Karsilastirma::ayOncekiAy, {2026, 1, 15}, "01.12.2025 – 15.12.2025", "01.01.2026 – 15.01.2026"},
        {Karsilastirma::ayGecenYil, {2028, 2, 29}, "01.02.2027 – 28.02.2027", "01.02.2028 – 29.02.2028"},
        {Karsilastirma::yilGecenYil, {2028, 2, 29}, "01.01.2027 – 28.02.2027", "01.01.2028 – 29.02.2028"},
    };
    for (const auto &d : durumlar) {
        const KarsilastirmaDonemleri donemler = karsilastirmaAraligi(d.tur, d.bugun);
        EXPECT_EQ(donemMetni(donemler.once), d.once);
        EXPECT_EQ(donemMetni(donemler.simdi), d.simdi);
    }
}

TEST(RaporYuzdesi, hasOnePlaceAndNoneOfNothing)
{
    EXPECT_EQ(yuzde(1, 3), ond(u"33.3"_s));
    // The exact value is -0.05 percent, so a half is rounded away from zero.
    EXPECT_EQ(yuzde(-1, 2000), ond(u"-0.1"_s));
    // A whole percentage prints without a decimal place, and a base of zero gives a dash instead
    // of a number.
    EXPECT_EQ(yuzdeMetni(yuzde(60, 240)) + yuzdeMetni(yuzde(5, 0)), "%25—");
}
