/*
 * Holds the pieces of SQL that queries of slips share, and builds the watched history of a paper
 * from them. They fit together through their aliases: `bordroYerleri` names columns of the tables
 * that `bordroBaglari` joins.
 */
#include "cek_bordrolari.h"

#include "moduller/cari/cariler.h"
#include "ortak/sirket.h"

const QByteArray bordroBaglari = "LEFT JOIN cariler h ON h.id = b.hedef_cari_id LEFT JOIN kasalar k ON k.id = b.kasa_id"
                                 " LEFT JOIN banka_hesaplari s ON s.id = b.banka_hesap_id";
const QByteArray bordroYerleri = cariAdiSql("h") + " AS hedef_unvan, k.ad AS kasa_ad, s.tanim AS hesap_tanim";
const QSet<QString> bordroTablolari{"cek_senet_bordrolari", "cariler", "kasalar", "banka_hesaplari"};
// The comparison gives 0 or 1, and 0 sorts first: slips with 7, 0 and 9 come out as 0, 9, 7.
const QByteArray bordroSirasi = " ORDER BY b.senkron_sira > 0, b.senkron_sira DESC, b.rowid DESC";

std::unique_ptr<IzlenenSorgu> cekGecmisi(Kap &kap, const QString &evrakId)
{
    return sorguSaglayici(kap).izle("SELECT b.*, " + bordroYerleri + " FROM cek_senet_bordrolari b " + bordroBaglari +
                                        " WHERE b.cek_senet_id = ? AND b.silindi = 0" + bordroSirasi,
                                    bordroTablolari, [evrakId] { return QVariantList{evrakId}; });
}
