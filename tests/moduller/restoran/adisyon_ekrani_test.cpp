/*
 * Drives the ticket screen with clicks and keys against a test service whose answers can be lost,
 * delayed or garbled. The fixture sets up tables and products, `masaAc` opens the screen for one
 * table, and the helpers find what is visible by its text. The window shows what the waiter
 * believes, while `masada` asks the service through another device what is really on the table;
 * the tests compare the two. Faults are planted with `kusurVer` before the request they are meant
 * for, and since answers come later, `olunca` waits for a state before the next step builds on it.
 */
#include "moduller/restoran/ekran/adisyon_ekrani.h"

#include "moduller/isyeri.h"
#include "moduller/restoran/garson.h"
#include "moduller/restoran/mutfak_yazici.h"
#include "moduller/stok/stok_servisi.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/urun_izgarasi.h"
#include "ortak/bilesenler/ust_sayfa.h"
#include "ortak/json_listesi.h"
#include "sahte_yazici.h"

using namespace std::chrono_literals;

namespace {
// Holds what a test keeps across several openings of the screen. `masalar` maps a table's name to
// its id. `urunler` holds the names of the active products in list order, and the tests count on
// the grid showing them in that same order: `dokun(0)` and `yeniSatir(0)` have to mean the same
// product.
class AdisyonDenemesi : public Isyeri {
protected:
    explicit AdisyonDenemesi(const QString &kullanici = DenemeServisi::ana) : Isyeri(kullanici)
    {
        masalar = servis.restoranKur();
        // Polls come every 50 ms here, so that changes from other devices show up within a short
        // wait. The setting is shared by all screens in the process, which is why the destructor
        // puts 5 s back.
        AdisyonEkrani::yoklamaArasi = 50ms;
        for (const Satir &s : bekle(stoklarSaglayici(cihaz.kap()).ilk()))
            if (s.bayrak("aktif"))
                urunler << s.metin("ad");
    }
    ~AdisyonDenemesi() override { AdisyonEkrani::yoklamaArasi = 5s; }

    // Opens a fresh screen and resets `kapandi`, which turns true once the page has closed. A test
    // that opens a second table must therefore have waited for the first to close, or the late
    // callback would mark the new one as closed.
    void masaAc(const QString &masa, bool garsonModu = false)
    {
        acik = masa;
        kapandi = false;
        ekran = new AdisyonEkrani({cihaz.kap(), KabukTuru::Masaustu, "/restoran"},
                                  {.masaId = masalar[masa], .masaAdi = masa, .garsonModu = garsonModu});
        ustSayfaAc(kabukta(), ekran).then(pencere.get(), [this] { kapandi = true; });
        // `dokun` clicks at fixed pixels, the third product at x = 390, so the grid needs its
        // final width first. A failed assertion here leaves only this helper; the calling test
        // goes on.
        ASSERT_TRUE(olunca([&] { return izgara() && izgara()->width() > 500; })); // it has its place
    }
    // Looks among the visible scroll areas for the one that is also a `UrunKartlari`. It gives
    // null when no grid is shown, which the tests use as a sign that nothing can be ordered any
    // more.
    QAbstractScrollArea *izgara() const
    {
        for (auto *alan : pencere->findChildren<QAbstractScrollArea *>())
            if (alan->isVisible() && dynamic_cast<UrunKartlari *>(alan))
                return alan;
        return nullptr;
    }
    // Card `urun` is hit at x = 60 + urun * 165, so product 2 is at 390. The grid must be visible,
    // as the result of `izgara()` is used without a check.
    void dokun(int urun) // one of the first row
    {
        QTest::mouseClick(izgara()->viewport(), Qt::LeftButton, {}, {60 + urun * 165, 60});
    }
    // Goes by the accessible name. Lines the service has begin with the amount ("2 × Pide"), new
    // ones with the product's name, so the beginning tells them apart. A comma at the end of `bas`
    // keeps a name from matching a longer one. Null means that no such button is visible.
    QAbstractButton *satir(const QString &bas) const // whose text begins so
    {
        for (auto *d : pencere->findChildren<QAbstractButton *>())
            if (d->isVisible() && d->accessibleName().startsWith(bas))
                return d;
        return nullptr;
    }
    QAbstractButton *yeniSatir(int urun) const { return satir(urunler[urun] + ", "); }
    // Clicks the entry where it is drawn, as a hand would. The menu must already exist when `bas`
    // returns, since the last `QMenu` below the window is taken. An entry that isn't there fails
    // the test without ending it.
    void menuden(const QString &islem)
    {
        QTest::mouseMove(pencere->dugme("İşlemler")); // from where it moves into the menu
        pencere->bas("İşlemler");
        auto *menu = pencere->findChildren<QMenu *>().last();
        for (QAction *a : menu->actions())
            if (a->text() == islem) {
                EXPECT_TRUE(a->isEnabled());
                QTest::mouseClick(menu, Qt::LeftButton, {}, menu->actionGeometry(a).center());
                return;
            }
        ADD_FAILURE() << islem.toStdString();
    }
    // A missing menu button counts as idle too: once the page has closed there is nothing left to
    // wait for.
    bool bosta() const // the answer is there, whatever it was
    {
        const auto *islemler = pencere->dugme("İşlemler");
        return !islemler || islemler->isEnabled();
    }
    // Returns when the attempt is over, not when it has succeeded: the page is gone, nothing is
    // unsaved, or the button can be pressed again. Callers have to check `kaydedilmemis` or
    // `masada` to learn which it was.
    void gonder()
    {
        pencere->bas("Siparişi Gönder");
        EXPECT_TRUE(olunca([&] {
            const auto *gonder = pencere->dugme("Siparişi Gönder");
            return bosta() && (!ekran || !ekran->kaydedilmemis() || (gonder && gonder->isEnabled()));
        }));
    }
    // Accepts any visible label that begins with the text, so it finds banners and addresses on
    // the page as well as passing messages.
    bool bildirildi(const QString &bas) const
    {
        const auto yazilar = pencere->findChildren<QLabel *>();
        return std::ranges::any_of(yazilar, [&](auto *y) { return y->isVisible() && y->text().startsWith(bas); });
    }

