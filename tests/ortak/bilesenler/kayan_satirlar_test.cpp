/*
 * Scrolls through lists of up to 5000 records that are shown by a few widgets used over and over.
 * KayanSatirlar gets one function that makes an empty row and one that fills it from a record; ver
 * hands it the records. Row heights differ widely and are known only after a row has been laid
 * out, so the tests wait with olunca and compare positions in the viewport. They also check that a
 * row with the focus stays with its record.
 */
#include "pencere.h"

#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/kayan_satirlar.h"

namespace {
struct KayanSatir : QWidget {
    KayanSatir()
    {
        setLayout(satir({esnek(yazi), dugme}));
        // Counts the rows ever made and is never lowered, so a small number proves that rows are
        // used again and not just deleted.
        ++kac;
    }
    Yazi *yazi = (new Yazi({}, yaziTipi(13)))->sarili();
    AracDugmesi *dugme = new AracDugmesi("Aç");
    inline static int kac = 0;
};

struct KayanListe : testing::Test {
    KayanListe() { KayanSatir::kac = 0; }
    static QList<QJsonObject> kayitlar(int kac)
    {
        QList<QJsonObject> sonuc;
        for (int i = 0; i < kac; ++i) // a quarter of them is much higher than the others
            sonuc << QJsonObject{{"id", i},
                                 {"metin", QString("%1.").arg(i) + QString(" uzun").repeated(i % 4 ? 0 : 900)}};
        return sonuc;
    }
    QWidget *satiri(int no) const
    {
        // The dot keeps record 1 from matching 10 or 100, and hidden rows are left out because
        // they may still carry an old text. Null means that the record has no visible row.
        for (auto *y : liste->findChildren<QLabel *>())
            if (y->isVisible() && y->text().startsWith(QString("%1.").arg(no)))
                return y->parentWidget();
        return nullptr;
    }
    // Counts from the top of the viewport, so a row above it gives a negative number. The record
    // must have a visible row, or this follows a null pointer.
    int yeri(int no) const { return satiri(no)->mapTo(form->viewport(), QPoint()).y(); }

    KayanSatirlar *liste = new KayanSatirlar(
        [] { return new KayanSatir; },
        [](QWidget *w, const QJsonObject &k) { static_cast<KayanSatir *>(w)->yazi->setText(k["metin"].toString()); });
    Kaydirma *form = new Kaydirma(pay(sutun({liste, esnek()}), 0));
    Pencere pencere{sutun({form})};
    QScrollBar *cubuk = form->verticalScrollBar();
};
} // namespace

TEST_F(KayanListe, ofThousandsOnlyThoseInViewExist)
{
    liste->ver(kayitlar(5000));
    EXPECT_TRUE(satiri(0));
    ASSERT_TRUE(olunca([&] { return cubuk->maximum() > 5000; }));
    cubuk->setValue(cubuk->maximum());
    const auto sonda = [&] {
        return satiri(4999) && yeri(4999) + satiri(4999)->height() == form->viewport()->height();
    };
    EXPECT_TRUE(olunca(sonda));
    // Heights measured late could still move the end, so the last row must sit exactly at the
    // lower edge after a pause as well.
    QTest::qWait(50);
    EXPECT_TRUE(sonda());
    EXPECT_LT(KayanSatir::kac, 50);

    liste->basaDon();
    liste->ver(kayitlar(2));
    EXPECT_TRUE(olunca([&] { return satiri(0) && satiri(1) && cubuk->maximum() == 0; }));
    EXPECT_FALSE(satiri(4999));
}

TEST_F(KayanListe, whatIsReadStaysInItsPlace)
{
    liste->ver(kayitlar(1000));
    ASSERT_TRUE(olunca([&] { return cubuk->maximum() > 20000; }));
    cubuk->setValue(20000); // nobody knows the height of those above
    int ilk = 0;
    // Finds the first row whose top is in view; it serves as the mark for the scrolling below.
    while (!satiri(ilk) || yeri(ilk) < 0)
        ++ilk;
    for (int adim = 0; adim < 40; ++adim) {
        const int once = yeri(ilk);
        cubuk->setValue(cubuk->value() - 30);
        QCoreApplication::processEvents();
        ASSERT_TRUE(satiri(ilk));
        // Scrolling up brings in rows whose height was only assumed until now. The difference must
        // be made up for, so that the mark moves by exactly 30 pixels and doesn't jump.
        EXPECT_EQ(yeri(ilk), once + 30) << adim;
        // Takes the topmost row as the new mark, before the old one leaves the view at the bottom.
        while (satiri(ilk - 1) && yeri(ilk - 1) >= 0)
            --ilk;
    }
}

TEST_F(KayanListe, theKeyboardStaysWithItsRecord)
{
    liste->ver(kayitlar(1000));
    ASSERT_TRUE(olunca([&] { return cubuk->maximum() > 20000; }));
    const QPointer<QWidget> dugme = static_cast<KayanSatir *>(satiri(1))->dugme;
    dugme->setFocus();
    cubuk->setValue(20000);
    QCoreApplication::processEvents();
    EXPECT_EQ(QApplication::focusWidget(), dugme);
    EXPECT_EQ(satiri(1), dugme->parentWidget());

    // Drops every fourth record, the high ones, and moves record 1 from the front to place 600.
    // The list has to scroll after it, with the focus still on the same button.
    QList<QJsonObject> tasinan;
    for (const QJsonObject &k : kayitlar(1000))
        if (k["id"].toInt() % 4)
            tasinan << k;
    tasinan.move(0, 600);
    liste->ver(tasinan);
    EXPECT_TRUE(olunca([&] { return yeri(1) >= 0 && yeri(1) < form->viewport()->height(); }));
    EXPECT_EQ(QApplication::focusWidget(), dugme);
}

TEST(KayanDugmeler, haveTheKeyboardInTheirOrder)
{
    auto *liste = new KayanSatirlar(
        [] { return new AracDugmesi("…"); },
        [](QWidget *w, const QJsonObject &k) { static_cast<AracDugmesi *>(w)->setText(k["id"].toString()); });
    auto *form = new Kaydirma(pay(sutun({liste, esnek()}), 0));
    Pencere pencere{sutun({form})};
    QList<QJsonObject> kayitlar;
    for (int i = 0; i < 500; ++i)
        kayitlar << QJsonObject{{"id", QString::number(i)}};
    liste->ver(kayitlar);
    ASSERT_TRUE(olunca([&] { return form->verticalScrollBar()->maximum() > 5000; }));
    const auto odaktaki = [] { return static_cast<AracDugmesi *>(QApplication::focusWidget())->text(); };
    pencere.dugme("2")->setFocus();
    // The first six now run 5, 4, 3, 2, 1, 0. Tab from 2 must lead to 1, by the new order and not
    // by the one in which the buttons were made.
    std::ranges::reverse(kayitlar.begin(), kayitlar.begin() + 6); // the third becomes the fourth
    liste->ver(kayitlar);
    EXPECT_EQ(odaktaki(), "2");
    tusla(Qt::Key_Tab);
    EXPECT_EQ(odaktaki(), "1");
    // The focused button is now far out of view and must not be filled with another record.
    form->verticalScrollBar()->setValue(5000);
    QCoreApplication::processEvents();
    EXPECT_EQ(odaktaki(), "1");
}
