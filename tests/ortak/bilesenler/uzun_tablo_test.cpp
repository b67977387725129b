/*
 * Checks a list that reads its rows from an SQLite table while it is scrolled, sorted, searched
 * and written to. The Uzun fixture fills the table with 5000 sales, and yeniTablo tells the list
 * its source, order, searched columns, totals and the table to watch. suz sets the conditions and
 * starts the reading; yaz changes rows and names the changed table, upon which the list reads
 * again by itself. Answers come later, so the tests wait with sayi for the count in the window, or
 * with olunca for a cell, before they compare.
 */
#include "pencere.h"

#include "cekirdek/veritabani/yerel_veritabani.h"
#include "ortak/bilesenler/uzun_tablo.h"

#include <QAccessible>
#include <QTemporaryDir>

namespace {

// Must equal the limit in the SQL below, which has the number written out.
constexpr int adet = 5000;

struct Uzun : testing::Test {
    Uzun()
    {
        bekle(v.isle([](VtDosyasi &d) {
            // Row i is named 'no i' and falls on day i / 3, so up to three rows share a day. Its
            // name depends on i % 4 and its amount is i % 7 - 2, from -2 to 4. Row 5000, for
            // example, is a Zeytin of day 1666 with an amount of 0.
            d.komut("CREATE TABLE satislar(id TEXT PRIMARY KEY, gun INTEGER, ad TEXT, tutar INTEGER);"
                    "WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 5000)"
                    " INSERT INTO satislar SELECT 'no ' || i, i / 3,"
                    " CASE i % 4 WHEN 0 THEN 'Zeytin' WHEN 1 THEN 'Çay' WHEN 2 THEN 'Ihlamur' ELSE 'İncir' END,"
                    " i % 7 - 2 FROM n;");
        }));
        tablo->aramaKutusuVer(ara);
        QObject::connect(tablo, &TabloGorunumu::acildi, &pencere, [this] { acilan = tablo->secili()->metin("id"); });
    }

    QAccessibleInterface *erisim() { return QAccessible::queryAccessibleInterface(tablo); }
    // Gives an empty string where there is no cell, so it can be asked again and again while the
    // rows are still coming.
    QString hucre(int satir, int sutun = 0)
    {
        QAccessibleInterface *h = erisim()->tableInterface()->cellAt(satir, sutun);
        return h ? h->text(QAccessible::Name) : QString();
    }
    QString ustteki() // the number of the first row in view
    {
        // Half a row of 38 below the heading of 36, inside the first column.
        const QPoint yer = tablo->mapToGlobal(QPoint(30, 36 + 19));
        return erisim()->childAt(yer.x(), yer.y())->text(QAccessible::Name);
    }
    bool sayi(int beklenen)
    {
        return olunca([&] { return pencere.yaziyor(Bicim::sayi(beklenen) + " satış"); });
    }
    void basligaTikla(int x) { QTest::mouseClick(tablo, Qt::LeftButton, {}, {x, 15}); }
    void yaz(const char *sql)
    {
        // The last argument names the table that changed; it is the one the list watches, and
        // without it the list would not learn of the change. The SQL is captured by value and the
        // write is finished on return.
        bekle(v.isle([=](VtDosyasi &d) { d.yaz(sql, {}, "satislar"); }));
    }

    // The list comes without a parent: the caller either puts it into a window, which then owns
    // it, or has to delete it.
    UzunTablo *yeniTablo()
    {
        // The pieces of SQL share the alias s. sqlSira is what a click on the heading sorts by;
        // "Kalan" has none, because yuruyen is worked out over the rows and is no column of the
        // table. TURKCE puts Ç after C and İ after I, where comparing bytes would put them after
        // Z.
        auto *t = new UzunTablo(KabukTuru::Masaustu, v,
                                {.tablo = "satislar s",
                                 .alanlar = "s.*",
                                 .sira = {"s.gun"},
                                 .aranan = "s.id, s.ad",
                                 .toplamlar = "SUM(s.tutar) AS tutar",
                                 .izlenen = {"satislar"},
                                 .bos = {"Satış yok"}},
                                {metinSutunu("No", "id", {.genislik = 100, .sqlSira = "s.id"}),
                                 metinSutunu("Ad", "ad", {.genislik = 200, .sqlSira = "s.ad COLLATE TURKCE"}),
                                 tutarSutunu("Tutar", "tutar", {.toplamli = true, .sqlSira = "s.tutar"}),
                                 miktarSutunu("Kalan", "yuruyen")});
        t->birimVer("satış");
        return t;
    }