    // What the service has: "2 Ad" for each line, with its note, and those on the house or cancelled at the end.
    QStringList masada(const QString &masa)
    {
        // Asked as another device, so the answer doesn't depend on anything the screen remembers.
        const QJsonObject a = servis.baskaCihaz("GET", yol(masa, "adisyon"))["adisyon"].toObject();
        QStringList sonuc;
        for (const QJsonObject &k : nesneler(a["kalemler"]))
            sonuc << Bicim::miktar(k["miktar"].toVariant()) + ' ' + k["ad"].toString() +
                         (k["not"].toString().isEmpty() ? "" : " (" + k["not"].toString() + ')') +
                         (k["ikram"].toBool() ? " ikram" : "");
        for (const QJsonObject &k : nesneler(a["iptaller"]))
            sonuc << Bicim::miktar(k["miktar"].toVariant()) + ' ' + k["ad"].toString() + " iptal";
        // Sorted by character code, which puts "1 Tatlı" before "1 Çorba". Expected lists have to
        // be written in this order, whatever order the lines were added in.
        sonuc.sort();
        return sonuc;
    }
    QString yol(const QString &masa, const char *ne) const { return "restoran/masalar/" + masalar[masa] + '/' + ne; }
    QString adisyonId(const QString &masa)
    {
        return servis.baskaCihaz("GET", yol(masa, "adisyon"))["adisyon"].toObject()["id"].toString();
    }
    // The caller chooses the line's id, and later requests and faults address the line by it, as
    // in "restoran/kalemler/k1/iptal".
    void baskasiEkler(const QString &masa, const QString &id, const QString &ad, int miktar = 1)
    {
        const QJsonObject kalem{{"id", id}, {"ad", ad}, {"miktar", miktar}, {"fiyat", "100"}, {"kdv_orani", 10}};
        servis.baskaCihaz("POST", yol(masa, "kalemler"), {{"kalemler", QJsonArray{kalem}}});
    }

    QHash<QString, QString> masalar;
    QStringList urunler;
    QString acik;
    // Becomes null by itself when the page is deleted. `gonder` relies on that to notice that the
    // screen has gone while it was waiting.
    QPointer<AdisyonEkrani> ekran;
    bool kapandi = false;
};
} // namespace

TEST_F(AdisyonDenemesi, anOrderCountsOnceWhateverBecomesOfItsAnswer)
{
    // Some of these faults lose the order, others only the answer to it. The waiter can't tell
    // which, so the same steps must lead to the same ticket for each. Every fault gets a table of
    // its own, B1 to B8, so that a double order can't hide among another's lines.
    const QList<Kusur> kusurlar{Kusur::yanitsizKapat, Kusur::gecitHatasi, Kusur::cop,        Kusur::yarimGovde,
                                Kusur::sunucuHatasi,  Kusur::ulasmaz,     Kusur::gecUygular, Kusur::reddeder};
    for (int i = 0; i < kusurlar.size(); ++i) {
        const QString masa = QString("B%1").arg(i + 1);
        masaAc(masa);
        dokun(0);
        dokun(0);
        dokun(1);
        QTest::mouseClick(yeniSatir(1), Qt::LeftButton, {}, {40, 20});
        ASSERT_TRUE(olunca([&] { return pencere->dugme("Acısız"); }));
        pencere->bas("Acısız");
        tusla(Qt::Key_F9);
        ASSERT_TRUE(olunca([&] { return yeniSatir(1)->accessibleName().contains("Acısız"); }));

        servis.kusurVer(yol(masa, "kalemler"), kusurlar[i]);
        // Presses again as a waiter would, at most five times, and stops as soon as nothing is
        // unsaved. The exact amounts below then show that repeating added nothing twice.
        for (int deneme = 0; deneme < 5 && ekran->kaydedilmemis(); ++deneme)
            gonder();
        const QStringList beklenen{"1 " + urunler[1] + " (Acısız)", "2 " + urunler[0]};
        EXPECT_FALSE(ekran->kaydedilmemis());
        EXPECT_EQ(masada(masa), beklenen) << i;
        EXPECT_TRUE(olunca([&] { return satir("2 × " + urunler[0]); }));

        dokun(2);
        servis.kusurVer(yol(masa, "kalemler"), Kusur::eskiYanit); // says yes, and hasn't heard of it
        gonder();
        // The two lines from before and the new one. A fourth would mean that the stale answer
        // made the screen order again.
        EXPECT_EQ(masada(masa).size(), 3) << i;
        tusla(Qt::Key_Escape);
        ASSERT_TRUE(olunca([&] { return kapandi; }));
    }
}

