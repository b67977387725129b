/*
 * Keeps a list of document ids, parted by spaces in one setting, from the push that deletes the
 * documents to the end of a pull. First the ids are gathered from a package that was taken; later
 * the live child and movement rows of each listed document are deleted through a new outbox
 * package. The setting is the only state that the two steps share.
 */
#include "silinen_belgeler.h"

#include "giden_kutusu.h"
#include "kayit_kurallari.h"

#include <QJsonArray>
#include <QJsonDocument>

using namespace Qt::StringLiterals;

static const QString ayar = "silinen_belgeler"; // until a pull is through

void silinenBelgeler::tut(VtDosyasi &d, const Satir &paket)
{
    const QString islemler = paket.metin("islemler");
    // A cheap look at the raw text spares parsing packages that delete no document. It relies on
    // `tablo` and `tur` standing side by side in the stored JSON.
    if (!islemler.contains(uR"("tablo":"belgeler","tur":"sil")"_s))
        return;
    QStringList idler = d.ayarOku(ayar).split(u' ', Qt::SkipEmptyParts);
    for (const QJsonValue &i : QJsonDocument::fromJson(islemler.toUtf8()).array())
        if (i["tablo"].toString() == "belgeler" && i["tur"].toString() == "sil")
            idler << i["id"].toString();
    d.ayarYaz(ayar, idler.join(u' '));
}

void silinenBelgeler::kalanlariSil(VtDosyasi &d, QSet<QString> &degisenler)
{
    const QStringList idler = d.ayarOku(ayar).split(u' ', Qt::SkipEmptyParts);
    if (idler.isEmpty())
        return;
    QStringList temizler;
    Paket paket;
    paket.ozet = "Silinen belgeye başka cihazda eklenenler silindi";
    for (const QString &id : idler) {
        // A document that is missing or live again keeps its rows, and its id leaves the list.
        if (const auto belge = d.satirOku("belgeler", id); !belge || !belge->bayrak("silindi"))
            continue;
        const qsizetype once = paket.islemler.size();
        for (const QString &tablo :
             {"belge_satirlari", "stok_hareketleri", "cari_hareketleri", "kasa_hareketleri", "banka_hareketleri"}) {
            const QByteArray onun =
                kayit::belgeCocuklari.contains(tablo) ? "belge_id = ?" : "kaynak_id = ? AND kaynak_tur = 'belge'";
            for (const Satir &s :
                 d.oku("SELECT id, surum FROM " + tablo.toUtf8() + " WHERE " + onun + " AND silindi = 0", {id})) {
                gidenKutusu::sil(d, paket, tablo, s);
                degisenler << tablo;
            }
        }
        if (paket.islemler.size() == once)
            temizler << id;
    }
    // Giving up a refused change may bring something back.
    const bool geriGelebilir = d.tek("SELECT 1 FROM giden_kutusu WHERE durum = 'hata' LIMIT 1").has_value();
    // Ids with nothing left to delete stay listed only while a refused package exists; those whose
    // rows were deleted just now leave the list either way.
    d.ayarYaz(ayar, geriGelebilir ? temizler.join(u' ') : QString());
    gidenKutusu::yaz(d, paket);
}
