#include "eticaret_ekranlari.h"

#include "magaza_ayarlari_ekrani.h"
#include "ortak/bilesenler/ekran_kaydi.h"
#include "siparisler_ekrani.h"

void eticaretEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<MagazaAyarlariEkrani>("/eticaret/ayarlar");
    kayit.ekran<EticaretSiparislerEkrani>("/eticaret/siparisler");
}