// The waiter goes on ordering while nobody knows what has arrived.
TEST_F(AdisyonDenemesi, whatIsOrderedOnTopOfALostOrderIsNotLost)
{
    masaAc("B1");
    dokun(0);
    dokun(0);
    servis.kusurVer(yol("B1", "kalemler"), Kusur::yanitsizKapat);
    // Reading the ticket fails as well, up to 1000 times, so polls can't settle the question
    // before the test wants them to.
    servis.kusurVer(yol("B1", "adisyon"), Kusur::ulasmaz, 1000);
    gonder();
    ASSERT_TRUE(olunca([&] { return bildirildi("Sunucudan yanıt gelmedi. Siparişin ulaşıp ulaşmadığı bilinmiyor"); }));
    // What is added from here on must be counted apart from the two that may have arrived. The
    // row's last button gives one, the tap after it a second, and product 1 comes on top.
    QTest::mouseClick(yeniSatir(0)->findChildren<QAbstractButton *>().last(), Qt::LeftButton); // one more
    dokun(0);
    dokun(1);
    servis.kusurlariSil();
    EXPECT_TRUE(olunca([&] { return satir("2 × " + urunler[0]); })); // a poll has seen it
    gonder();
    // Two separate lines of two: the lost order, which had arrived after all, and the later one.
    // Had they been merged or resent, there would be a single line or an amount of four.
    EXPECT_EQ(masada("B1"), (QStringList{"1 " + urunler[1], "2 " + urunler[0], "2 " + urunler[0]}));
}

TEST_F(AdisyonDenemesi, goodsWithoutAPriceAreNamedBeforeTheyAreServedForNothing)
{
    const QString id = bekle(cihaz.vt().oku("SELECT id FROM stoklar WHERE ad = ?", {urunler[0]}))[0].metin("id");
    // A sale price entry without an amount leaves the product at zero.
    bekle(stokServisiSaglayici(cihaz.kap()).fiyatGuncelle(id, {{.tur = "satis"}}));
    // The device learns of the new price through its own product list, so the screen is opened
    // only after that list shows zero.
    ASSERT_TRUE(olunca([&] {
        const Satirlar &stoklar = stoklarSaglayici(cihaz.kap()).deger();
        return std::ranges::any_of(stoklar, [&](const Satir &s) { return s[0] == id && ond(s["satis1"]).sifir(); });
    }));
    masaAc("B1");
    dokun(1);
    // The counter-check: a product that has a price is added without a warning.
    EXPECT_FALSE(bildirildi(urunler[1] + " ürününün satış fiyatı yok"));
    dokun(0);
    EXPECT_TRUE(bildirildi(urunler[0] + " ürününün satış fiyatı yok"));
}

TEST_F(AdisyonDenemesi, aLongNoteIsReadToItsEnd)
{
    // The note is 28 * 7 = 196 characters long, far more than one row of text can show.
    const QJsonObject kalem{{"id", "pide"},       {"ad", "Pide"},   {"miktar", 1},
                            {"fiyat", "100"},     {"kdv_orani", 10}, {"not", QString("fıstık ").repeated(28)}};
    servis.baskaCihaz("POST", yol("B1", "kalemler"), {{"kalemler", QJsonArray{kalem}}});
    baskasiEkler("B1", "ayran", "Ayran");
    masaAc("B1");
    ASSERT_TRUE(olunca([&] { return satir("1 × Pide") && satir("1 × Ayran"); }));
    // Compared with a line that has no note, so the check holds for any font size: the long one
    // must be more than 30 pixels taller, which it can only be if the note wraps instead of being
    // cut off.
    EXPECT_TRUE(olunca([&] { return satir("1 × Pide")->height() > satir("1 × Ayran")->height() + 30; }));
}

// Otherwise the next dish is sent to an empty table, and nobody pays for it.
TEST_F(AdisyonDenemesi, theWaiterHearsThatTheGuestsHaveMovedUnderAnUnsentOrder)
{
    baskasiEkler("B1", "pide", "Pide");
    masaAc("B1");
    ASSERT_TRUE(olunca([&] { return satir("1 × Pide"); }));
    dokun(0);
    // Another device moves the whole ticket to the empty B2 while product 0 is still unsent here.
    servis.baskaCihaz("POST", "restoran/adisyonlar/" + adisyonId("B1") + "/tasi",
                      {{"hedef_masa_id", masalar["B2"]}, {"birlestir", false}});
    EXPECT_TRUE(olunca([&] { return bildirildi("Masanın adisyonu kapandı ya da taşındı."); }));
    // The unsent line stays with the waiter, who has to decide where it belongs. B2 has only what
    // was moved, so nothing was sent after the guests unasked.
    EXPECT_TRUE(ekran->kaydedilmemis());
    EXPECT_EQ(masada("B2"), QStringList{"1 Pide"});
}

