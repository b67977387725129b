/*
 * Drives the sign-in page as a user would, mostly by keyboard, against a test service that can be
 * stopped or told to fail the next requests. Tests type into whatever has the focus, so they also
 * check where the focus goes after each refusal. Around signing in they cover what surrounds it:
 * unsent work, the choice of a company, the server's address, update notices and books that are
 * locked or being refilled.
 */
#include "program.h"

#include "ekranlar/sunucu_adresi.h"

using namespace Qt::StringLiterals;

namespace {
class Giris : public Program {
protected:
    void yaz(const QString &eposta, const QString &sifre) // from the first field on, with the keyboard alone
    {
        yazdir(eposta);
        tusla(Qt::Key_Tab);
        yazdir(sifre);
        tusla(Qt::Key_Return);
    }
    // Signing in goes through the network, so the shell is waited for and not expected at once.
    bool kabukAcildi()
    {
        return olunca([this] { return pencere.bul<Kabuk>(); });
    }
};
} // namespace

TEST_F(Giris, signsInWithTheKeyboard)
{
    // The pointer turns null when the field is deleted, which shows that the page is really gone
    // and not just hidden.
    const QPointer<QWidget> ilkAlan = QApplication::focusWidget();
    // The blanks around the address mustn't keep anybody out.
    yaz(u" selin@zelmora.test "_s, DenemeServisi::parola);
    EXPECT_TRUE(kabukAcildi());
    EXPECT_TRUE(olunca([&] { return !ilkAlan; }));
    EXPECT_TRUE(QApplication::focusWidget()); // the keyboard has gone over to the shell
}

TEST_F(Giris, saysWhatIsWrong)
{
    tusla(Qt::Key_Return);
    EXPECT_TRUE(pencere.yaziyor(u"E-posta boş olamaz."_s));
    EXPECT_TRUE(pencere.yaziyor(u"Şifre boş olamaz."_s));
    // Types without clicking first: the refusal above must have left the keyboard in the e-mail
    // field.
    yaz(u"selin"_s, u"   "_s);
    EXPECT_TRUE(pencere.yaziyor(u"Geçerli bir e-posta adresi girin."_s));
    EXPECT_FALSE(pencere.yaziyor(u"Şifre boş olamaz."_s)); // blanks count
    // Both refusals were made on the page itself, before anything was sent.
    EXPECT_EQ(servis.istekSayisi(u"giris"_s), 0);

    // The password is still the three blanks, so now the server refuses. After that the keyboard
    // must be in the password field with its text selected, or the next typing would add to the
    // blanks.
    yazdir(u"selin@zelmora.test"_s); // over the wrong one
    tusla(Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return pencere.yaziyor(u"E-posta veya şifre hatalı."_s); }));
    yazdir(DenemeServisi::parola);
    tusla(Qt::Key_Return);
    EXPECT_TRUE(kabukAcildi());
}

TEST_F(Giris, withoutANetworkNothingIsLost)
{
    servis.dur();
    yaz(DenemeServisi::ana, DenemeServisi::parola);
    EXPECT_TRUE(
        olunca([&] { return pencere.yaziyor(u"Sunucuya ulaşılamıyor. İnternet bağlantınızı kontrol edin."_s); }));
    // Nothing is typed again: the button alone has to do, with what the fields still hold.
    servis.basla();
    pencere.bas(u"Giriş Yap"_s);
    EXPECT_TRUE(kabukAcildi());
}

TEST_F(Giris, aClosedDeviceComesBackHere)
{
    girisYap();
    servis.kusurVer(u"ben"_s, Kusur::cihazKapali);
    bekle(cihaz.oturum().benYenile());
    EXPECT_TRUE(olunca([&] { return pencere.yaziyor(u"Bu cihazın erişimi kapatıldı. Cihazdaki veriler silindi."_s); }));
}

