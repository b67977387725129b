/*
 * Runs a whole device, with its database, session and sync engine, against a test service, through
 * sign-in, change of company, sign-out and loss of access. kusurVer sets faults for a path, which
 * its next requests use up in order, while dur and basla take the service away and bring it back.
 * Many tests end with farklar, whose empty list means that the local books agree with the
 * service's. Where two actions must overlap, a task is started without waiting for it, and the
 * service's request count shows when it is under way.
 */
#include "cihaz.h"
#include "deneme.h"

using namespace Qt::StringLiterals;

namespace {
class OturumDeneme : public testing::Test {
protected:
    Gorev<> girisYap(const QString &kim) { return c.oturum().girisYap(kim, DenemeServisi::parola); }
    void kasaEkle(const QString &ad)
    {
        // Goes through the writer like a user's save, so a refusal arrives here as a MesajliHata
        // that hatasi can catch.
        bekle(c.yazici().islem(u"Yeni kasa"_s,
                               [=](IslemKurucu &k) -> Gorev<> { co_await k.ekle(u"kasalar"_s, {{u"ad"_s, ad}}); }));
    }
    qint64 say(const QByteArray &tablo)
    {
        // The text is pasted into the SQL as it is, which lets callers add a WHERE clause after
        // the table's name.
        return bekle(c.vt().oku("SELECT COUNT(*) AS n FROM " + tablo)).first().sayi("n");
    }
    QString ayar(const QString &anahtar) { return bekle(c.vt().ayarOku(anahtar)); }

    // Fails with the message that is expected.
    template <class F> QString hatasi(F f)
    {
        try {
            f();
        } catch (const MesajliHata &h) {
            return h.mesaj;
        }
        return {};
    }

    // The order matters: the service needs the folder and the device needs the service's address.
    // They are destroyed in reverse, so the device ends first and the folder goes last.
    QTemporaryDir klasor;
    DenemeServisi servis{klasor.path()};
    Cihaz c{servis.adres()};
};
} // namespace

// ---------------------------------------------------------------- start
TEST_F(OturumDeneme, aPreparedCompanyOpensWithoutANetwork)
{
    EXPECT_EQ(c.durum().asama, OturumAsamasi::giris);
    c.girisYap();
    EXPECT_EQ(c.durum().sirket()->id(), servis.sirketId());
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());

    servis.dur();
    c.yenidenBaslat();
    EXPECT_EQ(c.durum().asama, OturumAsamasi::hazir);
    // The save has to succeed without the service; only the sync after it fails.
    kasaEkle(u"Ağ yokken"_s);
    EXPECT_FALSE(c.esitle());

    bekle(c.vt().ayarYaz(u"imlec"_s, u"0"_s)); // as a new version leaves it
    c.yenidenBaslat();
    EXPECT_EQ(c.durum().asama, OturumAsamasi::hazir) << "whole books wait for nobody";

    servis.basla();
    EXPECT_TRUE(c.esitle());
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());
}

TEST_F(OturumDeneme, aFirstDownloadThatBrokeOffGoesOn)
{
    // Enough records to need more than one page, so the download can break off between two of
    // them.
    for (int i = 0; i < 1500; ++i)
        servis.ekle(u"kasalar"_s, {{"ad", u"Kasa %1"_s.arg(i)}});
    servis.kusurVer(u"senkron/al"_s, Kusur::yavas); // the first page arrives, the second does not
    servis.kusurVer(u"senkron/al"_s, Kusur::yarimGovde);
    bekle(girisYap(DenemeServisi::ana));
    EXPECT_EQ(c.durum().asama, OturumAsamasi::giris);
    EXPECT_EQ(c.durum().mesaj, u"İlk kurulum için internet bağlantısı gerekli."_s);
    // A cursor above 0 shows that the first page was stored and the download need not start over.
    EXPECT_GT(ayar(u"imlec"_s).toInt(), 0);

    servis.dur();
    c.yenidenBaslat();
    EXPECT_TRUE(c.asamada(OturumAsamasi::giris)) << "half a company never opens";
    EXPECT_EQ(say("sqlite_master WHERE type = 'index' AND name LIKE 'yx_%'"), 0) << "they would slow down the rest";

    servis.basla();
    c.yenidenBaslat();
    EXPECT_TRUE(c.asamada(OturumAsamasi::hazir));
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());
    EXPECT_GT(say("sqlite_master WHERE type = 'index' AND name LIKE 'yx_%'"), 0);
}

