/*
 * Takes product reviews through the shop's page, where they wait for approval and are answered,
 * published and deleted. The tests send reviews to the test service, open the page, press its
 * buttons and check the window, and in part what the service returns. Some order a fault or a slow
 * answer first, to see that typed text is kept and that the lists do not mix.
 */
#include "moduller/isyeri.h"
#include "ortak/json_listesi.h"

namespace {
class UrunYorumlari : public Isyeri {
protected:
    // The time is shortly before midnight in UTC; the page is expected to show that same day, not
    // the next one of a zone further east.
    void yorumGelir(const QString &ad, const QString &metin, int puan = 5)
    {
        servis.baskaCihaz("POST", "magaza/yorum",
                          {{"ad", ad},
                           {"urun", "Çiçek Balı"},
                           {"metin", metin},
                           {"puan", puan},
                           {"olusturma", "2026-09-05T23:30:00Z"}});
    }
    QList<QJsonObject> yorumlar(const QString &sorgu = {})
    {
        return nesneler(servis.baskaCihaz("GET", "eticaret/yorum" + sorgu)["yorumlar"]);
    }
    void ekranAc(const QString &gorulen)
    {
        rotaAc(kabukta(), "/eticaret/yorumlar");
        ASSERT_TRUE(gorunur(gorulen));
    }
    bool gorunur(const QString &metin) const
    {
        return olunca([&] { return pencere->yaziyor(metin); });
    }
};

class YorumaBakan : public Izleyen {};
} // namespace

TEST_F(UrunYorumlari, oneIsPublishedAnsweredAndDeleted)
{
    yorumGelir("Ebru <b>D.</b>", "<img src='http://x'> Tadı & kokusu güzel", 4);
    ekranAc("<img src='http://x'> Tadı & kokusu güzel"); // as it was written
    EXPECT_TRUE(pencere->yaziyor("★★★★☆"));
    EXPECT_TRUE(pencere->yaziyor("· Çiçek Balı · 05.09.2026"));
    EXPECT_TRUE(pencere->dugme("Onay bekleyen (1)"));

    // Answered behind the window's back, so the form has to read the review when it opens and not
    // start from the list.
    servis.baskaCihaz("POST", "eticaret/yorum/" + yorumlar()[0]["id"].toString(), {{"yanit", "Sağ olun"}});
    pencere->bas("Yanıtla");
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    auto *yanit = static_cast<QPlainTextEdit *>(alan("Yanıt"));
    EXPECT_EQ(yanit->toPlainText(), "Sağ olun"); // somebody else was faster
    yanit->selectAll();
    doldur("Yanıt", " Afiyet olsun! ");
    servis.kusurVer("eticaret/yorum/*", Kusur::ulasmaz);
    tusla(Qt::Key_F9);
    // The button is enabled again when the failed attempt is over; a second F9 before that might
    // go nowhere.
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaydet")->isEnabled(); }));
    EXPECT_FALSE(pencere->yaziyor("Yanıt kaydedildi."));
    tusla(Qt::Key_F9); // what was typed is still there
    ASSERT_TRUE(gorunur("↳ Yanıtınız: Afiyet olsun!"));

    pencere->bas("Onayla (yayınla)");
    ASSERT_TRUE(gorunur("Yorum yayınlandı."));
    EXPECT_TRUE(gorunur("Onay bekleyen yorum yok"));
    pencere->bas("Yayında");
    ASSERT_TRUE(gorunur("Yorumlar (1)"));
    pencere->bas("Sil");
    ASSERT_TRUE(gorunur("Bu yorum kalıcı olarak silinsin mi?"));
    pencere->bas("Sil");
    EXPECT_TRUE(gorunur("Yorum yok"));
    EXPECT_TRUE(yorumlar().isEmpty());
}

TEST_F(UrunYorumlari, theSecondPressOfADoubleClickPublishesNoOther)
{
    yorumGelir("Onur", "Birinci");
    yorumGelir("Selin", "İkinci");
    ekranAc("Yorumlar (2)");
    pencere->bas("Onayla (yayınla)");
    ASSERT_TRUE(gorunur("Yorumlar (1)"));
    auto *kalan = pencere->dugme("Onayla (yayınla)");
    const QPointF yer = kalan->rect().center();
    // Qt gives the second press of a double click its own type. It is sent by hand to the
    // remaining button, as if that had moved under the pointer when the first row went. The left
    // button counts as down in the press and as up in the release.
    for (const auto tur : {QEvent::MouseButtonDblClick, QEvent::MouseButtonRelease}) {
        QMouseEvent olay(tur, yer, kalan->mapToGlobal(yer), Qt::LeftButton,
                         tur == QEvent::MouseButtonDblClick ? Qt::LeftButton : Qt::NoButton, Qt::NoModifier);
        QApplication::sendEvent(kalan, &olay);
    }
    pencere->bas("Yayında");
    ASSERT_TRUE(gorunur("Yorumlar (1)"));
    EXPECT_EQ(yorumlar("?durum=onayli").size(), 1);
}

TEST_F(UrunYorumlari, aLateAnswerDoesNotStandBelowAnotherFilter)
{
    yorumGelir("Onur", "Birinci");
    yorumGelir("Selin", "İkinci");
    ekranAc("Yorumlar (2)");
    // The approval is answered after the filter has changed. That answer must not bring the
    // waiting "İkinci" into the published list.
    servis.kusurVer("eticaret/yorum/*", Kusur::yavas);
    pencere->bas("Onayla (yayınla)"); // the last row's
    pencere->bas("Yayında");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Birinci") && !pencere->yaziyor("İkinci"); }));
    ASSERT_TRUE(gorunur("Yorum yayınlandı."));
    EXPECT_TRUE(pencere->yaziyor("Birinci"));
    EXPECT_FALSE(pencere->yaziyor("İkinci"));
    EXPECT_EQ(yorumlar("?durum=onayli").size(), 1);
}

TEST_F(YorumaBakan, canFilterButChangeNothing)
{
    servis.baskaCihaz("POST", "magaza/yorum", {{"ad", "Onur"}, {"urun", "Bal"}, {"metin", "Güzel"}, {"puan", 5}});
    rotaAc(kabukta(), "/eticaret/yorumlar");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Güzel"); }));
    for (const char *ad : {"Onayla (yayınla)", "Yanıtla", "Sil"})
        EXPECT_FALSE(pencere->dugme(ad)) << ad;
    // Filtering changes nothing on the service and so stays open to this user.
    pencere->bas("Yayında");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Yorum yok"); }));
}
