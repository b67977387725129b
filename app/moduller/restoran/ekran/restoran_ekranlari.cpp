#include "restoran_ekranlari.h"

#include "masalar_ekrani.h"
#include "mutfak_ekrani.h"
#include "ortak/bilesenler/ekran_kaydi.h"
#include "tanimlar_ekrani.h"

void restoranEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<MasalarEkrani>("/restoran");
    kayit.ekran<MutfakEkrani>("/restoran/mutfak");
    kayit.ekran<RestoranTanimlarEkrani>("/restoran/tanimlar");
}