TEST_F(OturumDeneme, booksThatAreFilledAnewStayClosedUntilTheyAreWhole)
{
    const QString hazirlaniyor = u"Verileriniz hazırlanıyor. Bitince yeniden deneyin."_s;
    c.girisYap();
    ASSERT_TRUE(c.esitle());
    servis.kusurVer(u"senkron/al"_s, Kusur::sunucuHatasi, 8);
    for (int i = 0; i < 8; ++i)
        EXPECT_FALSE(c.esitle()); // pages are short after that

    QString sirada; // what becomes of a save in the very moment in which the books are emptied
    // Kept in a named variable because a suspended coroutine still reaches its captures through
    // the lambda, which must therefore outlive it.
    const auto kaydet = [&]() -> Gorev<> {
        try {
            co_await c.yazici().islem(u"Yeni kasa"_s, [](IslemKurucu &k) -> Gorev<> {
                co_await k.ekle(u"kasalar"_s, {{u"ad"_s, u"Araya giren"_s}});
            });
            sirada = u"saved"_s;
        } catch (const MesajliHata &h) {
            sirada = h.mesaj;
        }
    };
    QObject::connect(&c.vt(), &Baglanti::degisti, &c.vt(), [&](const Degisenler &d) {
        // The mark is set before the save starts, so further bulk changes do not start another
        // one.
        if (d.toplu && sirada.isNull()) {
            sirada = u""_s;
            (void)kaydet();
        }
    });

    servis.veriKimligiDegistir();
    servis.kusurVer(u"senkron/al"_s, Kusur::yavas, 2); // the answer that tells of it, and the first page
    // Third in the queue: the first page is already stored when this answer breaks off, so the
    // books stay half filled.
    servis.kusurVer(u"senkron/al"_s, Kusur::yarimGovde);
    EXPECT_FALSE(c.esitle());
    EXPECT_TRUE(c.asamada(OturumAsamasi::hazirlaniyor));
    EXPECT_GT(ayar(u"imlec"_s).toInt(), 0);
    EXPECT_EQ(sirada, hazirlaniyor);
    EXPECT_EQ(hatasi([&] { kasaEkle(u"Yarım deftere"_s); }), hazirlaniyor);

    EXPECT_TRUE(c.esitle());
    EXPECT_TRUE(c.asamada(OturumAsamasi::hazir));
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());
    kasaEkle(u"Merkez"_s);
}

// ---------------------------------------------------------------- another user, another company
TEST_F(OturumDeneme, asksBeforeUnsentWorkOfAnotherUserIsDropped)
{
    c.girisYap();
    // Same address as before, but this stores it as a setting, which must survive the change of
    // user below.
    bekle(c.oturum().sunucuAdresiDegistir(servis.adres()));
    bekle(girisYap(DenemeServisi::ana));
    servis.dur();
    kasaEkle(u"Gönderilmemiş"_s);
    bekle(c.vt().ayarYaz(u"taslak_sayac"_s, u"7"_s));
    bekle(c.vt().ayarYaz(u"rst_kopru"_s, u"1"_s));
    bekle(c.oturum().cikisYap());
    servis.basla();

    const auto oturumlar = [&] {
        return servis.oku("SELECT 1 FROM yerel_ayarlar WHERE anahtar LIKE 'oturum:%'").size();
    };
    // Counted before the refused sign-in, so a session it left open at the service would show as
    // one more.
    const qsizetype onceki = oturumlar();
    int soru = 0;
    bool yanit = false;
    // yanit is captured by reference, so the same question is answered with no the first time and
    // with yes after the change below.
    c.oturum().sor = [&](QString, QString metin, QString) -> Gorev<bool> {
        ++soru;
        EXPECT_TRUE(metin.contains(u"1 kaydı"_s));
        co_return yanit;
    };
    bekle(girisYap(DenemeServisi::izleyen));
    EXPECT_EQ(soru, 1);
    EXPECT_EQ(c.durum().asama, OturumAsamasi::giris);
    EXPECT_TRUE(olunca([&] { return oturumlar() == onceki; })) << "nobody is signed in at the service either";
    // Saying no cancels the sign-in and keeps the first user's unsent package.
    EXPECT_EQ(say("giden_kutusu"), 1);

    yanit = true;
    c.girisYap(DenemeServisi::izleyen);
    // Saying yes drops the unsent package, while the device's own settings, the draft counter
    // among them, stay.
    EXPECT_EQ(say("giden_kutusu"), 0);
    EXPECT_EQ(ayar(u"taslak_sayac"_s), u"7"_s);
    EXPECT_EQ(ayar(u"rst_kopru"_s), u"1"_s);
    EXPECT_EQ(ayar(u"sunucu_adresi"_s), servis.adres());
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());
    EXPECT_EQ(hatasi([&] { kasaEkle(u"Yazamaz"_s); }), u"Sadece görüntüleme modu."_s);
}

