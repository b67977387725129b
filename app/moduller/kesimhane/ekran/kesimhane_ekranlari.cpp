#include "kesimhane_ekranlari.h"

#include "kesim_islem_formu.h"

void kesimhaneEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran("/kesimhane/islem",
                [](const EkranBaglami &b, const Parametreler &p) { return new KesimIslemFormu(b, p); });
}
