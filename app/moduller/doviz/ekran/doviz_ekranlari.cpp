/*
 * Binds the addresses `/doviz` and `/doviz/bakiye` to their screens in the given registry.
 */
#include "doviz_ekranlari.h"

#include "doviz_bakiyeleri_ekrani.h"
#include "doviz_kurlari_ekrani.h"

void dovizEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<DovizKurlariEkrani>("/doviz");
    kayit.ekran<DovizBakiyeleriEkrani>("/doviz/bakiye");
}
