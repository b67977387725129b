/*
 * Ties the paths under /taksit to three screens and one action, which opens the plan form and
 * drops the id that it gives.
 */
#include "taksit_ekranlari.h"

#include "abonelikler_ekrani.h"
#include "plan_formu.h"
#include "taksit_planlari_ekrani.h"
#include "vadesi_gelen_taksitler_ekrani.h"

void taksitEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<TaksitPlanlariEkrani>("/taksit");
    kayit.ekran<VadesiGelenTaksitlerEkrani>("/taksit/vade");
    kayit.ekran<AboneliklerEkrani>("/taksit/abonelik");
    kayit.eylem("/taksit/yeni",
                [](QWidget *kimden, const EkranBaglami &b) { (void)taksitPlaniFormuAc(kimden, b.kap); });
}
