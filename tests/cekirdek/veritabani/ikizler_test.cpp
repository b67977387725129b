/*
 * Checks that Ikizler spreads pieces of reading over several connections that all see the same
 * state of the database as the connection they were made from. One connection writes while
 * another, with a transaction open, hands out the pieces through paylas.
 */
#include "cekirdek/veritabani/ikizler.h"
#include "deneme.h"

#include <QTemporaryDir>

#include <mutex>
#include <thread>

namespace {
class IkizlerDeneme : public testing::Test {
protected:
    IkizlerDeneme()
    {
        // WAL lets yazan commit while the readers keep their older view.
        yazan.komut("PRAGMA journal_mode = WAL; CREATE TABLE sayac(no INTEGER); INSERT INTO sayac VALUES(0)");
    }

    // What each piece has read, by the connection that read it.
    std::vector<std::pair<VtDosyasi *, int>> oku(Ikizler &ikizler, int parcalar)
    {
        std::vector<std::pair<VtDosyasi *, int>> sonuc;
        std::mutex kilit;
        ikizler.paylas(parcalar, [&](VtDosyasi &d, int) {
            const int no = (*d.tek("SELECT no FROM sayac"))[0].toInt();
            std::this_thread::sleep_for(std::chrono::milliseconds(1)); // so that all get their share
            // The pieces run on several threads, which share this vector.
            const std::scoped_lock sirayla(kilit);
            sonuc.emplace_back(&d, no);
        });
        return sonuc;
    }

    QTemporaryDir klasor;
    const QString yol = klasor.filePath("d.sqlite");
    VtDosyasi yazan{yol, false};
    VtDosyasi d{yol, true};
};
} // namespace

TEST_F(IkizlerDeneme, AllSeeTheSameWhateverIsWrittenMeanwhile)
{
    std::atomic_bool dur = false;
    std::thread yazar([&] {
        while (!dur)
            yazan.yaz("UPDATE sayac SET no = no + 1");
    });
    for (int i = 0; i < 100; ++i) {
        d.komut("BEGIN");
        // In SQLite a plain BEGIN does not yet fix what is seen; the view is settled by the time
        // this constructor returns.
        Ikizler ikizler(d);
        const auto okunanlar = oku(ikizler, 8);
        EXPECT_EQ(okunanlar.size(), 8u);
        // The writer runs freely, so the number itself is unknown and the pieces are compared with
        // each other.
        for (const auto &[dosya, no] : okunanlar)
            EXPECT_EQ(no, okunanlar.front().second);
        d.geriAl();
    }
    dur = true;
    yazar.join();
}

TEST_F(IkizlerDeneme, TheyShareTheWork)
{
    d.komut("BEGIN");
    Ikizler ikizler(d);
    yazan.yaz("UPDATE sayac SET no = 5"); // too late to be seen
    QSet<VtDosyasi *> calisanlar;
    for (const auto &[dosya, no] : oku(ikizler, 40)) {
        calisanlar << dosya;
        EXPECT_EQ(no, 0);
    }
    EXPECT_GT(calisanlar.size(), 1);
}

TEST_F(IkizlerDeneme, AFailureEndsThemAll)
{
    d.komut("BEGIN");
    Ikizler ikizler(d);
    std::atomic_int yapilan = 0;
    // Piece 7 asks for a missing column. Its exception must reach the caller, and pieces not yet
    // begun must be dropped, so the count stays below 100000.
    EXPECT_THROW(ikizler.paylas(100'000,
                                [&](VtDosyasi &dosya, int parca) {
                                    ++yapilan;
                                    dosya.oku(parca == 7 ? "SELECT yok FROM sayac" : "SELECT no FROM sayac");
                                }),
                 VeritabaniHatasi);
    EXPECT_LT(yapilan, 100'000);
}
