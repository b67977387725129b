/*
 * Works the shop's banner screen the way a user does, with buttons, fields and keys, and reads the
 * result back through a second client, so that what is shown and what is stored are checked apart
 * from each other. The file dialog is replaced by a function that returns a prepared file. Faults
 * on the service's paths show that a lost answer neither doubles a picture nor leaves a wrong
 * order in view. A user who may only look gets the same screens without a way to change them. The
 * last tests cover how a link is named and how the picker turns a choice into a link and back.
 */
#include "kabuk/sekme_yoneticisi.h"
#include "moduller/eticaret/ekran/link_secici.h"
#include "moduller/isyeri.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/json_listesi.h"

#include <QTcpServer>
#include <QTcpSocket>

namespace {
QByteArray resimDosyasi(const QColor &renk, QSize boy = {1920, 800})
{
    QImage resim(boy, QImage::Format_RGB32);
    resim.fill(renk);
    QByteArray dosya;
    // The buffer needs no open() call, as save() opens the device itself when it is closed.
    QBuffer tampon(&dosya);
    resim.save(&tampon, "PNG");
    return dosya;
}

class BannerSlider : public Isyeri {
protected:
    BannerSlider()
    {
        // Reads secilecek at the moment of the call, so a test can set another file before it
        // presses the button.
        disDunya.dosyaSec = [this](QPointer<QWidget>, DosyaIstegi) -> Gorev<QString> { co_return secilecek; };
        secilecek = dosya(Qt::red);
    }
    void ekranAc()
    {
        rotaAc(kabukta(), "/eticaret/banner");
        ASSERT_TRUE(olunca([&] { return yazi("Ana sayfa slider ("); }));
    }
    // The colour names the file: name() gives "#ff0000" for red and mid(1) drops the sign, which
    // makes ff0000.png. Leaving the function closes the file, so its bytes are on disk before
    // anybody reads it.
    QString dosya(const QColor &renk)
    {
        const QString ad = klasor.filePath(renk.name().mid(1) + ".png");
        QFile d(ad);
        EXPECT_TRUE(d.open(QFile::WriteOnly));
        d.write(resimDosyasi(renk));
        return ad;
    }
    // Compares only the beginning, so that a heading is found whatever count follows it. It
    // returns nullptr when no visible label fits, which lets it stand as a condition in olunca().
    const QLabel *yazi(const QString &basi) const // the first in view that begins so
    {
        for (const QLabel *y : pencere->findChildren<QLabel *>())
            if (y->isVisible() && y->text().startsWith(basi))
                return y;
        return nullptr;
    }
    QList<QJsonObject> gorseller(const char *tur = "slider")
    {
        return nesneler(servis.baskaCihaz("GET", "eticaret/banner")[QLatin1String(tur)]);
    }
    QStringList basliklar()
    {
        QStringList sonuc;
        for (const QJsonObject &g : gorseller())
            sonuc << g["baslik"].toString();
        return sonuc;
    }
    // Adds a small picture through the other client, so an open screen has no part in it and has
    // to load the list to know of it.
    void baskasiEkler(const QString &baslik, const char *tur = "slider")
    {
        servis.baskaCihaz("POST", "eticaret/banner",
                          {{"tur", tur},
                           {"veri", QString::fromLatin1(resimDosyasi(Qt::green, {96, 40}).toBase64())},
                           {"baslik", baslik},
                           {"aktif", true}});
    }
    // Climbs from the title's label until some ancestor holds a button of that name, which makes
    // the row the first match. The search ends there even if the button is hidden, because one
    // step higher it could find the same button in another row. nullptr means that there is no
    // such button or that it can't be seen.
    QAbstractButton *satirda(const QString &baslik, const QString &dugme) const // of the picture with that title
    {
        for (const QWidget *w = yazi(baslik); w; w = w->parentWidget())
            for (auto *d : w->findChildren<QAbstractButton *>())
                if (d->accessibleName() == dugme)
                    return d->isVisible() ? d : nullptr;
        return nullptr;
    }
    void satirdaBas(const QString &baslik, const QString &dugme)
    {
        // The assertion leaves only this helper, which keeps the click from a null button; the
        // calling test goes on with its failure recorded.
        ASSERT_TRUE(satirda(baslik, dugme)) << baslik.toStdString();
        QTest::mouseClick(satirda(baslik, dugme), Qt::LeftButton);
    }
    void resimSec()
    {
        pencere->bas("Görsel Seç");
        // The button is called "Değiştir" once a picture has been taken, and it has to be enabled
        // again before the form is used further.
        ASSERT_TRUE(olunca([&] { return pencere->dugme("Değiştir") && pencere->dugme("Değiştir")->isEnabled(); }));
    }
    void formKapanir()
    {
        EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    }

