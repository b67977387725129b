/*
 * Tests the parts that screens share: shortcuts, notices, saving with a message, help videos, and
 * small widgets such as the search field, the flowing layout, colours and icons. Most tests put
 * real widgets into a Pencere, send keys or clicks to them and look at texts, counters or
 * positions. The video tests replace the browser and the player in disDunya, which is shared by
 * the whole program, and put it back afterwards.
 */
#include "pencere.h"

#include "cekirdek/hatalar.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/bilesenler/yardim_video.h"

using namespace Qt::StringLiterals;

TEST(Kisayol, worksInTheScreenAloneAndLeavesTextsAlone)
{
    auto *yeni = new AracDugmesi("Yeni", "arti", DugmeTuru::birincil, "F2");
    auto *sil = new AracDugmesi("Sil", "sil", DugmeTuru::tehlikeli, "Del");
    auto *ara = new QLineEdit("ab");
    auto *ekran = new QWidget;
    ekran->setLayout(sutun({yeni, sil, ara}));
    new KisayolKapsami(ekran, {{"F2", yeni}, {"Del", sil}});
    int eklenen = 0;
    int silinen = 0;
    QObject::connect(yeni, &QAbstractButton::clicked, ekran, [&] { ++eklenen; });
    QObject::connect(sil, &QAbstractButton::clicked, ekran, [&] { ++silinen; });
    Pencere pencere(sutun({ekran}));

    tusla(Qt::Key_F2); // without a click into the screen first
    tusla(Qt::Key_Delete);
    EXPECT_EQ(std::pair(eklenen, silinen), std::pair(1, 1));

    ara->setFocus();
    // With the cursor before the "a", Delete takes that letter and leaves the shortcut alone. In
    // the read-only field it removes nothing, yet still does not press the button, while F2 works
    // in both cases.
    ara->home(false);
    tusla(Qt::Key_Delete);
    ara->setReadOnly(true);
    tusla(Qt::Key_Delete);
    tusla(Qt::Key_F2);
    EXPECT_EQ(std::pair(eklenen, silinen), std::pair(2, 1));
    EXPECT_EQ(ara->text(), "b");

    yeni->setEnabled(false);
    tusla(Qt::Key_F2);
    // The delete button is still enabled here, so it is the open question that keeps Delete from
    // reaching it.
    auto soru = onayIste(&pencere, "Sil", "Sil", "Silinsin mi?", true);
    tusla(Qt::Key_F2);
    tusla(Qt::Key_Delete);
    EXPECT_EQ(std::pair(eklenen, silinen), std::pair(2, 1));
    tusla(Qt::Key_Escape);
    bekle(std::move(soru));
}

// Else a document would be saved in the currency that it had before.
TEST(Kisayol, waitsUntilWhatIsMarkedInAListIsChosen)
{
    auto *para = new QComboBox;
    para->addItems({"TL", "EUR"});
    auto *ekran = new QWidget;
    ekran->setLayout(sutun({para}));
    QString kaydedilen;
    new KisayolKapsami(ekran, {{"F9", [&] { kaydedilen = para->currentText(); }}});
    Pencere pencere(sutun({ekran}));
    para->showPopup();
    // Marks EUR in the open list without choosing it; the box still says TL, so F9 has to do
    // nothing until Return.
    QTest::keyClick(para->view(), Qt::Key_Down);
    QTest::keyClick(para->view(), Qt::Key_F9);
    EXPECT_EQ(kaydedilen, "");
    QTest::keyClick(para->view(), Qt::Key_Return);
    tusla(Qt::Key_F9);
    EXPECT_EQ(kaydedilen, "EUR");
}

