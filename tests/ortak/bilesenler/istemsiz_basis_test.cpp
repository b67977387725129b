/*
 * Tells presses that somebody means from those that come by themselves: a held key, a barcode
 * scanner that types, the second tap of a double one. Most of the tests build key events with
 * timestamps of their own from the running clock an, because the time between two events decides
 * what they count for. basildi counts what gets through to the button. The tests of SecimKutusu
 * check the other side, that text typed at a human pace finds the right entry.
 */
#include "pencere.h"

#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/istemsiz_basis.h"
#include "ortak/bilesenler/secim.h"

namespace {
struct IstemsizBasis : testing::Test {
    IstemsizBasis()
    {
        // The button fills the window, so it also lies where the button of a question comes up
        // later.
        dugme->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
        QObject::connect(dugme, &QAbstractButton::clicked, &pencere, [this] { ++basildi; });
    }
    void rakamVe(Qt::Key tus, ulong ara) // ms after the digit
    {
        // Sends 5 and then tus, each pressed and released in one moment. With ara 2 the digit
        // comes at +2 and the key at +4, as from a scanner; with 200 they come at +200 and +400,
        // as by hand.
        for (const auto &[basilan, yazi] : {std::pair(Qt::Key_5, "5"), std::pair(tus, "")}) {
            an += ara;
            for (const auto tur : {QEvent::KeyPress, QEvent::KeyRelease}) {
                QKeyEvent e(tur, basilan, {}, yazi);
                e.setTimestamp(an);
                QCoreApplication::sendEvent(dugme, &e);
            }
        }
    }

    ulong an = 2'000'000'000;
    AracDugmesi *const dugme = new AracDugmesi("Öde");
    // Stands after dugme, since members are initialised in this order and the layout needs the
    // button.
    Pencere pencere{sutun({dugme})};
    int basildi = 0;
};
} // namespace

TEST_F(IstemsizBasis, aHeldKeyPressesOnce)
{
    dugme->setFocus();
    for (Qt::Key tus : {Qt::Key_Return, Qt::Key_Space, Qt::Key_F9}) {
        // The last argument marks the event as a repetition of a held key. None of the three may
        // click, while the ordinary Return afterwards does.
        QKeyEvent tekrar(QEvent::KeyPress, tus, {}, {}, true);
        QCoreApplication::sendEvent(dugme, &tekrar);
    }
    EXPECT_EQ(basildi, 0);
    tusla(Qt::Key_Return);
    EXPECT_EQ(basildi, 1);
}

// X11 says so of a release and a press of one moment, which Qt doesn't always take for a repetition.
TEST_F(IstemsizBasis, aKeyHeldInADialogIsNoShortcutOfThePageBelow)
{
    for (const ulong ara : {0, 100}) {
        // Release and next press share a timestamp in the first round, so the press counts as a
        // repetition and is swallowed. In the second round 100 ms lie between them and it goes
        // through.
        QKeyEvent birak(QEvent::KeyRelease, Qt::Key_F9, {});
        birak.setTimestamp(an += 1000);
        QKeyEvent basar(QEvent::ShortcutOverride, Qt::Key_F9, {});
        basar.setTimestamp(an + ara);
        basar.ignore();
        QCoreApplication::sendEvent(dugme, &birak);
        QCoreApplication::sendEvent(dugme, &basar);
        EXPECT_EQ(basar.isAccepted(), !ara);
    }
}

TEST_F(IstemsizBasis, aHeldKeyGoesOnWriting)
{
    QPlainTextEdit not_(&pencere);
    not_.show();
    // Only buttons and shortcuts are to ignore a repetition; in a text field it still adds a line.
    QKeyEvent tekrar(QEvent::KeyPress, Qt::Key_Return, {}, "\r", true);
    QCoreApplication::sendEvent(&not_, &tekrar);
    EXPECT_EQ(not_.toPlainText(), "\n");
}

TEST_F(IstemsizBasis, aScannerPressesNoButton)
{
    for (Qt::Key tus : {Qt::Key_Return, Qt::Key_Space})
        rakamVe(tus, 2);
    EXPECT_EQ(basildi, 0);
    // An ordinary press still works after the scan, so the button isn't blocked for good.
    dugme->setFocus();
    tusla(Qt::Key_Return);
    EXPECT_EQ(basildi, 1);
}

