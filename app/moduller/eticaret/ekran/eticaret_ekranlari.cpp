#include "eticaret_ekranlari.h"

#include "ortak/bilesenler/ekran_kaydi.h"
#include "urunler_ekrani.h"

void eticaretEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<EticaretUrunlerEkrani>("/eticaret/urunler");
}
