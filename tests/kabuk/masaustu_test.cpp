/*
 * Works the desktop shell by keys, clicks and routes, and reads the result from the row of tabs,
 * in which an asterisk marks the active one. The fixture signs in, so its tests begin with the
 * home tab alone. Two threads run through them: unsaved text in a DefterEkrani, which closing a
 * tab, changing company or closing the window must ask about, and records not yet sent, which hold
 * up a change of company or a sign-out. servis can be stopped, or told to hold an answer, so that
 * the states in between can be looked at.
 */
#include "kabuk/masaustu_kabuk.h"
#include "program.h"

#include "cekirdek/surum.h"
#include "kabuk/pencere/tam_ekran.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/restoran/adisyon_kapatma.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/secim.h"

#include <QPromise>

#include <span>

using namespace Qt::StringLiterals;

namespace {
class Masaustu : public Program {
protected:
    Masaustu() { girisYap(); }
    void kasaEkle() // while the service is away, so that it waits
    {
        // The record is written on the device all the same. The service stays stopped afterwards,
        // so a test that wants it sent calls servis.basla() itself.
        servis.dur();
        bekle(cihaz.yazici().islem(u"Yeni kasa"_s, [](IslemKurucu &k) -> Gorev<> {
            co_await k.ekle(u"kasalar"_s, {{u"ad"_s, u"Merkez"_s}});
        }));
    }
    void digerSirketiSec() // the second of two
    {
        pencere.bas(u"Şirket değiştir"_s);
        QTest::keyClick(QApplication::activePopupWidget(), Qt::Key_Up);
        QTest::keyClick(QApplication::activePopupWidget(), Qt::Key_Return);
    }
};
} // namespace

TEST_F(Masaustu, keysMoveAmongTheTabs)
{
    rotaAc(&pencere, u"/kargo/gonderiler"_s);
    rotaAc(&pencere, u"/cari/ekstre?id=a"_s, u"A"_s);
    EXPECT_EQ(sekmeler(), QStringList({"Genel Bakış", "Kargo Gönderileri", "*A"}));
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab, Qt::ControlModifier);
    EXPECT_EQ(sekmeler(), QStringList({"*Genel Bakış", "Kargo Gönderileri", "A"}));
    tusla(Qt::Key_Escape); // the home page stays
    // Meta+Tab does the same as Ctrl+Tab: on macOS Qt reports the Control key as Meta. It moves
    // from home to the second tab, which Escape then closes, and A takes its place.
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab, Qt::MetaModifier);
    tusla(Qt::Key_Escape);
    EXPECT_EQ(sekmeler(), QStringList({"Genel Bakış", "*A"}));
}

TEST_F(Masaustu, escapeEndsWhatHasTheKeyboardFirst)
{
    rotaAc(&pencere, u"/cari"_s, u"Cariler"_s);
    auto *ara = pencere.bul<AramaKutusu>();
    ara->setFocus();
    yazdir(u"çay"_s);
    // One Escape has one effect: here it empties the search box, next it closes the panel, and
    // only the third closes the tab.
    tusla(Qt::Key_Escape);
    EXPECT_EQ(ara->text(), "");
    EXPECT_EQ(sekmeler(), QStringList({"Genel Bakış", "*Cariler"}));
    EXPECT_TRUE(olunca([this] { return pencere.dugme(u"Zelmora Asistan"_s); }));
    pencere.bas(u"Zelmora Asistan"_s);
    tusla(Qt::Key_Escape);
    EXPECT_TRUE(pencere.dugme(u"Zelmora Asistan"_s)); // the panel has closed
    EXPECT_EQ(sekmeler(), QStringList({"Genel Bakış", "*Cariler"}));
    tusla(Qt::Key_Escape);
    EXPECT_EQ(sekmeler(), QStringList("*Genel Bakış"));
}

TEST_F(Masaustu, theKeyboardGoesToTheLoginPage)
{
    rotaAc(&pencere, u"/cari"_s); // goes with the shell, and takes nothing along
    pencere.bas(u"Kullanıcı"_s);
    QApplication::activePopupWidget()->actions().last()->trigger();
    // trigger() runs the action but leaves the menu open, and an open popup would get the keys
    // that follow.
    QApplication::activePopupWidget()->close();
    pencere.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&pencere, 60'000));
    pencere.bas(u"Çıkış Yap"_s);
    ASSERT_TRUE(olunca([this] { return pencere.dugme(u"Giriş Yap"_s); }));
    // The old shell can outlive the appearance of the login page; typing waits until it is gone,
    // so that its destruction can't have taken the keyboard along unnoticed.
    const QPointer<QWidget> eski = pencere.bul<Kabuk>();
    EXPECT_TRUE(olunca([&] { return !eski; }));
    yazdir(u"a@b"_s);
    EXPECT_EQ(qobject_cast<QLineEdit *>(QApplication::focusWidget())->text(), "a@b");
}

