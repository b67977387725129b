/*
 * Registers the two till screens, each under its own path.
 */
#include "hizli_satis_ekranlari.h"

#include "hizli_satis_ekrani.h"
#include "z_raporu_ekrani.h"

void hizliSatisEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<HizliSatisEkrani>("/hizli-satis");
    kayit.ekran<ZRaporuEkrani>("/hizli-satis/z-raporu");
}
