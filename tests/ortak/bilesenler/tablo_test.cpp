/*
 * Checks a table of records that is drawn either as a grid or as cards: selection, search, marks,
 * sorting, columns and export. The Tablo fixture fills it with three products and notes in acilan
 * and secimBildirimi what its signals report; IkiKabukta runs a test once for each form, Izgara
 * for the grid alone. Input is sent as key and mouse events, and what is on screen is read back
 * through the accessibility interface, which serves both forms. Short lists are checked right
 * after a call, while lists of thousands are sorted and searched in the background and have to be
 * waited for.
 */
#include "pencere.h"

#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/veri_tablosu.h"

#include <QAccessible>
#include <QTemporaryDir>

namespace {

struct Urun {
    QString id;
    QString ad;
    qint64 adet;
    Ondalik fiyat = {};
};

QList<Sutun<Urun>> urunSutunlari()
{
    auto ad = metinSutunu("Ad", &Urun::ad);
    // Only the look of the cell is replaced; the rest of the column stays as metinSutunu made it.
    // Şeker has an adet of 0, so its cell carries the badge that the screen reader test expects
    // after the name.
    ad.hucre = [](const Urun &u) {
        Hucre h{u.ad};
        if (!u.adet)
            h.rozetler.append({"Tükendi", RozetTuru::uyari});
        return h;
    };
    return {metinSutunu("Kod", &Urun::id, {.genislik = 80}), ad, miktarSutunu("Adet", &Urun::adet),
            tutarSutunu("Fiyat", &Urun::fiyat, {.toplamli = true})};
}

struct Tablo : testing::Test {
    explicit Tablo(KabukTuru kabuk) : tablo(new VeriTablosu<Urun>(kabuk, urunSutunlari(), 400))
    {
        tablo->aramaMetniVer([](const Urun &u) { return u.ad; });
        // secili() is null without a selection, so this relies on acildi coming only while a row
        // is selected.
        QObject::connect(tablo, &TabloGorunumu::acildi, &pencere, [this] { acilan = tablo->secili()->id; });
        QObject::connect(tablo, &TabloGorunumu::secimDegisti, &pencere, [this] { ++secimBildirimi; });
        tablo->satirlariVer({{"1", "Çay", 12, 9}, {"2", "Şeker", 0, 10}, {"3", "bal", 3, 100}});
        // The keys are sent without naming a target, so they reach the table only while it has the
        // focus.
        tablo->setFocus();
    }

    QAccessibleTableInterface *okunan() { return QAccessible::queryAccessibleInterface(tablo)->tableInterface(); }
    // The ids in the order shown, that is after searching, filtering and sorting.
    QStringList sira()
    {
        QStringList idler;
        for (int i = 0; i < tablo->satirSayisi(); ++i)
            idler << tablo->satir(i).id;
        return idler;
    }
    // An empty string stands for no selection, which lets the tests compare without looking at the
    // pointer.
    QString secili() { return tablo->secili() ? tablo->secili()->id : QString(); }
    // A height of 15 lies inside the heading, which is 36 pixels high in the grid; x alone picks
    // the column.
    void basligaTikla(int x) { QTest::mouseClick(tablo, Qt::LeftButton, {}, {x, 15}); }