TEST_F(Masaustu, unsavedWorkIsAskedAboutOnEveryWay)
{
    const auto defter = defterAc(u"yarım"_s);
    rotaAc(&pencere, u"/defter"_s, u"Yeni Defter"_s);
    EXPECT_TRUE(pencere.yaziyor(u"\"Yeni Defter\" zaten açıktı; içinde kaydedilmemiş değişiklikler var."_s));
    // Tab 0 is the home page. The place can be taken once, as none of the ways below moves a tab.
    const QPoint sekme = pencere.bul<QTabBar>()->tabRect(1).center();
    const std::function<void()> yollar[] = {
        [&] { tusla(Qt::Key_Escape); },
        [&] { QTest::mouseClick(pencere.bul<QTabBar>(), Qt::MiddleButton, {}, sekme); },
        [&] { (void)pencere.bul<MasaustuKabuk>()->hepsiniKapat(); },
        [&] { ekranKapat(defter); },
        [&] { pencere.close(); },
    };
    // Each way has to raise the question, and Vazgeç has to leave tab, text and window as they
    // were, since the next way starts from there.
    for (const auto &yol : yollar) {
        yol();
        EXPECT_TRUE(pencere.yaziyor(u"Kaydedilmemiş değişiklikler"_s));
        pencere.bas(u"Vazgeç"_s);
        EXPECT_EQ(sekmeler(), QStringList({"Genel Bakış", "*Defter"}));
        EXPECT_EQ(defter->yazi.text(), "yarım");
        EXPECT_TRUE(pencere.isVisible());
    }

    QPromise<void> kayit;
    kayit.start();
    // yaz() marks the form as being written until kayit is finished, so the write lasts as long as
    // the test needs it.
    auto yazma = yaz(defter, [&]() -> Gorev<> { co_await kayit.future(); });
    for (const auto &yol : std::span(yollar).first(4)) { // it will be written, whatever the user would answer
        yol();
        EXPECT_FALSE(pencere.yaziyor(u"Kaydedilmemiş değişiklikler"_s));
        EXPECT_EQ(sekmeler(), QStringList({"Genel Bakış", "*Defter"}));
    }
    kayit.finish();
    bekle(std::move(yazma));

    QPromise<void> yedek;
    yedek.start();
    rotaAc(&pencere, u"/cari"_s, u"Cariler"_s);
    // This write belongs to the window, not to defter, so it must not silence the question about
    // defter.
    auto yedekleme = yaz(&pencere, [&]() -> Gorev<> { co_await yedek.future(); });
    ekranKapat(defter); // nobody saves this one
    EXPECT_TRUE(pencere.yaziyor(u"Kaydedilmemiş değişiklikler"_s));
    pencere.bas(u"Vazgeç"_s);
    yedek.finish();
    bekle(std::move(yedekleme));
    // Cariler holds nothing unsaved and closes at once, which brings defter to the front for the
    // last step.
    tusla(Qt::Key_Escape);
    ASSERT_EQ(sekmeler(), QStringList({"Genel Bakış", "*Defter"}));

    tusla(Qt::Key_Escape);
    pencere.bas(u"Kaydetmeden kapat"_s);
    EXPECT_TRUE(olunca([&] { return sekmeler() == QStringList("*Genel Bakış"); }));
    EXPECT_TRUE(pencere.close());
}

TEST_F(Masaustu, aScreenStaysWhenItsRouteChanges)
{
    const auto ilk = defterAc(u"1"_s);
    // Called with the text field, not the screen: the screen it lies in is what gets the new
    // route.
    ekranRotasiDegistir(&ilk->yazi, u"/defter?id=1"_s, u"Defter 1"_s);
    const auto ikinci = defterAc(u"2"_s); // the first route is free again
    EXPECT_EQ(sekmeler(), QStringList({"Genel Bakış", "Defter 1", "*Defter"}));
    EXPECT_EQ(ilk->yazi.text(), "1");
    EXPECT_EQ(ikinci->yazi.text(), "2");
}