TEST_F(IstemsizBasis, keysThatHadToWaitWereTypedByHand)
{
    for (Qt::Key tus : {Qt::Key_Return, Qt::Key_Space})
        rakamVe(tus, 200);
    EXPECT_EQ(basildi, 2);
}

TEST_F(IstemsizBasis, aScannerChangesNoChoice)
{
    SecimKutusu<int> kdv({{1, "1"}, {10, "10"}, {20, "20"}}, 8); // a rate that is not on offer any more
    kdv.show();
    kdv.setFocus();
    // Neither 20 nor another entry may be taken from the scanned digits, although they begin with
    // 20.
    okut("207");
    EXPECT_EQ(kdv.deger(), 8);
    QTest::qWait(QApplication::keyboardInputInterval() + 50); // what follows sooner is searched for with it
    QTest::keyClick(&kdv, '2');
    EXPECT_EQ(kdv.deger(), 20);
}

TEST_F(IstemsizBasis, aNameIsChosenByAllItsWords)
{
    // Both Fatmas fit "fatma" and the y decides for 3; "şube 12" must not stop at Şube 1. The last
    // three need Turkish case rules: i belongs to İ, and ı to I.
    for (const auto &[yazilan, secilen] : {std::pair("fatma y", 3), std::pair("şube 12", 5), std::pair("iz", 7),
                                           std::pair("ısp", 6), std::pair("IŞI", 8)}) {
        SecimKutusu<int> kutu({{1, "Ayten Demir"},
                               {2, "Fatma Arslan"},
                               {3, "Fatma Yıldız"},
                               {4, "Şube 1"},
                               {5, "Şube 12"},
                               {6, "Isparta"},
                               {7, "İzmir"},
                               {8, "Işık Market"}});
        kutu.show();
        kutu.setFocus();
        an += 1000;
        for (const QChar harf : QString(yazilan)) {
            // Letters all come as Key_A, so the search has to go by the text of the event. Space
            // is sent as itself, because it would normally open the list, and here it must be part
            // of the name.
            QKeyEvent e(QEvent::KeyPress, harf == ' ' ? Qt::Key_Space : Qt::Key_A, {}, harf);
            e.setTimestamp(an += 100);
            QCoreApplication::sendEvent(&kutu, &e);
        }
        EXPECT_FALSE(QApplication::activePopupWidget());
        EXPECT_EQ(kutu.deger(), secilen) << yazilan;
    }
}

TEST_F(IstemsizBasis, aFigureIsChosenAsAWhole)
{
    SecimKutusu<int> sayi({{2, "2"}, {3, "3"}, {10, "10"}, {24, "24"}, {36, "36"}}, 3);
    SecimKutusu<int> kdv({{0, "%0"}, {1, "%1"}, {10, "%10"}, {20, "%20"}}, 20);
    SecimKutusu<int> ay({{11, "2026-11"}, {12, "2026-12"}, {1, "2027-01"}}, 1);
    SecimKutusu<int> tevkifat({{603, "603 7/10"}, {615, "615 7/10"}}, 615);
    const auto yaz = [&](SecimKutusu<int> &kutu, const char *rakamlar, ulong ara = 100) {
        an += 1000;
        for (const QChar c : QString(rakamlar)) {
            // For digits, the space, - and / the character code is also the Qt key code.
            QKeyEvent e(QEvent::KeyPress, c.unicode(), {}, c);
            e.setTimestamp(an += ara);
            QCoreApplication::sendEvent(&kutu, &e);
        }
        return kutu.deger();
    };
    // 3 must not end at 36, and a second 2 must stay at 2 and not go on to 24, as a search by
    // first letters would.
    for (const int n : {3, 2, 2, 36, 3, 24, 10})
        EXPECT_EQ(yaz(sayi, QByteArray::number(n)), n);
    for (const int oran : {10, 1, 1, 0, 20})
        EXPECT_EQ(yaz(kdv, QByteArray::number(oran)), oran);
    // The 1 alone would fit %1, but 18 as a whole fits nothing, so the box is back at the 20 it
    // had before.
    EXPECT_EQ(yaz(kdv, "18"), 20); // not on offer any more
    // Even 800 ms between the digits still make one number, 10 and not 1 followed by 0.
    EXPECT_EQ(yaz(kdv, "10", 800), 10);
    EXPECT_EQ(yaz(ay, "2026-12"), 12);
    EXPECT_EQ(yaz(tevkifat, "603 7/10"), 603);

    for (const int oran : {1, 10, 20, 1, 1}) {
        kdv.showPopup();
        kdv.view()->keyboardSearch({}); // a while later
        for (const QChar c : QString::number(oran))
            QTest::keyClick(kdv.view(), c.toLatin1());
        QTest::keyClick(kdv.view(), Qt::Key_Return);
        EXPECT_EQ(kdv.deger(), oran) << "in the open list";
    }
}

