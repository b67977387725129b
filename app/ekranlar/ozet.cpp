/*
 * Reads four figures of the company as one row, watched through the four tables they come from.
 */
#include "ozet.h"

#include "ortak/sirket.h"

IzlenenSorgu &ozetSaglayici(Kap &kap)
{
    // SUM over no rows is NULL, hence the COALESCE: a company without cash movements gets 0. With
    // 100.00 in and 30.50 out, kasa_k is 6950.
    return kap.tek<ozetSaglayici>([&] {
        return sirketSorgusu(kap,
                             "SELECT (SELECT COUNT(*) FROM cariler WHERE silindi = 0 AND sirket_id = ?1) AS cari,"
                             " (SELECT COUNT(*) FROM stoklar WHERE silindi = 0 AND sirket_id = ?1) AS stok,"
                             " (SELECT COUNT(*) FROM kasalar WHERE silindi = 0 AND sirket_id = ?1) AS kasa,"
                             " (SELECT COALESCE(SUM(" +
                                 Sorgu::kurus("giris") + " - " + Sorgu::kurus("cikis") +
                                 "), 0) FROM kasa_hareketleri WHERE silindi = 0 AND sirket_id = ?1) AS kasa_k",
                             {"cariler", "stoklar", "kasalar", "kasa_hareketleri"});
    });
}
