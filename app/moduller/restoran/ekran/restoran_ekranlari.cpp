/*
 * Ties the paths under /restoran to the screen classes that serve them; a further screen of this
 * module would need its own line and path here.
 */
#include "restoran_ekranlari.h"

#include "masalar_ekrani.h"
#include "mutfak_ekrani.h"
#include "ortak/bilesenler/ekran_kaydi.h"
#include "paket_ekrani.h"
#include "qr_menu_ekrani.h"
#include "recete_ekrani.h"
#include "restoran_rapor_ekrani.h"
#include "tanimlar_ekrani.h"

void restoranEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<MasalarEkrani>("/restoran");
    kayit.ekran<MutfakEkrani>("/restoran/mutfak");
    kayit.ekran<RestoranTanimlarEkrani>("/restoran/tanimlar");
    kayit.ekran<PaketEkrani>("/restoran/paket");
    kayit.ekran<ReceteEkrani>("/restoran/receteler");
    kayit.ekran<QrMenuEkrani>("/restoran/qr-menu");
    kayit.ekran<RestoranRaporEkrani>("/restoran/raporlar");
}
