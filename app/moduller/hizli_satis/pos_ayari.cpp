/*
 * Gathers the till settings of one company, with empty values for what isn't found. The cash box
 * named in the settings sorts first, because IS NULL yields 0 for it and 1 for the others; without
 * a match the first by name is taken.
 */
#include "pos_ayari.h"

PosAyari posAyariOku(VtDosyasi &d, const QString &sirketId)
{
    // The join drops a setting whose customer has been deleted.
    const auto perakende = d.tek("SELECT c.* FROM ayarlar a JOIN cariler c ON c.id = a.deger AND c.silindi = 0"
                                 " WHERE a.sirket_id = ? AND a.anahtar = 'perakende_cari_id'",
                                 {sirketId});
    // The one of the settings may be out of use by now, or in another currency.
    const auto kasa = d.tek("SELECT k.id FROM kasalar k LEFT JOIN ayarlar a ON a.sirket_id = k.sirket_id"
                            " AND a.anahtar = 'varsayilan_kasa_id' AND a.deger = k.id"
                            " WHERE k.sirket_id = ? AND k.silindi = 0 AND k.aktif = 1 AND k.doviz_kod = 'TRY'"
                            " ORDER BY a.deger IS NULL, k.ad COLLATE TURKCE LIMIT 1",
                            {sirketId});
    return {perakende.value_or(Satir()), kasa ? kasa->metin("id") : QString(),
            d.oku("SELECT p.* FROM banka_poslari p JOIN banka_hesaplari h ON h.id = p.hesap_id AND h.doviz_kod = 'TRY'"
                  " WHERE p.sirket_id = ? AND p.silindi = 0 AND p.aktif = 1 ORDER BY p.tanim COLLATE TURKCE",
                  {sirketId})};
}
