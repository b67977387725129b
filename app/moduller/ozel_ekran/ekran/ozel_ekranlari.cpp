/*
 * Binds "/ozel/" to the single OzelEkranEkrani class in the given registry.
 */
#include "ozel_ekranlari.h"

#include "ortak/bilesenler/ekran_kaydi.h"
#include "ozel_ekran_ekrani.h"

void ozelEkranlariKaydet(EkranKaydi &kayit) { kayit.ekran<OzelEkranEkrani>("/ozel/"); }
