#include "ozel_ekranlari.h"

#include "ortak/bilesenler/ekran_kaydi.h"

void ozelEkranlariKaydet(EkranKaydi &) {}