    // Must come before pencere, whose initialiser puts it into the layout; from then on the window
    // owns it.
    VeriTablosu<Urun> *const tablo;
    Pencere pencere{sutun({tablo})};
    QString acilan;
    int secimBildirimi = 0;
};

struct Izgara : Tablo {
    Izgara() : Tablo(KabukTuru::Masaustu) {}
};
struct IkiKabukta : Tablo, testing::WithParamInterface<KabukTuru> {
    IkiKabukta() : Tablo(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(, IkiKabukta, testing::Values(KabukTuru::Masaustu, KabukTuru::Mobil),
                         [](const auto &kabuk) { return kabuk.param == KabukTuru::Mobil ? "cards" : "grid"; });

} // namespace

TEST(Hucre, aLongNameLeavesRoomForItsBadges)
{
    const Hucre h{.metin = "Ballıpınar Domates Salçası 830 g", .rozetler = {{"Kritik", RozetTuru::hata}}};
    const HucreYerleri k = hucreYerleri(h, {0, 0, 200, 36});
    EXPECT_EQ(k.rozetler[0].second, "Kritik");
    EXPECT_LT(k.metin.right(), k.rozetler[0].first.x());
    // In 60 pixels the word does not fit, so the badge is cut to its first letter rather than left
    // out.
    EXPECT_EQ(hucreYerleri(h, {0, 0, 60, 36}).rozetler[0].second, "K");
}

TEST_P(IkiKabukta, theArrowKeysMoveTheSelectionAndEnterOpensIt)
{
    tusla(Qt::Key_Return);
    EXPECT_EQ(acilan, "");
    // Without a selection, an arrow key starts at the first row.
    tusla(Qt::Key_Up);
    EXPECT_EQ(secili(), "1");
    // Two presses lead from "1" to "3"; the other three must stay there and not wrap around to the
    // top.
    for (int i = 0; i < 5; ++i)
        tusla(Qt::Key_Down);
    EXPECT_EQ(secili(), "3");
    tusla(Qt::Key_Return);
    EXPECT_EQ(acilan, "3");
}

TEST_P(IkiKabukta, aRowThatIsHiddenIsNotSelected)
{
    tablo->sec("2");
    const int once = secimBildirimi;
    tablo->ara("ŞEK");
    EXPECT_EQ(sira(), QStringList{"2"});
    EXPECT_EQ(secili(), "2");
    tablo->ara("çay");
    EXPECT_EQ(secili(), "");
    // Whoever enables buttons by the selection has to hear that it went; how many signals that
    // takes is left open.
    EXPECT_GT(secimBildirimi, once);
    tusla(Qt::Key_Return);
    EXPECT_EQ(acilan, "");

    tablo->ara("");
    tablo->sec("2");
    tablo->suz([](const Urun &u) { return u.adet > 0; });
    EXPECT_EQ(secili(), "");
}

// A scanner needs no click into the search box first, and its next code takes the place of the last.
TEST_P(IkiKabukta, whatIsTypedOnTheListIsSearchedFor)
{
    auto *kutu = new AramaKutusu("Ara");
    pencere.layout()->addWidget(kutu);
    kutu->show();
    tablo->aramaKutusuVer(kutu);
    yazdir("şek");
    EXPECT_EQ(sira(), QStringList{"2"});
    tusla(Qt::Key_Down);
    tablo->setFocus();
    // Had this been added to the old text, the box would hold "şekçay" and the list would be
    // empty.
    yazdir("çay");
    EXPECT_EQ(kutu->text(), "çay");
    EXPECT_EQ(sira(), QStringList{"1"});
}

TEST_P(IkiKabukta, theSelectionFollowsItsRecord)
{
    tablo->sec("2");
    // The records change places and "2" gets a new quantity. The selection is kept by id, so it
    // moves from row 1 to row 0 and secili() gives the new record, not the old one.
    tablo->satirlariVer({{"2", "Şeker", 5}, {"1", "Çay", 12}});
    EXPECT_EQ(tablo->secili()->adet, 5);
    EXPECT_EQ(okunan()->selectedRows(), QList{0});
    tablo->satirlariVer({{"1", "Çay", 12}});
    EXPECT_EQ(secili(), "");
}

TEST_P(IkiKabukta, theArrowKeysGoOnWhereARowWasDeleted)
{
    const QList<Urun> kalan{{"1", "Çay", 12}, {"3", "Un", 3}};
    for (const auto &[tus, beklenen] : {std::pair(Qt::Key_Down, "3"), std::pair(Qt::Key_Up, "1")}) {
        // "2" stands in row 1. Once it is gone, Down takes the row that moved into its place, "3",
        // and Up the one before it, "1". The list is put back in each round, as the first key has
        // moved the selection.
        tablo->satirlariVer({kalan[0], {"2", "Şeker", 5}, kalan[1]});
        tablo->sec("2");
        tablo->satirlariVer(kalan);
        EXPECT_EQ(secili(), ""); // a second Delete takes nothing
        tusla(tus);
        EXPECT_EQ(secili(), beklenen);
    }
    tablo->sec("3");
    tablo->ara("çay");
    tablo->ara(""); // what is searched for is looked at from the top
    tusla(Qt::Key_Down);
    EXPECT_EQ(secili(), "1");
}

// Whatever acts on the selected row acts on one that can be seen.
TEST_P(IkiKabukta, theSelectedRowComesIntoView)
{
    QList<Urun> urunler;
    for (int i = 1; i <= 300; ++i)
        urunler.append({QString::number(i), QString("Ürün %1").arg(i), i, 301 - i});
    tablo->satirlariVer(urunler);
    // True if exactly one row is selected and its first cell is in view. The rows given by
    // selectedRows are places in the shown order, so they can be handed to cellAt directly.
    const auto gorunur = [&] {
        const QList<int> satirlar = okunan()->selectedRows();
        return satirlar.size() == 1 && !okunan()->cellAt(satirlar[0], 0)->state().offscreen;
    };
    tablo->sec("290");
    EXPECT_TRUE(gorunur());
    for (const auto &[tus, beklenen] : {std::pair(Qt::Key_Home, "1"), std::pair(Qt::Key_End, "300")}) {
        tusla(tus);
        EXPECT_EQ(secili(), beklenen);
        EXPECT_TRUE(gorunur());
    }
    tusla(Qt::Key_PageUp);
    EXPECT_TRUE(gorunur());
    // One row up from 300 would be 299, so a smaller number shows that the key moved by more than
    // a single row.
    EXPECT_LT(secili().toInt(), 299);
    tablo->sec("290");
    tablo->ara("ürün");
    // Far more than the height of the list, so it ends at the very top, with row 290 out of view.
    tablo->kaydir(-100'000);
    EXPECT_FALSE(gorunur());
    tablo->ara("9"); // matches still, further down
    EXPECT_TRUE(gorunur());
    tablo->kaydir(-100'000);
    // 290 passes this filter as well, so the selection survives and has to be brought into view
    // again.
    tablo->suz([](const Urun &u) { return u.adet > 5; });
    EXPECT_TRUE(gorunur());
    tablo->kaydir(-100'000);
    tablo->satirlariVer(urunler); // nobody asked for another view
    EXPECT_FALSE(gorunur());
}

TEST_P(IkiKabukta, whatWasJustSavedIsSelectedOrSaidToBeHidden)
{
    // The id is a parameter and not a capture: the lambda is gone at the end of this statement,
    // whereas parameters are kept in the coroutine's own frame for as long as it lasts. The result
    // is dropped because the tests look at the list instead.
    const auto kaydet = [&](const QString &id) {
        (void)tablo->kaydedileniSec([](QString id) -> Gorev<std::optional<QString>> { co_return id; }(id));
    };
    // No such row exists yet, so the wish has to be kept until a list arrives that contains it.
    kaydet("4");
    EXPECT_EQ(secili(), "");
    tablo->satirlariVer({{"1", "Çay", 12}, {"4", "Un", 1}});
    EXPECT_EQ(secili(), "4");
    tablo->sec("1");
    tablo->satirlariVer({{"1", "Çay", 12}, {"4", "Un", 2}});
    EXPECT_EQ(secili(), "1"); // once only

    tablo->ara("çay");
    kaydet("5");
    // The saved row arrives, but the search for "çay" hides "Tuz". The old selection stays and a
    // message says why the new row can't be seen.
    tablo->satirlariVer({{"1", "Çay", 12}, {"5", "Tuz", 1}});
    EXPECT_EQ(secili(), "1");
    EXPECT_TRUE(pencere.yaziyor("Kaydedildi; arama ya da filtre gizlediği için listede görünmüyor."));
}

TEST_P(IkiKabukta, isReadByScreenReaders)
{
    EXPECT_EQ(okunan()->rowCount(), 3);
    EXPECT_EQ(okunan()->columnDescription(1), "Ad");
    EXPECT_EQ(okunan()->cellAt(0, 2)->text(QAccessible::Name), "12");
    EXPECT_EQ(okunan()->cellAt(1, 1)->text(QAccessible::Name), "Şeker, Tükendi");
    // Rows count from 0, so 3 is one past the last and gives null.
    EXPECT_FALSE(okunan()->cellAt(3, 0));

    // A cell is found again through its place on the screen and through the table's children.
    QAccessibleInterface *seker = okunan()->cellAt(1, 0);
    QAccessibleInterface *erisim = QAccessible::queryAccessibleInterface(tablo);
    const QPoint orta = seker->rect().center();
    EXPECT_EQ(erisim->childAt(orta.x(), orta.y()), seker);
    EXPECT_EQ(erisim->child(erisim->indexOfChild(seker)), seker);
    tablo->sec("2");
    // The interface was fetched before the selection changed and still reports the present state,
    // so it must not hold a copy of it.
    EXPECT_TRUE(seker->state().selected);
}

TEST_P(IkiKabukta, buttonsOfARowCanBePressed)
{
    QStringList basilanlar;
    auto islemler = tutarSutunu("İşlem", &Urun::fiyat); // in a column of figures too
    islemler.hucre = [&](const Urun &u) {
        // The id is copied into the action, because u is only a reference to a row and the action
        // runs later. "Sil" has an empty action, so a click on it adds nothing.
        return Hucre{.metin = {}, .dugmeler = {{"Sat", [&, id = u.id] { basilanlar << id; }}, {"Sil", {}}}};
    };
    auto *dugmeli = new VeriTablosu<Urun>(GetParam(), {metinSutunu("Ad", &Urun::ad), islemler}, 400);
    Pencere baska(sutun({dugmeli}));
    dugmeli->satirlariVer({{"1", "Çay", 12, 9}});
    // The button stands in a different place in each form, so the top of the table is clicked at
    // points 20 pixels apart across and 10 down. More than one hit shows that the button's surface
    // works, fewer than 10 that the rest of the row doesn't act as one.
    for (int y = 0; y < 120; y += 10) // wherever it has been painted
        for (int x = 0; x < dugmeli->width(); x += 20)
            QTest::mouseClick(dugmeli, Qt::LeftButton, {}, {x, y});
    EXPECT_GT(basilanlar.count("1"), 1);
    EXPECT_LT(basilanlar.size(), 10); // and nowhere else
}

TEST_F(Izgara, aClickBesideALinkSelectsTheRow)
{
    int acilma = 0;
    auto ad = metinSutunu("Ad", &Urun::ad);
    ad.hucre = [&](const Urun &u) { return Hucre{.metin = u.ad, .basinca = [&] { ++acilma; }}; };
    auto *baglantili = new VeriTablosu<Urun>(KabukTuru::Masaustu, {ad}, 400);
    Pencere baska(sutun({baglantili}));
    baglantili->satirlariVer({{"1", "Çay", 12, 9}});
    // The heading takes 36 pixels and a row 38, so 55 is the middle of the first row. At 18 the
    // click meets the name, at 300 the empty space to the right of it.
    QTest::mouseClick(baglantili, Qt::LeftButton, {}, {18, 55});
    EXPECT_EQ(acilma, 1);
    EXPECT_FALSE(baglantili->secili());
    QTest::mouseClick(baglantili, Qt::LeftButton, {}, {300, 55});
    EXPECT_EQ(acilma, 1);
    EXPECT_TRUE(baglantili->secili());
}

TEST_P(IkiKabukta, checksRowsAndAllOfThem)
{
    tablo->satirlariVer({{"1", "Çay", 12}, {"2", "Şeker", 0}});
    tablo->isaretlenir({"1", "yok"});
    // Only "1" of the two rows is marked, so the first click on the heading marks both; with all
    // of them marked, the second clears them.
    basligaTikla(20);
    EXPECT_EQ(tablo->isaretliler(), (QSet<QString>{"1", "2"})); // and nothing that is not shown
    basligaTikla(20);
    EXPECT_EQ(tablo->isaretliler(), QSet<QString>());
    const QRect ikinci = okunan()->cellAt(1, 0)->rect();
    // The cell's rectangle is in screen coordinates and has to be mapped back. The mark is sought
    // from the table's left edge, since the cell itself may begin further right.
    QTest::mouseClick(tablo, Qt::LeftButton, {}, tablo->mapFromGlobal(QPoint(0, ikinci.top())) + QPoint(26, 20));
    EXPECT_EQ(tablo->isaretliler(), QSet<QString>{"2"});
    // Marking a row is not selecting it.
    EXPECT_EQ(secili(), "");
}

TEST_P(IkiKabukta, aMarkGoesWithItsRowAndNotWithTheFilter)
{
    tablo->isaretlenir({"1", "3"});
    // Made after the first marks are set, so it counts only what follows: the search changes no
    // mark, and the new rows drop "1", which makes one signal.
    QSignalSpy degisim(tablo, &TabloGorunumu::isaretDegisti);
    tablo->ara("şeker");
    EXPECT_EQ(tablo->isaretliler(), (QSet<QString>{"1", "3"}));
    tablo->satirlariVer({{"2", "Şeker", 0}, {"3", "bal", 3}});
    EXPECT_EQ(tablo->isaretliler(), QSet<QString>{"3"});
    EXPECT_EQ(degisim.size(), 1);
}

TEST_F(Izgara, sortsByValueAndBackwardsOnTheSecondClick)
{
    basligaTikla(120); // by name, with the Turkish letters after z
    EXPECT_EQ(sira(), (QStringList{"3", "1", "2"}));
    // Price is the last column, so its heading is found from the right edge whatever the table's
    // width.
    const int fiyat = tablo->width() - 100;
    basligaTikla(fiyat);
    EXPECT_EQ(sira(), (QStringList{"1", "2", "3"})); // 9 before 10 before 100
    tablo->sec("1");
    basligaTikla(fiyat);
    EXPECT_EQ(sira(), (QStringList{"3", "2", "1"}));
    EXPECT_EQ(secili(), "1");
    // The chosen order outlives new rows: still by price and backwards, 50 comes before 9.
    tablo->satirlariVer({{"1", "Çay", 1, 9}, {"4", "Un", 1, 50}});
    EXPECT_EQ(sira(), (QStringList{"4", "1"}));
}

TEST_F(Izgara, hidesAndShowsColumns)
{
    const auto sec = [&](const QString &sutun) {
        QTest::mouseMove(pencere.dugme("Sütunları göster/gizle")); // from where it moves into the menu
        pencere.bas("Sütunları göster/gizle");
        // The menu has to be open by now, as it is found only as the active popup. The entry is
        // clicked at its place on screen, as a user would do it.
        auto *menu = qobject_cast<QMenu *>(QApplication::activePopupWidget());
        for (QAction *a : menu->actions())
            if (a->text() == sutun)
                QTest::mouseClick(menu, Qt::LeftButton, {}, menu->actionGeometry(a).center());
    };
    for (const char *sutun : {"Kod", "Ad", "Adet", "Fiyat"})
        sec(sutun);
    EXPECT_EQ(okunan()->columnCount(), 0);
    // Painting has to cope with a table that has no columns left.
    pencere.grab();
    sec("Ad");
    // Columns are counted among the visible ones, so "Ad" is now number 0 and not 1.
    EXPECT_EQ(okunan()->columnDescription(0), "Ad");
}

TEST_F(Izgara, theKeyboardReachesTheColumnsThatDoNotFit)
{
    pencere.resize(300, 300);
    // The right edge of the price column measured from the table's left edge; above the table's
    // width, it is cut off.
    const auto fiyat = [&] { return okunan()->cellAt(0, 3)->rect().right() - tablo->mapToGlobal(QPoint()).x(); };
    EXPECT_GT(fiyat(), tablo->width());
    for (int i = 0; i < 9; ++i)
        tusla(Qt::Key_Right);
    EXPECT_LE(fiyat(), tablo->width());
}

TEST_F(Izgara, exportsWhatIsShownWithAmountsAsNumbers)
{
    // Matches "Çay" and "bal" but not "Şeker", so the total is 9 + 100 = 109 without its 10.
    tablo->ara("a");
    const RaporVerisi veri = bekle(tablo->aktarimVerisi(true));
    EXPECT_EQ(veri.sutunlar.size(), 4);
    EXPECT_EQ(veri.satirlar, (QList<QList<RaporHucresi>>{{"1", "Çay", Ondalik(12), Ondalik(9)},
                                                         {"3", "bal", Ondalik(3), Ondalik(100)}}));
    EXPECT_EQ(veri.toplam->last(), RaporHucresi(Ondalik(109)));
}

TEST_F(Izgara, savesAnExcelFileWhereTheUserWants)
{
    const QTemporaryDir klasor;
    const QString yol = klasor.filePath("urunler.xlsx");
    int sorulan = 0;
    // Takes the place of the function that asks the user where to save, and keeps the old one. It
    // is a global, and the new one refers to a local variable, so it must be put back before the
    // test ends.
    const auto onceki =
        std::exchange(disDunya.kayitYeriSec, [yol, &sorulan](QPointer<QWidget>, DosyaIstegi istek) -> Gorev<QString> {
            EXPECT_TRUE(istek.dosyaAdi.startsWith("Urunler_"));
            ++sorulan;
            QPromise<void> sonra;
            sonra.start();
            // Keeps the question open for 50 ms, so the second and third press come while the
            // first is still waiting. The reference to sonra holds, since the coroutine is
            // suspended until it is finished.
            QTimer::singleShot(50, qApp, [&] { sonra.finish(); });
            co_await sonra.future();
            co_return yol;
        });
    Kap kap;
    tablo->aktarimVer(kap, "Ürünler");
    ASSERT_TRUE(olunca([&] { return pencere.dugme("Excel"); }));
    for (int i = 0; i < 3; ++i) // impatient
        pencere.bas("Excel");
    EXPECT_TRUE(olunca([&] { return pencere.yaziyor("Excel dosyası kaydedildi."); }));
    EXPECT_TRUE(QFile::exists(yol));
    EXPECT_EQ(sorulan, 1);
    disDunya.kayitYeriSec = onceki;
}

TEST_F(Izgara, aDoubleClickOpens)
{
    // Below the heading of 36 and the first row of 38, 10 pixels into the second row, which is
    // "2".
    const QPoint satir(150, 36 + 38 + 10);
    QTest::mouseClick(tablo, Qt::LeftButton, {}, satir);
    QTest::mouseDClick(tablo, Qt::LeftButton, {}, satir);
    EXPECT_EQ(acilan, "2");
}

// Worked out in the background, so that the window never waits for it.
TEST_F(Izgara, aLongListFollowsWhatIsAskedOfIt)
{
    QList<Urun> urunler;
    for (int i = 1; i <= 6000; ++i)
        urunler.append({QString::number(i), QString("Ürün %1").arg(i), i});
    const auto sayi = [&](int beklenen) { return olunca([&] { return tablo->satirSayisi() == beklenen; }); };
    AramaKutusu kutu("Ara");
    tablo->aramaKutusuVer(&kutu);
    tablo->satirlariVer(urunler);
    EXPECT_TRUE(sayi(6000));

    tablo->sec("1");
    kutu.setText("ürün 5");
    // Replaces the search just begun. "ürün 59" is found in 59, in 590 to 599 and in 5900 to 5999,
    // which makes 1 + 10 + 100 = 111 rows.
    kutu.setText("ürün 59");
    QTest::keyClick(&kutu, Qt::Key_Return); // too early: the selected row is about to go
    EXPECT_EQ(acilan, "");
    EXPECT_TRUE(sayi(111));
    EXPECT_EQ(secili(), "");
    // The first click sorts upwards and the second backwards, so the highest match, 5999, comes
    // first.
    basligaTikla(tablo->width() - 250); // by quantity
    basligaTikla(tablo->width() - 250);
    EXPECT_TRUE(olunca([&] { return tablo->satir(0).id == "5999"; }));

    tablo->hide();
    tablo->satirlariVer(urunler.first(5950)); // waits until someone looks
    tablo->show();
    // Search and order still hold for the new rows: 59, 590 to 599 and 5900 to 5950 make 1 + 10 +
    // 51 = 62, with 5950 on top.
    EXPECT_TRUE(sayi(62));
    EXPECT_EQ(tablo->satir(0).id, "5950");
}

TEST_F(Izgara, theFirstRowsStandUntilAllAreThere)
{
    QList<Urun> urunler;
    for (int i = 1; i <= 6000; ++i)
        urunler.append({QString::number(i), QString("Ürün %1").arg(i), i});
    tablo->birimVer("ürün");
    tablo->ilkSatirlariVer(urunler.first(2));
    EXPECT_TRUE(pencere.yaziyor("2+ ürün"));
    tablo->sec("2");
    // Asked for while only two rows are there, the export has to wait for the full list instead of
    // giving those two.
    auto aktarim = tablo->aktarimVerisi(false);
    tablo->satirlariVer(urunler);
    EXPECT_EQ(bekle(std::move(aktarim)).satirlar.size(), 6000);
    EXPECT_TRUE(pencere.yaziyor("6000 ürün"));
    EXPECT_EQ(secili(), "2");

    tablo->ilkSatirlariVer(urunler.first(2));
    basligaTikla(tablo->width() - 250); // which of all rows come first is not known yet
    EXPECT_EQ(sira(), QStringList());
    tablo->satirlariVer(urunler.first(3));
    EXPECT_EQ(sira(), (QStringList{"1", "2", "3"}));
}

// Cards are measured only when they come into view; scrolling must show none of that.
TEST(KartListesi, scrollsFromEndToEndWithoutAJump)
{
    auto *tablo = new VeriTablosu<Urun>(KabukTuru::Mobil, urunSutunlari(), 300);
    Pencere pencere(sutun({tablo}));
    pencere.resize(300, 400);
    QList<Urun> urunler;
    // Names of nought to six repetitions, and a badge on every third card, give cards of different
    // heights, so a guessed height would show as a jump.
    for (int i = 0; i < 300; ++i)
        urunler.append({QString::number(i), QString("Uzun adlı ürün ").repeated(i % 7), i % 3});
    tablo->satirlariVer(urunler);

    auto *okunan = QAccessible::queryAccessibleInterface(tablo)->tableInterface();
    auto *cubuk = tablo->findChild<QScrollBar *>();
    const int sonDeger = cubuk->maximum();
    int gorulen = 0;
    for (int adim = 0; cubuk->value() < sonDeger; ++adim) {
        ASSERT_LT(adim, 10'000);
        // Measuring a card must not change the length of the scroll bar, or its handle would move
        // under the pointer.
        ASSERT_EQ(cubuk->maximum(), sonDeger);
        const QRect once = okunan->cellAt(gorulen, 0)->rect();
        tablo->kaydir(7);
        const QRect sonra = okunan->cellAt(gorulen, 0)->rect();
        // An empty rectangle means that the card is no longer in view. Otherwise it must have
        // moved by exactly the 7 pixels asked for, except in the last step, which the end of the
        // list may cut short.
        if (sonra.isEmpty())
            ++gorulen; // left the view; the next card is now the first one
        else if (cubuk->value() < sonDeger)
            ASSERT_EQ(sonra.top(), once.top() - 7);
    }
    // At the end the last of the 300 cards must be in view, with its lower edge above that of the
    // table.
    const QRect sonKart = okunan->cellAt(299, 0)->rect();
    EXPECT_FALSE(sonKart.isEmpty());
    EXPECT_LT(sonKart.bottom(), tablo->mapToGlobal(QPoint(0, tablo->height())).y());
}

TEST(TabloAktarimi, theRowGivesWhatItsTextHoldsBesideANumber)
{
    const auto miktar = miktarSutunu("Miktar", "miktar");
    // The same number with a unit in its text. The export then has to carry both, 460 to calculate
    // with and "460 Adet" to print, while the plain column gives the number alone.
    auto birimli = miktar;
    birimli.metin = [](const Satir &s) { return s.metin("miktar") + " Adet"; };
    const QList<Sutun<Satir>> sutunlar{metinSutunu("Kod", "kod", {.sayisal = true}), miktar, birimli,
                                       tutarSutunu("Bakiye", "bakiye", {.yazi = bakiyeMetni})};
    const Satir satir{{"kod", "K1"}, {"miktar", "460"}, {"bakiye", "-5"}};
    const auto hucreler = aktarimSatiri(sutunlar, [&](const auto &s) { return s.metin(satir); }, &satir);
    EXPECT_EQ(hucreler,
              (QList<RaporHucresi>{"K1", Ondalik(460), YaziliSayi{460, "460 Adet"}, YaziliSayi{-5, "5,00 A"}}));

    const QList<RaporSutunu> basliklar = aktarimBasliklari(sutunlar);
    EXPECT_FALSE(basliklar[0].sayisal); // codes stand on the left, on paper too
    EXPECT_EQ(hucreMetni(hucreler[1], basliklar[1]), "460");
    EXPECT_EQ(hucreMetni(hucreler[3], basliklar[3]), "5,00 A");
}

TEST(TabloAktarimi, readsDaysAndAmounts)
{
    // tutar says whether the text comes from a column of amounts, and only there is it read as a
    // number: -12345 with one decimal place is -1234.5. A day needs two digits for day and month
    // and must exist, so 31 February stays text, as does an amount followed by a letter.
    const struct {
        const char *metin;
        bool tutar;
        RaporHucresi hucre;
    } ornekler[] = {
        {"−1.234,50 ₺", true, Ondalik::basamakli(-12345, 1)},
        {"−1.234,50 ₺", false, QString("−1.234,50 ₺")},
        {"05.01.2025", false, QDate(2025, 1, 5)},
        {"31.02.2025", false, QString("31.02.2025")},
        {"5.1.2025", false, QString("5.1.2025")},
        {"12,00 A", true, QString("12,00 A")},
    };
    for (const auto &o : ornekler)
        EXPECT_EQ(aktarimHucresi(o.metin, o.tutar), o.hucre) << o.metin;
}
