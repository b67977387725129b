/*
 * Provides the bank accounts, POS devices and credit cards of the current company as shared,
 * watched queries, one object of each per Kap. The short lists leave out deleted and passive
 * records and serve pickers. The full ones keep passive records and join what a management screen
 * shows beside them. Each query names its tables, and a table that is missing there would leave
 * the list stale when it changes.
 */
#include "banka_hesaplari.h"

#include "ortak/silinenler.h"
#include "ortak/sirket.h"

Deger<Satirlar> &bankaHesaplariSaglayici(Kap &kap)
{
    return kap.tek<bankaHesaplariSaglayici>([&] {
        // The placeholder takes the company's id, so the list holds only its own accounts.
        return sirketSorgusu(kap,
                             "SELECT * FROM banka_hesaplari WHERE silindi = 0 AND aktif = 1 AND sirket_id = ?"
                             " ORDER BY banka_adi COLLATE TURKCE, tanim COLLATE TURKCE",
                             {"banka_hesaplari"});
    });
}

Deger<Satirlar> &poslarSaglayici(Kap &kap)
{
    return kap.tek<poslarSaglayici>([&] {
        return sirketSorgusu(kap,
                             "SELECT * FROM banka_poslari WHERE silindi = 0 AND aktif = 1 AND sirket_id = ? ORDER BY "
                             "tanim COLLATE TURKCE",
                             {"banka_poslari"});
    });
}

Deger<Satirlar> &kredikartlariSaglayici(Kap &kap)
{
    return kap.tek<kredikartlariSaglayici>([&] {
        return sirketSorgusu(kap,
                             "SELECT * FROM kredi_kartlari WHERE silindi = 0 AND aktif = 1 AND sirket_id = ? ORDER BY "
                             "tanim COLLATE TURKCE",
                             {"kredi_kartlari"});
    });
}

// With those that were deleted while another device posted into them, as with cash boxes.
Deger<Satirlar> &bankaHesaplariTumSaglayici(Kap &kap)
{
    return kap.tek<bankaHesaplariTumSaglayici>([&] {
        // A deleted account stays in the list while movements stand on it, so its balance does not
        // drop out of sight. One without a balance row counts as 0. The movements are watched too,
        // because they change the balance.
        return sirketSorgusu(kap,
                             "SELECT " + silinenlerleSutunlar("b", "tanim") +
                                 ", COALESCE(t.bakiye_k, 0) AS bakiye_k"
                                 " FROM banka_hesaplari b LEFT JOIN yx_bakiyeler t ON t.yer = b.id"
                                 " WHERE b.sirket_id = ? AND (b.silindi = 0 OR t.hareket > 0)"
                                 " ORDER BY b.banka_adi COLLATE TURKCE, b.tanim COLLATE TURKCE",
                             {"banka_hesaplari", "banka_hareketleri"});
    });
}

Deger<Satirlar> &poslarTumSaglayici(Kap &kap)
{
    return kap.tek<poslarTumSaglayici>([&] {
        // The left join keeps a device whose account is not found, with empty names. Accounts are
        // watched as well, since a renamed one changes what is shown here.
        return sirketSorgusu(kap,
                             "SELECT p.*, b.banka_adi, b.tanim AS hesap_tanim FROM banka_poslari p"
                             " LEFT JOIN banka_hesaplari b ON b.id = p.hesap_id"
                             " WHERE p.silindi = 0 AND p.sirket_id = ? ORDER BY p.tanim COLLATE TURKCE",
                             {"banka_poslari", "banka_hesaplari"});
    });
}

// With those that were deleted while another device paid with them.
Deger<Satirlar> &kartlarTumSaglayici(Kap &kap)
{
    return kap.tek<kartlarTumSaglayici>([&] {
        // Spending makes the balance of a card negative, so the sign is turned: -12500 becomes a
        // debt of 12500, which is 125.00 lira.
        return sirketSorgusu(kap,
                             "SELECT " + silinenlerleSutunlar("k", "tanim") +
                                 ", -COALESCE(t.bakiye_k, 0) AS borc_k"
                                 " FROM kredi_kartlari k LEFT JOIN yx_bakiyeler t ON t.yer = k.id"
                                 " WHERE k.sirket_id = ? AND (k.silindi = 0 OR t.hareket > 0)"
                                 " ORDER BY k.tanim COLLATE TURKCE",
                             {"kredi_kartlari", "banka_hareketleri"});
    });
}