TEST_F(Masaustu, aStatementsTabFollowsItsAccount)
{
    ASSERT_TRUE(olunca([this] { return carilerSaglayici(kap).yuklendi(); }));
    const Satirlar cariler = carilerSaglayici(kap).deger();
    const auto ac = [&](const Satir &cari) {
        rotaAc(&pencere, u"/cari/ekstre?id="_s + cari.metin(u"id"_s), u"Ekstre: "_s + cariAdi(cari));
    };
    const QString a = u"Ekstre: "_s + cariAdi(cariler[0]);
    const QString b = u"Ekstre: "_s + cariAdi(cariler[1]);
    ac(cariler[0]);
    const QString alan = u"Cari: "_s + cariler[0].metin(u"kod"_s) + u" · "_s + cariAdi(cariler[0]);
    ASSERT_TRUE(olunca([&] { return pencere.dugme(alan); }));
    pencere.dugme(alan)->setFocus();
    // Typing on the focused button searches the accounts, and Return takes the one whose code was
    // typed.
    yazdir(cariler[1].metin(u"kod"_s));
    tusla(Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return sekmeler() == QStringList({"Genel Bakış", u'*' + b}); }));
    // The tab moved on to the second account with its route, so the first one opens a tab of its
    // own.
    ac(cariler[0]);
    EXPECT_EQ(sekmeler(), QStringList({"Genel Bakış", b, u'*' + a}));
}

TEST_F(Masaustu, paletteOpensWhatIsSearched)
{
    defterAc({});
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_K, Qt::ControlModifier); // which a text field would take
    yazdir(u"  KARGO gön"_s);
    tusla(Qt::Key_Down); // there is only one
    tusla(Qt::Key_Return);
    EXPECT_EQ(sekmeler(), QStringList({"Genel Bakış", "Defter", "*Kargo Gönderileri"}));
    EXPECT_FALSE(Katman::acikMi(pencere.bul<Kabuk>()));

    QTest::keyClick(QApplication::focusWidget(), Qt::Key_K, Qt::ControlModifier);
    yazdir(u"olmayan"_s);
    EXPECT_TRUE(pencere.yaziyor(u"Aramanızla eşleşen ekran ya da komut yok."_s));
    tusla(Qt::Key_Return);
    EXPECT_TRUE(Katman::acikMi(pencere.bul<Kabuk>()));
    tusla(Qt::Key_Escape); // closes the palette and no tab
    EXPECT_EQ(sekmeler().size(), 3);
}

TEST_F(Masaustu, theRailFoldsWithTheWindowUntilTheUserChooses)
{
    // The rail is not measured itself; the tab bar starts where it ends, so more than 200 pixels
    // from the left means unfolded.
    auto genis = [&] { return pencere.bul<QTabBar>()->mapTo(&pencere, QPoint()).x() > 200; };
    EXPECT_TRUE(genis());
    pencere.resize(1099, 900);
    EXPECT_TRUE(olunca([&] { return !genis(); })); // it glides
    pencere.bas(u"Menüyü genişlet"_s);
    EXPECT_TRUE(olunca(genis));
    pencere.bas(u"Menüyü daralt"_s);
    // At this width the rail was unfolded at first; now the user's choice outweighs the width.
    pencere.resize(1440, 900);
    EXPECT_TRUE(olunca([&] { return !genis(); }));
    pencere.bas(u"Pazaryerleri"_s); // opens beside the rail
    QTest::keyClick(QApplication::activePopupWidget(), Qt::Key_Up);
    QTest::keyClick(QApplication::activePopupWidget(), Qt::Key_Return);
    EXPECT_EQ(sekmeler(), QStringList({"Genel Bakış", "*Kargo Gönderileri"}));
}

TEST_F(Masaustu, menuIsWalkedWithTheKeyboard)
{
    pencere.dugme(u"Genel Bakış"_s)->setFocus(Qt::TabFocusReason);
    auto git = [](const QString &ad) {
        // The limit ends the search when no entry has that name; the tabs compared afterwards then
        // differ.
        for (int i = 0; i < 200 && QApplication::focusWidget()->accessibleName() != ad; ++i)
            tusla(Qt::Key_Down);
        tusla(Qt::Key_Return);
    };
    // Return on the group unfolds it, so that Down can reach the entry inside.
    git(u"Pazaryerleri"_s);
    git(u"Kargo Gönderileri"_s);
    EXPECT_EQ(sekmeler(), QStringList({"Genel Bakış", "*Kargo Gönderileri"}));
}

