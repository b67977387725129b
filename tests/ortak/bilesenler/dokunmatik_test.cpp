/*
 * Tries the widgets made for fingers: chips, a keypad, product cards, a scrolling strip and a
 * period picker. Taps and swipes are sent as mouse events, and callbacks or signals collect what
 * each widget reports. The common rule is that a tap counts once, a swipe scrolls without choosing
 * anything, and a period is reported only when it has really changed.
 */
#include "ortak/bilesenler/cip.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/tus_takimi.h"
#include "ortak/bilesenler/urun_izgarasi.h"
#include "pencere.h"

#include <QAccessible>

// Goes through the window as a whole, so that the widget under the finger and the scroller both
// get their part. The way is cut into 20 steps with a delay of 5 ms each, because a single jump
// would not look like a swipe: from 500 to 100 each step is 20 pixels.
static void parmaklaKaydir(const QWidget &pencere, QPoint ilk, QPoint son)
{
    QWindow *ekran = pencere.windowHandle();
    QTest::mousePress(ekran, Qt::LeftButton, {}, ilk);
    for (int i = 1; i <= 20; ++i)
        QTest::mouseMove(ekran, ilk + (son - ilk) * i / 20, 5);
    QTest::mouseRelease(ekran, Qt::LeftButton, {}, son);
}

TEST(Cip, isReadAsWhatItIs)
{
    // A chip that is given a state is announced as a check box, one without it as a button.
    auto *secilen = new Cip("Gel-Al", {.secili = false});
    auto *yapan = new Cip("Notu değiştir");
    const Pencere pencere(sutun({secilen, yapan}));
    secilen->setFocus();
    tusla(Qt::Key_Return);
    const auto okunan = [](QWidget *w) { return QAccessible::queryAccessibleInterface(w); };
    EXPECT_EQ(okunan(secilen)->role(), QAccessible::CheckBox);
    EXPECT_TRUE(okunan(secilen)->state().checked);
    EXPECT_EQ(okunan(yapan)->role(), QAccessible::Button);
    EXPECT_EQ(okunan(yapan)->text(QAccessible::Name), "Notu değiştir");
}

TEST(TusTakimi, givesEachTapThoughTheyComeQuickly)
{
    QStringList tuslar;
    Pencere pencere(sutun({new TusTakimi([&](const QString &tus) { tuslar << tus; })}));
    pencere.bas("1");
    pencere.bas("00");
    // Qt reports a quick second press as a double click and not as another press. The keypad has
    // to give 00 for it too.
    QTest::mouseDClick(pencere.dugme("00"), Qt::LeftButton); // the second tap of a quick pair
    QTest::mouseRelease(pencere.dugme("00"), Qt::LeftButton);
    pencere.bas("Son haneyi sil");
    EXPECT_EQ(tuslar, (QStringList{"1", "00", "00", "⌫"}));
}

TEST(UrunKartlari, aTapPicksAndASwipeScrolls)
{
    QList<UrunKarti> urunler;
    // Enough cards that the list is longer than the window and can scroll.
    for (int i = 0; i < 200; ++i)
        urunler << UrunKarti{QString::number(i), i, i, {}};
    QList<int> secilenler;
    auto *izgara = new UrunKartlari([&](int sira) { secilenler << sira; });
    izgara->ver(urunler, true);
    const Pencere pencere(sutun({izgara}));
    QWidget *alan = izgara->viewport();
    QTest::mouseClick(alan, Qt::LeftButton, {}, {40, 40});
    QTest::mouseClick(alan, Qt::RightButton, {}, {40, 40});
    EXPECT_EQ(secilenler, QList<int>{0});

    parmaklaKaydir(pencere, {60, 500}, {60, 100});
    // The scroller moves on in its own time after the finger has left, so the test waits.
    EXPECT_TRUE(olunca([&] { return izgara->verticalScrollBar()->value() > 100; }));
    EXPECT_EQ(secilenler, QList<int>{0});
}

