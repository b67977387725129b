/*
 * Runs the same program in a window 420 pixels wide, where screens are stacked as pages and no
 * tabs are kept. The fixture only sets the size; a test signs in itself, because who signs in
 * decides what the home page offers. Much of it is about the way back, by the Geri button or by
 * Escape, which unsaved text stops with a question; the rest measures where lists, layers and
 * buttons lie when they are scrolled or dragged.
 */
#include "program.h"

#include "moduller/hizli_satis/ekran/z_raporu_ekrani.h"
#include "ortak/bilesenler/secim.h"
#include "ortak/bilesenler/tablo_gorunumu.h"

using namespace Qt::StringLiterals;

namespace {
class Mobil : public Program {
protected:
    Mobil() { pencere.resize(420, 860); }
};
} // namespace

TEST_F(Mobil, everyScreenIsAPageToComeBackFrom)
{
    girisYap();
    pencere.bas(u"Menü"_s);
    pencere.bas(u"Kargo Gönderileri"_s);
    EXPECT_TRUE(pencere.yaziyor(u"Bu ekran Faz 8'te eklenecek"_s));
    EXPECT_EQ(sekmeler(), QStringList("*Genel Bakış")); // tabs are the desktop's

    const auto defter = defterAc(u"yarım"_s);
    pencere.bas(u"Geri"_s);
    EXPECT_TRUE(pencere.yaziyor(u"Kaydedilmemiş değişiklikler"_s));
    pencere.bas(u"Kaydetmeden kapat"_s);
    EXPECT_TRUE(olunca([&] { return !defter; }));
    EXPECT_TRUE(pencere.yaziyor(u"Bu ekran Faz 8'te eklenecek"_s));
    tusla(Qt::Key_Escape);
    EXPECT_TRUE(olunca([&] { return pencere.dugme(u"Cariler"_s); }));
}

TEST_F(Mobil, aBarcodeScannedOnAListIsSearchedFor)
{
    girisYap();
    rotaAc(&pencere, u"/stok"_s, u"Stok Listesi"_s);
    // No field has been given the focus: a scanner types like a keyboard, and the page has to pass
    // the digits to its search box.
    yazdir(u"869"_s);
    EXPECT_EQ(pencere.bul<AramaKutusu>()->text(), u"869"_s);
}