    QString secilecek; // the file that the user picks
};

class VitrineBakan : public Izleyen {};
} // namespace

TEST_F(BannerSlider, picturesAreAddedLedSomewhereAndPutInOrder)
{
    const Satir grup = servis.oku("SELECT id, ad FROM gruplar WHERE modul = 'stok' AND silindi = 0 ORDER BY ad")[0];
    ekranAc();
    EXPECT_TRUE(pencere->yaziyor("Henüz slider yok — mağazada mağaza adınız ve sloganınız görünür."));
    pencere->bas("Slider Ekle");
    // Saving without a picture leaves the form open with a message, so the same form is filled in
    // below.
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Görsel seçin."); }));
    resimSec();
    // The blanks around the title are dropped on the way to the service.
    doldur("Başlık", " Kış İndirimi ");
    sec("Tıklayınca nereye gitsin?", "Bir kategori");
    sec("Kategori", grup.metin("ad"));
    tusla(Qt::Key_F9);
    formKapanir();
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Ana sayfa slider (1/10)"); }));
    EXPECT_TRUE(pencere->yaziyor("→ " + grup.metin("ad")));
    // A single row has no such button at all; with several rows it is there but disabled at the
    // end of the list, as checked further down.
    EXPECT_FALSE(satirda("Kış İndirimi", "Yukarı")); // there is nothing to pass
    // Kept whole, to be compared after the edit with what the service has then.
    const QJsonObject ilk = gorseller()[0];
    EXPECT_EQ(ilk["baslik"], "Kış İndirimi");
    EXPECT_EQ(ilk["link"], "/kategori/" + grup.metin("id"));

    // What is left alone stays: the picture, the link, a title of two lines.
    servis.baskaCihaz("POST", "eticaret/banner",
                      {{"id", ilk["id"]}, {"baslik", "Kış\nİndirimi"}, {"link", ilk["link"]}, {"aktif", false}});
    baskasiEkler("Yaz");
    baskasiEkler("Bahar");
    SekmeYoneticisi &sekmeler = sekmeSaglayici(cihaz.kap());
    // Closing the tab makes the screen load afresh and pick up what the other client has done.
    sekmeler.kapat(sekmeler.deger().aktif);
    ekranAc();
    // The line break is shown as a blank.
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Kış İndirimi"); }));
    EXPECT_TRUE(satirda("Kış İndirimi", "Düzenle"));
    satirdaBas("Kış İndirimi", "Düzenle");
    EXPECT_EQ(static_cast<QComboBox *>(alan("Kategori"))->currentText(), grup.metin("ad"));
    doldur("Düğme yazısı", "Bak");
    tusla(Qt::Key_F9);
    formKapanir();
    QJsonObject simdiki = gorseller()[0];
    EXPECT_EQ(simdiki["buton"], "Bak");
    // The three differences that are expected are set back to their first values. If the objects
    // are equal after that, the edit has touched neither the picture nor the link nor anything
    // else.
    simdiki["buton"] = "";
    simdiki["baslik"] = ilk["baslik"];
    simdiki["aktif"] = true;
    EXPECT_EQ(simdiki, ilk);
    // The form was saved without touching the title, so its line break must still be there.
    EXPECT_EQ(basliklar().first(), "Kış\nİndirimi");

    EXPECT_FALSE(satirda("Kış İndirimi", "Yukarı")->isEnabled());
    EXPECT_FALSE(satirda("Bahar", "Aşağı")->isEnabled());
    // The order goes from Kış, Yaz, Bahar to Kış, Bahar, Yaz. Bahar's down button becomes enabled
    // because it is no longer last, and that is the sign to wait for.
    satirdaBas("Bahar", "Yukarı");
    ASSERT_TRUE(olunca([&] { return satirda("Bahar", "Aşağı")->isEnabled(); }));
    EXPECT_EQ(basliklar(), (QStringList{"Kış\nİndirimi", "Bahar", "Yaz"}));
    // The space bar moves Bahar to the top, where its up button is disabled and can't keep the
    // focus. The focus has to pass to the down button of the same row, or a keyboard user would
    // lose the place.
    satirda("Bahar", "Yukarı")->setFocus(); // the keyboard goes with the row
    tusla(Qt::Key_Space);
    ASSERT_TRUE(olunca([&] { return !satirda("Bahar", "Yukarı")->isEnabled(); }));
    EXPECT_TRUE(satirda("Bahar", "Aşağı")->hasFocus());
    EXPECT_EQ(basliklar(), (QStringList{"Bahar", "Kış\nİndirimi", "Yaz"}));

    satirdaBas("Yaz", "Sil");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Bu görsel mağazadan kaldırılsın mı?"); }));
    pencere->bas("Sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Ana sayfa slider (2/10)"); }));
}

