/*
 * Puts a Baglanti under overlapping reads and writes, failing accesses, a full disk and early
 * destruction, and checks that a write is kept whole or not at all. Work goes in as lambdas that
 * receive a VtDosyasi, and yazimda joins several of them into one transaction, nested ones
 * included. In the fixture yaz adds one amount, aktar builds a nested write that sums to zero, and
 * dene turns its outcome into counters. A total other than zero therefore betrays a half-kept
 * write.
 */
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/izlenen.h"
#include "cekirdek/veritabani/yerel_veritabani.h"
#include "deneme.h"

#include <QSemaphore>

#include <QTemporaryDir>

namespace {
class BaglantiDeneme : public testing::Test {
protected:
    BaglantiDeneme()
    {
        bekle(b.isle([](VtDosyasi &d) { d.komut("CREATE TABLE hareketler(tutar INTEGER)"); }));
    }

    QFuture<int> yaz(int tutar)
    {
        // The last argument names the changed table, which is what listeners of degisti are told.
        return b.isle(
            [tutar](VtDosyasi &d) { return d.yaz("INSERT INTO hareketler VALUES(?)", {tutar}, "hareketler"); });
    }
    Gorev<int> toplam()
    {
        // SUM over no rows is NULL; COALESCE makes the empty table count as 0.
        const Satirlar s = co_await b.oku("SELECT COALESCE(SUM(tutar), 0) AS t FROM hareketler");
        co_return s.first()["t"].toInt();
    }

    // Writes an amount and its opposite in two writes joined into one; every fifth fails.
    Gorev<int> aktar(int tutar)
    {
        // With 3: +3 is written, both reads see 3, the inner million is rolled back, -3 follows
        // and the commit leaves 0. With 5 the exception comes after the reads and takes the +5
        // back.
        return b.yazimda([this, tutar]() -> Gorev<int> {
            co_await yaz(tutar);
            auto ilk = toplam();
            auto ikinci = toplam(); // two reads at once, by a function that knows nothing of the write
            // Committed data sum to 0, so a read that ran outside this write would give 0, and one
            // that saw another's write a different amount.
            if (co_await std::move(ilk) != tutar || co_await std::move(ikinci) != tutar)
                ++yanlis;
            if (tutar % 5 == 0)
                throw std::runtime_error("rule");
            try { // an inner write that fails leaves nothing behind
                co_await b.yazimda([this]() -> Gorev<> {
                    co_await yaz(1'000'000);
                    throw std::runtime_error("rule");
                });
            } catch (const std::runtime_error &) {
            }
            co_return co_await b.yazimda([this, tutar]() -> Gorev<int> {
                co_await yaz(-tutar);
                co_return tutar;
            });
        });
    }
    Gorev<bool> dene(int tutar)
    {
        try {
            co_await aktar(tutar);
            ++tamam;
            co_return true;
        } catch (const std::runtime_error &) {
            ++geriAlinan;
            co_return false;
        }
    }
    Gorev<> okuBak()
    {
        // Runs outside any write, so it must find 0 however many transfers are halfway.
        if (co_await toplam() != 0)
            ++yanlis;
        ++okuma;
    }

    QTemporaryDir klasor;
    Baglanti b{klasor.filePath("deneme.sqlite"), [](VtDosyasi &d) { d.komut("PRAGMA journal_mode = WAL"); }};
    int yanlis = 0;
    int tamam = 0;
    int geriAlinan = 0;
    int okuma = 0;
};
} // namespace

TEST_F(BaglantiDeneme, nobodySeesHalfAWrite)
{
    // None of these is awaited: the Gorev is dropped and its work goes on, so that 500 transfers
    // and 500 reads overlap.
    for (int i = 1; i <= 500; ++i) {
        (void)dene(i);
        (void)okuBak();
    }
    ASSERT_TRUE(olunca([&] { return okuma == 500 && tamam + geriAlinan == 500; }));
    EXPECT_EQ(yanlis, 0);
    // The multiples of 5 from 1 to 500.
    EXPECT_EQ(geriAlinan, 100);
}