TEST_F(AdisyonDenemesi, theWaiterWhoLeavesAtOnceLosesNoOrder)
{
    masaAc("B1");
    dokun(0);
    // The slow answer makes sure that Escape comes while the order is still on its way. The page
    // may then close without asking, because the sending goes on without it and reports its result
    // in the window.
    servis.kusurVer(yol("B1", "kalemler"), Kusur::yavas);
    pencere->bas("Siparişi Gönder");
    tusla(Qt::Key_Escape);
    EXPECT_TRUE(olunca([&] { return kapandi; })); // without a question
    EXPECT_TRUE(olunca([&] { return bildirildi("Sipariş masaya eklendi."); }));
    EXPECT_EQ(masada("B1"), QStringList{"1 " + urunler[0]});

    masaAc("B2");
    dokun(0);
    servis.dur();
    pencere->bas("Siparişi Gönder");
    // Checked without waiting: the button has changed by the time the click returns, so the order
    // counts as being sent before Escape is pressed.
    EXPECT_TRUE(pencere->dugme("Gönderiliyor…"));
    tusla(Qt::Key_Escape);
    // The page is gone when the failure comes, so the message has to name the table itself.
    EXPECT_TRUE(olunca([&] { return kapandi && bildirildi("B2 siparişi gönderilemedi."); }));
    pencere->bas("Anladım"); // it stays until somebody has read it
    servis.basla();
    // The restaurant page lists the order that couldn't be sent, which leads the waiter back to
    // its table.
    rotaAc(kabukta(), "/restoran");
    EXPECT_TRUE(olunca([&] {
        return std::ranges::any_of(pencere->findChildren<QWidget *>(), [](const QWidget *w) {
            return w->isVisible() && w->accessibleName().startsWith("Gönderilemeyen sipariş: B2");
        });
    }));
    EXPECT_TRUE(std::ranges::any_of(hepsi<Ekran>(*pencere), &Ekran::kaydedilmemis)); // asked for at sign-out
    masaAc("B2");
    // The failed order is there again as a new line, ready to be sent. The final amount of one
    // shows that it was kept without being doubled.
    ASSERT_TRUE(yeniSatir(0)); // it waits at its table
    gonder();
    EXPECT_EQ(masada("B2"), QStringList{"1 " + urunler[0]});
}

// A second try looks at the ticket first. Whoever leaves then has sent the order all the same.
TEST_F(AdisyonDenemesi, theWaiterWhoSendsAgainAndLeavesLosesNoOrder)
{
    masaAc("B1");
    dokun(0);
    // This time the order really doesn't arrive, and the ticket can't be read either, so the
    // screen has to treat it as unknown.
    servis.kusurVer(yol("B1", "kalemler"), Kusur::ulasmaz);
    servis.kusurVer(yol("B1", "adisyon"), Kusur::ulasmaz, 1000);
    gonder();
    ASSERT_TRUE(olunca([&] { return bildirildi("Sunucudan yanıt gelmedi. Siparişin ulaşıp ulaşmadığı bilinmiyor"); }));
    servis.kusurlariSil();
    // Reading the ticket is now slow, so Escape falls between the look at the ticket and the order
    // itself. The work that is left must finish without the page.
    servis.kusurVer(yol("B1", "adisyon"), Kusur::yavas, 1000);
    pencere->bas("Siparişi Gönder");
    tusla(Qt::Key_Escape);
    EXPECT_TRUE(olunca([&] { return kapandi; })); // without a question
    EXPECT_TRUE(olunca([&] { return bildirildi("Sipariş masaya eklendi."); }));
    servis.kusurlariSil();
    EXPECT_EQ(masada("B1"), QStringList{"1 " + urunler[0]});
}

// The products stay within reach while the service is slow, and the page closes with the bill.
TEST_F(AdisyonDenemesi, whatIsOrderedInTheLastMomentIsOnTheBillOrRefused)
{
    masaAc("B1");
    dokun(0);
    // Taking the bill sends product 0 first, and that is slowed down to leave time for another
    // tap. Product 1, tapped meanwhile, still goes along, so the bill counts two products.
    servis.kusurVer(yol("B1", "kalemler"), Kusur::yavas);
    pencere->bas("Hesap Al");
    dokun(1);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("NAKİT"); }));
    EXPECT_EQ(masada("B1"), (QStringList{"1 " + urunler[0], "1 " + urunler[1]}));
    EXPECT_TRUE(pencere->yaziyor("2 ürün"));
    pencere->bas("Geri");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Hesap Al") && pencere->dugme("Hesap Al")->isEnabled(); }));

    // The star stands in for the ticket's id. From the moment the ticket is being locked, a tap is
    // refused with a message, since the bill could no longer include it.
    servis.kusurVer("restoran/adisyonlar/*/kilit", Kusur::yavas);
    pencere->bas("Hesap Al");
    dokun(2);
    EXPECT_TRUE(bildirildi("Hesap alınırken masada değişiklik yapılamaz."));
    ASSERT_TRUE(olunca([&] { return pencere->dugme("NAKİT"); }));
    pencere->bas("Geri");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Hesap Al") && pencere->dugme("Hesap Al")->isEnabled(); }));
    // The refused tap must not linger as an unsent line either.
    EXPECT_FALSE(ekran->kaydedilmemis());

    servis.kusurVer("restoran/adisyonlar/*/tasi", Kusur::yavas);
    // After going back, the screen can still show the ticket as being billed until it hears
    // otherwise, and moving it has to wait for that.
    ASSERT_TRUE(olunca([&] { return !bildirildi("Hesap alınıyor · "); }));
    menuden("Masayı taşı / birleştir");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("B2"); }));
    pencere->bas("B2");
    // Waits for the opposite of idle: the tap below has to come while the move is running.
    ASSERT_TRUE(olunca([&] { return !bosta(); }));
    dokun(2);
    EXPECT_TRUE(bildirildi("Masa taşınırken ürün eklenemez."));
    EXPECT_TRUE(olunca([&] { return kapandi; }));
    // Products 0 and 1. Product 2 was refused both times and is on no table.
    EXPECT_EQ(masada("B2").size(), 2);
}