TEST_F(BannerSlider, aLostAnswerMakesNoSecondPicture)
{
    ekranAc();
    pencere->bas("Banner Ekle");
    resimSec();
    doldur("Başlık", "Mangal haftası");
    // Under both faults the picture is stored but the form doesn't hear of it and stays open for
    // another try. Two tries must still leave one picture.
    for (const Kusur kusur : {Kusur::yanitsizKapat, Kusur::gecitHatasi}) {
        servis.kusurVer("eticaret/banner", kusur);
        tusla(Qt::Key_F9);
        ASSERT_TRUE(olunca([&] { return yazi("İnternet") || yazi("Bu yüzden") || yazi("Sunucu"); }));
        ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaydet")->isEnabled(); }));
    }
    EXPECT_EQ(gorseller("banner").size(), 1);
    // The form is saved once more with a new title, and that has to change the stored picture and
    // not add one.
    doldur("Başlık", "Mangal günleri"); // and corrected meanwhile
    tusla(Qt::Key_F9);
    formKapanir();
    ASSERT_EQ(gorseller("banner").size(), 1);
    EXPECT_EQ(gorseller("banner")[0]["baslik"], "Mangal günleri");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Orta banner (1/2)"); }));

    // Given up after a lost answer, it stands in the list all the same.
    pencere->bas("Banner Ekle");
    resimSec();
    servis.kusurVer("eticaret/banner", Kusur::yanitsizKapat);
    tusla(Qt::Key_F9);
    // Waits for both sides: the service has the second picture, and the form has given up on the
    // answer and can be used again.
    ASSERT_TRUE(olunca([&] { return gorseller("banner").size() == 2 && pencere->dugme("Kaydet")->isEnabled(); }));
    tusla(Qt::Key_Escape);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaydetmeden kapat"); })); // its picture is unsaved work
    pencere->bas("Kaydetmeden kapat");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Orta banner (2/2)"); }));
    EXPECT_TRUE(pencere->yaziyor("(Yazısız görsel)"));
    // Two is the limit for middle banners, so no more can be added, while sliders have their own
    // limit of ten.
    EXPECT_FALSE(pencere->dugme("Banner Ekle")->isEnabled());
    EXPECT_TRUE(pencere->dugme("Slider Ekle")->isEnabled());
}

TEST_F(BannerSlider, aColleaguesPictureIsNotTakenForTheLostOne)
{
    ekranAc();
    pencere->bas("Slider Ekle");
    resimSec();
    // This time the first request is not carried out, so the picture that turns up meanwhile
    // belongs to somebody else. The second try has to add its own and leave the colleague's as it
    // is.
    servis.kusurVer("eticaret/banner", Kusur::ulasmaz);
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return yazi("Sunucudan yanıt gelmedi.") && pencere->dugme("Kaydet")->isEnabled(); }));
    baskasiEkler(""); // as wordless as the other one
    // Taken before the second try, so that an overwritten picture would show as a different
    // preview.
    const QString onunki = gorseller()[0]["onizleme"].toString();
    tusla(Qt::Key_F9);
    formKapanir();
    ASSERT_EQ(gorseller().size(), 2);
    EXPECT_EQ(gorseller()[0]["onizleme"].toString(), onunki);
}

