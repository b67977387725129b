/*
 * Keeps one watched query for the staff of the current company, joined with the balance of each
 * person and the annual leave used this year. Changes in the three tables, of the company or of
 * the day refresh it, and the screens and choosers share the result.
 */
#include "personeller.h"

#include "ortak/bugun.h"
#include "ortak/silinenler.h"
#include "ortak/sirket.h"

// One device can delete somebody while another one, which doesn't know of it yet, pays them. What stands open then
// stays in view, as with cash boxes.
Deger<Satirlar> &personellerSaglayici(Kap &kap)
{
    return kap.tek<personellerSaglayici>([&] {
        auto &sirket = sirketSaglayici(kap);
        auto &bugun = bugunSaglayici(kap);
        // A salary of 1000.00 and an advance of 300.00 give a bakiye_k of 70000. A deleted person
        // stays while any live movement is left, even if the sum is zero. Leave is added up in
        // whole tenths, so 1.5 and 0.5 days are 15 and 5, together 2.
        auto liste = sorguSaglayici(kap).izle(
            "SELECT " + silinenlerleSutunlar("p", "ad_soyad") +
                ", COALESCE(h.bakiye_k, 0) AS bakiye_k,"
            " COALESCE(i.kullanilan_izin, 0) AS kullanilan_izin"
            " FROM personeller p LEFT JOIN (SELECT personel_id, " +
                Sorgu::toplam(Sorgu::kurus("alacak") + " - " + Sorgu::kurus("borc")) +
                " AS bakiye_k FROM personel_hareketleri WHERE sirket_id = ?1 AND silindi = 0 GROUP BY personel_id) h"
                " ON h.personel_id = p.id"
                " LEFT JOIN (SELECT personel_id, SUM(ROUND(gun * 10)) / 10 AS kullanilan_izin FROM personel_izinleri"
                " WHERE sirket_id = ?1 AND silindi = 0 AND tur = 'yillik' AND substr(baslangic, 1, 4) = ?2"
                " GROUP BY personel_id) i ON i.personel_id = p.id"
                " WHERE p.sirket_id = ?1 AND (p.silindi = 0 OR h.personel_id IS NOT NULL)"
                " ORDER BY p.aktif AND NOT p.silindi DESC, p.ad_soyad COLLATE TURKCE, p.id",
            {"personeller", "personel_hareketleri", "personel_izinleri"}, [&sirket, &bugun] {
                return QVariantList{sirket.deger(), bugun.deger().toString("yyyy")};
            });
        // Both values are parameters of the query, so a change of either must run it again; at New
        // Year the leave used starts over.
        liste->bagliOl(sirket).bagliOl(bugun);
        return liste;
    });
}

Ondalik kalanIzin(const Satir &personel)
{
    // An entitlement of 14 days with 3.5 used leaves 10.5; more leave than that makes it negative.
    return ond(personel["yillik_izin_hakki"]) - ond(personel["kullanilan_izin"]);
}