// Buttons and filters would leave half of the page to the rows.
TEST_F(Mobil, theHeadOfAListScrollsAwayBeforeItsRows)
{
    girisYap();
    rotaAc(&pencere, u"/stok"_s, u"Stok Listesi"_s);
    auto *tablo = pencere.bul<TabloGorunumu>();
    auto *ara = pencere.bul<AramaKutusu>();
    ASSERT_TRUE(olunca([&] { return tablo->satirSayisi() > 20; }));
    const int yer = tablo->mapTo(&pencere, QPoint()).y();
    const int boy = tablo->height();
    const auto tekerlek = [&](int adim) {
        // Only the angle is given, the fourth argument; a turn of 100 moves the page by 100
        // pixels, as the first step below measures.
        QWheelEvent e({50, 50}, tablo->mapToGlobal(QPointF(50, 50)), {}, {0, adim}, {}, {}, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(tablo, &e);
    };
    const auto ustu = [&] { return tablo->mapTo(&pencere, QPoint()).y(); };
    const auto ilkSatirdan = [&] { return tablo->findChild<QScrollBar *>()->value(); };

    // The page takes this turn by itself: the table rises by 100 and grows by 100, while its first
    // row stays.
    tekerlek(-100);
    EXPECT_EQ(ustu(), yer - 100);
    EXPECT_EQ(tablo->height(), boy + 100);
    EXPECT_EQ(ilkSatirdan(), 0);
    for (int i = 0; i < 10; ++i)
        tekerlek(-100);
    EXPECT_TRUE(ara->visibleRegion().isEmpty());
    EXPECT_EQ(ustu() + tablo->height(), pencere.height());
    const int satir = ilkSatirdan();
    EXPECT_GT(satir, 0);

    // Stops as soon as the head is back, since a further turn would move the rows.
    for (int i = 0; i < 10 && ustu() < yer; ++i) // what can be done with a row far below is near
        tekerlek(100);
    EXPECT_EQ(ustu(), yer);
    EXPECT_EQ(ilkSatirdan(), satir);

    for (int i = 0; i < 10; ++i)
        tekerlek(-100);
    yazdir(u"a"_s); // the keyboard is still there
    EXPECT_FALSE(ara->visibleRegion().isEmpty());
    EXPECT_EQ(ustu(), yer);
}

TEST_F(Mobil, theLastFiguresOfTheDayComeOutFromUnderTheAssistant)
{
    girisYap();
    rotaAc(&pencere, u"/hizli-satis/z-raporu"_s, u"Gün Sonu"_s);
    ASSERT_TRUE(olunca([&] { return pencere.yaziyor(u"KDV dökümü"_s) && pencere.dugme(u"Zelmora Asistan"_s); }));
    auto *sayfa = pencere.bul<ZRaporuEkrani>()->findChild<QScrollArea *>();
    // Takes the lowest edge of the labels, in the window's coordinates so that it can be compared
    // with the button's.
    const auto sonYazininAlti = [&] {
        int alt = 0;
        for (const QLabel *yazi : sayfa->findChildren<QLabel *>())
            alt = std::max(alt, yazi->mapTo(&pencere, yazi->rect().bottomLeft()).y());
        return alt;
    };
    for (int boy = 480; boy <= 660; boy += 20) {
        pencere.resize(420, boy);
        // The layout has to settle first, or maximum() would still belong to the former height.
        QTest::qWait(50);
        sayfa->verticalScrollBar()->setValue(sayfa->verticalScrollBar()->maximum());
        EXPECT_LT(sonYazininAlti(), pencere.dugme(u"Zelmora Asistan"_s)->mapTo(&pencere, QPoint()).y()) << boy;
    }
}

TEST_F(Mobil, aListIsDraggedAway)
{
    girisYap();
    pencere.bas(u"Menü"_s);
    QWidget *liste = pencere.bul<Katman>()->focusProxy();
    // From y = 12, a pull of 88 pixels leaves the layer open, and one of 488 closes it without
    // waiting for the release.
    QTest::mousePress(liste, Qt::LeftButton, {}, {200, 12});
    QTest::mouseMove(liste, {200, 100});
    EXPECT_TRUE(Katman::acikMi(pencere.bul<Kabuk>()));
    QTest::mouseMove(liste, {200, 500});
    EXPECT_FALSE(Katman::acikMi(pencere.bul<Kabuk>()));
}

TEST_F(Mobil, theWayBackLeadsOutOfTheAssistantFirst)
{
    girisYap();
    const auto defter = defterAc({});
    EXPECT_TRUE(olunca([&] { return pencere.dugme(u"Zelmora Asistan"_s); }));
    pencere.bas(u"Zelmora Asistan"_s);
    tusla(Qt::Key_Escape);
    EXPECT_TRUE(pencere.dugme(u"Zelmora Asistan"_s));
    EXPECT_TRUE(defter && defter->isVisible());
}

TEST_F(Mobil, theQuestionIsAboutThePageThatWasLeft)
{
    girisYap();
    const auto defter = defterAc(u"yarım"_s);
    pencere.bas(u"Geri"_s);
    // The new page now lies on top while the question is still open; the answer has to close
    // defter beneath it and not the page in front.
    rotaAc(&pencere, u"/kargo/gonderiler"_s); // as an answer of the assistant does
    pencere.bas(u"Kaydetmeden kapat"_s);
    EXPECT_TRUE(olunca([&] { return !defter; }));
    EXPECT_TRUE(pencere.yaziyor(u"Bu ekran Faz 8'te eklenecek"_s));
    pencere.bas(u"Geri"_s);
    EXPECT_TRUE(olunca([&] { return pencere.dugme(u"Cariler"_s); }));
}

TEST_F(Mobil, aWaiterHasTheRestaurantAndTheMenuAlone)
{
    cihaz.girisYap(DenemeServisi::garson);
    EXPECT_TRUE(olunca([&] { return pencere.dugme(u"Masalar"_s); }));
    EXPECT_TRUE(pencere.dugme(u"Menü"_s));
    EXPECT_FALSE(pencere.dugme(u"Cariler"_s));
    EXPECT_FALSE(pencere.yaziyor(u"Modüller"_s));
}

TEST_F(Mobil, whatTheServiceRefusedIsReachedWithoutTheSettings)
{
    cihaz.girisYap(DenemeServisi::izleyen);
    ASSERT_TRUE(olunca([&] { return pencere.dugme(u"Senkron Durumu"_s); }));
    pencere.bas(u"Senkron Durumu"_s);
    EXPECT_TRUE(olunca([&] { return pencere.dugme(u"Şimdi senkronla"_s); }));
}

TEST_F(Mobil, anOrderSurvivesWhateverTheSessionInfoBrings)
{
    // The waiter's home shows this route, so a form that can hold unsaved text is put there.
    ekranKaydiSaglayici(kap).ekran<DefterEkrani>(u"/restoran"_s);
    cihaz.girisYap(DenemeServisi::garson);
    ASSERT_TRUE(olunca([&] { return pencere.dugme(u"Masalar"_s) && DefterEkrani::sonuncu; }));
    const QPointer<DefterEkrani> siparis = DefterEkrani::sonuncu;
    siparis->yazi.setText(u"2 çay"_s);
    const auto bilgiGelir = [&](const QString &alan, const QJsonValue &deger) {
        // Changes one field of the raw info and puts the state back, as if the service had sent
        // it.
        OturumDurumu d = cihaz.durum();
        d.bilgi->ham[alan] = deger;
        cihaz.oturum().koy(d);
    };

    // News doesn't touch the rights, so the page is left alone; the rights below would change what
    // the home page is, and that costs the unsaved order only after a question.
    bilgiGelir(u"duyurular"_s, QJsonArray{QJsonObject{{u"baslik"_s, u"Yeni"_s}}});
    EXPECT_TRUE(siparis && siparis->isVisible());
    EXPECT_TRUE(pencere.dugme(u"Masalar"_s));
    EXPECT_EQ(pencere.kaydedilmemisler(), QStringList(u"Ana Sayfa"_s)); // so leaving the program asks

    bilgiGelir(u"yetkiler"_s, QJsonArray{u"restoran.mutfak"_s});
    EXPECT_TRUE(pencere.yaziyor(u"Kaydedilmemiş değişiklikler"_s));
    pencere.bas(u"Vazgeç"_s);
    EXPECT_TRUE(siparis);

    bilgiGelir(u"yetkiler"_s, QJsonArray{u"cari.goruntule"_s});
    pencere.bas(u"Kaydetmeden kapat"_s);
    EXPECT_TRUE(olunca([&] { return !siparis && pencere.dugme(u"Cariler"_s); }));
}
