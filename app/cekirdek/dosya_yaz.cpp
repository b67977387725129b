#include "dosya_yaz.h"

#include <QSaveFile>

static bool aktar(QIODevice &icerik, QFileDevice &dosya, QFile::Permissions izin)
{
    if (izin)
        dosya.setPermissions(izin); // a USB stick may know none
    while (!icerik.atEnd()) {
        QByteArray parca = icerik.read(1 << 20);
        do { // a full disk takes a part, and refuses only the rest
            const qint64 yazilan = dosya.write(parca);
            if (yazilan <= 0)
                return false;
            parca.remove(0, yazilan);
        } while (!parca.isEmpty());
    }
    return true;
}

QString dosyaYaz(const QString &yol, QIODevice &icerik, QFile::Permissions izin)
{
    if (!icerik.open(QIODevice::ReadOnly))
        return icerik.errorString();
    QSaveFile butun(yol); // takes the place of what stands there when it is complete
    if (butun.open(QIODevice::WriteOnly))
        return aktar(icerik, butun, izin) && butun.commit() ? QString() : butun.errorString();
    // The sandbox of macOS opens the file that the user has picked, and none beside it: it is written in place.
    QFile dosya(yol);
    const bool oldu = dosya.open(QIODevice::WriteOnly) && aktar(icerik, dosya, izin) && dosya.flush();
    return oldu ? QString() : dosya.errorString();
}
