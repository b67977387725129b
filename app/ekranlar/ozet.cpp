#include "ozet.h"

#include "moduller/ortak/veri.h"

IzlenenSorgu &ozetSaglayici(Kap &kap)
{
    return kap.tek<ozetSaglayici>([&] {
        auto &sirket = sirketSaglayici(kap);
        auto ozet = sorguSaglayici(kap).izle(
            "SELECT (SELECT COUNT(*) FROM cariler WHERE silindi = 0 AND sirket_id = ?1) AS cari,"
            " (SELECT COUNT(*) FROM stoklar WHERE silindi = 0 AND sirket_id = ?1) AS stok,"
            " (SELECT COUNT(*) FROM kasalar WHERE silindi = 0 AND sirket_id = ?1) AS kasa,"
            " (SELECT COALESCE(SUM(CAST(ROUND(COALESCE(giris, 0) * 100) AS INTEGER)"
            " - CAST(ROUND(COALESCE(cikis, 0) * 100) AS INTEGER)), 0)"
            " FROM kasa_hareketleri WHERE silindi = 0 AND sirket_id = ?1) AS kasa_k",
            {"cariler", "stoklar", "kasalar", "kasa_hareketleri"}, [&sirket] { return QVariantList{sirket.deger()}; });
        ozet->bagliOl(sirket);
        return ozet;
    });
}
