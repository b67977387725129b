/*
 * Turns the chosen files into one named ZIP held in memory. A single ZIP is read unchanged, while
 * anything else is first packed in a temporary folder; both ways end in oku(), which applies the
 * size limit.
 */
#include "eski_belge.h"

#include "cekirdek/hatalar.h"
#include "cekirdek/zip.h"

#include <QFileInfo>
#include <QTemporaryDir>

static QByteArray oku(const QString &yol)
{
    QFile dosya(yol);
    if (!dosya.open(QIODevice::ReadOnly))
        throw MesajliHata("Dosya okunamadı: " + dosya.errorString());
    // Checked before reading, so that a file above the limit does not get into memory. For packed
    // files this measures the finished ZIP: 104857600 bytes pass, one more throws.
    if (dosya.size() > EskiBelgePaketi::enBuyuk)
        throw KuralHatasi("Dosya 100 MB'ı geçemez; belgeleri birkaç parçada yükleyin.");
    return dosya.readAll();
}

EskiBelgePaketi eskiBelgePaketi(const QStringList &dosyalar)
{
    if (dosyalar.size() == 1 && dosyalar[0].endsWith(".zip", Qt::CaseInsensitive))
        return {QFileInfo(dosyalar[0]).fileName(), oku(dosyalar[0])};

    // On the disk, since what they take unpacked counts for nothing and can be many times as much.
    const QTemporaryDir klasor;
    const QString ad = "eski_belgeler.zip";
    try {
        ZipYazici zip(klasor.filePath(ad));
        for (const QString &yol : dosyalar)
            zip.dosyaEkle(QFileInfo(yol).fileName(), yol);
        zip.bitir();
    } catch (const ZipHatasi &h) {
        throw MesajliHata("Dosyalar paketlenemedi: " + QString::fromUtf8(h.what()));
    }
    return {ad, oku(klasor.filePath(ad))};
}
