#include "doviz_bakiyeleri.h"

#include "ortak/sirket.h"

std::unique_ptr<IzlenenSorgu> dovizBakiyeleriniIzle(Kap &kap, SilinenCariler silinenler)
{
    return sirketSorgusu(
        kap,
        "SELECT c.id, c.kod, c.unvan, c.ad, c.soyad, c.aktif, h.doviz_kod, " +
            Sorgu::toplam(Sorgu::kurus("h.doviz_borc")) + " AS borc_k, " +
            Sorgu::toplam(Sorgu::kurus("h.doviz_alacak")) + " AS alacak_k, " +
            Sorgu::toplam(Sorgu::kurus("h.borc") + " - " + Sorgu::kurus("h.alacak")) +
            " AS tl_k FROM cari_hareketleri h JOIN cariler c ON c.id = +h.cari_id WHERE h.silindi = 0" +
            (silinenler == SilinenCariler::dahil ? "" : " AND c.silindi = 0") +
            " AND +c.sirket_id = ? AND h.doviz_kod <> 'TRY' AND h.doviz_kod <> ''"
            " GROUP BY c.id, h.doviz_kod ORDER BY COALESCE(NULLIF(TRIM(c.unvan), ''),"
            " TRIM(c.ad || ' ' || c.soyad)) COLLATE TURKCE, h.doviz_kod",
        {"cari_hareketleri", "cariler"});
}