    QTemporaryDir klasor;
    // The file needs the folder and the list needs the database, so both are declared before it;
    // the window goes first and takes the list along.
    YerelVeritabani v{klasor.filePath("z.sqlite")};
    UzunTablo *const tablo = yeniTablo();
    AramaKutusu *const ara = new AramaKutusu("Ara");
    Pencere pencere{sutun({ara, esnek(tablo)})};
    QString acilan;
};

} // namespace

TEST_F(Uzun, showsTheNewestFirstAndEveryRowWhenScrolled)
{
    tablo->suz({});
    ASSERT_TRUE(olunca([&] { return tablo->satirSayisi() > 0; }));
    EXPECT_EQ(hucre(0), "no 5000"); // there with the first frame
    ASSERT_TRUE(sayi(adet));
    for (int satir = 0; satir < adet; satir += 700) {
        // Newest first, row 700 is 'no 4300'. The last step is row 4900, 'no 100', which stays
        // selected for the check at the end.
        tablo->satirSec(satir);
        EXPECT_TRUE(olunca([&] { return hucre(satir) == QString("no %1").arg(adet - satir); })) << satir;
    }
    // Far beyond the 5000 rows of 38 pixels, so it stops at the bottom.
    tablo->kaydir(adet * 1000);
    EXPECT_TRUE(olunca([&] { return hucre(adet - 1) == "no 1"; }));
    EXPECT_EQ(tablo->secili()->metin("id"), "no 100"); // although it was left behind
}

// A screen reader asks for rows out of view, and so do the cards of a narrow window, whose heights differ.
TEST_F(Uzun, readsWhateverRowIsAskedFor)
{
    tablo->suz({});
    ASSERT_TRUE(sayi(adet));
    // Both cells have to be there in the same moment, so reading the one must not throw away the
    // other for good.
    EXPECT_TRUE(olunca([&] { return hucre(adet - 1) == "no 1" && hucre(2000) == "no 3000"; }));
}

TEST_F(Uzun, sortsByTheColumnThatIsClicked)
{
    tablo->suz({});
    ASSERT_TRUE(sayi(adet));
    tablo->satirSec(1); // no 4999, an İncir
    // "No" is 100 pixels wide and "Ad" 200, so 150 meets the name.
    basligaTikla(150);
    EXPECT_TRUE(olunca([&] { return hucre(0, 1) == "Çay"; }));
    EXPECT_EQ(hucre(0), "no 4997"); // the newest of them
    basligaTikla(150);
    EXPECT_TRUE(olunca([&] { return hucre(0, 1) == "Zeytin"; }));
    ASSERT_TRUE(sayi(adet));
    EXPECT_EQ(tablo->secili()->metin("id"), "no 4999");
    // The last column has no sqlSira, so the click must leave the order by name as it is.
    basligaTikla(tablo->width() - 100); // a column that says nothing about it
    ASSERT_TRUE(sayi(adet));
    EXPECT_EQ(hucre(0, 1), "Zeytin");
}

