/*
 * Puts the device screen and the receipt screen into the caller's registry, each under its own
 * path.
 */
#include "yazar_kasa_ekranlari.h"

#include "yazar_kasa_cihazlari_ekrani.h"
#include "yazar_kasa_islemleri_ekrani.h"

void yazarKasaEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<YazarKasaCihazlariEkrani>("/yazar-kasa/cihazlar");
    kayit.ekran<YazarKasaIslemleriEkrani>("/yazar-kasa/islemler");
}
