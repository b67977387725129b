/*
 * Registers the import screen under the path that opens it.
 */
#include "aktarim_ekranlari.h"

#include "aktarim_ekrani.h"
#include "ortak/bilesenler/ekran_kaydi.h"

void aktarimEkranlariniKaydet(EkranKaydi &kayit) { kayit.ekran<AktarimEkrani>("/ayarlar/aktarim"); }
