/*
 * Checks how content fetched from a server behaves in a window when answers come late, fail or
 * overlap. The fixture logs a device in at a trial server, wraps a label in the content and counts
 * in gosterilen how often an answer was shown. The window is made only by ac(), so a test can
 * first set a fault at the server or put an unfinished future into gecit. After that the tests
 * wait with olunca or bekle, since requests end in the event loop.
 */
#include "ortak/bilesenler/sunucu_icerigi.h"

#include "cihaz.h"
#include "pencere.h"

using namespace std::chrono_literals;

namespace {
struct SunucudanGelen : testing::Test {
    SunucudanGelen() { cihaz.girisYap(); }

    // Being a member, this coroutine keeps the fixture's this while it is suspended and needs no
    // captures of the lambda that calls it.
    Gorev<> bekleyis() { co_await gecit; }
    void ac() { pencere.emplace(sutun({icerik})); }
    int istek() const { return servis.istekSayisi("hatirlatma"); }
    bool tekrarDenenir() const { return pencere->dugme("Tekrar dene"); }

    // The order counts: the server needs the folder's path and the device the server's address,
    // and all of them must outlive pencere, which is declared last and goes first.
    QTemporaryDir klasor;
    DenemeServisi servis{klasor.path()};
    Cihaz cihaz{servis.adres()};
    int gosterilen = 0;
    QFuture<void> gecit = QtFuture::makeReadyFuture(); // what a request waits for before it is sent
    QLabel *const govde = new QLabel("masalar");
    SunucuIcerigi *const icerik = new SunucuIcerigi(cihaz.kap(),
                                                    {.yol = "hatirlatma",
                                                     .once = [this] { return bekleyis(); },
                                                     .goster = [this](const QJsonObject &) { ++gosterilen; }},
                                                    govde);
    std::optional<Pencere> pencere;
};
} // namespace

TEST_F(SunucudanGelen, onlyTheNewestAnswerIsShown)
{
    servis.kusurVer("hatirlatma", Kusur::bekletir);
    ac();
    EXPECT_TRUE(pencere->yaziyor("Yükleniyor…"));
    ASSERT_TRUE(olunca([&] { return servis.bekletilen(); }));
    // The server still holds the answer to the request sent on opening, while this one is answered
    // and shown.
    bekle(icerik->yukle());
    EXPECT_TRUE(govde->isVisible());
    cihaz.yanitlariAl(servis);
    EXPECT_EQ(gosterilen, 1);
}

TEST_F(SunucudanGelen, aRequestEndsWithWhoeverHasAsked)
{
    for (const bool yoklama : {false, true}) {
        servis.kusurVer("hatirlatma", Kusur::bitmeyenGovde);
        auto soran = std::make_unique<QObject>();
        auto istek = yoklama ? cihaz.api().yokla("hatirlatma", {}, soran.get())
                             : cihaz.api().vazgecilirGet(soran.get(), "hatirlatma");
        // yoklama counts as 0 or 1, so the server has seen one request in the first round and two
        // in the second.
        ASSERT_TRUE(olunca([&] { return this->istek() == 1 + yoklama; }));
        EXPECT_FALSE(istek.bitti());
        soran.reset();
        ASSERT_TRUE(olunca([&] { return istek.bitti(); }));
        try {
            bekle(std::move(istek));
            ADD_FAILURE();
        } catch (const ApiHatasi &h) {
            EXPECT_EQ(h.kod, "VAZGECILDI"); // the network isn't to blame
        }
    }
    ac(); // the content belongs to the window
}

TEST_F(SunucudanGelen, whoeverWaitsForAnOldAnswerGetsTheNewest)
{
    QPromise<void> soz;
    soz.start();
    gecit = soz.future();
    ac();
    auto ilk = icerik->yukle();
    auto yeni = icerik->yukle();
    soz.finish();
    // ilk has been overtaken by yeni, yet it ends only once the newest answer is shown.
    bekle(std::move(ilk));
    EXPECT_EQ(gosterilen, 1);
    EXPECT_EQ(istek(), 1); // nobody would have read the answers to the others
    bekle(std::move(yeni));
}

