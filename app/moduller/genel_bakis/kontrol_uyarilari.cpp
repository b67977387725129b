/*
 * Finds purchase documents that share supplier and number, and remembers on the device which of
 * these groups the user has dismissed. SQL picks out the candidates, then the key from
 * mukerrerAnahtar groups them and filters out the dismissed ones.
 */
#include "kontrol_uyarilari.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/fatura/fatura_turleri.h"
#include "ortak/sirket.h"

#include <QJsonArray>
#include <QJsonDocument>

static const QString gizlenenler = "mukerrer_degil"; // setting of the device: a JSON array of keys

// Supplier "c1" with number " ab12 " gives "c1|AB12". These keys are stored in the setting, so
// another format would bring dismissed groups back.
QString mukerrerAnahtar(const Satir &belge)
{
    return belge.metin("cari_id") + u'|' + belge.metin("ebelge_no").trimmed().toUpper();
}

static QJsonArray gizlenenleriOku(VtDosyasi &d)
{
    // Missing or unreadable text gives an empty array, so nothing is hidden then.
    return QJsonDocument::fromJson(d.ayarOku(gizlenenler).toUtf8()).array();
}

// Grouped in one pass: comparing each invoice with all others would not end on a large company.
static QList<MukerrerGrup> mukerrerleriOku(VtDosyasi &d, const QString &sirketId)
{
    const QJsonArray gizli = gizlenenleriOku(d);
    QHash<QString, int> yerler;
    QList<MukerrerGrup> gruplar;
    for (const Satir &b :
         d.oku("WITH m AS MATERIALIZED (SELECT id, tur, belge_no, ebelge_no, tarih, genel_toplam, cari_id, cari_unvan,"
               " UPPER(TRIM(ebelge_no)) AS anahtar FROM belgeler WHERE silindi = 0 AND +sirket_id = ?"
               " AND tur IN " +
                   turListesi(tedarikciNoluTur) +
                   " AND cari_id IS NOT NULL AND TRIM(ebelge_no) <> '')"
                   " SELECT * FROM m WHERE (cari_id, anahtar) IN"
                   " (SELECT cari_id, anahtar FROM m GROUP BY cari_id, anahtar HAVING COUNT(*) > 1)"
                   " ORDER BY cari_unvan COLLATE TURKCE, ebelge_no, tarih",
               {sirketId})) {
        const QString anahtar = mukerrerAnahtar(b);
        // This hides the whole group, even a third document entered later under the same number.
        if (gizli.contains(anahtar))
            continue;
        // A new key gets 0, which means no group yet; the first group is noted as 1 and found at
        // index 0.
        int &yer = yerler[anahtar]; // from 1 on
        if (!yer) {
            gruplar.append(MukerrerGrup());
            yer = int(gruplar.size());
        }
        gruplar[yer - 1] << b;
    }
    return gruplar;
}

Izlenen<QList<MukerrerGrup>> &mukerrerAlislarSaglayici(Kap &kap)
{
    return kap.tek<mukerrerAlislarSaglayici>([&] {
        auto &sirket = sirketSaglayici(kap);
        auto gruplar = std::make_unique<Izlenen<QList<MukerrerGrup>>>(
            veritabaniSaglayici(kap), QSet<QString>{"belgeler"},
            [&sirket] { return [id = sirket.deger()](VtDosyasi &d) { return mukerrerleriOku(d, id); }; });
        gruplar->bagliOl(sirket);
        return gruplar;
    });
}

Gorev<> mukerrerDegil(Kap &kap, QString anahtar)
{
    co_await veritabaniSaglayici(kap).isle([anahtar](VtDosyasi &d) {
        // Read within the job, so that keys saved before are kept.
        QJsonArray yeni = gizlenenleriOku(d);
        if (!yeni.contains(anahtar))
            yeni << anahtar;
        d.ayarYaz(gizlenenler, QString::fromUtf8(QJsonDocument(yeni).toJson(QJsonDocument::Compact)));
    });
    // The provider watches only `belgeler`, so a changed setting has to be announced by hand.
    mukerrerAlislarSaglayici(kap).yenile();
}