TEST_F(Uzun, findsWhatIsTypedWhateverItsCase)
{
    tablo->suz({});
    ASSERT_TRUE(sayi(adet));
    tablo->satirSec(0);
    ara->setFocus();
    yazdir("ıHLA");
    EXPECT_TRUE(sayi(adet / 4));
    EXPECT_FALSE(tablo->secili()); // a Zeytin
    ara->selectAll();
    yazdir("no 123 çay");  // the texts are joined
    tusla(Qt::Key_Return); // searches, as the list has not followed yet
    EXPECT_EQ(acilan, "");
    // 123 % 4 is 3, so 'no 123' is an İncir and the joined text never occurs. 'no 1234' is an
    // Ihlamur, as 1234 % 4 is 2, and is found below.
    EXPECT_TRUE(sayi(0));
    EXPECT_TRUE(pencere.yaziyor("Satış yok"));
    ara->selectAll();
    yazdir("no 1234 ı");
    EXPECT_TRUE(sayi(1));
    tusla(Qt::Key_Down);
    tusla(Qt::Key_Return);
    EXPECT_EQ(acilan, "no 1234");
}

TEST_F(Uzun, staysWhereItIsWhileRowsChange)
{
    tablo->suz({});
    ASSERT_TRUE(sayi(adet));
    tablo->satirSec(2000);
    // Five rows and 7 pixels: the top row is cut, so a list that only kept whole rows in place
    // could be told apart.
    tablo->kaydir(38 * 5 + 7);
    ASSERT_TRUE(olunca([&] { return !ustteki().isEmpty() && tablo->secili(); }));
    const QString ust = ustteki();
    // Days below 100 are those of rows 1 to 299. Moved 5000 days on, their copies are newer than
    // everything else and come in above the rows in view.
    yaz("INSERT INTO satislar SELECT 'yeni ' || id, gun + 5000, ad, tutar FROM satislar WHERE gun < 100");
    yaz("UPDATE satislar SET ad = 'Nar' WHERE id = 'no 3000'");
    EXPECT_TRUE(olunca([&] {
        EXPECT_EQ(ustteki(), ust); // at every moment
        return tablo->secili()->metin("ad") == "Nar";
    }));
    EXPECT_TRUE(sayi(adet + 299));
    EXPECT_EQ(ustteki(), ust);
    EXPECT_EQ(tablo->secili()->metin("id"), "no 3000");

    yaz("DELETE FROM satislar WHERE id = 'no 3000'");
    // 5000 + 299 - 1: the selected row is gone, and no other takes over the selection.
    EXPECT_TRUE(sayi(adet + 298));
    EXPECT_FALSE(tablo->secili());
}

TEST_F(Uzun, whatWasJustSavedIsSelectedOrSaidToBeHidden)
{
    const auto form = [](QString id) -> Gorev<std::optional<QString>> { co_return id; };
    tablo->suz({});
    ASSERT_TRUE(sayi(adet));
    bekle(tablo->kaydedileniSec(form("no 3"))); // far below
    EXPECT_TRUE(olunca([&] { return tablo->secili() && tablo->secili()->metin("id") == "no 3"; }));
    // The top row in view is no longer the first of the list, so it has scrolled to the saved one.
    EXPECT_NE(ustteki(), hucre(0));

    ara->setText("incir");
    ASSERT_TRUE(sayi(adet / 4));
    // 'no 1' is a Çay, which the search for "incir" hides.
    bekle(tablo->kaydedileniSec(form("no 1")));
    EXPECT_TRUE(
        olunca([&] { return pencere.yaziyor("Kaydedildi; arama ya da filtre gizlediği için listede görünmüyor."); }));
    EXPECT_FALSE(tablo->secili());
}

TEST_F(Uzun, aSlowAnswerNeverComesAfterANewerOne)
{
    // Counting to a billion takes far longer than the test waits. The bound number makes each of
    // the three queries a different one.
    const QByteArray yavas = "(WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 1000000000)"
                             " SELECT COUNT(*) FROM n) > ?";
    for (int ad = 0; ad < 3; ++ad) {
        tablo->suz({.kapsam = Kosullar().ekle(yavas, {ad})});
        // Time for the query to start, so that it has to be broken off and not merely left out.
        QTest::qWait(20);
    }
    tablo->suz({.kapsam = Kosullar().ekle("s.ad = ?", {"İncir"})});
    EXPECT_TRUE(sayi(adet / 4)); // at once, since nobody waits for the others any more
}