TEST_F(SunucudanGelen, aFailureIsSaidWithoutTakingAnythingAway)
{
    servis.dur();
    ac();
    ASSERT_TRUE(olunca([&] { return tekrarDenenir(); }));
    EXPECT_TRUE(pencere->yaziyor("İnternet bağlantısı gerekli"));
    EXPECT_FALSE(govde->isVisible());

    servis.basla();
    pencere->bas("Tekrar dene");
    ASSERT_TRUE(olunca([&] { return govde->isVisible(); }));
    EXPECT_FALSE(tekrarDenenir());

    servis.kusurVer("hatirlatma", Kusur::sunucuHatasi);
    (void)icerik->yukle();
    ASSERT_TRUE(olunca([&] { return tekrarDenenir(); }));
    // An answer was shown before, so it stays beside the button; at the first failure there was
    // none to keep.
    EXPECT_TRUE(govde->isVisible());
    pencere->bas("Tekrar dene");
    EXPECT_TRUE(olunca([&] { return !tekrarDenenir(); }));
    EXPECT_EQ(gosterilen, 2);
}

TEST_F(SunucudanGelen, whatAChangeIsAnsweredWithIsNewerThanWhatIsStillAwaited)
{
    ac();
    ASSERT_TRUE(olunca([&] { return gosterilen == 1; }));
    servis.kusurVer("hatirlatma", Kusur::bekletir);
    auto eski = icerik->yukle();
    ASSERT_TRUE(olunca([&] { return servis.bekletilen(); }));
    const auto degisir = []() -> Gorev<QJsonObject> { co_return QJsonObject{{"liste", "yeni"}}; };
    bekle(icerik->degistirVeAl(degisir));
    EXPECT_EQ(gosterilen, 2);
    cihaz.yanitlariAl(servis);
    bekle(std::move(eski));
    EXPECT_EQ(gosterilen, 2);
    EXPECT_FALSE(icerik->yukleniyor());

    const auto basarisiz = []() -> Gorev<QJsonObject> {
        throw KuralHatasi("Olmadı.");
        // Never reached, but it makes the lambda a coroutine, so that the exception lies in the
        // Gorev instead of leaving the call itself.
        co_return QJsonObject();
    };
    bekle(icerik->degistirVeAl(basarisiz));
    EXPECT_TRUE(pencere->yaziyor("Olmadı."));
    // Opening, the held request and the one after the failed change make 3; the change that
    // succeeded needed none.
    EXPECT_EQ(istek(), 3); // it may have been done: what stands there is asked
}

TEST_F(SunucudanGelen, asksByItselfWhileItIsSeen)
{
    bool bosta = true;
    icerik->yokla(1ms, [&] { return bosta; });
    ac();
    ASSERT_TRUE(olunca([&] { return gosterilen > 2; }));

    servis.dur();
    ASSERT_TRUE(olunca([&] { return tekrarDenenir(); }));
    // Turns null if the button is deleted, so a new one in its place would not pass.
    const QPointer<QWidget> dugme = pencere->dugme("Tekrar dene");
    QTest::qWait(50); // further polls fail, and leave the button under the user's pointer
    EXPECT_TRUE(dugme && dugme->isVisible());
    servis.basla();
    EXPECT_TRUE(olunca([&] { return !tekrarDenenir(); }));

    const auto durur = [&] {
        QTest::qWait(50); // for the one that is on its way
        const int simdi = istek();
        QTest::qWait(50);
        return istek() == simdi;
    };
    bosta = false;
    EXPECT_TRUE(durur());
    bosta = true;
    icerik->hide();
    EXPECT_TRUE(durur());
    const int gizliyken = gosterilen;
    icerik->show();
    EXPECT_TRUE(olunca([&] { return gosterilen > gizliyken; }));
}
