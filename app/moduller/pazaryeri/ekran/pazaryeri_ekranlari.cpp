/*
 * Ties each marketplace screen to its path; a new screen has to be added here to be reachable by
 * one.
 */
#include "pazaryeri_ekranlari.h"

#include "magazalar_ekrani.h"
#include "ortak/bilesenler/ekran_kaydi.h"
#include "pazaryeri_siparisleri_ekrani.h"
#include "urun_esleme_ekrani.h"

void pazaryeriEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<MagazalarEkrani>("/pazaryeri/magazalar");
    kayit.ekran<UrunEslemeEkrani>("/pazaryeri/urunler");
    kayit.ekran<PazaryeriSiparisleriEkrani>("/pazaryeri/siparisler");
}