// What was shown before the search belongs to no answer to it.
TEST_F(Uzun, aChangeDuringASearchIsFollowed)
{
    // A million steps are slow but come to an end, and the condition is true for every row, so it
    // delays the answer without hiding anything.
    const QByteArray yavas = "(WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 1000000)"
                             " SELECT COUNT(*) FROM n) > 0";
    yaz("INSERT INTO satislar VALUES('bir', 2000, 'Nar', 1)");
    tablo->suz({.kapsam = Kosullar().ekle(yavas)});
    ASSERT_TRUE(sayi(adet + 1));
    tablo->satirSec(0);
    ara->setFocus();
    yazdir("nar");
    tusla(Qt::Key_Return);
    tusla(Qt::Key_Return); // opens nothing that was selected before
    // Lets the search get under way, so that the next row is written while it runs. It must be
    // counted in the answer: 'bir' and 'iki' make 2.
    QTest::qWait(50);
    yaz("INSERT INTO satislar VALUES('iki', 2000, 'Nar', 1)");
    EXPECT_TRUE(sayi(2));
    yaz("INSERT INTO satislar VALUES('üç', 2000, 'Nar', 1)");
    EXPECT_TRUE(sayi(3));
    EXPECT_EQ(acilan, "");
}

TEST_F(Uzun, theRunningSumIsThatOfAWalkOverAllRows)
{
    // kapsam decides which rows the running sum goes over, gorunen which of them are shown. Rows
    // before day 1000 are therefore hidden but still counted, while Çay is left out of both.
    tablo->suz({.kapsam = Kosullar().ekle("s.ad <> ?", {"Çay"}),
                .gorunen = Kosullar().ekle("s.gun >= ?", {1000}),
                .yuruyen = "s.tutar"});
    ara->setText("incir");
    // Day 1000 begins with row 3000, and every fourth row from 3003 to 4999 is an İncir, which
    // makes 500.
    ASSERT_TRUE(sayi(500));

    QStringList beklenen;
    QHash<QString, qint64> sumlar;
    int kalan = 0;
    int devir = 0;
    for (const Satir &s : bekle(v.oku("SELECT * FROM satislar ORDER BY gun, rowid"))) {
        if (s.metin("ad") == "Çay")
            continue;
        // Added up from the oldest row on, before it is decided whether the row is shown.
        kalan += int(s.sayi("tutar"));
        sumlar[s.metin("id")] = kalan;
        // Ends as the sum at the last row before day 1000, which is what the shown days start
        // from.
        if (s.sayi("gun") < 1000)
            devir = kalan;
        if (s.sayi("gun") >= 1000 && s.metin("ad") == "İncir")
            beklenen.prepend(s.metin("id") + ' ' + QString::number(kalan));
    }
    const RaporVerisi veri = bekle(tablo->aktarimVerisi(false));
    QStringList gosterilen;
    for (const auto &satir : veri.satirlar)
        gosterilen << hucreMetni(satir[0]) + ' ' + std::get<Ondalik>(satir[3]).metin();
    EXPECT_EQ(gosterilen, beklenen);
    // An entry reads 'no', number and sum, parted by blanks, so the sum is the third section.
    EXPECT_EQ(hucre(3, 3), Bicim::miktar(Ondalik(beklenen[3].section(' ', 2).toLongLong())));
    EXPECT_EQ(tablo->kapanis(), kalan); // whatever is searched for
    EXPECT_EQ(tablo->devir(), devir);

    // By another column, and after a change far below.
    basligaTikla(50);
    ASSERT_TRUE(sayi(500));
    // Sorted by number, each row keeps the sum it had by date; it isn't added up anew in the order
    // shown.
    EXPECT_EQ(hucre(0, 3), Bicim::miktar(Ondalik(sumlar[hucre(0)])));
    // Row 3 lies on day 1, before all the days shown, so every sum in view rises by 1000, in the
    // first rows as well as in row 60.
    yaz("UPDATE satislar SET tutar = tutar + 1000 WHERE id = 'no 3'");
    EXPECT_TRUE(olunca([&] { return tablo->kapanis() == kalan + 1000; }));
    for (const int satir : {0, 60})
        EXPECT_EQ(hucre(satir, 3), Bicim::miktar(Ondalik(sumlar[hucre(satir)] + 1000)));
}

