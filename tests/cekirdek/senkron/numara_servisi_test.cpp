/*
 * Checks how numbers are handed out from blocks in the local database, and how drafts take their
 * place when no block fits. The fixture starts with an address where nobody answers, and
 * sunucuVerir puts a small HTTP server in its place. The NumaraIzi tests open, copy and swap whole
 * database files, to see that no number comes twice when older books return or turn up on another
 * machine. There, a database must be closed before its file is copied, hence the many inner
 * scopes.
 */
#include "cekirdek/okunacaklar.h"
#include "cekirdek/senkron/numara_izi.h"
#include "cekirdek/senkron/numara_servisi.h"
#include "cihaz.h"
#include "deneme.h"

#include <QTcpServer>
#include <QTcpSocket>

namespace {
// Both ends belong to the block, so 11 to 11 holds one number. The number is built from anahtar
// and the padded counter: K and 7 with four digits give K0007.
void blokKoy(YerelVeritabani &vt, const QString &id, const QString &anahtar, int baslangic, int bitis)
{
    bekle(vt.satirYaz("yerel_numara_bloklari", {{"id", id},
                                                {"sirket_id", "s1"},
                                                {"belge_tur", "kasa"},
                                                {"anahtar", anahtar},
                                                {"onek", "K"},
                                                {"hane", 4},
                                                {"baslangic", baslangic},
                                                {"bitis", bitis}}));
}

class NumaraDeneme : public testing::Test {
protected:
    NumaraDeneme() { api.adres = "http://127.0.0.1:1/api/v1"; } // nobody answers there

    void blok(const QString &id, const QString &anahtar, int baslangic, int bitis)
    {
        blokKoy(vt, id, anahtar, baslangic, bitis);
    }
    QString sonraki() { return bekle(numara.sonraki("kasa")); }

    // Answers each request with what yanit returns at that moment, so a test can count requests or
    // change the answer between them. The date in gun becomes the server's clock, as the client
    // sees it in the Date header.
    void sunucuVerir(std::function<QByteArray()> yanit, const QDate &gun = QDate::currentDate())
    {
        // Drops the handler of an earlier call. Otherwise both would run for each new connection,
        // and the old answer could go out.
        sunucu.disconnect();
        sunucu.close();
        sunucu.listen(QHostAddress::LocalHost);
        QObject::connect(&sunucu, &QTcpServer::newConnection, &sunucu, [this, yanit, gun] {
            QTcpSocket *s = sunucu.nextPendingConnection();
            QObject::connect(s, &QTcpSocket::readyRead, s, [s, yanit, gun] {
                // A request can arrive in pieces. The answer waits for the piece that ends with
                // the closing brace of the JSON body.
                if (!s->readAll().endsWith('}'))
                    return;
                const QByteArray govde = yanit();
                // The connection stays open, so only Content-Length tells the client where the
                // body ends. The C locale gives the English day and month names that HTTP wants,
                // whatever the system speaks.
                s->write("HTTP/1.1 200 X\r\nDate: " +
                         QLocale::c().toString(gun, "ddd, dd MMM yyyy 12:00:00 'GMT'").toLatin1() +
                         "\r\nContent-Length: " + QByteArray::number(govde.size()) + "\r\n\r\n" + govde);
            });
        });
        // Each listen picks a free port, so the address can only be set now.
        api.adres = QString("http://127.0.0.1:%1").arg(sunucu.serverPort());
    }

    QTcpServer sunucu;
    QTemporaryDir klasor;
    YerelVeritabani vt{klasor.filePath("d.sqlite")};
    ApiIstemci api;
    // The end of the device id marks its drafts, in upper case: ef12 leads to TASLAK-EF12-1. The
    // database and the client are declared above because this service is built with them.
    NumaraServisi numara{vt, api, [] { return QString("s1"); }, [] { return QString("0190-ab-cd-ef12"); }};
};
} // namespace