TEST_F(AdisyonDenemesi, unsentLinesAreAskedForBeforeTheyGo)
{
    masaAc("B1");
    dokun(0);
    dokun(1);
    // Escape and the button "Masalara dön" must both ask first. Declining leaves the page open
    // with its lines; only "Gönderme, Çık" drops them.
    tusla(Qt::Key_Escape);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("2 ürün gönderilmedi. Çıkarsanız silinecek."); }));
    pencere->bas("Vazgeç");
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(ekran); }));
    EXPECT_FALSE(kapandi);
    pencere->bas("Masalara dön");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Gönderme, Çık"); }));
    pencere->bas("Gönderme, Çık");
    EXPECT_TRUE(olunca([&] { return kapandi; }));
    EXPECT_EQ(masada("B1"), QStringList());
    masaAc("B1");
    // Lines given up on purpose don't come back, unlike those of an order that failed to go out.
    EXPECT_FALSE(yeniSatir(0));
}

// Believing it gone, the waiter orders it once more.
TEST_F(AdisyonDenemesi, anOrderThatMayHaveArrivedIsNotCalledUnsent)
{
    masaAc("B1");
    dokun(0);
    servis.kusurVer(yol("B1", "kalemler"), Kusur::yanitsizKapat);
    servis.kusurVer(yol("B1", "adisyon"), Kusur::ulasmaz, 1000);
    gonder();
    ASSERT_TRUE(olunca([&] { return bildirildi("Sunucudan yanıt gelmedi. Siparişin ulaşıp ulaşmadığı bilinmiyor"); }));
    // Product 1 was never sent, while product 0 may have arrived. The question counts them apart,
    // one each, so that the waiter doesn't take both for lost.
    dokun(1);
    tusla(Qt::Key_Escape);
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("1 ürün gönderilmedi. Çıkarsanız silinecek. 1 ürünün ulaşıp ulaşmadığı bilinmiyor; "
                                "bağlantı gelince yeniden açıp bakın.");
    }));
    servis.kusurlariSil();
    EXPECT_EQ(masada("B1"), QStringList{"1 " + urunler[0]});
}

// The answer that gets lost names the paper, too.
TEST_F(AdisyonDenemesi, theKitchenGetsEachDishOnce)
{
    SahteYazici mutfak;
    // As the default station it gets the dishes that have no station of their own, so each order
    // should give one sheet.
    servis.istasyonKur({{"ad", "Mutfak"}, {"yazici_tur", "ag"}, {"port", mutfak.port()}, {"varsayilan", true}});
    int beklenen = 0;
    for (const Kusur kusur : {Kusur::yavas, Kusur::yanitsizKapat, Kusur::gecitHatasi, Kusur::ulasmaz}) {
        // The counter names the table and is also the number of sheets expected so far: after the
        // third fault, three sheets in all.
        const QString masa = QString("B%1").arg(++beklenen);
        masaAc(masa);
        dokun(0);
        servis.kusurVer(yol(masa, "kalemler"), kusur);
        pencere->bas("Siparişi Gönder");
        // Here the order didn't reach the service, so it is sent again before leaving. For the
        // other faults the page is left straight after the first press.
        if (kusur == Kusur::ulasmaz) {
            ASSERT_TRUE(olunca([&] { return pencere->dugme("Siparişi Gönder"); }));
            gonder();
        }
        tusla(Qt::Key_Escape); // at once
        ASSERT_TRUE(olunca([&] { return kapandi; }));
        EXPECT_TRUE(olunca([&] { return mutfak.kagitlar.size() == beklenen; })) << beklenen;
    }
    // The loop is content as soon as the number is right. The extra 200 ms give a second copy time
    // to come out and spoil the count.
    QTest::qWait(200);
    EXPECT_EQ(mutfak.kagitlar.size(), 4);
}

