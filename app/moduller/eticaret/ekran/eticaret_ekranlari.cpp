#include "eticaret_ekranlari.h"

#include "banner_ekrani.h"
#include "ortak/bilesenler/ekran_kaydi.h"
#include "sabit_sayfalar_ekrani.h"

void eticaretEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<BannerSliderEkrani>("/eticaret/banner");
    kayit.ekran<SabitSayfalarEkrani>("/eticaret/sayfalar");
}
