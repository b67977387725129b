/*
 * Ties the paths under /kesimhane to the screens that serve them.
 */
#include "kesimhane_ekranlari.h"

#include "kesim_islem_formu.h"
#include "kesim_islemleri_ekrani.h"
#include "kesim_partileri_ekrani.h"
#include "kesim_raporlari_ekrani.h"
#include "kesim_sablonlari_ekrani.h"
#include "kesim_tartim_ekrani.h"

void kesimhaneEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<KesimIslemleriEkrani>("/kesimhane/islemler");
    kayit.ekran<KesimSablonlariEkrani>("/kesimhane/sablonlar");
    // The operation form gets a factory of its own because its constructor also takes the
    // parameters of the path, which the plain registrations do not pass on.
    kayit.ekran("/kesimhane/islem",
                [](const EkranBaglami &b, const Parametreler &p) { return new KesimIslemFormu(b, p); });
    kayit.ekran<KesimPartileriEkrani>("/kesimhane/partiler");
    kayit.ekran<KesimTartimEkrani>("/kesimhane/tartim");
    kayit.ekran<KesimRaporlariEkrani>("/kesimhane/raporlar");
}