// A list that has followed the changes shows what a new one does.
TEST_F(Uzun, followsWhereverARowIsWritten)
{
    const UzunSuzgec suzgec{.kapsam = Kosullar().ekle("s.ad <> ?", {"Çay"}),
                            .gorunen = Kosullar().ekle("s.gun >= ?", {1000}),
                            .yuruyen = "s.tutar"};
    // Everything a user could compare: the rows with their running sums, the total, and the sums
    // at the end and the start.
    const auto hepsi = [](UzunTablo &t) {
        EXPECT_TRUE(olunca([&] { return t.satirSayisi() > 0; }));
        const RaporVerisi veri = bekle(t.aktarimVerisi(false));
        return std::tuple(veri.satirlar, veri.toplam, t.kapanis(), t.devir());
    };
    tablo->suz(suzgec);
    hepsi(*tablo);
    // The changes build on one another. 'geç' on day 500, for example, is never shown, but adds 7
    // to the opening sum and to each running sum after it.
    for (const char *degisiklik : {
             "INSERT INTO satislar VALUES('yeni', 1700, 'İncir', 50)",         // today's
             "UPDATE satislar SET tutar = 51 WHERE id = 'yeni'",               // which the server then has seen
             "UPDATE satislar SET ad = 'Çay' WHERE id = 'no 4999'",            // that the list isn't about
             "UPDATE satislar SET tutar = 9, gun = 1 WHERE id = 'no 4998'",    // from today far back
             "UPDATE satislar SET gun = 1701 WHERE id IN ('no 5', 'no 4001')", // and the other way
             "INSERT INTO satislar VALUES('geç', 500, 'İncir', 7)",            // found in a drawer
             "UPDATE satislar SET tutar = tutar + 1 WHERE id = 'no 3500'",     // put right
             "DELETE FROM satislar WHERE id IN ('geç', 'yeni', 'no 4997')",    // and its number given again
             "INSERT INTO satislar VALUES('son', 1702, 'İncir', 3), ('eski', 3, 'İncir', 4)",
         }) {
        yaz(degisiklik);
        // Reads everything from nothing after the change and so gives the expected result. It has
        // no window, so the pointer has to delete it.
        const std::unique_ptr<UzunTablo> yeni(yeniTablo());
        yeni->suz(suzgec);
        const auto beklenen = hepsi(*yeni);
        EXPECT_TRUE(olunca([&] { return hepsi(*tablo) == beklenen; })) << degisiklik;
    }
}

TEST_F(Uzun, exportsAllRowsAndTheirTotal)
{
    tablo->suz({}); // and nobody waits for the rest
    ASSERT_TRUE(olunca([&] { return tablo->satirSayisi() > 0; }));
    const RaporVerisi veri = bekle(tablo->aktarimVerisi(true));
    ASSERT_EQ(veri.satirlar.size(), adet);
    // Row 1 has an amount of 1 % 7 - 2 = -1. The running sum is 0, because suz was given nothing
    // to add up.
    EXPECT_EQ(veri.satirlar.last(), (QList<RaporHucresi>{"no 1", "Çay", Ondalik(-1), Ondalik(0)}));
    const qint64 toplam = bekle(v.oku("SELECT SUM(tutar) AS t FROM satislar"))[0].sayi("t");
    EXPECT_EQ(veri.toplam->at(2), RaporHucresi(Ondalik(toplam)));
}

TEST_F(Uzun, saysWhenItCannotRead)
{
    tablo->suz({});
    ASSERT_TRUE(sayi(adet));
    // The change is reported under the old name, so the list reads again and fails. Renaming it
    // back is reported in the same way and lets the list recover by itself.
    yaz("ALTER TABLE satislar RENAME TO kayip");
    EXPECT_TRUE(olunca([&] { return pencere.yaziyor("Liste okunamadı"); }));
    yaz("ALTER TABLE kayip RENAME TO satislar");
    EXPECT_TRUE(sayi(adet));
}