// The block from 11 is written first, yet 1 and 2 must be given before it. The 2019 block still
// has numbers but its key is of another year, so drafts follow. They share one counter across
// document types: kasa takes 1 and banka 2.
TEST_F(NumaraDeneme, givesTheBlocksInOrderAndThenDrafts)
{
    const QString buYil = QString::number(QDate::currentDate().year());
    blok("b", "K" + buYil, 11, 11);
    blok("a", "K" + buYil, 1, 2);
    blok("eski", "K2019", 100, 200);
    EXPECT_EQ(sonraki(), "K" + buYil + "0001");
    EXPECT_EQ(sonraki(), "K" + buYil + "0002");
    EXPECT_EQ(sonraki(), "K" + buYil + "0011");
    EXPECT_EQ(sonraki(), "TASLAK-EF12-1");
    EXPECT_EQ(bekle(numara.sonraki("banka")), "TASLAK-EF12-2");
}

TEST_F(NumaraDeneme, simultaneousRequestsGetDifferentNumbers)
{
    blok("a", "K", 1, 50);
    std::vector<Gorev<QString>> isteyenler;
    // All 50 requests exist before the first one is awaited, so they compete for the same block. A
    // number given twice would leave the set smaller than 50.
    for (int i = 0; i < 50; ++i)
        isteyenler.push_back(numara.sonraki("kasa"));
    QSet<QString> numaralar;
    for (auto &g : isteyenler)
        numaralar.insert(bekle(std::move(g)));
    EXPECT_EQ(numaralar.size(), 50);
}

TEST_F(NumaraDeneme, aFailedWriteLeavesNoGap)
{
    blok("a", "K", 1, 50);
    // The number is taken inside the write, so the exception rolls it back with everything else,
    // and 1 is still there for the next request.
    EXPECT_THROW(bekle(vt.yazimda([this]() -> Gorev<> {
                     co_await numara.sonraki("kasa");
                     throw KuralHatasi("Olmaz.");
                 })),
                 KuralHatasi);
    EXPECT_EQ(sonraki(), "K0001");
}

// ---------------------------------------------------------------- before and inside a write
TEST_F(NumaraDeneme, aSaveDoesNotWaitForASilentServer)
{
    // It listens but never answers, so a connection succeeds and then nothing comes. Only the 20
    // ms in sabir end the wait, and a draft is given.
    QTcpServer sessiz;
    sessiz.listen(QHostAddress::LocalHost);
    api.adres = QString("http://127.0.0.1:%1").arg(sessiz.serverPort());
    numara.sabir = std::chrono::milliseconds(20);
    EXPECT_EQ(sonraki(), "TASLAK-EF12-1");
    EXPECT_EQ(bekle(numara.sonraki("banka")), "TASLAK-EF12-2");
}

TEST_F(NumaraDeneme, aBlockThatCannotBeOneIsRefused)
{
    QByteArray blok;
    sunucuVerir([&] { return blok; });
    // Too many digits, a start below zero, an end before the start, and an end far beyond four
    // digits.
    for (const char *bozuk : {R"("hane":1000000000,"baslangic":1,"bitis":9)", R"("hane":4,"baslangic":-5,"bitis":9)",
                              R"("hane":4,"baslangic":9,"bitis":1)", R"("hane":4,"baslangic":1,"bitis":1e18)"}) {
        blok = QByteArray(R"({"id":"b","anahtar":"K",)") + bozuk + '}';
        EXPECT_THROW(sonraki(), ApiHatasi) << bozuk;
    }
    // The good block has the same id as the refused ones, so it also shows that none of them stood
    // in its way.
    blok = R"({"id":"b","anahtar":"K","hane":4,"baslangic":7,"bitis":9})";
    EXPECT_EQ(sonraki(), "K0007");
}

// What the first request brings can't be used until the clocks agree. The series shall have no more gaps.
TEST_F(NumaraDeneme, aClockInAnotherYearCostsTheSeriesOneBlock)
{
    int istek = 0;
    const auto sunucudaYil = [&](int yil) {
        // Each answer is a block of exactly one number, the count of requests so far. The number
        // therefore tells which request brought it: the second one of 2030 gives K20300002.
        istek = 0;
        sunucuVerir(
            [&istek, yil] {
                return QString(R"({"id":"%1/%2","anahtar":"K%1","hane":4,"baslangic":%2,"bitis":%2})")
                    .arg(yil)
                    .arg(++istek)
                    .toLatin1();
            },
            QDate(yil, 6, 1));
    };
    const int buYil = QDate::currentDate().year();
    // The server is a year ahead for one document type and a year behind for the other. Four
    // drafts may cost only one request, since each further one would use up a block that nobody
    // can use yet.
    for (const auto &[tur, yil] : {std::pair("kasa", buYil + 1), std::pair("banka", buYil - 1)}) {
        sunucudaYil(yil);
        for (int i = 0; i < 4; ++i)
            EXPECT_TRUE(bekle(numara.sonraki(tur)).startsWith("TASLAK-"));
        EXPECT_EQ(istek, 1) << tur;
    }

    sunucudaYil(buYil);
    bekle(api.post("ben", QJsonObject())); // any answer tells the time
    // The count began anew with sunucudaYil, and the post to "ben" was request 1. The block for
    // this number is request 2, hence 0002.
    EXPECT_EQ(bekle(numara.sonraki("banka")), "K" + QString::number(buYil) + "0002");
}

