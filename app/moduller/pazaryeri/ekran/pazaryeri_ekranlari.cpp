#include "pazaryeri_ekranlari.h"

#include "ortak/bilesenler/ekran_kaydi.h"

void pazaryeriEkranlariniKaydet(EkranKaydi &) {}
