#include "turev_kimlik.h"

#include <QCryptographicHash>
#include <QUuid>

// A UUID version 7 with the time of the record that it follows from; the rest is a hash in place of chance.
QString turevKimlik(const Satir &kaynak, const QString &tablo, const QString &ayrim, int deneme)
{
    const QUuid kaynakId(kaynak.metin("id"));
    quint64 ms = quint64(kaynakId.data1) << 16 | kaynakId.data2;
    if (kaynakId.data3 >> 12 != 7) {
        QDateTime an = QDateTime::fromString(kaynak.metin("olusturma"), Qt::ISODate);
        an.setTimeSpec(Qt::UTC); // the same number in every time zone
        ms = an.isValid() ? quint64(std::max<qint64>(0, an.toMSecsSinceEpoch())) : 0;
    }
    const QString girdi = QStringList{kaynak.metin("id"), tablo, ayrim, QString::number(deneme)}.join(u'\n');
    const QByteArray ozet = QCryptographicHash::hash(girdi.toUtf8(), QCryptographicHash::Sha256);
    const auto b = [&](int i) { return uchar(ozet[i]); };
    return QUuid(uint(ms >> 16), ushort(ms), ushort((b(0) << 8 | b(1)) & 0x0fff) | 0x7000, (b(2) & 0x3f) | 0x80, b(3),
                 b(4), b(5), b(6), b(7), b(8), b(9))
        .toString(QUuid::WithoutBraces);
}

Satir sirketKaydi(const QString &sirketId) { return {{"id", sirketId}, {"olusturma", QVariant()}}; }

QString turevIdBul(VtDosyasi &d, const QString &tablo, const Satir &kaynak, const QString &ayrim)
{
    for (int deneme = 0;; ++deneme) {
        const QString id = turevKimlik(kaynak, tablo, ayrim, deneme);
        if (const auto eski = d.satirOku(tablo, id); !eski || !eski->bayrak(u"silindi"))
            return id;
    }
}
