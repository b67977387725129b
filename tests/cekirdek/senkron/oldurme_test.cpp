/*
 * Runs a second program on the device's own folder and kills it while it works, four times over.
 * After each kill the books are opened again and searched for half-finished writes. In the end
 * every id the program reported as saved must be found, and device and service must be equal.
 */
#include "cihaz.h"
#include "deneme.h"

#include <QProcess>

using namespace Qt::StringLiterals;

// What must never be found: half of a write, or a number that was given twice.
static constexpr const char *yarimlar[] = {
    "SELECT * FROM bekleyen_kayitlar WHERE paket_id NOT IN (SELECT paket_id FROM giden_kutusu)",
    "SELECT * FROM giden_kutusu WHERE paket_id NOT IN (SELECT paket_id FROM bekleyen_kayitlar)",
    "SELECT * FROM kasalar WHERE senkron_sira = 0 AND id NOT IN (SELECT kayit_id FROM bekleyen_kayitlar)",
    "SELECT * FROM kasalar WHERE ad = 'Kasa' AND id NOT IN (SELECT kasa_id FROM kasa_hareketleri)",
    "SELECT * FROM kasa_hareketleri GROUP BY evrak_no HAVING COUNT(*) > 1",
};

TEST(Oldurme, nothingThatWasReportedSavedIsLost)
{
    const QTemporaryDir klasor;
    DenemeServisi servis(klasor.path());
    Cihaz c(servis.adres());
    QStringList kaydedilenler;
    for (const int satir : {1, 9, 20, 33}) {
        // The device lets go of its files first, because the other program opens the same folder.
        c.kapat();
        QProcess program;
        program.start(QCoreApplication::applicationDirPath() + "/oldurulen"_L1, {servis.adres(), c.klasor()});
        const auto oku = [&] { kaydedilenler << QString::fromLatin1(program.readLine().trimmed()); };
        for (int i = 0; i < satir; ++i) {
            while (!program.canReadLine())
                ASSERT_TRUE(program.waitForReadyRead(30'000)) << program.readAllStandardError().data();
            oku();
            servis.ekle(u"kasalar"_s, {{"ad", "başka cihazdan"}});
        }
        program.kill();
        program.waitForFinished();
        // What was reported before the kill still waits in the pipe and counts as a promise to
        // keep.
        while (program.canReadLine()) // but not one that was cut off
            oku();

        c.yenidenBaslat();
        // Looked at before the device signs in again, so the state is judged as the kill left it.
        for (const char *sql : yarimlar)
            EXPECT_EQ(bekle(c.vt().oku(sql)).size(), 0) << sql;
    }

    c.girisYap();
    EXPECT_TRUE(c.esitle());
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());
    for (const QString &id : kaydedilenler)
        EXPECT_TRUE(bekle(c.vt().satirOku(u"kasalar"_s, id))) << id.toStdString();
    // At least 1 + 9 + 20 + 33 = 63 lines were read. The check keeps the loop above from passing
    // on an almost empty list.
    EXPECT_GE(kaydedilenler.size(), 60);
}
