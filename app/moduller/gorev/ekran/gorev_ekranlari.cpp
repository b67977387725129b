/*
 * Enters the task module's paths in the register: three build a screen, and two open a form on
 * behalf of the calling widget, dropping the returned id because nothing here waits for it.
 */
#include "gorev_ekranlari.h"

#include "cari_not_formu.h"
#include "cari_notlari_ekrani.h"
#include "gorev_formu.h"
#include "gorev_panosu_ekrani.h"
#include "gorevler_ekrani.h"
#include "ortak/bilesenler/ekran_kaydi.h"

void gorevEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<GorevlerEkrani>("/gorev");
    kayit.ekran<GorevPanosuEkrani>("/gorev/pano");
    kayit.ekran<CariNotlariEkrani>("/gorev/not");
    kayit.eylem("/gorev/yeni", [](QWidget *kimden, const EkranBaglami &b) { (void)gorevFormuAc(kimden, b.kap); });
    kayit.eylem("/gorev/not/yeni", [](QWidget *kimden, const EkranBaglami &b) { (void)cariNotFormuAc(kimden, b.kap); });
}