TEST_F(OturumDeneme, theCompanyStaysWhileRecordsWaitToBeSent)
{
    c.girisYap();
    ASSERT_TRUE(c.esitle());
    const QString ikinci = servis.sirketId(1);
    servis.dur();
    kasaEkle(u"Bir"_s);
    kasaEkle(u"İki"_s);
    // The service is down as well, yet the message speaks of the records: they are checked before
    // the network is needed.
    EXPECT_EQ(hatasi([&] { bekle(c.oturum().sirketSec(ikinci)); }),
              u"Gönderilmemiş 2 kayıt var. Şirket değiştirmeden önce senkronu tamamlayın."_s);
    EXPECT_EQ(c.durum().asama, OturumAsamasi::hazir);
    EXPECT_EQ(c.durum().sirketId, servis.sirketId());

    servis.basla();
    ASSERT_TRUE(c.esitle());
    bekle(c.oturum().sirketSec(ikinci));
    EXPECT_EQ(c.durum().asama, OturumAsamasi::hazir);
    EXPECT_EQ(farklar(c.vt(), servis, 1), QStringList());
}

TEST_F(OturumDeneme, theBooksStayWhenAnotherCompanyCannotBeReached)
{
    c.girisYap();
    ASSERT_TRUE(c.esitle());
    servis.dur();
    // Nothing waits to be sent here, so the change fails only at the network and must leave the
    // open company as it was.
    EXPECT_EQ(hatasi([&] { bekle(c.oturum().sirketSec(servis.sirketId(1))); }),
              u"Sunucuya ulaşılamıyor. İnternet bağlantınızı kontrol edin."_s);
    EXPECT_EQ(c.durum().asama, OturumAsamasi::hazir);
    EXPECT_EQ(c.durum().sirketId, servis.sirketId());
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());
}

TEST_F(OturumDeneme, aPageOnItsWayNeverEntersTheNextCompanysBooks)
{
    c.girisYap();
    ASSERT_TRUE(c.esitle());
    servis.ekle(u"kasalar"_s, {{"ad", "ilk şirketin"}});
    // Earlier syncs have already asked for this path, so only a count above this one proves that
    // the new request has arrived.
    const int onceki = servis.istekSayisi(u"senkron/al"_s);
    servis.kusurVer(u"senkron/al"_s, Kusur::yavas);
    (void)c.motor().calistir();
    ASSERT_TRUE(olunca([&] { return servis.istekSayisi(u"senkron/al"_s) > onceki; }));

    // The change happens while a page with the first company's new record is still on its way.
    bekle(c.oturum().sirketSec(servis.sirketId(1)));
    EXPECT_EQ(farklar(c.vt(), servis, 1), QStringList());
    servis.kusurVer(u"senkron/al"_s, Kusur::yavas); // answered after the one that is still on its way
    EXPECT_TRUE(c.esitle());
    EXPECT_EQ(farklar(c.vt(), servis, 1), QStringList());
}

TEST_F(OturumDeneme, aSignOutEndsTheChoiceOfACompany)
{
    c.girisYap();
    ASSERT_TRUE(c.esitle());
    // Started but not awaited, so the sign-out runs into the middle of the change.
    auto secim = c.oturum().sirketSec(servis.sirketId(1));
    bekle(c.oturum().cikisYap());
    // The overtaken choice has to end without an exception, and the stored company stays the
    // former one.
    bekle(std::move(secim));
    EXPECT_EQ(c.durum().asama, OturumAsamasi::giris);
    EXPECT_EQ(ayar(u"sirket_id"_s), servis.sirketId());

    bekle(c.oturum().sirketSec(servis.sirketId())); // a click that comes too late
    EXPECT_EQ(c.durum().asama, OturumAsamasi::giris) << "the books open for nobody";
}