TEST_F(BannerSlider, aFailedMoveShowsWhatStands)
{
    for (const char *baslik : {"Kahvaltı", "Mangal"})
        baskasiEkler(baslik);
    ekranAc();
    servis.kusurVer("eticaret/banner/sira", Kusur::yanitsizKapat); // moved, but nobody hears of it
    satirdaBas("Mangal", "Yukarı");
    // Although the answer was lost, the screen must end up with the order that the service has:
    // Mangal is first and can't go further up.
    EXPECT_TRUE(olunca([&] { return !satirda("Mangal", "Yukarı")->isEnabled(); }));
    servis.kusurVer("eticaret/banner/sira", Kusur::reddeder);
    satirdaBas("Mangal", "Aşağı");
    // Takes in the outstanding answers first; without that the checks could pass before the
    // refusal has had any effect.
    cihaz.yanitlariAl(servis);
    EXPECT_FALSE(satirda("Mangal", "Yukarı")->isEnabled());
    EXPECT_EQ(basliklar(), (QStringList{"Mangal", "Kahvaltı"}));
}

TEST_F(BannerSlider, aChangeWhoseAnswerIsEmptyTakesNothingFromView)
{
    for (const char *baslik : {"Kahvaltı", "Mangal"})
        baskasiEkler(baslik);
    ekranAc();
    // A reference to the address that the client uses, so assigning to it redirects its requests
    // at once.
    QString &adres = cihaz.api().adres;
    QTcpServer bos; // answers once
    ASSERT_TRUE(bos.listen(QHostAddress::LocalHost));
    // gercek copies the real address while it still stands, before the line further down replaces
    // it.
    QObject::connect(&bos, &QTcpServer::newConnection, &bos, [&, gercek = adres] {
        QTcpSocket *soket = bos.nextPendingConnection();
        QObject::connect(soket, &QTcpSocket::readyRead, soket, [&adres, gercek, soket] {
            // The real address is back before the empty answer is written, so whatever the client
            // asks for next goes to the real service.
            adres = gercek;
            soket->write("HTTP/1.1 200 OK\r\nContent-Length: 0\r\nConnection: close\r\n\r\n");
            soket->disconnectFromHost();
        });
    });
    const int onceki = servis.istekSayisi("eticaret/banner");
    adres = QString("http://127.0.0.1:%1/api/v1").arg(bos.serverPort());
    satirdaBas("Mangal", "Yukarı");
    // A new request for the list shows that the screen didn't take the empty answer for an empty
    // list.
    EXPECT_TRUE(olunca([&] { return servis.istekSayisi("eticaret/banner") > onceki; }));
    cihaz.yanitlariAl(servis);
    EXPECT_TRUE(pencere->yaziyor("Ana sayfa slider (2/10)"));
}

TEST_F(BannerSlider, aFileThatIsNoPictureGetsItsMessage)
{
    ekranAc();
    pencere->bas("Slider Ekle");
    // The assignment inside also makes this the file that the dialog returns.
    QFile sahte(secilecek = klasor.filePath("sahte.png"));
    ASSERT_TRUE(sahte.open(QFile::WriteOnly));
    sahte.write("not a picture");
    // Closed before the button is pressed, so that the screen reads the complete content.
    sahte.close();
    pencere->bas("Görsel Seç");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Görsel okunamadı (JPEG, PNG, WEBP veya GIF seçin)."); }));
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Görsel Seç")->isEnabled(); }));
}

