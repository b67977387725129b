#include "kasalar.h"

#include "ortak/silinenler.h"
#include "ortak/sirket.h"

// One device can delete a box while another one, which doesn't know of it yet, posts into it. What it holds then stays
// in view until it has been moved.
Deger<Satirlar> &kasalarSaglayici(Kap &kap)
{
    return kap.tek<kasalarSaglayici>([&] {
        return sirketSorgusu(
            kap,
            "SELECT " + silinenlerleSutunlar("k", "ad") +
                ", COALESCE(t.bakiye_k, 0) AS bakiye_k"
                " FROM kasalar k LEFT JOIN yx_bakiyeler t ON t.yer = k.id"
                " WHERE k.sirket_id = ? AND (k.silindi = 0 OR t.hareket > 0) ORDER BY k.ad COLLATE TURKCE",
            {"kasalar", "kasa_hareketleri"});
    });
}

QString varsayilanKasa(VtDosyasi &d, const QString &sirketId)
{
    const auto kasa = d.tek("SELECT k.id FROM kasalar k LEFT JOIN ayarlar a ON a.sirket_id = k.sirket_id"
                            " AND a.anahtar = 'varsayilan_kasa_id' AND a.deger = k.id"
                            " WHERE k.sirket_id = ? AND k.silindi = 0"
                            " AND (a.deger IS NOT NULL OR (k.aktif = 1 AND k.doviz_kod = 'TRY'))"
                            " ORDER BY a.deger IS NULL, k.ad COLLATE TURKCE LIMIT 1",
                            {sirketId});
    return kasa ? (*kasa)[0].toString() : QString();
}