TEST(Kisayol, aListIsReadyForTheKeysWhenItOpens)
{
    auto *tablo = new VeriTablosu<Satir>(KabukTuru::Masaustu, {metinSutunu("Ad", "ad")});
    tablo->satirlariVer({{{"id", "1"}, {"ad", "Çay"}}});
    auto *ekran = new QWidget;
    ekran->setLayout(sutun({new QLineEdit, tablo}));
    // Even without shortcuts the scope gives the list the keyboard, though the text field comes
    // first.
    new KisayolKapsami(ekran, {});
    Pencere pencere(sutun({ekran}));
    tusla(Qt::Key_Down);
    EXPECT_EQ(tablo->secili()->metin("ad"), "Çay");
}

TEST(Bildirim, aNewOneReplacesTheOld)
{
    Pencere pencere;
    bildir(&pencere, "Kaydedildi.");
    // The leading "Exception: " is cut off, and the tags stay as they are in the label's text.
    hataGoster(&pencere, std::make_exception_ptr(std::runtime_error("Exception: Dosya <b>boş</b>.")));
    EXPECT_FALSE(pencere.yaziyor("Kaydedildi."));
    EXPECT_TRUE(pencere.yaziyor("Dosya <b>boş</b>."));
}

TEST(Yazma, givesTheResultAndTellsOfFailures)
{
    Pencere pencere;
    auto *ekran = new QWidget(&pencere);
    const auto basarili = []() -> Gorev<int> { co_return 7; };
    const auto yasak = []() -> Gorev<> {
        throw DonemKilitliHatasi("Bu dönem kilitli.");
        // Never reached, but it makes the lambda a coroutine, so the error comes out of the task
        // and not out of the call.
        co_return;
    };
    EXPECT_EQ(bekle(yaz(ekran, basarili, "Oldu.")), 7);
    EXPECT_TRUE(pencere.yaziyor("Oldu."));
    EXPECT_FALSE(bekle(yaz(ekran, yasak, "Oldu.")));
    EXPECT_TRUE(pencere.yaziyor("Bu dönem kilitli."));
}

TEST(YardimVideosu, isFoundByTheWholeRouteThenByItsPath)
{
    // The whole route wins over the path: "tur=satis" gives A, while "tur=alis" has no entry and
    // falls back to B. Without either the answer is empty.
    const QMap<QString, QString> videolar{{"/fatura/belge?tur=satis", "A"}, {"/fatura/belge", "B"}};
    EXPECT_EQ(yardimVideosuBul(videolar, "/fatura/belge?tur=satis"), "A");
    EXPECT_EQ(yardimVideosuBul(videolar, "/fatura/belge?tur=alis"), "B");
    EXPECT_EQ(yardimVideosuBul(videolar, "/stok"), "");
    EXPECT_EQ(yardimVideosuBul(videolar, {}), "");
}

namespace {
// Catches what would go to the browser or the player. Addresses are noted in acilanlar, video
// codes in oynananlar.
struct VideoDeneme : testing::Test {
    VideoDeneme()
    {
        disDunya.ac = [this](const QUrl &adres) {
            acilanlar << adres.toString();
            return true;
        };
        disDunya.videoOynat = [this](const QString &kod) {
            oynananlar << kod;
            // A plain widget plays the part of the player. The QPointer turns null when it is
            // deleted, which shows whether the player was cleaned up.
            return oynatici = new QWidget;
        };
    }
    ~VideoDeneme() override { disDunya = oncekiler; }

    const DisDunya oncekiler = disDunya;
    QStringList acilanlar;
    QStringList oynananlar;
    QPointer<QWidget> oynatici;
    Pencere pencere;
};
} // namespace

TEST_F(VideoDeneme, playsOverTheWindowUntilItIsClosed)
{
    pencere.resize(1200, 800);
    // The code stands between other parameters, and the button must still open the address
    // unchanged.
    yardimVideosuAc(&pencere, "https://www.youtube.com/watch?t=3&v=a1B2c3D4e5_&x=1");
    ASSERT_TRUE(oynatici);
    // 960 is four fifths of the window's 1200, and 540 follows from 16:9.
    EXPECT_EQ(oynatici->size(), QSize(960, 540));
    pencere.bas("YouTube'da aç");
    EXPECT_EQ(acilanlar, QStringList("https://www.youtube.com/watch?t=3&v=a1B2c3D4e5_&x=1"));
    tusla(Qt::Key_Escape);
    // Widgets given to deleteLater go when the event loop gets to them; this does it now.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_FALSE(oynatici);
}