TEST_F(IstemsizBasis, theSecondTapAnswersNoQuestion)
{
    std::optional<bool> cevap;
    const auto sor = [&]() -> Gorev<> { cevap = co_await onayIste(&pencere, "Sil", "Evet", "Silinsin mi?", true); };
    (void)sor();
    const QAbstractButton *evet = pencere.dugme("Evet");
    // The first question is opened just to learn where its button lies; the spot is worked out
    // before Escape closes it.
    const QPoint yer = evet->mapTo(&pencere, evet->rect().center());
    tusla(Qt::Key_Escape);
    ASSERT_TRUE(olunca([&] { return cevap == false; }));
    cevap.reset();

    QObject::connect(dugme, &QAbstractButton::clicked, &pencere, [&] { (void)sor(); });
    // The first press hits the large button and opens the question, and the second lands on Evet,
    // which has just come up under it. basildi stays at 1 and cevap empty.
    QTest::mouseDClick(pencere.windowHandle(), Qt::LeftButton, {}, yer);
    QCoreApplication::processEvents();
    QTest::lastMouseTimestamp -= 300; // ms, so that this comes soon after; no finger hits the same spot again
    QTest::mouseClick(pencere.windowHandle(), Qt::LeftButton, {}, yer + QPoint(20, 5));
    EXPECT_EQ(basildi, 1);
    EXPECT_FALSE(cevap);
    QTest::mouseClick(pencere.windowHandle(), Qt::LeftButton, {}, yer);
    EXPECT_TRUE(olunca([&] { return cevap == true; }));
}

TEST_F(IstemsizBasis, theSecondTapTakesNoSecondRowAway)
{
    QStringList gidenler;
    for (const QString ad : {"Çay", "Ayran"}) {
        auto *sil = new AracDugmesi(ad);
        auto *satirdaki = new QWidget;
        satirdaki->setLayout(satir({sil}));
        ayriBasilir(satirdaki);
        // Each row goes in at the top, so Ayran stands above Çay, and Çay moves up to the same
        // spot when Ayran goes.
        static_cast<QBoxLayout *>(pencere.layout())->insertWidget(0, satirdaki);
        QObject::connect(sil, &QAbstractButton::clicked, satirdaki, [&, ad, satirdaki] {
            gidenler << ad;
            // Not deleted at once, since the button inside the row is still sending its signal.
            satirdaki->deleteLater();
        });
    }
    QTest::qWait(20);
    const QPoint yer = pencere.dugme("Ayran")->mapTo(&pencere, QPoint(9, 9));
    const auto dokun = [&] {
        QTest::mouseClick(pencere.windowHandle(), Qt::LeftButton, {}, yer);
        QTest::qWait(20); // the next row has its place
    };
    dokun();
    // QTest lets time pass between clicks by its own count; setting it back makes the next tap
    // follow too soon to be meant for Çay.
    QTest::lastMouseTimestamp -= 300;
    dokun();
    EXPECT_EQ(gidenler, QStringList{"Ayran"});
    dokun();
    EXPECT_EQ(gidenler, (QStringList{"Ayran", "Çay"}));
}
