#include "banka_hesaplari.h"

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
