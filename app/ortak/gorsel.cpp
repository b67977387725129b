#include "gorsel.h"

#include <QBuffer>
#include <QColorSpace>
#include <QImageReader>
#include <QPainter>

static constexpr double enCokIs = 600e6; // pixels; the largest photographs of telephones have 200 million

static QByteArray yaz(const QImage &gorsel, const char *bicim, int kalite)
{
    QByteArray sonuc;
    QBuffer tampon(&sonuc);
    tampon.open(QIODevice::WriteOnly);
    gorsel.save(&tampon, bicim, kalite);
    return sonuc;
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
    // A progressive JPEG is gone through once for each of its scans, of which a small file can hold thousands.
    const QSize tam = okuyucu.size();
    const qsizetype gecis = okuyucu.format() == "jpeg" ? std::max<qsizetype>(1, dosya.count("\xFF\xDA")) : 1;
    if (double(tam.width()) * tam.height() * double(gecis) > enCokIs)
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
