/*
 * Makes pictures in memory, sends them through vitrinGorselHazirla() and checks what comes out.
 * The first test decodes the returned base64 text and compares format, size and the corner pixel
 * with a table; the second expects a KuralHatasi with the message for the user. The helpers write
 * kinds of file that need special care, such as transparent, turned, wide in colour and moving
 * ones.
 */
#include "moduller/eticaret/vitrin_gorseli.h"

#include "cekirdek/hatalar.h"
#include "deneme.h"
#include "ortak/gorsel.h"

#include <QBuffer>
#include <QColorSpace>
#include <QImageReader>
#include <QRandomGenerator>

using namespace Qt::StringLiterals;

static QImage resim(int en, int boy, const QColor &renk = Qt::darkGreen)
{
    // The format decides whether the file has an alpha channel at all, and with it whether a logo
    // stays a PNG.
    QImage g(en, boy, renk.alpha() < 255 ? QImage::Format_ARGB32 : QImage::Format_RGB32);
    g.fill(renk);
    return g;
}

static QByteArray dosya(const QImage &gorsel, const char *bicim)
{
    QByteArray sonuc;
    QBuffer tampon(&sonuc);
    tampon.open(QIODevice::WriteOnly);
    gorsel.save(&tampon, bicim);
    return sonuc;
}

static QByteArray genisRenkli() // as telephones take pictures: the same numbers are stronger colours
{
    QImage g = resim(40, 20, QColor(200, 100, 50));
    g.setColorSpace(QColorSpace::DisplayP3);
    return dosya(g, "JPEG");
}

static QByteArray dikCekilen(QByteArray jpeg) // as a telephone stores it: on its side, with a note to turn it
{
    static const char exif[] = "\xFF\xE1\x00\x22"
                               "Exif\0\0MM\0\x2A\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0\x06\0\0\0\0\0\0";
    // Goes in right behind the two bytes that a JPEG begins with. The length is given because the
    // block contains zeros, and the one that C++ adds at the end is left out.
    return jpeg.insert(2, QByteArray(exif, sizeof exif - 1));
}

static QByteArray hareketliGif() // a red picture, then a blue one
{
    return QByteArray::fromHex("474946383961010001008000 00ff00000000ff"
                               "2c00000000010001000002024401 00"
                               "2c000000000100010000020 24c0100 3b");
}

TEST(VitrinGorseli, everyPictureFitsItsBoxAndKeepsWhatMatters)
{
    constexpr QSize logo(600, 240);
    constexpr QSize slider(1920, 1080);
    const QColor saydam(0, 100, 0, 0);
    // Pictures shrink to fit but do not grow: 4000 x 3000 in 1920 x 1080 takes the smaller factor,
    // 0.36, and gives 1440 x 1080; turned upright it is 3000 x 4000, factor 0.27, so 810 x 1080.
    // The logo of 300 x 100 stays as it is.
    struct {
        const char *ad;
        QByteArray dosya;
        QSize kutu;
        bool pngKoru;
        const char *bicim;
        QSize boy;
        QColor renk;
    } const durumlar[] = {
        {"a small logo", dosya(resim(300, 100, saydam), "PNG"), logo, true, "png", {300, 100}, saydam},
        {"a large one", dosya(resim(1200, 1200, saydam), "WEBP"), logo, true, "png", {240, 240}, saydam},
        {"the same as a banner", dosya(resim(300, 100, saydam), "PNG"), slider, false, "jpeg", {300, 100}, Qt::white},
        {"a logo without transparency", dosya(resim(300, 100), "PNG"), logo, true, "jpeg", {300, 100}, Qt::darkGreen},
        {"a photograph", dosya(resim(4000, 3000), "JPEG"), slider, false, "jpeg", {1440, 1080}, Qt::darkGreen},
        {"one taken upright",
         dikCekilen(dosya(resim(4000, 3000), "JPEG")),
         slider,
         false,
         "jpeg",
         {810, 1080},
         Qt::darkGreen},
        {"one with a telephone's colours", genisRenkli(), slider, false, "jpeg", {40, 20}, QColor(213, 93, 32)},
        {"an animation", hareketliGif(), slider, false, "jpeg", {1, 1}, Qt::red},
    };
    for (const auto &d : durumlar) {
        QByteArray veri = QByteArray::fromBase64(vitrinGorselHazirla(d.dosya, d.kutu, d.pngKoru).toLatin1());
        QBuffer tampon(&veri);
        QImageReader okuyucu(&tampon);
        EXPECT_EQ(okuyucu.format(), d.bicim) << d.ad;
        const QImage g = okuyucu.read();
        EXPECT_EQ(g.size(), d.boy) << d.ad;
        const QColor renk = g.pixelColor(0, 0);
        EXPECT_EQ(renk.alpha(), d.renk.alpha()) << d.ad;
        // JPEG alters colours a little, hence the margin of 8 over red and green together; under a
        // fully transparent pixel the colour means nothing.
        if (renk.alpha())
            EXPECT_LT(std::abs(renk.red() - d.renk.red()) + std::abs(renk.green() - d.renk.green()), 8) << d.ad;
    }
}

TEST(VitrinGorseli, saysWhyAFileCannotBeShown)
{
    QImage gurultu(2400, 1800, QImage::Format_RGB32); // nothing compresses it
    QRandomGenerator rastgele(1);
    for (int y = 0; y < gurultu.height(); ++y)
        rastgele.fillRange(reinterpret_cast<quint32 *>(gurultu.scanLine(y)), gurultu.width());
    const std::pair<QByteArray, QString> durumlar[] = {
        {"a text that is called logo.png", u"Görsel okunamadı (JPEG, PNG, WEBP veya GIF seçin)."_s},
        {dosya(resim(50, 50), "PNG").left(60), u"Görsel okunamadı (JPEG, PNG, WEBP veya GIF seçin)."_s},
        {dosya(gurultu, "PNG"), u"Görsel çok büyük; daha küçük bir görsel seçin."_s},
    };
    for (const auto &[veri, mesaj] : durumlar) {
        try {
            // The box is as large as the noise, so fitting it in does not make the picture any
            // smaller.
            vitrinGorselHazirla(veri, {2400, 1800});
            ADD_FAILURE() << mesaj.toStdString();
        } catch (const KuralHatasi &hata) {
            EXPECT_EQ(hata.mesaj, mesaj);
        }
    }
}
