/*
 * Ties the route /stok/hizmet to HizmetlerEkrani in the registry passed in.
 */
#include "stok_ekranlari.h"

#include "hizmetler_ekrani.h"

void stokEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<HizmetlerEkrani>("/stok/hizmet");
}
