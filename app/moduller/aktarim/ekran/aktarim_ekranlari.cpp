#include "aktarim_ekranlari.h"

#include "ortak/bilesenler/ekran_kaydi.h"

void aktarimEkranlariniKaydet(EkranKaydi &) {}