TEST_F(Masaustu, aNarrowWindowAndTheUpdatePageOnlyCoverTheShell)
{
    const auto defter = defterAc(u"yarım"_s);
    // The border between the two shells lies between 719 and 720. The desktop shell is only hidden
    // below it, so defter comes back with its text.
    pencere.resize(719, 900);
    EXPECT_FALSE(defter->isVisible());
    EXPECT_TRUE(pencere.dugme(u"Ana Sayfa"_s));
    pencere.resize(720, 900);
    EXPECT_TRUE(defter && defter->isVisible());

    servis.guncellemeVer(u"9.0.0"_s, true);
    bekle(guncellemeSaglayici(kap).kontrol());
    EXPECT_TRUE(pencere.yaziyor(u"Güncelleme gerekli"_s));
    EXPECT_FALSE(defter->isVisible());
    servis.guncellemeVer(uygulama::surum, false);
    pencere.bas(u"Tekrar kontrol et"_s);
    EXPECT_TRUE(olunca([&] { return defter && defter->isVisible(); }));
    EXPECT_EQ(defter->yazi.text(), "yarım");
}

TEST_F(Masaustu, fullScreenLeavesTheScreenAlone)
{
    const auto defter = defterAc(u"yarım"_s);
    tamEkranSaglayici(kap).degistir();
    EXPECT_TRUE(pencere.isFullScreen());
    EXPECT_FALSE(pencere.dugme(u"Hızlı İşlem"_s));
    // Full screen ends before the tab is even considered: defter is unsaved, and Escape there
    // would have raised the question.
    tusla(Qt::Key_Escape);
    EXPECT_FALSE(pencere.isFullScreen());
    EXPECT_TRUE(pencere.dugme(u"Hızlı İşlem"_s));
    EXPECT_EQ(sekmeler(), QStringList({"Genel Bakış", "*Defter"}));
}

TEST_F(Masaustu, aRefusedChangeOfCompanyClosesNothing)
{
    defterAc(u"yarım"_s);
    kasaEkle();
    digerSirketiSec();
    EXPECT_TRUE(olunca([&] {
        return pencere.yaziyor(u"Gönderilmemiş 1 kayıt var. Şirket değiştirmeden önce senkronu tamamlayın."_s);
    }));
    EXPECT_EQ(sekmeler(), QStringList({"Genel Bakış", "*Defter"}));
}

TEST_F(Masaustu, whatWasSavedAMomentAgoIsSentBeforeTheCompanyChanges)
{
    const QString onceki = cihaz.durum().sirketId;
    ASSERT_TRUE(cihaz.esitle());
    kasaEkle();
    // No esitle() follows: sending the record is left to the change of company.
    servis.basla();
    digerSirketiSec();
    EXPECT_TRUE(olunca([&] { return cihaz.durum().sirketId != onceki; }));
    EXPECT_EQ(servis.oku("SELECT 1 FROM kasalar WHERE ad = 'Merkez'").size(), 1);
}

TEST_F(Masaustu, whatIsTypedUntilAnotherCompanyAnswersIsNotLost)
{
    const QString onceki = cihaz.durum().sirketId;
    const auto defter = defterAc({});
    ASSERT_TRUE(cihaz.esitle());
    servis.kusurVer(u"ben"_s, Kusur::bekletir);
    digerSirketiSec();
    ASSERT_TRUE(olunca([&] { return servis.bekletilen(); }));
    EXPECT_TRUE(olunca([&] { return pencere.yaziyor(u"Sunucudan yanıt bekleniyor…"_s); }));
    // defter was empty when the change began, so nothing was asked then; the text appears while
    // the answer is held, and must be asked about once it arrives.
    defter->yazi.setText(u"yarım"_s);
    servis.birak();
    ASSERT_TRUE(olunca([&] { return pencere.dugme(u"Kaydetmeden kapat"_s); }));
    pencere.bas(u"Vazgeç"_s);
    cihaz.yanitlariAl(servis);
    EXPECT_TRUE(defter);
    EXPECT_EQ(cihaz.durum().sirketId, onceki);
}

