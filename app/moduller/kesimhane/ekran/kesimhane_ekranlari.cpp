#include "kesimhane_ekranlari.h"

#include "kesim_raporlari_ekrani.h"

void kesimhaneEkranlariniKaydet(EkranKaydi &kayit) { kayit.ekran<KesimRaporlariEkrani>("/kesimhane/raporlar"); }
