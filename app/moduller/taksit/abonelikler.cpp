/*
 * Supplies the shared, watched list of the company's subscriptions with their accounts, and works
 * out from it what they bring in a month.
 */
#include "abonelikler.h"

#include "ortak/sirket.h"

Deger<Satirlar> &aboneliklerSaglayici(Kap &kap)
{
    return kap.tek<aboneliklerSaglayici>([&] {
        return sirketSorgusu(kap,
                             "SELECT a.*, c.kod AS cari_kod, c.unvan, c.ad AS cari_ad_, c.soyad"
                             " FROM abonelikler a JOIN cariler c ON c.id = a.cari_id"
                             " WHERE a.silindi = 0 AND a.sirket_id = ?"
                             " ORDER BY a.aktif DESC, a.gun, a.ad COLLATE TURKCE, a.id",
                             {"abonelikler", "cariler"});
    });
}

Ondalik aylikGelir(const Satirlar &abonelikler)
{
    // A yearly amount counts with a twelfth, rounded before it is added: 1000 a year gives 83.33.
    // Passive ones add nothing.
    Ondalik toplam;
    for (const Satir &a : abonelikler)
        if (a.bayrak("aktif"))
            toplam += a.metin("periyot") == "yillik" ? ond(a["tutar"]).bol(12, 4).y(2) : ond(a["tutar"]);
    return toplam;
}
