/*
 * Tests the fixed pages of the shop and the list card that shows such content. The fixture opens
 * the list by its route and waits for the count in its heading; pages are then written in the form
 * and read back from the service as another device. Changes made by that other device between
 * loading and saving check that the form works on the current page. The last test needs no
 * service: it puts a card with thousands of entries into a window and looks at which rows exist
 * while it is scrolled.
 */
#include "cekirdek/json.h"
#include "moduller/eticaret/ekran/icerik_listesi.h"
#include "moduller/isyeri.h"

namespace {
class SabitSayfalar : public Isyeri {
protected:
    // The heading carries the number of pages, so waiting for it also makes sure that the list has
    // arrived with as many as the test expects.
    void ekranAc(int kac)
    {
        rotaAc(kabukta(), "/eticaret/sayfalar");
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor(QString("Sayfalar (%1)").arg(kac)); }));
    }
    // What the service holds, independent of what the list on the screen shows.
    QList<QJsonObject> sayfalar() { return nesneler(servis.baskaCihaz("GET", "eticaret/sayfa")["sayfalar"]); }
};
} // namespace

TEST_F(SabitSayfalar, aPageIsWrittenAndChanged)
{
    ekranAc(0);
    pencere->bas("Yeni Sayfa");
    // Spaces alone are no title: the form stays open and asks for one.
    doldur("Sayfa başlığı", "  ");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Sayfa başlığını yazın."); }));
    doldur("Sayfa başlığı", "İADE & <b>Değişim</b>");
    doldur("İçerik", "  ## Süre");
    // In the text field Return begins a new line and doesn't save.
    tusla(Qt::Key_Return);
    yazdir("14 gün ");
    servis.kusurVer("eticaret/sayfa", Kusur::yanitsizKapat); // it is made, but nobody hears of it
    tusla(Qt::Key_F9);
    // Waits for both ends: the service has the page, and the form has noticed the failure and can
    // be saved again.
    ASSERT_TRUE(olunca([&] { return !sayfalar().isEmpty() && pencere->dugme("Kaydet")->isEnabled(); }));
    // The form doesn't know that its page exists. The second save still must not make another one,
    // so one page is expected.
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Sayfalar (1)"); }));
    ASSERT_EQ(sayfalar().size(), 1);
    const QJsonObject sayfa = sayfalar()[0];
    // The content is kept to the letter, with the spaces at both ends.
    EXPECT_EQ(sayfa["icerik"], "  ## Süre\n14 gün ");
    // Letters become small and plain, and whatever lies between them shrinks to one hyphen: " & <"
    // gives one, "</" another, and the last ">" leaves none at the end.
    EXPECT_EQ(sayfa["slug"], "iade-b-degisim-b");
    EXPECT_TRUE(pencere->yaziyor("/sayfa/iade-b-degisim-b"));
    EXPECT_TRUE(json::bayrak(sayfa["aktif"]) && json::bayrak(sayfa["footer"]));

    const auto yazilar = pencere->findChildren<QLabel *>();
    const auto baslik = std::ranges::find(yazilar, sayfa["baslik"].toString(), &QLabel::text);
    ASSERT_NE(baslik, yazilar.end());
    // The title contains a tag, which a label that guesses its format would show as bold type
    // instead of the text.
    EXPECT_EQ((*baslik)->textFormat(), Qt::PlainText);
    // The list was loaded before this change, so the form would save the old text if it took the
    // page from the list.
    servis.baskaCihaz("POST", "eticaret/sayfa",
                      {{"id", sayfa["id"]}, {"baslik", sayfa["baslik"]}, {"icerik", "30 gün"}, {"aktif", true}});
    QTest::mouseClick(*baslik, Qt::LeftButton);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Sayfayı düzenle"); }));
    QTest::mouseClick(alan("Mağazada yayında"), Qt::LeftButton);
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return !json::bayrak(sayfalar()[0]["aktif"]); }));
    EXPECT_EQ(sayfalar()[0]["icerik"], "30 gün"); // as the other device has written it

    pencere->bas("Sil");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("\"İADE & <b>Değişim</b>\" sayfası silinsin mi?"); }));
    // The same word confirms the question that the first press has brought up.
    pencere->bas("Sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Sayfalar (0)"); }));
}

