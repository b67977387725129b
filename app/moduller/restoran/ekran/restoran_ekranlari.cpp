#include "restoran_ekranlari.h"

#include "ortak/bilesenler/ekran_kaydi.h"

void restoranEkranlariniKaydet(EkranKaydi &) {}