TEST_F(VideoDeneme, knowsTheAddressesThatItCanPlay)
{
    for (const char *adres :
         {"a1B2c3D4e5_", " https://m.youtube.com/watch?v=a1B2c3D4e5_", "https://youtu.be/a1B2c3D4e5_?t=1",
          "https://www.youtube-nocookie.com/embed/a1B2c3D4e5_", "https://www.youtube.com/shorts/a1B2c3D4e5_",
          "https://music.youtube.com/watch?v=a1B2c3D4e5_"})
        yardimVideosuAc(&pencere, adres);
    // Six spellings, among them the bare code and one with a blank in front, must yield the same
    // code.
    EXPECT_EQ(oynananlar, QStringList(6, "a1B2c3D4e5_"));
}

TEST_F(VideoDeneme, leavesTheRestToTheBrowser)
{
    for (const char *adres : {"https://example.com/?u=https://youtu.be/a1B2c3D4e5_", "https://youtu.be/kisa",
                              "file:///etc/passwd", "../../../x/", "javascript:x"})
        yardimVideosuAc(&pencere, adres);
    EXPECT_EQ(oynananlar, QStringList());
    // The first two are web addresses that cannot be played, one for its host and one for its
    // short code. The other three are neither played nor opened.
    EXPECT_EQ(acilanlar, (QStringList{"https://example.com/?u=https://youtu.be/a1B2c3D4e5_", "https://youtu.be/kisa"}));

    // Without a player the browser gets a full address, built from the bare code.
    disDunya.videoOynat = [](const QString &) { return nullptr; };
    yardimVideosuAc(&pencere, "a1B2c3D4e5_");
    EXPECT_EQ(acilanlar.last(), "https://www.youtube.com/watch?v=a1B2c3D4e5_");
}

TEST(BilgiSatiri, aLongValueStaysInside)
{
    auto *deger = new BilgiSatiri("Kaynak → Hedef", QString("Merkez Depo → Şarküteri Reyonu, ").repeated(8));
    Pencere pencere;
    auto cevap = formAc(&pencere, {.baslik = "Transfer"}, sutun({deger}), []() -> Gorev<bool> { co_return true; });
    // Lets the form be laid out, since the widths below mean nothing before that.
    QCoreApplication::processEvents();
    const auto *form = pencere.bul<FormTemeli>();
    for (const auto *yazi : deger->findChildren<QLabel *>())
        EXPECT_LT(yazi->mapTo(form, QPoint(yazi->width(), 0)).x(), form->width());
}

TEST(AramaKutusu, whoComesBackToItTypesAnotherWord)
{
    auto *ara = new AramaKutusu("Ara");
    auto *baska = new QLineEdit;
    Pencere pencere(sutun({ara, baska}));
    for (const char *kelime : {"çay", "un"}) {
        QTest::mouseClick(ara, Qt::LeftButton);
        // Gives the event loop a turn between the click and the first letter.
        QTest::qWait(0);
        yazdir(kelime);
        QTest::mouseClick(baska, Qt::LeftButton);
    }
    EXPECT_EQ(ara->text(), "un");
    ara->setFocus();
    yazdir("şeker");
    // The field already has the keyboard, so a click would normally drop the selection, and "tuz"
    // would land inside the old word.
    ara->selectAll(); // what was looked for is chosen
    QTest::mouseClick(ara, Qt::LeftButton);
    yazdir("tuz");
    EXPECT_EQ(ara->text(), "tuz");
}