TEST_F(OturumDeneme, noNumberComesAfterAChangeOfCompany)
{
    c.girisYap();
    ASSERT_TRUE(c.esitle());
    servis.kusurVer(u"senkron/numara-blogu"_s, Kusur::yavas);
    auto numara = numaraSaglayici(c.kap()).sonraki(u"kasa"_s);
    // Makes sure the number was asked for in the first company before the change begins.
    ASSERT_TRUE(olunca([&] { return servis.istekSayisi(u"senkron/numara-blogu"_s) > 0; }));
    bekle(c.oturum().sirketSec(servis.sirketId(1)));
    EXPECT_THROW(bekle(std::move(numara)), ApiHatasi) << "a draft number would let the save go on in the other company";
}

TEST_F(OturumDeneme, theDatabaseMayFailAnywhereDuringAChangeOfCompany)
{
    c.girisYap();
    ASSERT_TRUE(c.esitle());
    std::atomic<int> &kalan = c.vt().bozulacakIs;
    bool bozuldu = true;
    // Each round lets the database fail one operation later than the round before. The loop ends
    // with the first change that is through before its failure comes up.
    for (int n = 0; bozuldu; ++n) {
        SCOPED_TRACE(n);
        // Round 0 goes to company 1, round 1 to company 0 and so on. Each round ends in its
        // target, so the next one is again a real change.
        const int hedef = (n + 1) % 2;
        kalan = n;
        try {
            bekle(c.oturum().sirketSec(servis.sirketId(hedef)));
        } catch (const VeritabaniHatasi &) {
        }
        // A counter below 0 means that the failure was reached in this round.
        bozuldu = kalan < 0;
        // Switched off again, so that the repair and the checks below run on a database that
        // works.
        kalan = -1;
        EXPECT_TRUE(c.durum().asama == OturumAsamasi::hazir || c.durum().asama == OturumAsamasi::sirketSecimi);

        // After a failure the old company may still be open, or the choice may be pending;
        // choosing the target once more must be enough to recover.
        if (c.durum().asama != OturumAsamasi::hazir || c.durum().sirketId != servis.sirketId(hedef))
            bekle(c.oturum().sirketSec(servis.sirketId(hedef)));
        EXPECT_TRUE(c.esitle());
        ASSERT_EQ(farklar(c.vt(), servis, hedef), QStringList());
    }
    bekle(c.vt().bosalt());
    c.kapat();
}

TEST_F(OturumDeneme, savesThePackagesOfACompanyThatIsClosedToTheUser)
{
    c.girisYap();
    ASSERT_TRUE(c.esitle());
    servis.dur();
    kasaEkle(u"Gönderilmemiş"_s);
    bekle(c.oturum().cikisYap());
    bekle(c.vt().ayarYaz(u"sirket_id"_s, u"kapanmis-sirket"_s)); // the user may no longer open it
    servis.basla();

    bekle(girisYap(DenemeServisi::ana));
    EXPECT_EQ(c.durum().asama, OturumAsamasi::sirketSecimi);
    EXPECT_TRUE(c.durum().mesaj.startsWith(u"Gönderilmemiş 1 kayıt var."_s));
    EXPECT_EQ(bekle(c.oturum().gonderilmemisPaketler()), 1);
    bekle(c.oturum().paketleriSaklaVeBirak());
    // The message ends with the file's path. section takes all that follows the first ": ", so the
    // path stays whole even if it contains the same characters.
    EXPECT_TRUE(QFile::exists(c.okunanlar().value(0).section(u": "_s, 1)));
    bekle(c.oturum().sirketSec(servis.sirketId()));
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());
}

TEST_F(OturumDeneme, nobodyGoesOnWritingForACompanyThatWasTakenAway)
{
    c.girisYap(DenemeServisi::sinirli);
    ASSERT_TRUE(c.esitle());
    // Replaces the user's whole list of companies as if from another device, so a company that is
    // left out is taken away.
    const auto sirketleriOlsun = [&](const QJsonArray &idler) {
        servis.baskaCihaz("PUT", u"kullanicilar/"_s + c.durum().bilgi->kullaniciId(),
                          {{"ad_soyad", "Murat Tezcan"}, {"sirketler", idler}});
    };
    sirketleriOlsun({servis.sirketId(1)});
    EXPECT_FALSE(c.esitle());
    const QString neden = u"Bu şirketteki yetkiniz kaldırılmış. Ana kullanıcıya başvurun."_s;
    // The reason may reach the state after the failed sync has returned, so it is waited for.
    ASSERT_TRUE(olunca([&] { return c.durum().saltOkunurMesaji() == neden; }));
    EXPECT_EQ(hatasi([&] { kasaEkle(u"Boşuna"_s); }), neden);

    sirketleriOlsun({servis.sirketId(), servis.sirketId(1)});
    // Once the company is given back, a sync is enough to allow writing again; no new sign-in is
    // needed.
    EXPECT_TRUE(c.esitle());
    ASSERT_TRUE(olunca([&] { return c.durum().saltOkunurMesaji().isEmpty(); }));
    kasaEkle(u"Merkez"_s);
}