TEST_F(Masaustu, whoeverSignsOutHearsOfWhatWasNotSent)
{
    const auto cik = [&] {
        pencere.bas(u"Kullanıcı"_s);
        QApplication::activePopupWidget()->actions().last()->trigger();
        QApplication::activePopupWidget()->close();
        pencere.bas(u"Çıkış Yap"_s);
    };
    // The service is stopped, so the record can't go out and the user is asked instead.
    kasaEkle();
    cik();
    ASSERT_TRUE(olunca([&] { return pencere.dugme(u"Yine de çık"_s); }));
    EXPECT_TRUE(pencere.yaziyor(u"Henüz gönderilmemiş 1 kayıt var. Bu bilgisayarda sizden önce başka bir kullanıcı "
                                "giriş yaparsa bunlar silinir."_s));
    pencere.bas(u"Vazgeç"_s);
    EXPECT_EQ(cihaz.durum().asama, OturumAsamasi::hazir);

    servis.basla();
    ASSERT_TRUE(cihaz.esitle());
    bekle(cihaz.yazici().islem(
        u"Yeni kasa"_s, [](IslemKurucu &k) -> Gorev<> { co_await k.ekle(u"kasalar"_s, {{u"ad"_s, u"Son satış"_s}}); }));
    const QString masa = u"restoran/masalar/"_s + servis.restoranKur()[u"B1"_s]; // paid, which it hasn't heard of
    const QJsonObject pide{{u"id"_s, u"k1"_s}, {u"ad"_s, u"Pide"_s}, {u"miktar"_s, u"1"_s}, {u"fiyat"_s, u"75"_s}};
    const QString adisyon =
        servis.baskaCihaz("POST", masa + u"/kalemler"_s, {{u"kalemler"_s, QJsonArray{pide}}})[u"id"_s].toString();
    AdisyonKapatma &hesaplar = adisyonKapatmaSaglayici(cihaz.kap());
    // Notes the order as one still to be closed with the service; the checks at the end find it
    // closed there and rst_bekleyen_kapat empty.
    bekle(hesaplar.kayda({.adisyonId = adisyon}, u"satis"_s));
    bekle(hesaplar.bekliyor({})); // another one
    // Holds the sending back, so that the message shown meanwhile can be read before the session
    // ends.
    servis.kusurVer(u"senkron/gonder"_s, Kusur::bekletir);
    cik();
    EXPECT_TRUE(olunca([&] { return pencere.yaziyor(u"Son kayıtlar gönderiliyor…"_s); }));
    servis.birak();
    EXPECT_TRUE(cihaz.asamada(OturumAsamasi::giris));
    EXPECT_EQ(servis.oku("SELECT 1 FROM kasalar WHERE ad = 'Son satış'").size(), 1);
    EXPECT_TRUE(servis.baskaCihaz("GET", masa + u"/adisyon"_s)[u"adisyon"_s].toObject().isEmpty());
    EXPECT_EQ(bekle(cihaz.vt().ayarOku(u"rst_bekleyen_kapat"_s)), QString());
}

TEST_F(Masaustu, anotherCompanyBeginsWithEmptyTabs)
{
    const auto defter = defterAc(u"yarım"_s);
    const QString onceki = cihaz.durum().sirketId;
    digerSirketiSec();
    EXPECT_TRUE(olunca([&] { return pencere.dugme(u"Kaydetmeden kapat"_s); }));
    pencere.bas(u"Kaydetmeden kapat"_s);
    // The shell is replaced, and for a moment there may be none, so all three are awaited
    // together.
    EXPECT_TRUE(olunca([&] { return cihaz.durum().sirketId != onceki && pencere.bul<Kabuk>() && !defter; }));
    EXPECT_TRUE(cihaz.asamada(OturumAsamasi::hazir));
    EXPECT_EQ(sekmeler(), QStringList("*Genel Bakış"));
}

TEST_F(Masaustu, theNextUserFindsNothingOfTheLast)
{
    const auto defter = defterAc(u"yarım"_s);
    (void)onayIste(defter, u"Soru"_s, u"Evet"_s, {});
    // The service ends the session, so the unsaved text can't hold it up: the screen goes, and the
    // open question with it.
    servis.kusurVer(u"ben"_s, Kusur::oturumKapali);
    bekle(cihaz.oturum().benYenile());
    EXPECT_TRUE(olunca([&] { return !defter; }));
    EXPECT_TRUE(pencere.yaziyor(u"Oturumunuz kapandı, lütfen tekrar giriş yapın."_s));
    EXPECT_FALSE(pencere.dugme(u"Evet"_s));
    EXPECT_EQ(sekmeler(), QStringList("*Genel Bakış"));
}
