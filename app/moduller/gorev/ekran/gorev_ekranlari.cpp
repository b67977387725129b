#include "gorev_ekranlari.h"

#include "ortak/bilesenler/ekran_kaydi.h"

void gorevEkranlariniKaydet(EkranKaydi &) {}