TEST_F(NumaraDeneme, insideAWriteNothingIsAskedFor)
{
    // The warning that names the missing hazirla call goes to stderr. It is expected only where
    // QT_NO_DEBUG is not defined, while the draft is expected in every build.
    testing::internal::CaptureStderr();
    bekle(vt.yazimda([this]() -> Gorev<> {
        co_await numara.hazirla("kasa");
        EXPECT_EQ(co_await numara.sonraki("kasa"), "TASLAK-EF12-1");
    }));
    const std::string uyari = testing::internal::GetCapturedStderr();
#ifndef QT_NO_DEBUG
    EXPECT_NE(uyari.find("call hazirla(\"kasa\")"), std::string::npos) << uyari;
#endif
}

// ---------------------------------------------------------------- an older copy of the books
namespace {
// The program on a database file, without a network; gives the next two numbers.
QStringList numaralar(const QString &dosya)
{
    // Everything is built anew on each call and gone on return, so one call stands for one start
    // of the program.
    YerelVeritabani vt(dosya);
    ApiIstemci api;
    api.adres = "http://127.0.0.1:1";
    NumaraServisi numara(vt, api, [] { return QString("s1"); }, [] { return QString("c"); });
    // Braces guarantee evaluation from left to right, so kasa is asked before banka. It shows when
    // both get drafts: the list is then TASLAK-C-1, TASLAK-C-2.
    return {bekle(numara.sonraki("kasa")), bekle(numara.sonraki("banka"))};
}
} // namespace

TEST(NumaraIzi, aCopyThatComesBackGivesNoNumberTwice)
{
    const QTemporaryDir klasor;
    const QString asil = klasor.filePath("asil.sqlite");
    {
        YerelVeritabani vt(asil);
        blokKoy(vt, "a", "K", 1, 50);
    }
    EXPECT_EQ(numaralar(asil), QStringList({"K0001", "TASLAK-C-1"}));
    EXPECT_EQ(numaralar(asil), QStringList({"K0002", "TASLAK-C-2"})) << "an ordinary start costs no number";

    const QString yedek = klasor.filePath("yedek.sqlite");
    // The copy stands at K0002 and TASLAK-C-2. The original then gives K0003 and TASLAK-C-3, which
    // the copy knows nothing about.
    ASSERT_TRUE(QFile::copy(asil, yedek));
    EXPECT_EQ(numaralar(asil), QStringList({"K0003", "TASLAK-C-3"}));

    // Back in its place, and on another machine, which has other notes.
    QSet<QString> verilen{"K0003", "TASLAK-C-3"};
    const QString baska = klasor.filePath("baska.sqlite");
    ASSERT_TRUE(QFile::copy(yedek, baska));
    // QFile::copy doesn't overwrite, so the newer file has to go first.
    ASSERT_TRUE(QFile::remove(asil) && QFile::copy(yedek, asil));
    // The two files take turns, twice each, so a number is compared with those from both places
    // and from the start before.
    for (const QString &dosya : {asil, baska, asil, baska}) {
        for (const QString &n : numaralar(dosya)) {
            EXPECT_FALSE(verilen.contains(n)) << n.toStdString();
            verilen << n;
        }
    }
    const auto soylenen = [](const QString &dosya) {
        YerelVeritabani vt(dosya);
        return bekle(vt.okumaIsi(&okunacaklar::oku)).size();
    };
    EXPECT_EQ(soylenen(asil), 1) << "once that the books are an older copy";
    EXPECT_EQ(soylenen(baska), 0);
}

