#include "kesimhane_ekranlari.h"

#include "kesim_partileri_ekrani.h"
#include "kesim_tartim_ekrani.h"

void kesimhaneEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<KesimPartileriEkrani>("/kesimhane/partiler");
    kayit.ekran<KesimTartimEkrani>("/kesimhane/tartim");
}