TEST_F(VitrineBakan, readsEverythingAndChangesNothing)
{
    // Gives the page list one row, since the checks for missing row buttons would mean nothing on
    // an empty list.
    servis.baskaCihaz("POST", "eticaret/sayfa", {{"baslik", "Hakkımızda"}, {"aktif", true}, {"footer", true}});
    rotaAc(kabukta(), "/eticaret/banner");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Ana sayfa slider (0/10)"); }));
    EXPECT_FALSE(pencere->dugme("Slider Ekle")->isEnabled());
    rotaAc(kabukta(), "/eticaret/sayfalar");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Hakkımızda"); }));
    EXPECT_FALSE(pencere->dugme("Yeni Sayfa")->isEnabled());
    // The button for adding is visible but disabled, whereas the buttons of a row aren't there at
    // all.
    for (const char *dugme : {"Düzenle", "Sil", "Yukarı"})
        EXPECT_FALSE(pencere->dugme(dugme)) << dugme;
    // Clicking the row itself must not open the form either.
    for (QLabel *y : pencere->findChildren<QLabel *>())
        if (y->text() == "Hakkımızda")
            QTest::mouseClick(y, Qt::LeftButton);
    EXPECT_FALSE(Katman::acikMi(kabukta()));
}

// ---------------------------------------------------------------- links
TEST(Link, isReadAsPeopleSayIt)
{
    const QList<QJsonObject> sayfalar{{{"slug", "gizlilik"}, {"baslik", "Gizlilik Politikası"}}};
    const Satirlar kategoriler = {Satir{{"id", "k1"}, {"ad", "Kahvaltılık"}}};
    // A category or page that isn't in the lists gets the general word for its kind. The contact
    // page is known without being listed, and an outside address is shown as it is.
    const std::pair<const char *, const char *> ornekler[] = {
        {"", "Bağlantı yok"},
        {"/urunler", "→ Tüm ürünler"},
        {"/blog", "→ Blog"},
        {"/sayfa/iletisim", "→ İletişim"},
        {"/kategori/k1", "→ Kahvaltılık"},
        {"/kategori/eski", "→ Kategori"},
        {"/sayfa/gizlilik", "→ Gizlilik Politikası"},
        {"/sayfa/eski", "→ Sayfa"},
        {"https://ornek.test/a?b=c", "→ https://ornek.test/a?b=c"},
    };
    for (const auto &[link, ad] : ornekler)
        EXPECT_EQ(linkAdi(link, sayfalar, kategoriler), ad);
}

TEST_F(BannerSlider, aLinkIsChosenByItsKind)
{
    const QList<QJsonObject> sayfalar{{{"slug", "gizlilik"}, {"baslik", "Gizlilik"}}};
    // Shows the picker in the window in place of the program, so that alan() and sec() work on it.
    // The pointer owns it: when it goes out of scope, the picker leaves the window.
    const auto secici = [&](const QString &link) {
        auto *s = new LinkSecici(cihaz.kap(), link, sayfalar);
        program->hide();
        pencere->layout()->addWidget(s);
        s->show();
        return std::unique_ptr<LinkSecici>(s);
    };
    const auto s = secici("https://ornek.test");
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Adres"))->text(), "https://ornek.test");
    // Kinds that need a second choice give an empty link until it is made. "Başka" brings back the
    // address that the picker began with, so trying out other kinds doesn't lose it.
    for (const auto &[tur, link] : {std::pair("Tüm", "/urunler"),
                                    {"Blog", "/blog"},
                                    {"İletişim", "/sayfa/iletisim"},
                                    {"Bir kategori", ""}, // until one is chosen
                                    {"Bir sabit", ""},
                                    {"Başka", "https://ornek.test"},
                                    {"Hiçbir", ""}}) {
        sec("Tıklayınca nereye gitsin?", tur);
        EXPECT_EQ(s->deger(), link) << tur;
    }
    sec("Tıklayınca nereye gitsin?", "Bir sabit");
    sec("Sayfa", "Gizlilik");
    EXPECT_EQ(s->deger(), "/sayfa/gizlilik");
    // A page that is no longer listed still counts as a fixed page and keeps its link; opening and
    // saving such an entry mustn't clear it.
    for (const auto &[link, tur] : {std::pair("/sayfa/iletisim", "İletişim"), {"/sayfa/yok", "Bir sabit sayfa"}}) {
        const auto biri = secici(link);
        EXPECT_EQ(static_cast<QComboBox *>(alan("Tıklayınca nereye gitsin?"))->currentText(), tur);
        EXPECT_EQ(biri->deger(), link);
    }
}
