/*
 * Writes, edits and deletes blog posts through the shop's blog screen and checks them through a
 * second client. The fixture puts one cover picture on disk and has the file dialog return it. The
 * tests follow a post from the empty list to its removed cover, and then the badges that depend on
 * the date and on the active flag.
 */
#include "moduller/isyeri.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/json_listesi.h"

namespace {
class Blog : public Isyeri {
protected:
    Blog()
    {
        QImage resim(1600, 1000, QImage::Format_RGB32);
        resim.fill(Qt::darkGreen);
        const QString dosya = klasor.filePath("kapak.png");
        resim.save(dosya);
        // The path is captured by value because the local variable is gone by the time the dialog
        // is asked.
        disDunya.dosyaSec = [dosya](QPointer<QWidget>, DosyaIstegi) -> Gorev<QString> { co_return dosya; };
    }
    ~Blog() override { disDunya = oncekiler; }

    QList<QJsonObject> yazilar() { return nesneler(servis.baskaCihaz("GET", "eticaret/blog")["yazilar"]); }
    void yaziEkle(const QString &baslik, const QDate &gun, bool aktif = true)
    {
        servis.baskaCihaz("POST", "eticaret/blog",
                          {{"baslik", baslik}, {"yayin", Bicim::sunucuTarih(gun)}, {"aktif", aktif}, {"icerik", "…"}});
    }
    void ekranAc(const QString &gorulen)
    {
        rotaAc(kabukta(), "/eticaret/blog");
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor(gorulen); }));
    }
    void kaydolur()
    {
        tusla(Qt::Key_F9);
        ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    }

    // Initialised before the constructor's body runs, so it holds the state from before the dialog
    // was replaced.
    const DisDunya oncekiler = disDunya;
    const QDate bugun = QDate::currentDate();
};
} // namespace

TEST_F(Blog, aPostIsWrittenWithItsCover)
{
    ekranAc("Henüz blog yazısı yok");
    pencere->bas("İlk yazıyı ekle");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Yazı başlığını yazın."); }));
    doldur("Başlık", "Bayram sofrası");
    doldur("Yazı", "## Liste");
    tusla(Qt::Key_Return);
    yazdir("- Şeker ");
    pencere->bas("Görsel Seç");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Değiştir") && pencere->dugme("Değiştir")->isEnabled(); }));
    // The post is stored but the form gets an error. Saving again has to end with one post, not
    // two.
    servis.kusurVer("eticaret/blog", Kusur::gecitHatasi);
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return yazilar().size() == 1 && pencere->dugme("Kaydet")->isEnabled(); }));
    kaydolur();
    ASSERT_EQ(yazilar().size(), 1);
    EXPECT_FALSE(yazilar()[0]["onizleme"].toString().isEmpty());
    EXPECT_EQ(yazilar()[0]["yayin"].toString().left(10), Bicim::sunucuTarih(bugun));
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Yazılar (1)"); }));
    EXPECT_TRUE(pencere->yaziyor(Bicim::tarih(bugun) + " · 0 okunma"));

    // Its text comes with the form; two clicks open one.
    servis.kusurVer("eticaret/blog/*", Kusur::yavas);
    pencere->bas("Düzenle");
    pencere->bas("Düzenle");
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    EXPECT_EQ(servis.istekSayisi("eticaret/blog/" + yazilar()[0]["id"].toString()), 1);
    // The text comes back exactly as typed, with the line break and the blank at its end.
    EXPECT_EQ(static_cast<QPlainTextEdit *>(alan("Yazı"))->toPlainText(), "## Liste\n- Şeker ");
    pencere->bas("Kaldır");
    kaydolur();
    EXPECT_TRUE(yazilar()[0]["onizleme"].isNull());
    EXPECT_EQ(yazilar()[0]["baslik"], "Bayram sofrası");
}

TEST_F(Blog, badgesTellWhatCustomersCanRead)
{
    yaziEkle("Yarın", bugun.addDays(1));
    yaziEkle("Bugün", bugun);
    yaziEkle("Dün", bugun.addDays(-1), false);
    ekranAc("Yazılar (3)");
    QStringList rozetler;
    for (const QWidget *w : pencere->findChildren<QWidget *>())
        if (dynamic_cast<const Rozet *>(w) && w->isVisible())
            rozetler << w->accessibleName();
    // The latest date comes first. "Dün" is a draft although its day has come, because it was
    // saved as inactive.
    EXPECT_EQ(rozetler, QStringList({"İleri tarihli", "Yayında", "Taslak"}));

    pencere->bas("Sil"); // the last one's
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("\"Dün\" silinsin mi?"); }));
    pencere->bas("Sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Yazılar (2)"); }));
    EXPECT_EQ(yazilar().size(), 2);
}