// ---------------------------------------------------------------- what others do meanwhile
TEST_F(AdisyonDenemesi, pollsLeaveTheWaitersWorkAlone)
{
    // Thirty lines make the list long enough to scroll by more than 400 pixels, which the check on
    // the position needs.
    for (int i = 0; i < 30; ++i)
        baskasiEkler("B1", QString("k%1").arg(i), QString("Yemek %1").arg(i));
    masaAc("B1");
    dokun(0);
    // The pointers are kept for comparison: after the poll the rows must be the same widgets, not
    // new ones with the same text. Rebuilt rows would lose focus, and a press could end on another
    // line.
    const auto *yeni = yeniSatir(0);
    auto *yemek = satir("1 × Yemek 20, ");
    QScrollArea *liste = nullptr;
    for (QWidget *w = yemek; !liste; w = w->parentWidget())
        liste = qobject_cast<QScrollArea *>(w);
    ASSERT_TRUE(olunca([&] { return liste->verticalScrollBar()->maximum() > 400; }));
    QTest::qWait(20); // the new line has come into view
    liste->verticalScrollBar()->setValue(400);
    QTest::mouseClick(yemek, Qt::LeftButton);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("İptal et"); }));

    baskasiEkler("B1", "son", "Çay", 3);
    EXPECT_TRUE(olunca([&] { return satir("3 × Çay, "); }));
    // The choices for the tapped line stay open, and the list stays where it was scrolled to,
    // although a line has been added by somebody else.
    EXPECT_TRUE(pencere->dugme("İptal et"));
    EXPECT_EQ(liste->verticalScrollBar()->value(), 400);
    EXPECT_EQ(satir("1 × Yemek 20, "), yemek);
    EXPECT_EQ(yeniSatir(0), yeni);
    tusla(Qt::Key_Escape);

    // An answer that was asked for before the order doesn't take it off the table again.
    servis.kusurVer(yol("B1", "adisyon"), Kusur::bekletir);
    // The held answer was made before the order below is sent, so it describes a table without
    // product 0.
    ASSERT_TRUE(olunca([&] { return servis.bekletilen(); }));
    gonder();
    const QString gelen = "1 × " + urunler[0] + ", ";
    EXPECT_TRUE(satir(gelen));
    servis.kusurVer(yol("B1", "adisyon"), Kusur::ulasmaz, 1000); // no newer answer sets it right
    // Lets the held answer in. Taken at face value, it would remove the line that was just sent.
    cihaz.yanitlariAl(servis);
    EXPECT_TRUE(satir(gelen));
}

// Whoever has left a table and sells something at the till would take the failure for that sale's.
TEST_F(AdisyonDenemesi, aTableThatWasLeftSaysNothingMore)
{
    int hatalar = 0;
    // Catches errors that reach the general handler instead of the page, and counts them. The
    // count has to stay at zero for a failure that concerns only a closed table.
    const auto onceki = std::exchange(gorev::sahipsizHata, [&](const std::exception_ptr &) { ++hatalar; });
    masaAc("B1");
    servis.baskaCihaz("DELETE", "restoran/masalar/" + masalar["B1"]); // it has no ticket any more
    servis.kusurVer(yol("B1", "adisyon"), Kusur::bekletir);
    ASSERT_TRUE(olunca([&] { return servis.bekletilen(); }));
    tusla(Qt::Key_Escape);
    ASSERT_TRUE(olunca([&] { return kapandi; }));
    // Deletion put off with `deleteLater` may wait for the event loop. It is forced here so that
    // the held answer finds the page really gone, which the next line makes sure of.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    ASSERT_FALSE(ekran);
    cihaz.yanitlariAl(servis);
    gorev::sahipsizHata = onceki;
    EXPECT_EQ(hatalar, 0);
}

TEST_F(AdisyonDenemesi, aBillThatIsBeingTakenHoldsTheTicketStill)
{
    baskasiEkler("B1", "k1", "Çorba");
    masaAc("B1");
    // The lock comes from another device, so the screen learns of it through a poll. A tap on a
    // line then gives a message instead of opening its choices.
    servis.baskaCihaz("POST", "restoran/adisyonlar/" + adisyonId("B1") + "/kilit");
    ASSERT_TRUE(olunca([&] { return bildirildi("Hesap alınıyor · "); }));
    QTest::mouseClick(satir("1 × Çorba, "), Qt::LeftButton);
    EXPECT_TRUE(olunca([&] { return bildirildi("Hesap alınırken masada değişiklik yapılamaz."); }));
    EXPECT_FALSE(Katman::acikMi(ekran));
}

