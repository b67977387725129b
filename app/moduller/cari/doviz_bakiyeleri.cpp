/*
 * Watches one query that groups the live movements in foreign currency by account and currency
 * code, leaving out lira and rows without a code.
 */
#include "doviz_bakiyeleri.h"

#include "cariler.h"
#include "ortak/silinenler.h"
#include "ortak/sirket.h"

std::unique_ptr<IzlenenSorgu> dovizBakiyeleriniIzle(Kap &kap)
{
    // A deleted account stays while its currency or its lira don't cancel out: 100 USD booked at
    // 3000 lira and settled at 3200 leaves equal currency sums but a `tl_k` of -20000.
    return sirketSorgusu(kap,
                         "SELECT c.id, c.kod, " + silinenAdi("c", "unvan", cariAdiSql("c")) +
                             ", c.ad, c.soyad, c.aktif, c.silindi, h.doviz_kod, " +
                             Sorgu::toplam(Sorgu::kurus("h.doviz_borc")) + " AS borc_k, " +
                             Sorgu::toplam(Sorgu::kurus("h.doviz_alacak")) + " AS alacak_k, " +
                             Sorgu::toplam(Sorgu::kurus("h.borc") + " - " + Sorgu::kurus("h.alacak")) +
                             " AS tl_k FROM cari_hareketleri h JOIN cariler c ON c.id = +h.cari_id WHERE h.silindi = 0"
                             " AND +c.sirket_id = ? AND h.doviz_kod <> 'TRY' AND h.doviz_kod <> ''"
                             " GROUP BY c.id, h.doviz_kod HAVING c.silindi = 0 OR borc_k <> alacak_k OR tl_k <> 0"
                             " ORDER BY COALESCE(NULLIF(TRIM(c.unvan), ''),"
                             " TRIM(c.ad || ' ' || c.soyad)) COLLATE TURKCE, h.doviz_kod",
                         {"cari_hareketleri", "cariler"});
}