TEST(AramaKutusu, theNextScanTakesThePlaceOfTheLast)
{
    auto *ara = new AramaKutusu("Ara");
    Pencere pencere(sutun({ara}));
    ara->setFocus();
    okut("2700101");
    // Each scan ends with Enter; after it the next must start afresh and not be added to the
    // first.
    okut("8690000000017");
    EXPECT_EQ(ara->text(), "8690000000017");
}

TEST(Akis, layoutsCanStandAmongItsItems)
{
    QWidget w;
    w.setLayout(new Akis({satir({new QWidget}), new QWidget, satir({new QWidget})}, 8, 8));
    EXPECT_EQ(w.layout()->count(), 3); // and it ends without a crash
}

TEST(Akis, rowsBeginBesideTheFirstItemWhereTheyHaveRoom)
{
    QWidget w;
    auto *akis = new Akis({}, 10, 10);
    akis->setProperty("ilkininYaninda", true);
    w.setLayout(akis);
    const auto yerler = [&](const QList<int> &genislikler) {
        // takeAt hands over the item, and the item does not own its widget, so both are deleted
        // here.
        while (auto *o = akis->takeAt(0)) {
            delete o->widget();
            delete o;
        }
        for (const int g : genislikler) {
            auto *kutu = new QWidget;
            kutu->setFixedSize(g, 20);
            akis->ekle(kutu);
        }
        // Lays out at once in a width of 300, without waiting for a window.
        akis->setGeometry({0, 0, 300, 200});
        QList<QPoint> sonuc;
        for (int i = 0; i < akis->count(); ++i)
            sonuc << akis->itemAt(i)->geometry().topLeft();
        return sonuc;
    };
    // The first three end at 280. The fourth would reach 380, so it wraps, to x 100 beside the
    // first item and y 30, which is the height of 20 plus the gap of 10.
    EXPECT_EQ(yerler({90, 90, 80, 90}), QList<QPoint>({{0, 0}, {100, 0}, {200, 0}, {100, 30}}));
    // Beside the first item, 220 would end at 320, so it starts at 0. The 80 would end at 310
    // after it and wraps as well, also to 0.
    EXPECT_EQ(yerler({90, 220, 80}), QList<QPoint>({{0, 0}, {0, 30}, {0, 60}})); // nothing is cut off at the right
}

TEST(Renk, comesFromSixHexadecimalDigits)
{
    EXPECT_EQ(R::hex("#0ea5e9"), R::hex("#0EA5E9"));
    // No hash, three digits, eight digits, letters beyond F and a line break at the end all give
    // the second argument.
    for (const char *bozuk : {"", "0EA5E9", "#FFF", "#FF0EA5E9", "#GGGGGG", "#0EA5E9\n"})
        EXPECT_EQ(R::hex(bozuk, Qt::red), QColor(Qt::red)) << bozuk;
}

TEST(Ikon, everyNameHasADrawing)
{
    // Adding or removing an icon means changing this number.
    EXPECT_EQ(Ikonlar::adlar().size(), 88);
    EXPECT_EQ(Ikonlar::svg("ekle", Qt::white), Ikonlar::svg("belge", Qt::white));
    EXPECT_TRUE(Ikonlar::svg("cari", R::marka).contains("stroke=\"#0b6bc2\" stroke-width=\"2.0\""));
}

TEST(BilgiSatiri, itsValueCanBeCopied)
{
    Pencere pencere(sutun({new BilgiSatiri("Vergi no", "0000200026"), esnek()}));
    for (auto *yazi : pencere.findChildren<QLabel *>()) {
        // Drags from the right edge to the left, across the whole label; the value gets selected
        // and the caption does not.
        QTest::mousePress(yazi, Qt::LeftButton, {}, {yazi->width() - 1, 5});
        QTest::mouseMove(yazi, {1, 5});
        QTest::mouseRelease(yazi, Qt::LeftButton, {}, {1, 5});
        EXPECT_EQ(yazi->selectedText(), yazi->text() == "Vergi no" ? "" : "0000200026");
    }
}
