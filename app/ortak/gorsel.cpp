#include "gorsel.h"

#include <QBuffer>
#include <QColorSpace>
#include <QImageReader>
#include <QPainter>
#include <QtEndian>

static constexpr double enCokIs = 600e6; // pixels; the largest photographs of telephones have 200 million

static QByteArray yaz(const QImage &gorsel, const char *bicim, int kalite)
{
    QByteArray sonuc;
    QBuffer tampon(&sonuc);
    tampon.open(QIODevice::WriteOnly);
    gorsel.save(&tampon, bicim, kalite);
    return sonuc;
}

// How often a JPEG's pixels are gone through: once, or in a progressive one for each of its scans, of which a small
// file can hold thousands. What else lies in the file doesn't count: telephones put a preview before the picture and a
// short film behind it, where any bytes may stand.
static int gecisSayisi(const QByteArray &jpeg)
{
    int sayi = 0;
    qsizetype yer = 0;
    while ((yer = jpeg.indexOf('\xFF', yer) + 1) > 0 && yer + 2 < jpeg.size()) {
        const auto isaret = uchar(jpeg[yer]);
        if (isaret == 0xD9) // the picture's end
            break;
        const bool boysuz = isaret <= 1 || (isaret >= 0xD0 && isaret <= 0xD8) || isaret == 0xFF;
        if (boysuz)
            continue;
        sayi += isaret == 0xDA;
        yer += 1 + qFromBigEndian<quint16>(jpeg.constData() + yer + 1);
    }
    return std::max(sayi, 1);
}

QImage Gorsel::oku(const QByteArray &dosya)
{
    QBuffer tampon;
    tampon.setData(dosya);
    tampon.open(QIODevice::ReadOnly);
    QImageReader okuyucu(&tampon);
    okuyucu.setAutoTransform(true); // telephones store pictures lying on their side
    static const QByteArrayList bicimler{"png", "jpeg", "webp", "gif"};
    if (!bicimler.contains(okuyucu.format()))
        return {};
    const QSize tam = okuyucu.size();
    const int gecis = okuyucu.format() == "jpeg" ? gecisSayisi(dosya) : 1;
    if (double(tam.width()) * tam.height() * gecis > enCokIs)
        return {};
    // Qt refuses pictures as large as telephones take them, unless they shrink while they are read.
    const double sinir = QImageReader::allocationLimit() * double(1 << 20); // 0 for none
    QSize boy = tam;
    while (sinir > 0 && 4.0 * boy.width() * boy.height() > sinir)
        boy /= 2;
    okuyucu.setScaledSize(boy);
    return okuyucu.read();
}

QImage Gorsel::sigdir(const QImage &gorsel, QSize kutu)
{
    const double oran = std::min({1.0, double(kutu.width()) / gorsel.width(), double(kutu.height()) / gorsel.height()});
    if (oran == 1)
        return gorsel;
    return gorsel.scaled(std::max(1, qRound(gorsel.width() * oran)), std::max(1, qRound(gorsel.height() * oran)),
                         Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

QByteArray Gorsel::png(const QImage &gorsel) { return yaz(gorsel, "PNG", 0); }

std::optional<QByteArray> Gorsel::jpeg(const QImage &gorsel, qsizetype enCokBayt, std::initializer_list<int> kaliteler)
{
    QImage zeminli(gorsel.size(), QImage::Format_RGB32);
    zeminli.fill(Qt::white);
    QPainter(&zeminli).drawImage(0, 0, gorsel);
    // The numbers of a telephone's picture stand for stronger colours than those that a page takes them for.
    zeminli.setColorSpace(gorsel.colorSpace());
    zeminli.convertToColorSpace(QColorSpace::SRgb);
    for (const int kalite : kaliteler) {
        if (const QByteArray sonuc = yaz(zeminli, "JPEG", kalite); sonuc.size() <= enCokBayt)
            return sonuc;
    }
    return {};
}
