#include "numara_izi.h"

#include "../okunacaklar.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QDir>
#include <QFileInfo>
#include <QJsonDocument>
#include <QRandomGenerator>
#include <QStandardPaths>

#include <cstdio>

// Blocks that have numbers left, with the place that each has reached.
static constexpr const char *kalanBloklar =
    "SELECT id, anahtar, bitis, COALESCE(son_kullanilan, baslangic - 1) AS yer FROM yerel_numara_bloklari"
    " WHERE COALESCE(son_kullanilan, baslangic - 1) < bitis";

static void birak(VtDosyasi &d, const Satir &blok)
{
    d.yaz("DELETE FROM yerel_numara_bloklari WHERE id = ?", {blok["id"]}, "yerel_numara_bloklari");
}

// ---------------------------------------------------------------- the note
static QString izYolu(const QString &veritabaniYolu, const QByteArray &makine)
{
    const QByteArray ad = makine + QFileInfo(veritabaniYolu).absoluteFilePath().toUtf8();
    return QStandardPaths::writableLocation(QStandardPaths::AppConfigLocation) + "/numaralar-" +
           QString::fromLatin1(QCryptographicHash::hash(ad, QCryptographicHash::Sha256).toHex().left(16)) + ".json";
}

// Named after the machine as well: a cloned disk brings the file along, and the original goes on giving its numbers.
NumaraIzi::NumaraIzi(const QString &veritabaniYolu, const QByteArray &makine) : yol(izYolu(veritabaniYolu, makine))
{
    QFile::rename(izYolu(veritabaniYolu, {}), yol); // an earlier version's, where there is no newer one
}

// Names the copy of the database that a note belongs to; 0 until it has a name. One from another machine brings another
// name along, and what a note says of other books means nothing for it.
static int kopyaNo(VtDosyasi &d) { return (*d.tek("PRAGMA application_id"))[0].toInt(); }

void NumaraIzi::denetle(VtDosyasi &d) const
{
    QFile dosya(yol);
    QJsonObject iz =
        dosya.open(QIODevice::ReadOnly) ? QJsonDocument::fromJson(dosya.readAll()).object() : QJsonObject();
    const bool bizim = kopyaNo(d) && iz["kopya"].toInt() == kopyaNo(d);
    if (!bizim) {
        iz = {};
        const int yeniNo = QRandomGenerator::system()->bounded(1, std::numeric_limits<int>::max());
        d.komut("PRAGMA application_id = " + QByteArray::number(yeniNo));
    }

    const QJsonObject yerler = iz["bloklar"].toObject();
    bool soylendi = false;
    for (const Satir &blok : d.oku(kalanBloklar)) {
        const QJsonValue yer = yerler[blok.metin("id")];
        if (yer.isDouble() && yer.toInteger() <= blok.sayi("yer"))
            continue;
        if (yer.isDouble() && !std::exchange(soylendi, true))
            okunacaklar::ekle(d, "Veriler daha eski bir kopyadan açıldı. Gönderilmiş kayıtlar geri gelir; o günden "
                                 "sonra gönderilmemiş olanları yeniden girin.");
        birak(d, blok);
    }

    // Drafts are counted without a block. Where nobody knows how far, they go on from the clock, which is ahead of
    // every count. Only a device that the service has never named has given none for sure.
    const qint64 taslak = d.ayarOku("taslak_sayac").toLongLong();
    const bool yeniCihaz = !taslak && d.ayarOku("cihaz_id").isNull();
    const qint64 bilinen = iz["taslak"].toInteger(yeniCihaz ? 0 : QDateTime::currentSecsSinceEpoch());
    if (bilinen > taslak)
        d.ayarYaz("taslak_sayac", QString::number(bilinen));
    yaz(d); // it may lack the last numbers of a program that was killed, and from now on somebody sees them
}

// The note never comes before its commit, and a failure to write it stops nobody: the next opening makes up for it.
void NumaraIzi::yaz(VtDosyasi &d) const
{
    QJsonObject yerler;
    for (const Satir &blok : d.oku(kalanBloklar))
        yerler[blok.metin("id")] = blok.sayi("yer");
    const QJsonObject iz{
        {"kopya", kopyaNo(d)}, {"bloklar", yerler}, {"taslak", d.ayarOku("taslak_sayac").toLongLong()}};

    QDir().mkpath(QFileInfo(yol).path());
    QFile yeni(yol + ".yeni");
    if (!yeni.open(QIODevice::WriteOnly) || yeni.write(QJsonDocument(iz).toJson(QJsonDocument::Compact)) < 0)
        return;
    yeni.close();
    if (yeni.error() == QFileDevice::NoError) // whole or not at all, should the program end here
        std::rename(QFile::encodeName(yeni.fileName()).constData(), QFile::encodeName(yol).constData());
}

// ---------------------------------------------------------------- the server's records
static QString numaraSutunu(const QString &tablo)
{
    static const QHash<QString, QString> sutunlar{
        {"belgeler", "belge_no"},
        {"cariler", "kod"},
        {"stoklar", "kod"},
        {"cari_hareketleri", "evrak_no"},
        {"stok_hareketleri", "evrak_no"},
        {"kasa_hareketleri", "evrak_no"},
        {"banka_hareketleri", "evrak_no"},
        {"cek_senetler", "islem_kodu"},
        {"cek_senet_bordrolari", "bordro_no"},
        {"masraf_fisleri", "fis_no"},
        {"kesim_partileri", "parti_no"},
        {"kesim_islemleri", "islem_no"},
    };
    return sutunlar.value(tablo);
}

GorulenNumaralar::GorulenNumaralar(VtDosyasi &d) : d(d), bloklar(d.oku(kalanBloklar)) {}

void GorulenNumaralar::bak(const YazilacakSatir &kayit)
{
    if (bloklar.isEmpty())
        return;
    const QString sutun = numaraSutunu(kayit.tablo->ad);
    const QString numara = sutun.isEmpty() ? QString() : kayit.metin(sutun);
    bloklar.removeIf([&](const Satir &blok) {
        const QString anahtar = blok.metin("anahtar");
        bool sayi = false;
        const qint64 sira = numara.startsWith(anahtar) ? numara.mid(anahtar.size()).toLongLong(&sayi) : 0;
        const bool ileride = sayi && sira > blok.sayi("yer") && sira <= blok.sayi("bitis");
        if (ileride)
            birak(d, blok);
        return ileride;
    });
}
