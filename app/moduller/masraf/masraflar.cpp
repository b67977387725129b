/*
 * Two watched lists of the current company, both made by sirketSorgusu and kept once per Kap: the
 * kinds of expense, and the templates with the name of their kind and the supplier's account.
 */
#include "masraflar.h"

#include "ortak/sirket.h"

Deger<Satirlar> &masrafTurleriSaglayici(Kap &kap)
{
    return kap.tek<masrafTurleriSaglayici>([&] {
        return sirketSorgusu(
            kap, "SELECT * FROM masraf_turleri WHERE silindi = 0 AND sirket_id = ? ORDER BY ad COLLATE TURKCE, id",
            {"masraf_turleri"});
    });
}

Deger<Satirlar> &masrafSablonlariSaglayici(Kap &kap)
{
    return kap.tek<masrafSablonlariSaglayici>([&] {
        // The LEFT JOINs keep a template that has no kind or account, with NULL in the joined
        // columns. All three tables are watched, since renaming a kind or an account changes these
        // rows too.
        return sirketSorgusu(kap,
                             "SELECT s.*, t.ad AS tur_ad, c.kod AS cari_kod, c.unvan, c.ad AS cari_ad_, c.soyad"
                             " FROM masraf_sablonlari s LEFT JOIN masraf_turleri t ON t.id = s.masraf_turu_id"
                             " LEFT JOIN cariler c ON c.id = s.cari_id WHERE s.silindi = 0 AND s.sirket_id = ?"
                             " ORDER BY s.gun, s.ad COLLATE TURKCE, s.id",
                             {"masraf_sablonlari", "masraf_turleri", "cariler"});
    });
}
