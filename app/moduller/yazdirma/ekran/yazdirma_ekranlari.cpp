/*
 * Registers the label screen and the template screen under the paths that open them.
 */
#include "yazdirma_ekranlari.h"

#include "etiket_ekrani.h"
#include "yazdirma_sablonlari_ekrani.h"

void yazdirmaEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<EtiketEkrani>("/stok/etiket");
    kayit.ekran<YazdirmaSablonlariEkrani>("/ayarlar/yazdirma");
}
