#include "eticaret_ekranlari.h"

#include "banner_ekrani.h"
#include "blog_yonetimi_ekrani.h"
#include "kuponlar_ekrani.h"
#include "magaza_ayarlari_ekrani.h"
#include "musteri_gruplari_ekrani.h"
#include "odeme_bildirimleri_ekrani.h"
#include "ortak/bilesenler/ekran_kaydi.h"
#include "sabit_sayfalar_ekrani.h"
#include "siparisler_ekrani.h"
#include "urun_yorumlari_ekrani.h"
#include "urunler_ekrani.h"
#include "uyeler_ekrani.h"

void eticaretEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<MagazaAyarlariEkrani>("/eticaret/ayarlar");
    kayit.ekran<EticaretSiparislerEkrani>("/eticaret/siparisler");
    kayit.ekran<KuponlarEkrani>("/eticaret/kuponlar");
    kayit.ekran<UrunYorumlariEkrani>("/eticaret/yorumlar");
    kayit.ekran<BlogYonetimiEkrani>("/eticaret/blog");
    kayit.ekran<BannerSliderEkrani>("/eticaret/banner");
    kayit.ekran<SabitSayfalarEkrani>("/eticaret/sayfalar");
    kayit.ekran<EticaretUrunlerEkrani>("/eticaret/urunler");
    kayit.ekran<EticaretUyelerEkrani>("/eticaret/uyeler");
    kayit.ekran<MusteriGruplariEkrani>("/eticaret/gruplar");
    kayit.ekran<OdemeBildirimleriEkrani>("/eticaret/odeme-bildirimleri");
}