TEST_F(Giris, unsentWorkOfAnotherUserIsAskedAbout)
{
    girisYap();
    // Stopped before the record is written, so its package can't leave the device and is still
    // there after signing out.
    servis.dur();
    bekle(cihaz.yazici().islem(
        u"Yeni kasa"_s, [](IslemKurucu &k) -> Gorev<> { co_await k.ekle(u"kasalar"_s, {{u"ad"_s, u"Merkez"_s}}); }));
    bekle(cihaz.oturum().cikisYap());
    servis.basla();
    yaz(DenemeServisi::sinirli, DenemeServisi::parola);
    EXPECT_TRUE(olunca([&] { return pencere.yaziyor(u"Gönderilmemiş kayıtlar silinecek"_s); }));
    pencere.bas(u"Vazgeç"_s);
    EXPECT_TRUE(olunca([&] { return pencere.dugme(u"Giriş Yap"_s)->isEnabled(); }));
    // Giving up must leave the package where it was; only consent may delete it.
    EXPECT_EQ(bekle(cihaz.oturum().gonderilmemisPaketler()), 1);
}

TEST_F(Giris, theCompanyIsChosenWhereTheServerNamesNone)
{
    yaz(DenemeServisi::sinirli, DenemeServisi::parola);
    EXPECT_TRUE(olunca([&] { return pencere.yaziyor(u"Şirket seçin"_s); }));
    // Makes the first download fail after the choice, so the page has to stay, show the message
    // and let somebody choose again.
    servis.kusurVer(u"senkron/al"_s, Kusur::sunucuHatasi);
    pencere.bas(cihaz.durum().bilgi->sirketler().first().ad());
    EXPECT_TRUE(olunca([&] { return !cihaz.durum().mesaj.isEmpty(); })); // the download has failed
    EXPECT_TRUE(pencere.yaziyor(cihaz.durum().mesaj));
    tusla(Qt::Key_Tab); // the first one has the keyboard
    tusla(Qt::Key_Return);
    EXPECT_TRUE(kabukAcildi());
    // One Tab from the first company reaches the last, so this counts on a user with two of them.
    EXPECT_EQ(cihaz.durum().sirketId, cihaz.durum().bilgi->sirketler().last().id());
}

TEST_F(Giris, unsentWorkForAClosedCompanyKeepsNobodyOut)
{
    girisYap();
    servis.dur();
    bekle(cihaz.yazici().islem(
        u"Yeni kasa"_s, [](IslemKurucu &k) -> Gorev<> { co_await k.ekle(u"kasalar"_s, {{u"ad"_s, u"Merkez"_s}}); }));
    bekle(cihaz.oturum().cikisYap());
    // An id that isn't among the user's companies: the books belong to a company that can't be
    // opened any more, and the unsent package with them.
    bekle(cihaz.vt().ayarYaz(u"sirket_id"_s, u"kapanan"_s));
    servis.basla();

    yaz(DenemeServisi::ana, DenemeServisi::parola);
    EXPECT_TRUE(olunca([&] { return pencere.yaziyor(u"Şirket seçin"_s); }));
    pencere.bas(cihaz.durum().bilgi->sirketler().first().ad());
    EXPECT_TRUE(olunca([&] { return pencere.yaziyor(u"Gönderilmemiş kayıtlar"_s); }));
    pencere.bas(u"Sakla ve devam et"_s);
    EXPECT_TRUE(cihaz.asamada(OturumAsamasi::hazir));
    // What was set aside no longer counts as unsent, so it can't hold up the company that is now
    // open.
    EXPECT_EQ(bekle(cihaz.oturum().gonderilmemisPaketler()), 0);
}

TEST_F(Giris, theServersAddressIsTested)
{
    pencere.dugme(u"Sunucu"_s)->setFocus();
    tusla(Qt::Key_Return);
    auto *adres = qobject_cast<QLineEdit *>(QApplication::focusWidget());
    EXPECT_EQ(adres->text(), servis.adres());
    adres->selectAll();
    yazdir(u"http://sunucu.ornek.com/api/v1"_s);
    // Plain http to another machine is refused, and the address in use has to stay as it was.
    tusla(Qt::Key_F9);
    EXPECT_TRUE(pencere.yaziyor(u"https:// ile başlayan geçerli bir adres girin."_s));
    EXPECT_EQ(cihaz.api().adres, servis.adres());
    pencere.bas(u"Varsayılan"_s);
    EXPECT_TRUE(olunca([&] { return cihaz.api().adres == ApiIstemci::varsayilanAdres; }));
}