TEST_F(BaglantiDeneme, everyAccessFailsOnce)
{
    int n = 0;
    for (bool bitti = false; !bitti; ++n) {
        b.bozulacakIs = n;
        // The result of dene is not enough: aktar swallows a failure inside its inner write and
        // can still succeed, so the counter must also show that it has not run out.
        bitti = bekle(dene(1)) && b.bozulacakIs >= 0; // clean only when the failing access was never reached
        b.bozulacakIs = -1;
        EXPECT_EQ(bekle(toplam()), 0) << "after a failure of access " << n;
    }
    // Guards the test itself: a loop that ended at once would have tried no failures.
    EXPECT_GT(n, 10);
    EXPECT_EQ(yanlis, 0);
}

TEST_F(BaglantiDeneme, aClosedScreenStopsButItsWriteEnds)
{
    class Ekran : public QObject {
    public:
        Gorev<> kaydet(Baglanti &b, int &gosterilen)
        {
            // The insert belongs to the connection and is carried out even if the object is
            // destroyed meanwhile. What follows the co_await does not run then, so the total is 2
            // but gosterilen is 1.
            co_await b.isle([](VtDosyasi &d) { d.yaz("INSERT INTO hareketler VALUES(1)"); });
            ++gosterilen;
        }
    };
    int gosterilen = 0;
    Ekran acik;
    auto kapanan = std::make_unique<Ekran>();
    (void)acik.kaydet(b, gosterilen);
    (void)kapanan->kaydet(b, gosterilen);
    kapanan.reset();
    bekle(b.bosalt());
    EXPECT_EQ(bekle(toplam()), 2);
    EXPECT_EQ(gosterilen, 1);
}

TEST_F(BaglantiDeneme, tellsOfAChangeOnceAfterTheCommit)
{
    QList<QSet<QString>> duyurular;
    QObject::connect(&b, &Baglanti::degisti, &b, [&](const Degisenler &d) { duyurular << d.tablolar; });
    // The first transfer commits several inserts and gives one notice; the second is rolled back
    // and gives none.
    bekle(dene(1));
    bekle(dene(5));
    EXPECT_EQ(duyurular, (QList<QSet<QString>>{{"hareketler"}}));
}

