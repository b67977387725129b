#include "kasalar.h"

#include "ortak/sirket.h"

Deger<Satirlar> &kasalarSaglayici(Kap &kap)
{
    return kap.tek<kasalarSaglayici>([&] {
        return sirketSorgusu(kap,
                             "SELECT k.*, COALESCE((SELECT SUM(" + Sorgu::kurus("h.giris") + " - " +
                                 Sorgu::kurus("h.cikis") +
                                 ") FROM kasa_hareketleri h"
                                 " WHERE h.kasa_id = k.id AND h.silindi = 0), 0) AS bakiye_k"
                                 " FROM kasalar k WHERE k.silindi = 0 AND k.sirket_id = ? ORDER BY k.ad COLLATE TURKCE",
                             {"kasalar", "kasa_hareketleri"});
    });
}