TEST(SunucuAdresi, onlyThisMachineIsSpokenToInTheClear)
{
    // The host is compared whole, so localhost.a.com doesn't pass for localhost. With https too, a
    // missing host, a blank, a user name or a query makes the address invalid.
    const std::pair<const char *, bool> adresler[] = {
        {"https://a.com/api/v1", true},    {"http://127.0.0.1:8787/api/v1", true},
        {"http://localhost/api/v1", true}, {"http://[::1]/api/v1", true},
        {"http://a.com/api/v1", false},    {"http://localhost.a.com/", false},
        {"ftp://a.com/", false},           {"https://", false},
        {"a.com/api/v1", false},           {"https://a.com/api v1", false},
        {"https://kim:ne@a.com/", false},  {"https://a.com/?x=1", false},
        {"javascript:alert(1)", false},    {"", false},
    };
    for (const auto &[adres, gecerli] : adresler)
        EXPECT_EQ(sunucuAdresiGecerli(adres), gecerli) << adres;
}

TEST_F(Giris, aNewVersionIsAnnouncedAboveEveryPage)
{
    const QString haber = u"Yeni sürüm hazır (1.2.0). Güncellemenizi öneririz."_s;
    servis.guncellemeVer(u"1.2.0"_s, false);
    bekle(guncellemeSaglayici(kap).kontrol());
    EXPECT_TRUE(pencere.yaziyor(haber));
    girisYap();
    EXPECT_TRUE(pencere.yaziyor(haber));
    pencere.bas(u"Kapat"_s);
    // The service still offers the same version; a notice that was closed mustn't come back with
    // the next check.
    bekle(guncellemeSaglayici(kap).kontrol());
    EXPECT_FALSE(pencere.yaziyor(haber));
}

TEST_F(Giris, aSecondWindowOnTheSameBooksSaysSo)
{
    Kap ikinciKap;
    // A container of its own but the same file, which the fixture's device already holds open.
    veritabaniBagla(ikinciKap, std::make_unique<YerelVeritabani>(cihaz.klasor() + u"/zelmora.sqlite"_s));
    Denenen<ZelmoraUygulamasi> ikinci(ikinciKap);
    ikinci.ac({1000, 700});
    EXPECT_TRUE(olunca([&] { return ikinci.yaziyor(u"Zelmora bu bilgisayarda zaten açık."_s); }));
    tusla(Qt::Key_Return);
    EXPECT_FALSE(ikinci.isVisible());
}

TEST_F(Giris, booksThatAreFilledAnewAreOutOfReachUntilTheyAreWhole)
{
    girisYap();
    const auto defter = defterAc(u"yarım"_s);
    ASSERT_TRUE(cihaz.esitle());
    // Eight failures in a row shrink the pages, so that the refill below takes several requests
    // and can break off in the middle.
    servis.kusurVer(u"senkron/al"_s, Kusur::sunucuHatasi, 8);
    for (int i = 0; i < 8; ++i)
        EXPECT_FALSE(cihaz.esitle()); // pages are short after that

    // With another data identity the books on the device no longer match the server's and are
    // filled from the start. Two slow pages arrive, the third is cut off: the books are then half
    // full.
    servis.veriKimligiDegistir();
    servis.kusurVer(u"senkron/al"_s, Kusur::yavas, 2);
    servis.kusurVer(u"senkron/al"_s, Kusur::yarimGovde);
    EXPECT_FALSE(cihaz.esitle());
    EXPECT_TRUE(olunca([&] { return pencere.yaziyor(u"Verileriniz hazırlanıyor"_s); }));
    EXPECT_TRUE(pencere.yaziyor(u"Sunucuya ulaşılamıyor. İnternet bağlantınızı kontrol edin."_s));
    // Hidden but not closed: the same screen must come back below with its text.
    EXPECT_FALSE(defter->isVisible());

    EXPECT_TRUE(cihaz.esitle());
    EXPECT_TRUE(olunca([&] { return defter && defter->isVisible(); }));
    EXPECT_EQ(defter->yazi.text(), u"yarım"_s); // what somebody was at
}

TEST_F(Giris, theProgramEndsWhileAnAnswerIsAwaited)
{
    servis.kusurVer(u"giris"_s, Kusur::yavas);
    yaz(DenemeServisi::ana, DenemeServisi::parola);
    // Closing only once the request has arrived puts the end of the program between question and
    // answer.
    EXPECT_TRUE(olunca([&] { return servis.istekSayisi(u"giris"_s) == 1; }));
    EXPECT_TRUE(pencere.close());
}