// ---------------------------------------------------------------- operations
TEST_F(AdisyonDenemesi, linesAndTablesWithEveryAnswerLost)
{
    baskasiEkler("B1", "k1", "Çorba", 3);
    baskasiEkler("B1", "k2", "Pide", 2);
    baskasiEkler("B1", "k3", "Tatlı");
    baskasiEkler("B3", "k4", "Kahve");
    masaAc("B1");
    const QString adisyon = "restoran/adisyonlar/" + adisyonId("B1");
    // Opens a line, chooses what to do with it, and returns when the choices have gone and the
    // next layer is there. Keys pressed earlier could reach the wrong dialog.
    const auto kalemde = [&](const QString &kalem, const QString &islem) {
        ASSERT_TRUE(olunca([&] { return satir(kalem) && satir(kalem)->isEnabled(); })) << kalem.toStdString();
        QTest::mouseClick(satir(kalem), Qt::LeftButton);
        ASSERT_TRUE(olunca([&] { return pencere->dugme(islem); }));
        pencere->bas(islem);
        ASSERT_TRUE(olunca([&] { return !pencere->dugme(islem) && Katman::acikMi(ekran); }));
    };
    // A message alone isn't enough: the screen must be idle again, or the next operation would
    // meet disabled buttons.
    const auto bitir = [&](const QString &mesaj) {
        EXPECT_TRUE(olunca([&] { return bildirildi(mesaj) && bosta(); })) << mesaj.toStdString();
    };

    servis.kusurVer("restoran/kalemler/k1/ikram", Kusur::yanitsizKapat);
    kalemde("3 × Çorba", "İkram et");
    // The dialog starts with the full amount. Two steps down from 3 leave 1 on the house and 2 to
    // be paid.
    pencere->bas("Azalt");
    pencere->bas("Azalt");
    tusla(Qt::Key_F9);
    bitir("İkram edildi.");
    servis.kusurVer("restoran/kalemler/k1/iptal", Kusur::gecitHatasi);
    kalemde("2 × Çorba", "İptal et");
    // Confirming without a reason is refused and the dialog stays open. One step down from 2 then
    // cancels 1, so one soup is left to pay.
    tusla(Qt::Key_F9);
    EXPECT_TRUE(bildirildi("Sebebi yazın ya da seçin."));
    pencere->bas("Azalt");
    pencere->bas("Geç geldi");
    tusla(Qt::Key_F9);
    bitir("İptal edildi.");
    EXPECT_EQ(masada("B1"), (QStringList{"1 Tatlı", "1 Çorba", "1 Çorba ikram", "1 Çorba iptal", "2 Pide"}));

    servis.kusurVer(adisyon + "/tasi", Kusur::yanitsizKapat);
    kalemde("2 × Pide", "Başka masaya taşı");
    pencere->bas("Azalt");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("B2"); }));
    pencere->bas("B2");
    bitir("Pide → B2 taşındı.");
    EXPECT_EQ(masada("B2"), QStringList{"1 Pide"});

    servis.kusurVer(adisyon + "/hesap-istendi", Kusur::cop);
    pencere->bas("Hesap İstendi");
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Hesap istendi ✓") && bosta(); }));

    // The unsent line is sent along with the table when it is merged, instead of being asked about
    // or lost.
    dokun(0); // goes along
    servis.kusurVer(adisyon + "/tasi", Kusur::yanitsizKapat);
    menuden("Masayı taşı / birleştir");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("B3"); }));
    pencere->bas("B3");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Birleştir"); }));
    pencere->bas("Birleştir");
    bitir("B3 ile birleştirildi.");
    EXPECT_TRUE(olunca([&] { return kapandi; }));
    EXPECT_EQ(masada("B1"), QStringList());
    // Dessert, soup, soup on the house, cancelled soup, the remaining pide and the unsent product
    // make six; the coffee that B3 already had is the seventh. More would mean that a lost answer
    // had something carried out twice.
    EXPECT_EQ(masada("B3").size(), 7);

    masaAc("B3");
    servis.kusurVer("restoran/adisyonlar/" + adisyonId("B3") + "/bosalt", Kusur::yanitsizKapat);
    menuden("Masayı boşalt");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Müşteri gitti"); }));
    pencere->bas("Müşteri gitti");
    pencere->bas("Masayı Boşalt");
    bitir("Masa boşaltıldı.");
    EXPECT_TRUE(olunca([&] { return kapandi; }));
    EXPECT_EQ(masada("B3"), QStringList());
}

// Nobody cancels the same twice because the network was gone.
TEST_F(AdisyonDenemesi, aChangeThatNobodyKnowsOfIsClearedUpFirst)
{
    baskasiEkler("B1", "k1", "Çorba", 3);
    masaAc("B1");
    const auto iptalEt = [&] {
        QTest::mouseClick(satir("3 × Çorba"), Qt::LeftButton);
        ASSERT_TRUE(olunca([&] { return pencere->dugme("İptal et"); }));
        pencere->bas("İptal et");
        ASSERT_TRUE(olunca([&] { return pencere->dugme("Geç geldi"); }));
        // Two steps down from 3 leave 1 to cancel. The answer is lost and the ticket can't be
        // read, so the screen can't know whether that happened.
        pencere->bas("Azalt");
        pencere->bas("Azalt");
        pencere->bas("Geç geldi");
        tusla(Qt::Key_F9);
    };
    servis.kusurVer("restoran/kalemler/k1/iptal", Kusur::yanitsizKapat);
    servis.kusurVer(yol("B1", "adisyon"), Kusur::ulasmaz, 1000);
    iptalEt();
    ASSERT_TRUE(olunca([&] { return bildirildi("Sunucudan yanıt gelmedi. İşlemin yapılıp yapılmadığı bilinmiyor"); }));
    servis.kusurlariSil();
    // Nothing is pressed again. Once the ticket can be read, the screen finds out for itself that
    // the cancellation went through, and says so.
    EXPECT_TRUE(olunca([&] { return bildirildi("İptal edildi.") && satir("2 × Çorba"); }));
    EXPECT_EQ(masada("B1"), (QStringList{"1 Çorba iptal", "2 Çorba"}));
}

