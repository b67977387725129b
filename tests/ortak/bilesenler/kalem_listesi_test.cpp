/*
 * Walks through a list of 500 lines of which only those near the view exist as widgets. The data
 * lives in veri: yap builds a line from it on demand, typing writes back to it, and kaldir
 * shortens it before it tells the list. That order matters, because a line built in between would
 * read the wrong entry. The tests follow the focus by the accessible names, which carry the line
 * number.
 */
#include "pencere.h"

#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/kalem_listesi.h"

namespace {

struct Kalemler : testing::Test {
    Kalemler()
    {
        liste->satirSayisiVer(int(veri.size()));
        once->setFocus();
    }
    QLayout *yap(int i)
    {
        auto *ad = metinKutusu(QString("Ad %1").arg(i));
        auto *miktar = new TutarKutusu(QString("Miktar %1").arg(i), {.deger = veri[i], .ondalik = 3});
        // textEdited comes from typing and not from setText, so filling a line doesn't write to
        // veri. Text that is no amount is stored as Ondalik(). The handler keeps the i it was
        // built with and is right only as long as its line has that number.
        QObject::connect(miktar, &QLineEdit::textEdited, liste,
                         [=, this] { veri[i] = miktar->deger().value_or(Ondalik()); });
        auto *sil = new IkonDugmesi("sil", QString("Sil %1").arg(i), 28, 16);
        // A click on it leaves the cursor in the field, and Tab passes it by.
        sil->setFocusPolicy(Qt::NoFocus);
        QObject::connect(sil, &QAbstractButton::clicked, liste, [=, this] { kaldir(i); });
        return satir({ad, miktar, sil});
    }
    void kaldir(int i)
    {
        // The second argument of satirSayisiVer names the line that went, so that the list can put
        // the focus on the one that takes its place.
        veri.removeAt(i);
        liste->satirSayisiVer(int(veri.size()), i);
    }
    QString odak() const { return QApplication::focusWidget()->accessibleName(); }
    bool gorunur() const { return !QApplication::focusWidget()->visibleRegion().isEmpty(); }

    QList<Ondalik> veri = QList<Ondalik>(500, Ondalik(1));
    QLineEdit *once = new QLineEdit;
    KalemListesi *liste = new KalemListesi({.kaldir = [this](int i) { kaldir(i); }}, [this](int i) { return yap(i); });
    QLineEdit *sonra = new QLineEdit;
    Pencere pencere{sutun({once, liste, sonra})};
};

} // namespace

TEST_F(Kalemler, theKeyboardReachesEveryLineAndGoesOnBehindThem)
{
    tusla(Qt::Key_Tab);
    EXPECT_EQ(odak(), "Ad 0");
    tusla(Qt::Key_Tab);
    for (int i = 0; i < 500; ++i) {
        ASSERT_EQ(odak(), QString("Miktar %1").arg(i));
        ASSERT_TRUE(gorunur());
        yazdir(QString::number(i));
        // Return and Down take turns, and both must lead to the amount of the next line. What is
        // typed replaces the old amount instead of following it.
        tusla(i % 2 ? Qt::Key_Return : Qt::Key_Down);
    }
    for (int i = 0; i < 500; ++i)
        ASSERT_EQ(veri[i], Ondalik(i));
    // The last line was left with Return, as 499 is odd, so these digits must not reach its
    // amount.
    yazdir("8690000000017"); // a scan too many
    EXPECT_EQ(veri.last(), Ondalik(499));
    tusla(Qt::Key_Backtab);
    EXPECT_EQ(odak(), "Miktar 499");
    tusla(Qt::Key_Down);
    EXPECT_EQ(odak(), "Miktar 499");
    // Lines given up earlier may still wait for deletion and would be counted below.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_LT(liste->findChildren<QLineEdit *>().size(), 50); // only lines near the view exist

    tusla(Qt::Key_Tab);
    EXPECT_EQ(QApplication::focusWidget(), sonra);
    tusla(Qt::Key_Backtab);
    EXPECT_EQ(odak(), "Miktar 499");
    tusla(Qt::Key_Backtab);
    tusla(Qt::Key_Backtab);
    EXPECT_EQ(odak(), "Miktar 498");
    tusla(Qt::Key_Up);
    EXPECT_EQ(odak(), "Miktar 497");

    liste->odaklan(0);
    tusla(Qt::Key_Backtab);
    EXPECT_EQ(QApplication::focusWidget(), once);
}

