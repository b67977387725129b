#include "banka_hesaplari.h"

#include "ortak/silinenler.h"
#include "ortak/sirket.h"

Deger<Satirlar> &bankaHesaplariSaglayici(Kap &kap)
{
    return kap.tek<bankaHesaplariSaglayici>([&] {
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

// Of the movements that this condition links to a row of the list.
static QByteArray hareketToplami(const QByteArray &arti, const QByteArray &eksi, const QByteArray &kosul)
{
    return "COALESCE((SELECT " + Sorgu::toplam(Sorgu::kurus(arti) + " - " + Sorgu::kurus(eksi)) +
           " FROM banka_hareketleri h WHERE " + kosul + " AND h.silindi = 0), 0)";
}

// With those that were deleted while another device posted into them, as with cash boxes.
Deger<Satirlar> &bankaHesaplariTumSaglayici(Kap &kap)
{
    return kap.tek<bankaHesaplariTumSaglayici>([&] {
        return sirketSorgusu(kap,
                             "SELECT " + silinenlerleSutunlar("b", "tanim") + ", " +
                                 hareketToplami("h.borc", "h.alacak", "h.hesap_id = b.id") +
                                 " AS bakiye_k FROM banka_hesaplari b WHERE b.sirket_id = ? AND (b.silindi = 0 OR EXISTS"
                                 " (SELECT 1 FROM banka_hareketleri h WHERE h.hesap_id = b.id AND h.silindi = 0))"
                                 " ORDER BY b.banka_adi COLLATE TURKCE, b.tanim COLLATE TURKCE",
                             {"banka_hesaplari", "banka_hareketleri"});
    });
}

Deger<Satirlar> &poslarTumSaglayici(Kap &kap)
{
    return kap.tek<poslarTumSaglayici>([&] {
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
        const QByteArray onun = "h.hesap_id IS NULL AND h.kredi_karti_id = k.id";
        return sirketSorgusu(kap,
                             "SELECT " + silinenlerleSutunlar("k", "tanim") + ", " +
                                 hareketToplami("h.alacak", "h.borc", onun) +
                                 " AS borc_k FROM kredi_kartlari k WHERE k.sirket_id = ? AND (k.silindi = 0 OR EXISTS"
                                 " (SELECT 1 FROM banka_hareketleri h WHERE " +
                                 onun + " AND h.silindi = 0)) ORDER BY k.tanim COLLATE TURKCE",
                             {"kredi_kartlari", "banka_hareketleri"});
    });
}