TEST_F(SabitSayfalar, aKeyBeginsANewOne)
{
    ekranAc(0);
    tusla(Qt::Key_F2);
    EXPECT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
}

TEST_F(SabitSayfalar, whatOthersWroteMeanwhileIsInTheForm)
{
    // Takes the page by value and changes only the content. Without an id it makes a new page;
    // with one from sayfalar() it overwrites that page.
    const auto yaz = [&](QJsonObject sayfa, const QString &icerik) {
        sayfa["icerik"] = icerik;
        servis.baskaCihaz("POST", "eticaret/sayfa", sayfa);
    };
    yaz({{"baslik", "Hakkımızda"}, {"aktif", true}}, "Eski");
    ekranAc(1);
    yaz(sayfalar()[0], "Yeni ve uzun");
    pencere->bas("Düzenle");
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    doldur("Sayfa başlığı", "Biz kimiz");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return sayfalar()[0]["baslik"] == "Biz kimiz"; }));
    EXPECT_EQ(sayfalar()[0]["icerik"], "Yeni ve uzun");
}

// ---------------------------------------------------------------- the list of any content
TEST(IcerikKarti, makesOnlyTheRowsInView)
{
    QList<QJsonObject> kayitlar;
    for (int i = 0; i < 5000; ++i)
        kayitlar << QJsonObject{{"id", QString::number(i)}, {"ad", QString("Yazı %1").arg(i)}};
    QStringList sira;
    QString acilan;
    // The callbacks refer to the locals above. The window is declared after them and owns the page
    // with the card, so it is destroyed first and no callback can outlive what it refers to.
    auto *kart = new IcerikKarti(KabukTuru::Masaustu,
                                 {.ozetle = [](const QJsonObject &k) { return IcerikOzeti{alanMetni(k, "ad")}; },
                                  .ac = [&](const QJsonObject &k) { acilan = alanMetni(k, "id"); },
                                  .sil = [](const QJsonObject &) {},
                                  .sirala = [&](const QStringList &idler) { sira = idler; }});
    auto *sayfa = static_cast<QScrollArea *>(icerikSayfasi(KabukTuru::Masaustu, {kart}));
    Pencere pencere;
    sayfa->setParent(&pencere);
    sayfa->resize(pencere.size());
    sayfa->show();
    kart->ver("Yazılar", kayitlar, true);
    // A row has four buttons, so their number divided by four is the number of rows that exist,
    // not of those in the list.
    const auto satirSayisi = [&] { return kart->findChildren<QAbstractButton *>().size() / 4; };
    QScrollBar *cubuk = sayfa->verticalScrollBar();
    // The scroll range already covers all 5000 entries, although fewer than 40 rows have been
    // made.
    EXPECT_TRUE(olunca([&] { return pencere.yaziyor("Yazı 0") && cubuk->maximum() > 5000; }));
    EXPECT_LT(satirSayisi(), 40);

    cubuk->setValue(cubuk->maximum());
    // Not awaited: the rows for the new position have to be there as soon as the bar has moved.
    EXPECT_TRUE(pencere.yaziyor("Yazı 4999"));
    EXPECT_FALSE(pencere.yaziyor("Yazı 0"));
    EXPECT_LT(satirSayisi(), 40);
    auto *yukari = pencere.dugme("Yukarı");
    yukari->setFocus();
    QTest::mouseClick(yukari, Qt::LeftButton);
    // The new order names every entry, including those without a row at the moment.
    ASSERT_EQ(sira.size(), 5000);

    // The keyboard is where it was, however far someone scrolls.
    cubuk->setValue(0);
    EXPECT_TRUE(pencere.yaziyor("Yazı 0"));
    // The row with the keyboard stays alive out of view. The next check makes sure that it doesn't
    // pull the view back to itself.
    EXPECT_TRUE(yukari->hasFocus());
    EXPECT_EQ(cubuk->value(), 0);
}
