/*
 * Checks what dosyaYaz reports and leaves behind when no file may stand beside the target, when
 * the target is a folder, and when a size limit cuts the writing short; an empty text means
 * success.
 */
#include "cekirdek/dosya_yaz.h"
#include "deneme.h"

#include <QBuffer>
#include <QTemporaryDir>

#include <csignal>

#include <sys/resource.h>

namespace {
class DosyaYaz : public testing::Test {
protected:
    static QString yaz(const QString &yol, QByteArray icerik)
    {
        QBuffer kaynak(&icerik);
        return dosyaYaz(yol, kaynak);
    }
    static QByteArray oku(const QString &yol)
    {
        QFile dosya(yol);
        return dosya.open(QIODevice::ReadOnly) ? dosya.readAll() : QByteArray("yok");
    }

    QTemporaryDir klasor;
};
} // namespace

#ifdef __linux__
// As in a sandbox: this file may be written, and none made beside it.
TEST_F(DosyaYaz, writesWhereNothingMayStandBesideIt)
{
    const QString yol = "/proc/self/comm";
    const QByteArray eski = oku(yol);
    EXPECT_EQ(yaz(yol, "rapor"), "");
    EXPECT_EQ(oku(yol), "rapor\n");
    yaz(yol, eski.trimmed());
    EXPECT_NE(yaz(klasor.path(), "rapor"), "");
}
#endif

TEST_F(DosyaYaz, whatTheDiskTakesOnlyInPartIsAFailure)
{
    const QString yol = klasor.filePath("rapor");
    EXPECT_EQ(yaz(yol, "eski"), "");
    rlimit eski;
    getrlimit(RLIMIT_FSIZE, &eski);
    // Writing past the limit raises SIGXFSZ, which would end the process; ignored, it becomes an
    // ordinary write error.
    const auto isleyen = signal(SIGXFSZ, SIG_IGN);
    // Only the soft limit is lowered, so it can be raised again afterwards.
    const rlimit dar{100'000, eski.rlim_max};
    setrlimit(RLIMIT_FSIZE, &dar);
    const QString hata = yaz(yol, QByteArray(150'000, 'x'));
    setrlimit(RLIMIT_FSIZE, &eski);
    signal(SIGXFSZ, isleyen);
    EXPECT_NE(hata, "");
    EXPECT_EQ(oku(yol), "eski");
}
