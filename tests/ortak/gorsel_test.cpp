/*
 * Checks how pictures are read, shrunk and packed as logos, from bytes made on the spot. duz() and
 * gurultu() paint the two extremes, an image that compresses to almost nothing and one that hardly
 * compresses, and dosya() encodes them. The last test goes the whole way from the file dialog to
 * the finished logo, with the dialog replaced.
 */
#include "cekirdek/hatalar.h"
#include "deneme.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/logo_sec.h"
#include "ortak/gorsel.h"

#include <QBuffer>
#include <QImageReader>
#include <QImageWriter>
#include <QRandomGenerator>
#include <QTemporaryDir>

using namespace Qt::StringLiterals;

static QByteArray dosya(const QImage &gorsel, const char *bicim)
{
    QByteArray sonuc;
    QBuffer tampon(&sonuc);
    tampon.open(QIODevice::WriteOnly);
    gorsel.save(&tampon, bicim);
    return sonuc;
}

static QImage duz(int en, int boy)
{
    QImage g(en, boy, QImage::Format_ARGB32);
    g.fill(Qt::transparent);
    return g;
}

// The fixed seed gives the same noise in each run, so sizes that depend on it don't vary.
static QImage gurultu(int en, int boy)
{
    QRandomGenerator rastgele(1);
    QImage g = duz(en, boy);
    for (int y = 0; y < boy; ++y)
        rastgele.fillRange(reinterpret_cast<quint32 *>(g.scanLine(y)), en);
    return g;
}

TEST(Gorsel, readsPhotographsThatAreLargerThanQtAllows)
{
    const int sinir = QImageReader::allocationLimit();
    const QByteArray fotograf = dosya(duz(1600, 800), "JPEG"); // 5 MB of memory
    // The limit is in megabytes and holds for the whole process, so it is put back below. At half
    // size the picture would still take 800 × 400 × 4 = 1.28 million bytes; at 400 by 200 it fits.
    QImageReader::setAllocationLimit(1);
    EXPECT_EQ(Gorsel::oku(fotograf).size(), QSize(400, 200));
    QImageReader::setAllocationLimit(sinir);
}

TEST(Gorsel, refusesAProgressivePictureThatWouldTakeMinutes)
{
    QByteArray jpeg;
    QBuffer tampon(&jpeg);
    QImageWriter yazici(&tampon, "JPEG");
    yazici.setProgressiveScanWrite(true);
    ASSERT_TRUE(yazici.write(duz(64, 64)));
    EXPECT_EQ(Gorsel::oku(jpeg).size(), QSize(64, 64));

    // FF C2 opens a progressive frame. Marker, length and precision take five bytes, then come
    // height and width with two bytes each, and 1F 40 is 8,000. Only the header changes, so the
    // picture must be refused for what it claims.
    const qsizetype cerceve = jpeg.indexOf("\xFF\xC2");
    ASSERT_GE(cerceve, 0);
    jpeg.replace(cerceve + 5, 4, "\x1F\x40\x1F\x40"); // 8,000 by 8,000, in ten scans
    EXPECT_TRUE(Gorsel::oku(jpeg).isNull());
}

TEST(Gorsel, readsAPhotographWithAFilmBehindIt)
{
    // FF DA is the marker that starts a scan, so scans counted beyond the end of the picture would
    // make it look like a costly one.
    const QByteArray film = QByteArray("\xFF\xDA").repeated(300); // as it comes about by chance in 20 MB
    EXPECT_EQ(Gorsel::oku(dosya(duz(2000, 1500), "JPEG") + film).size(), QSize(2000, 1500));
}

TEST(Gorsel, fitsALogoIntoItsBox)
{
    // The box is 600 by 300. Small logos are not enlarged, and 5000 by 2 would come out 0.24 high,
    // so a side never falls below 1.
    const std::pair<QSize, QSize> durumlar[] = {
        {{1200, 300}, {600, 150}}, {{400, 600}, {200, 300}}, {{500, 200}, {500, 200}},
        {{5000, 2}, {600, 1}},     {{1, 1}, {1, 1}},
    };
    for (const auto &[once, sonra] : durumlar) {
        const HazirLogo logo = logoHazirla(dosya(duz(once.width(), once.height()), "WEBP"));
        EXPECT_EQ(logo.ad, u"logo.png");
        EXPECT_EQ(Gorsel::oku(logo.bayt).size(), sonra);
    }
}

TEST(Gorsel, aComplexLogoBecomesAJpeg)
{
    // The noise is too big as a PNG, and the limit has to be met with the full 600 by 300 pixels
    // kept.
    const HazirLogo logo = logoHazirla(dosya(gurultu(600, 300), "PNG"));
    EXPECT_EQ(logo.ad, u"logo.jpg");
    EXPECT_LE(logo.bayt.size(), 307'200);
    EXPECT_EQ(Gorsel::oku(logo.bayt).size(), QSize(600, 300));

    // No quality in the list gets the noise under 1,000 bytes, so there is no result.
    EXPECT_FALSE(Gorsel::jpeg(gurultu(600, 300), 1000, {90, 10}));
    const auto jpeg = Gorsel::jpeg(duz(10, 10), 100'000, {90});
    ASSERT_TRUE(jpeg);
    EXPECT_EQ(Gorsel::oku(*jpeg).pixelColor(5, 5), QColor(Qt::white)); // what was transparent
}

TEST(Gorsel, readsAPhotographUpright)
{
    QByteArray jpeg = dosya(duz(40, 20), "JPEG");
    // EXIF: one entry, orientation 6 (turn right)
    static const char exif[] = "\xFF\xE1\x00\x22"
                               "Exif\0\0MM\0\x2A\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0\x06\0\0\0\0\0\0";
    // The segment belongs right behind the two bytes that open a JPEG. The length is passed
    // because the data contains zeros, at which a plain C string would end.
    jpeg.insert(2, QByteArray(exif, sizeof exif - 1));
    EXPECT_EQ(Gorsel::oku(jpeg).size(), QSize(20, 40));
}

TEST(Gorsel, refusesWhatIsNoPicture)
{
    const QByteArray olmayanlar[] = {
        "", "metin", "%PDF-1.4",
        "<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'><rect width='9' height='9'/></svg>",
        dosya(duz(20, 20), "PNG").left(60)};
    for (const QByteArray &veri : olmayanlar) {
        try {
            logoHazirla(veri);
            ADD_FAILURE() << veri.toStdString();
        } catch (const KuralHatasi &hata) {
            EXPECT_EQ(hata.mesaj, u"Logo okunamadı. PNG veya JPG bir görsel seçin (SVG desteklenmez).");
        }
    }
}

TEST(Gorsel, aLogoIsPickedFromAFile)
{
    const QTemporaryDir klasor;
    QString secilen;
    const auto onceki =
        std::exchange(disDunya.dosyaSec, [&](QPointer<QWidget>, DosyaIstegi) -> Gorev<QString> { co_return secilen; });
    QWidget ekran;
    // An empty path means that the dialog was cancelled, which is no error.
    EXPECT_FALSE(bekle(logoSec(&ekran)));

    secilen = klasor.filePath(u"logo.png"_s);
    // Has to come before the save below, since it needs a path without a file.
    EXPECT_THROW(bekle(logoSec(&ekran)), MesajliHata);
    duz(1200, 300).save(secilen);
    const auto logo = bekle(logoSec(&ekran));
    ASSERT_TRUE(logo);
    EXPECT_EQ(Gorsel::oku(logo->bayt).size(), QSize(600, 150));
    disDunya.dosyaSec = onceki;
}
