#include "eticaret_ekranlari.h"

#include "ortak/bilesenler/ekran_kaydi.h"
#include "siparisler_ekrani.h"

void eticaretEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<EticaretSiparislerEkrani>("/eticaret/siparisler");
}