TEST(NumaraIzi, aClonedComputerGivesNoNumberOfTheOriginal)
{
    const QTemporaryDir klasor;
    const QString yol = klasor.filePath("asil.sqlite");
    {
        YerelVeritabani vt(yol);
        blokKoy(vt, "a", "K", 1, 50);
    }
    EXPECT_EQ(numaralar(yol).first(), "K0001");
    // The path is the same but the machine is another, so the original may still be giving numbers
    // from this block. The check must therefore take the block out of the copy.
    VtDosyasi klon(yol, false);
    NumaraIzi(yol, "another machine with the same files").denetle(klon);
    EXPECT_TRUE(klon.oku("SELECT * FROM yerel_numara_bloklari").isEmpty());
}

// Killed after the commit and before the note, opened again, and put back to the copy from just before.
TEST(NumaraIzi, aNumberThatTheNoteHasMissedIsNotGivenTwice)
{
    const QTemporaryDir klasor;
    const QString asil = klasor.filePath("asil.sqlite");
    const QString yedek = klasor.filePath("yedek.sqlite");
    {
        YerelVeritabani vt(asil);
        blokKoy(vt, "a", "K", 1, 50);
    }
    numaralar(asil);
    ASSERT_TRUE(QFile::copy(asil, yedek));
    // K0002 and TASLAK-C-2, given after the copy was made.
    const QStringList gorulen = numaralar(asil);
    {
        // Writes the note from the older copy, so it lags behind the books just as if the program
        // had died before noting the last numbers.
        VtDosyasi once(yedek, false);
        NumaraIzi(asil).yaz(once);
    }
    {
        // Opening the file and reading one setting takes no number, yet it must be enough to bring
        // the note up to date. Otherwise the older copy put back below would match the note and
        // give K0002 again.
        YerelVeritabani vt(asil);
        bekle(vt.ayarOku("taslak_sayac"));
    }
    ASSERT_TRUE(QFile::remove(asil) && QFile::copy(yedek, asil));
    for (const QString &n : numaralar(asil))
        EXPECT_FALSE(gorulen.contains(n)) << n.toStdString();
}

TEST(NumaraIzi, aCopyFromBeforeTheFirstDraftGivesNoDraftTwice)
{
    const QTemporaryDir klasor;
    const QString asil = klasor.filePath("asil.sqlite");
    {
        YerelVeritabani vt(asil);
        bekle(vt.ayarYaz("cihaz_id", "c")); // signed in, nothing else
    }
    const QString baska = klasor.filePath("baska.sqlite");
    // Leaves a note for this path, with two drafts given, before the other books are put there.
    EXPECT_EQ(numaralar(baska).size(), 2) << "the other machine has books and a note of its own";
    ASSERT_TRUE(QFile::remove(baska) && QFile::copy(asil, baska));
    // Both files carry the device id c and no draft so far, so both would begin at TASLAK-C-1. The
    // original does, and the copy has to start above 2.
    EXPECT_EQ(numaralar(asil), QStringList({"TASLAK-C-1", "TASLAK-C-2"}));
    EXPECT_GT(numaralar(baska).first().section('-', -1).toInt(), 2);
}

TEST(NumaraIzi, aNumberThatTheServerKnowsAlreadyEndsTheBlock)
{
    const QTemporaryDir klasor;
    DenemeServisi servis(klasor.path());
    Cihaz c(servis.adres());
    c.girisYap();
    NumaraServisi &numara = numaraSaglayici(c.kap());
    // Cuts off CR and keeps the counter: CR00012 gives 12. A draft would turn into 0 here.
    const auto sonraki = [&] { return bekle(numara.sonraki("cari_kod")).mid(2).toInt(); };
    const auto kod = [](int sira) { return "CR" + QString::number(sira).rightJustified(5, '0'); };
    const int ilk = sonraki();
    // The service now knows the number that this device has just given. That is the ordinary case
    // and must not end the block, so the next number is simply one higher.
    servis.ekle("cariler", {{"kod", kod(ilk)}, {"unvan", "Bizim"}});
    ASSERT_TRUE(c.esitle());
    EXPECT_EQ(sonraki(), ilk + 1);

    // This number lies ahead of the device, so somebody else has used the block. The whole rest
    // counts as spent, and even the numbers between, such as ilk + 2, are not given.
    servis.ekle("cariler", {{"kod", kod(ilk + 5)}, {"unvan", "Eski kopyadan önce"}});
    ASSERT_TRUE(c.esitle());
    EXPECT_GT(sonraki(), ilk + 5);
}