// ---------------------------------------------------------------- the end
TEST_F(OturumDeneme, aSessionThatTheServerEndedLeavesTheBooks)
{
    c.girisYap();
    servis.kusurVer(u"senkron/al"_s, Kusur::oturumKapali);
    bekle(c.motor().calistir());
    EXPECT_EQ(c.durum().asama, OturumAsamasi::giris);
    EXPECT_TRUE(olunca([&] { return c.durum().mesaj == u"Oturumunuz kapandı, lütfen tekrar giriş yapın."_s; }));
    // The companies are still in the database: ending the session closes the books but does not
    // delete them.
    EXPECT_GT(say("sirketler"), 0);
    c.yenidenBaslat();
    EXPECT_EQ(c.durum().asama, OturumAsamasi::giris);
}

TEST_F(OturumDeneme, aClosedDeviceIsEmptied)
{
    // Gives the files plenty of a text that can be searched for afterwards.
    for (int i = 0; i < 200; ++i)
        servis.ekle(u"cariler"_s, {{"kod", u"G%1"_s.arg(i)}, {"unvan", u"Gizli Ticaret %1"_s.arg(i)}});
    c.girisYap();
    servis.kusurVer(u"senkron/al"_s, Kusur::cihazKapali);
    bekle(c.motor().calistir());
    EXPECT_EQ(c.durum().asama, OturumAsamasi::giris);
    EXPECT_TRUE(
        olunca([&] { return c.durum().mesaj == u"Bu cihazın erişimi kapatıldı. Cihazdaki veriler silindi."_s; }));
    for (const TabloTanimi &t : YerelVeritabani::allTables())
        EXPECT_EQ(say(t.ad.toUtf8()), 0) << t.ad.toStdString();
    // Empty tables are not proof enough: SQLite can leave deleted rows readable in free pages or
    // in its log, so the raw bytes of each file are searched.
    for (const QFileInfo &bilgi : QDir(c.klasor()).entryInfoList(QDir::Files)) {
        QFile dosya(bilgi.filePath());
        ASSERT_TRUE(dosya.open(QIODevice::ReadOnly));
        EXPECT_FALSE(dosya.readAll().contains("Gizli Ticaret")) << bilgi.fileName().toStdString();
    }
}

TEST_F(OturumDeneme, anAnswerAfterSigningOutChangesNothing)
{
    c.girisYap();
    ASSERT_TRUE(c.esitle());
    const int onceki = servis.istekSayisi(u"ben"_s);
    servis.kusurVer(u"ben"_s, Kusur::yavas);
    auto yenileme = c.oturum().benYenile();
    ASSERT_TRUE(olunca([&] { return servis.istekSayisi(u"ben"_s) > onceki; }));
    bekle(c.oturum().cikisYap());
    // The late answer has to end quietly; it must bring back neither the user's data nor the
    // stored session.
    bekle(std::move(yenileme));
    EXPECT_EQ(c.durum().asama, OturumAsamasi::giris);
    EXPECT_FALSE(c.durum().bilgi);
    EXPECT_EQ(ayar(u"oturum"_s), QString());
}

TEST_F(OturumDeneme, endsWhileAnAnswerIsAwaited)
{
    c.girisYap();
    for (const QString &yol : {u"senkron/al"_s, u"senkron/gonder"_s}) {
        // Leaves something unsent, so the sync has a package to send as well as pages to fetch.
        kasaEkle(yol);
        const int onceki = servis.istekSayisi(yol);
        servis.kusurVer(yol, Kusur::yavas);
        (void)c.motor().calistir();
        ASSERT_TRUE(olunca([&] { return servis.istekSayisi(yol) > onceki; }));
        // The device is closed and started again while the service still holds back its answer.
        c.yenidenBaslat();
        EXPECT_EQ(c.durum().asama, OturumAsamasi::hazir);
    }
    EXPECT_TRUE(c.esitle());
    // The records saved in both rounds must have reached the service although their syncs were cut
    // off.
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());
}