TEST_F(AdisyonDenemesi, readyDishesAreServedAtOnce)
{
    baskasiEkler("B1", "k1", "Çorba");
    baskasiEkler("B1", "k2", "Pide");
    baskasiEkler("B1", "k3", "Tatlı");
    // Only the soup and the pide are ready, hence the 2 on the button; the dessert must not be
    // counted.
    servis.baskaCihaz("POST", "restoran/mutfak/durum", {{"kalemler", QJsonArray{"k1", "k2"}}, {"durum", "hazir"}});
    masaAc("B1");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Hazır ürünleri servis ettim (2)"); }));
    pencere->bas("Hazır ürünleri servis ettim (2)");
    // `satir` looks at all visible buttons, so it also shows that the button for ready dishes has
    // gone.
    EXPECT_TRUE(olunca([&] { return bildirildi("Servis edildi.") && !satir("Hazır ürünleri"); }));
}

TEST_F(AdisyonDenemesi, aPackageOrderThatAnotherDeviceClosesIsSaidToBeClosed)
{
    const QString id =
        servis
            .baskaCihaz("POST", "restoran/paketler",
                        {{"id", "p1"}, {"tur", "paket"}, {"musteri_ad", "Ayşe"}, {"adres", "Çınar Sk. 3"}})["id"]
            .toString();
    // Opened by ticket id, as a package has no table. `masaAc` isn't used, so `kapandi` says
    // nothing about this page.
    ekran = new AdisyonEkrani({cihaz.kap(), KabukTuru::Masaustu, "/restoran"}, {.adisyonId = id});
    (void)ustSayfaAc(kabukta(), ekran);
    ASSERT_TRUE(olunca([&] { return izgara(); }));
    dokun(0);
    gonder();
    EXPECT_TRUE(bildirildi("Sipariş mutfağa gönderildi."));
    EXPECT_TRUE(bildirildi("Çınar Sk. 3"));
    EXPECT_TRUE(pencere->dugme("Müşteri")->isEnabled());
    servis.baskaCihaz("POST", "restoran/adisyonlar/" + id + "/bosalt", {{"tur", "iptal"}, {"sebep", "Deneme"}});
    // The page stays and says what happened, but the grid is gone, so nothing more can be added to
    // a closed order.
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Bu sipariş kapandı") && !izgara(); }));
}

// ---------------------------------------------------------------- waiters
namespace {
// The same fixture with the device signed in to the waiters' account instead of the main one; a
// waiter's PIN comes on top of that in each test.
class GarsonunAdisyonu : public AdisyonDenemesi {
protected:
    GarsonunAdisyonu() : AdisyonDenemesi(DenemeServisi::garson) {}
};
} // namespace

TEST_F(GarsonunAdisyonu, onlyAHeadWaiterGivesAwayAndCancels)
{
    servis.garsonKur("Elif", "1234");
    servis.garsonKur("Şef Ali", "5678", true);
    baskasiEkler("B1", "k1", "Çorba");
    // Both waiters go through the same steps. Neither gets "Hesap Al", since the page is opened in
    // waiter mode.
    for (const bool sef : {false, true}) {
        bekle(garsonSaglayici(cihaz.kap()).giris(sef ? "5678" : "1234"));
        masaAc("B1", true);
        EXPECT_FALSE(pencere->dugme("Hesap Al"));
        QTest::mouseClick(satir("1 × Çorba"), Qt::LeftButton);
        ASSERT_TRUE(olunca([&] { return pencere->dugme("İkram et"); }));
        // The buttons are there for both, but giving away and cancelling can be pressed only by
        // the head waiter. Moving a line is open to both.
        EXPECT_EQ(pencere->dugme("İkram et")->isEnabled(), sef);
        EXPECT_EQ(pencere->dugme("İptal et")->isEnabled(), sef);
        EXPECT_TRUE(pencere->dugme("Başka masaya taşı")->isEnabled());
        tusla(Qt::Key_Escape);
        dokun(0);
        gonder();
        EXPECT_TRUE(olunca([&] { return satir(sef ? "1 × " + urunler[0] : "1 × " + urunler[0]); }));
        tusla(Qt::Key_Escape);
        ASSERT_TRUE(olunca([&] { return kapandi; }));
    }
}

TEST_F(GarsonunAdisyonu, anOrderGoesOnWithTheNextPinWhenTheWaitersSessionHasEnded)
{
    servis.garsonKur("Elif", "1234");
    bekle(garsonSaglayici(cihaz.kap()).giris("1234"));
    masaAc("B1", true);
    dokun(0);
    // The session ends on the service while the line is still unsent, so the device notices only
    // when it sends.
    servis.garsonlariCikar();
    pencere->bas("Siparişi Gönder");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Garson Girişi"); }));
    yazdir("1234");
    tusla(Qt::Key_Return);
    // Sending isn't pressed a second time: the order goes on by itself after the PIN, and it is on
    // the table once.
    EXPECT_TRUE(olunca([&] { return bildirildi("Sipariş masaya eklendi."); }));
    EXPECT_EQ(masada("B1"), QStringList{"1 " + urunler[0]});
}
