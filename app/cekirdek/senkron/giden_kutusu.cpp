/*
 * Collects the changes of synced records as JSON texts in a package and stores it as one row of
 * the outbox. `ekle` and `sil` fill the package, `yaz` stores it under a new id and marks each
 * record it touches as pending.
 */
#include "giden_kutusu.h"

#include "../json.h"
#include "senkron_motoru.h"
#include "temel/bicim.h"

void gidenKutusu::ekle(Paket &paket, const QString &tablo, const QString &tur, const QString &id, qint64 tabanSurum,
                       const QList<std::pair<QByteArray, Alanlar>> &icerik)
{
    QByteArray islem = json::nesne({{"tablo", tablo}, {"tur", tur}, {"id", id}});
    // The closing brace comes off so that more members can be appended, and returns at the end.
    // Their names go in unescaped.
    islem.chop(1);
    if (tabanSurum)
        islem += ",\"taban_surum\":" + QByteArray::number(tabanSurum);
    for (const auto &[ad, alanlar] : icerik)
        islem += ",\"" + ad + "\":" + json::nesne(alanlar);
    paket.islemler << Paket::Islem{tablo, id, islem + '}'};
}

void gidenKutusu::sil(VtDosyasi &d, Paket &paket, const QString &tablo, const Satir &kayit)
{
    const QString id = kayit.metin("id");
    const qint64 surum = kayit.sayi("surum");
    // The books move on by one while the package names the version before: a row at 4 becomes 5
    // and is sent with 4.
    d.satirGuncelle(tablo, id, {{"silindi", 1}, {"surum", surum + 1}});
    ekle(paket, tablo, "sil", id, surum, {});
}

void gidenKutusu::yaz(VtDosyasi &d, const Paket &paket)
{
    // Checked first, so an empty package doesn't fail even while the books are incomplete.
    if (paket.islemler.isEmpty())
        return;
    if (!SenkronMotoru::defterTam(d))
        throw KuralHatasi(defterYarim);
    const QString paketId = YerelYazici::yeniId();
    QByteArrayList islemler;
    for (const auto &[tablo, id, json] : paket.islemler) {
        islemler << json;
        d.yaz("INSERT INTO bekleyen_kayitlar (tablo, kayit_id, paket_id) VALUES (?, ?, ?) ON CONFLICT DO NOTHING",
              {tablo, id, paketId}, "bekleyen_kayitlar");
    }
    d.yaz("INSERT INTO giden_kutusu (paket_id, islemler, ozet, olusturma) VALUES (?, ?, ?, ?)",
          {paketId, QString::fromUtf8('[' + islemler.join(',') + ']'), paket.ozet,
           Bicim::isoAn(QDateTime::currentDateTime())},
          "giden_kutusu");
}