// A full disk makes SQLite roll the open write back by itself.
TEST_F(BaglantiDeneme, whatFollowsAFullDiskIsNotKeptRowByRow)
{
    // With SQLite's usual 4096-byte pages, 5 pages are 20480 bytes, too few for the 100000
    // characters that doldur inserts.
    const auto sinir = [this](const char *sayfa) {
        bekle(b.yalniz([sayfa](VtDosyasi &d) { d.tek(QByteArray("PRAGMA max_page_count = ") + sayfa); }));
    };
    // Catches the error itself, so the surrounding write does not hear of it through an exception.
    // SQLite has already ended the transaction, and a later insert would be committed on its own
    // if the connection did not refuse it. The three cases try this from a later job, a nested
    // write and the same job.
    const auto doldur = [](VtDosyasi &d) {
        try {
            d.yaz("INSERT INTO hareketler VALUES(?)", {QString(100'000, 'x')});
            ADD_FAILURE() << "the disk is not full";
        } catch (const VeritabaniHatasi &h) {
            EXPECT_STREQ(h.what(), "Diskte yer kalmadı. Yer açıp yeniden deneyin.");
        }
    };
    sinir("5");
    EXPECT_THROW(bekle(b.yazimda([&]() -> Gorev<> {
                     co_await yaz(1);
                     co_await b.isle(doldur);
                     co_await yaz(2);
                 })),
                 VeritabaniHatasi);
    EXPECT_THROW(bekle(b.yazimda([&]() -> Gorev<> {
                     co_await b.isle(doldur);
                     co_await b.yazimda([&]() -> Gorev<> { co_await yaz(3); });
                 })),
                 VeritabaniHatasi);
    EXPECT_THROW(bekle(b.isle([&](VtDosyasi &d) {
                     doldur(d);
                     d.yaz("INSERT INTO hareketler VALUES(4)");
                 })),
                 VeritabaniHatasi);
    EXPECT_EQ(bekle(toplam()), 0);

    sinir("1000");
    // Once there is room, the same connection must work again.
    bekle(yaz(5));
    EXPECT_EQ(bekle(toplam()), 5);
}

TEST_F(BaglantiDeneme, aShortReadWaitsForNoLongOne)
{
    QSemaphore son;
    QList<QFuture<void>> raporlar;
    for (int i = 0; i < 6; ++i)
        raporlar << b.okumaIsi([&son](VtDosyasi &) { son.acquire(); });
    // The six long reads wait for a release that comes after this line, so the test would hang
    // here if the short read had to queue behind them.
    EXPECT_EQ(bekle(b.kisaOkuma([](VtDosyasi &d) { return (*d.tek("SELECT 7"))[0].toInt(); })), 7);
    son.release(6);
    // The jobs hold son by reference and must end before it goes out of scope.
    for (const QFuture<void> &r : raporlar)
        bekle(r);
}

static IzlenenSorgu &hareketlerSaglayici(Kap &kap, Baglanti &b)
{
    // The function serves as its own key, so a second call with the same Kap returns the same
    // query object.
    return kap.tek<hareketlerSaglayici>([&] {
        return std::make_unique<IzlenenSorgu>(b, QSet<QString>{"hareketler"}, [] {
            return [](VtDosyasi &d) { return d.oku("SELECT * FROM hareketler"); };
        });
    });
}

TEST_F(BaglantiDeneme, aSharedValueHoldsNothingOfTheFailingWriteThatAskedFirst)
{
    Kap kap;
    EXPECT_THROW(bekle(b.yazimda([&]() -> Gorev<> {
                     co_await yaz(1);
                     // This first read happens inside the write and can see its row. After the
                     // rollback the shared value must be empty, not a copy of that result.
                     co_await hareketlerSaglayici(kap, b).ilk();
                     throw std::runtime_error("rule");
                 })),
                 std::runtime_error);
    EXPECT_EQ(bekle(hareketlerSaglayici(kap, b).ilk()), Satirlar());
}

namespace {
struct Kaydeden : QObject {
    explicit Kaydeden(const QString &dosya) : b(dosya) {}
    // Calls itself inside a nested write: yaz(2) runs one job, opens an inner write and runs
    // yaz(1) there, which stops. This gives the test below several points at which to break off.
    Gorev<> yaz(int adet)
    {
        co_await b.isle([](VtDosyasi &d) { d.komut("CREATE TABLE IF NOT EXISTS t (a)"); });
        if (adet > 1)
            co_await b.yazimda([this, adet] { return yaz(adet - 1); });
    }
    Baglanti b;
};
} // namespace

// The program ends while something is being saved, at any step of it.
TEST(BaglantininSonu, aWriteEndsWithItsConnection)
{
    const QTemporaryDir klasor;
    for (int adim = 0; adim < 12; ++adim) {
        auto kaydeden = std::make_unique<Kaydeden>(klasor.filePath("son.sqlite"));
        auto yazim = kaydeden->b.yazimda([k = kaydeden.get()] { return k->yaz(2); });
        // The step count is how many times the event loop runs before the connection is destroyed,
        // from none to 11. A finished write ends the loop early, since waiting for further events
        // could block forever.
        for (int i = 0; i < adim && !yazim.bitti(); ++i)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        kaydeden.reset();
        // The outcome may be success or failure, but the task must finish and not stay suspended.
        EXPECT_TRUE(olunca([&] { return yazim.bitti(); }));
    }
}
