/*
 * Ties four paths of the web shop to their screen classes; a screen without a line here is not
 * registered by this function.
 */
#include "eticaret_ekranlari.h"

#include "musteri_gruplari_ekrani.h"
#include "odeme_bildirimleri_ekrani.h"
#include "ortak/bilesenler/ekran_kaydi.h"
#include "siparisler_ekrani.h"
#include "uyeler_ekrani.h"

void eticaretEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<EticaretSiparislerEkrani>("/eticaret/siparisler");
    kayit.ekran<EticaretUyelerEkrani>("/eticaret/uyeler");
    kayit.ekran<MusteriGruplariEkrani>("/eticaret/gruplar");
    kayit.ekran<OdemeBildirimleriEkrani>("/eticaret/odeme-bildirimleri");
}
