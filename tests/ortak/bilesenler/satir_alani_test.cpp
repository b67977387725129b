/*
 * Tests a list that shows 5000 records with a few row widgets, which it fills again as it scrolls.
 * The fixture keeps the records in idler and gives the list functions that make a row, fill it for
 * a position and tell its height. After a change to idler, ver must be called, because positions
 * are looked up in idler itself. The tests press rows and buttons while records move beneath them.
 */
#include "ortak/bilesenler/satir_alani.h"

#include "ortak/bilesenler/dugme.h"
#include "pencere.h"

namespace {
struct UzunSatirlar : testing::Test {
    UzunSatirlar()
    {
        for (int i = 0; i < 5000; ++i)
            idler << QString::number(i);
        alan->ver(idler);
        QObject::connect(alan, &SatirAlani::acildi, alan, [this](int sira) { acilan = idler[sira]; });
    }
    QWidget *yeniSatir()
    {
        auto *dugme = new AracDugmesi("");
        // Reads the text at the click, since the same button shows other records later.
        QObject::connect(dugme, &QAbstractButton::clicked, dugme, [=, this] { basilan = dugme->text(); });
        auto *satirlik = new QWidget; // which reads out what it shows
        satirlik->setLayout(satir({dugme, esnek()}));
        return satirlik;
    }

    QStringList idler;
    QString basilan;
    QString acilan;
    SatirAlani *const alan = new SatirAlani(
        {.yap = [this] { return yeniSatir(); },
         .goster =
             [this](QWidget *satir, int sira) {
                 satir->findChild<AracDugmesi *>()->setText(idler[sira]);
                 satir->setAccessibleName("Kayıt " + idler[sira]);
             },
         .boy = [](int) { return 50; }});
    Pencere pencere{sutun({esnek(alan)})};
};
} // namespace

TEST_F(UzunSatirlar, fewWidgetsShowThousandsOfRecords)
{
    alan->setFocus();
    tusla(Qt::Key_End);
    EXPECT_TRUE(pencere.dugme("4999"));
    // Rows of 50 in a window 700 high make about 14 in view.
    EXPECT_LT(pencere.findChildren<AracDugmesi *>().size(), 20);
    tusla(Qt::Key_Up);
    tusla(Qt::Key_Return);
    EXPECT_EQ(acilan, "4998");

    tusla(Qt::Key_Home);
    pencere.bas("3");
    EXPECT_EQ(basilan, "3");
    idler = {"7", "8"}; // the selected record has gone
    alan->ver(idler);
    EXPECT_FALSE(pencere.dugme("3"));
    EXPECT_EQ(alan->secili(), -1);
    // At 50 a row, 75 lies in the second one, and 400 is to the right of its button.
    QTest::mouseClick(alan->viewport()->childAt(400, 75), Qt::LeftButton);
    EXPECT_EQ(acilan, "8");
}

// The list moves on between press and release, or while a button has the keyboard.
TEST_F(UzunSatirlar, whatIsMeantForOneRecordReachesNoOther)
{
    QAbstractButton *ilk = pencere.dugme("0");
    QTest::mousePress(ilk, Qt::LeftButton);
    ilk->setFocus();
    // Scrolls on by 1000 rows, so the pressed button now shows another record. The release must
    // not count, and the keyboard goes back to the list.
    alan->verticalScrollBar()->setValue(50 * 1000);
    EXPECT_NE(ilk->text(), "0");
    QTest::mouseRelease(ilk, Qt::LeftButton);
    EXPECT_EQ(basilan, "");
    EXPECT_TRUE(alan->hasFocus());
}

TEST_F(UzunSatirlar, aRowIsOpenedOnlyByWhoPressedIt)
{
    QAbstractButton *satir = pencere.dugme("Kayıt 2");
    ASSERT_TRUE(satir);
    QTest::mousePress(satir, Qt::LeftButton, {}, {400, 20});
    idler.prepend("yeni"); // another record comes to lie under the finger
    alan->ver(idler);
    QTest::mouseRelease(satir, Qt::LeftButton, {}, {400, 20});
    EXPECT_EQ(acilan, "");
    pencere.dugme("Kayıt 2")->click(); // as a screen reader does
    EXPECT_EQ(acilan, "2");
    // The new record in front moved "2" from position 2 to 3.
    EXPECT_EQ(alan->secili(), 3);

    // A scanner types on whatever has the keyboard, and ends with Enter.
    acilan.clear();
    alan->setFocus();
    okut("8690");
    // The scan ends with Enter while a row is selected, and that Enter must not open it.
    EXPECT_EQ(acilan, "");

    alan->basaDon();
    EXPECT_EQ(alan->secili(), -1);
    alan->clearFocus();
    // Coming in by Tab selects the first row when none is selected.
    alan->setFocus(Qt::TabFocusReason);
    EXPECT_EQ(alan->secili(), 0);
}
