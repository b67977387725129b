#include "masraf_ekranlari.h"

#include "ortak/bilesenler/ekran_kaydi.h"

void masrafEkranlariniKaydet(EkranKaydi &) {}
