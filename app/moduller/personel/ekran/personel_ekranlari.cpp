#include "personel_ekranlari.h"

#include "ortak/bilesenler/ekran_kaydi.h"

void personelEkranlariniKaydet(EkranKaydi &) {}