TEST_F(Kalemler, theKeyboardBeginsInTheLineThatWasJustAdded)
{
    liste->goster(250);
    tusla(Qt::Key_Tab);
    EXPECT_EQ(odak(), "Ad 250");
}

TEST_F(Kalemler, aLineKeepsTheCursorHoweverFarTheListIsScrolled)
{
    liste->odaklan(3);
    tusla(Qt::Key_Tab);
    yazdir("4");
    liste->verticalScrollBar()->setValue(20'000);
    EXPECT_FALSE(gorunur());
    // The line has to live on out of sight: this 2 joins the 4 typed before the scrolling to make
    // 42, and the list scrolls back.
    yazdir("2");
    EXPECT_TRUE(gorunur());
    EXPECT_EQ(veri[3], Ondalik(42));
}

TEST_F(Kalemler, whatTheOwnerChangesIsShown)
{
    liste->goster(250);
    veri[250] = Ondalik(7);
    // The line was built while veri[250] was 1, and the list can't know of the change until it is
    // told.
    liste->yenile(250);
    liste->odaklan(250);
    tusla(Qt::Key_Tab);
    EXPECT_EQ(qobject_cast<QLineEdit *>(QApplication::focusWidget())->text(), "7,000");

    veri[250] = Ondalik(8); // while the cursor stands in it
    liste->yenile(250);
    EXPECT_EQ(qobject_cast<QLineEdit *>(QApplication::focusWidget())->text(), "8,000");
    EXPECT_EQ(odak(), "Miktar 250");
}

TEST_F(Kalemler, theNextLineTakesThePlaceOfARemovedOne)
{
    for (int i = 0; i < 500; ++i)
        veri[i] = Ondalik(i);
    liste->odaklan(498);
    tusla(Qt::Key_Tab);
    // Entry 499 moves up to 498 and gets the cursor in the same column. Ctrl+Delete then removes
    // that one, and as nothing follows it, the focus goes back to 497.
    pencere.bas("Sil 498");
    EXPECT_EQ(odak(), "Miktar 498");
    yazdir("5");
    EXPECT_EQ(veri.last(), Ondalik(5));
    tusla(Qt::Key_Delete, Qt::ControlModifier);
    EXPECT_EQ(odak(), "Miktar 497");
    EXPECT_EQ(veri.last(), Ondalik(497));

    veri.resize(1);
    liste->satirSayisiVer(1);
    // No line is left to take the focus, so it goes to the field behind the list.
    pencere.bas("Sil 0");
    EXPECT_EQ(QApplication::focusWidget(), sonra);
}

TEST(KalemListesi, tabGoesOnBehindAChoice)
{
    auto *liste = new KalemListesi({}, [](int i) {
        auto *kdv = new SecimKutusu<int>({{1, "%1"}, {20, "%20"}}, 20);
        kdv->setAccessibleName(QString("KDV %1").arg(i));
        return satir({kdv, metinKutusu(QString("Ad %1").arg(i))});
    });
    liste->satirSayisiVer(2);
    Pencere pencere{sutun({liste})};
    // Starts on KDV 0, so the first Tab has to get from the choice to the name beside it.
    liste->odaklan(0);
    QStringList gezilen;
    for (int i = 0; i < 3; ++i) {
        tusla(Qt::Key_Tab);
        gezilen << QApplication::focusWidget()->accessibleName();
    }
    EXPECT_EQ(gezilen, QStringList({"Ad 0", "KDV 1", "Ad 1"}));
}