TEST(YatayKaydirma, aSwipeThatBeginsOnAPillPressesNothing)
{
    auto *cipler = satir({}, 8);
    int basilma = 0;
    for (int i = 0; i < 40; ++i) {
        auto *cip = new Cip(QString("Grup %1").arg(i), {.secili = false, .boy = parmak});
        QObject::connect(cip, &QAbstractButton::clicked, [&] { ++basilma; });
        cipler->addWidget(cip);
    }
    auto *serit = new YatayKaydirma(cipler);
    Pencere pencere(sutun({serit, esnek()}));
    parmaklaKaydir(pencere, {500, 30}, {100, 30});
    EXPECT_TRUE(olunca([&] { return serit->horizontalScrollBar()->value() > 100; }));
    EXPECT_EQ(basilma, 0);
    // The strip may still be gliding from the swipe. Unless it is stopped, it could leave position
    // 0 again and carry the pill away from under the click.
    QScroller::scroller(serit->viewport())->stop();
    serit->horizontalScrollBar()->setValue(0);
    pencere.bas("Grup 1");
    EXPECT_EQ(basilma, 1);
}

TEST(DonemSecici, aDateThatCannotBeReadLeavesThePeriodAsItIs)
{
    int verilen = 0;
    // The picker asks for the day through a lambda that holds this by reference, so the test can
    // let a day pass by changing it.
    QDate bugun(2026, 5, 31);
    auto *secici = new DonemSecici([&](QDate, QDate) { ++verilen; }, [&] { return bugun; });
    auto *sonraki = new QLineEdit;
    const Pencere pencere(sutun({secici, sonraki}));
    const auto alanlar = secici->findChildren<QLineEdit *>();
    // Neither an impossible day nor an empty field is a date. On losing the focus the field goes
    // back to the date it had, and nothing is reported.
    for (const char *metin : {"32.05.2026", ""}) {
        alanlar[0]->setFocus();
        alanlar[0]->selectAll();
        tusla(Qt::Key_Delete);
        yazdir(metin);
        sonraki->setFocus();
        EXPECT_EQ(alanlar[0]->text(), "01.05.2026");
    }
    EXPECT_EQ(verilen, 0);

    // On the same day there is nothing new to report. One day later 31 May has become 1 June, and
    // the period moves with it.
    secici->bugunuAl();
    EXPECT_EQ(verilen, 0);
    bugun = bugun.addDays(1);
    secici->bugunuAl(); // "Bu ay" is June by now
    EXPECT_EQ(verilen, 1);
    EXPECT_EQ(secici->ilk(), QDate(2026, 6, 1));
}

TEST(DonemSecici, givesWholePeriodsAndDatesInTheirOrder)
{
    QStringList verilenler;
    auto *secici = new DonemSecici(
        [&](QDate ilk, QDate son) { verilenler << ilk.toString(Qt::ISODate) + ' ' + son.toString(Qt::ISODate); },
        [] { return QDate(2026, 5, 31); });
    const Pencere pencere(sutun({secici}));
    EXPECT_EQ(secici->son(), QDate(2026, 5, 31));
    pencere.bul<DilimliSecim>()->setFocus();
    // Each step to the right reports at once: last month, this quarter, this year, last year. Last
    // month is taken whole and ends on 30 April, although today is the 31st.
    for (int i = 0; i < 4; ++i)
        tusla(Qt::Key_Right);
    EXPECT_EQ(verilenler, (QStringList{"2026-04-01 2026-04-30", "2026-04-01 2026-06-30", "2026-01-01 2026-12-31",
                                       "2025-01-01 2025-12-31"}));

    verilenler.clear();
    auto *son = pencere.bul<QLineEdit>();
    son->setFocus();
    son->selectAll();
    // The period now runs from 2025-01-01 to 2025-12-31. The new end lies before its beginning, so
    // the two dates are reported the other way round.
    yazdir("01.02.2024");
    EXPECT_TRUE(verilenler.isEmpty()); // he may still be typing
    tusla(Qt::Key_Return);
    EXPECT_EQ(verilenler, QStringList{"2024-02-01 2025-01-01"});
    // Return has already reported this period, so leaving the field must not do it again.
    tusla(Qt::Key_Tab);
    EXPECT_EQ(verilenler.size(), 1);
    // Typed dates move the choice off the ready-made periods.
    EXPECT_EQ(pencere.bul<DilimliSecim>()->secilen(), 5);
}
