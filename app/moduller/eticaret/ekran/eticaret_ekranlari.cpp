#include "eticaret_ekranlari.h"

#include "ortak/bilesenler/ekran_kaydi.h"

void eticaretEkranlariniKaydet(EkranKaydi &) {}
