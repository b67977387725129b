/*
 * Ties the routes of the current accounts to what they open. Screens are registered with a class
 * or a function that makes them, while actions open a form over the widget they were called from.
 */
#include "cari_ekranlari.h"

#include "bakiyeler_ekrani.h"
#include "cari_ekstre_ekrani.h"
#include "cari_formu.h"
#include "cari_islem_formu.h"
#include "cari_islemleri_ekrani.h"
#include "cari_listesi_ekrani.h"
#include "vade_hatirlatma_ekrani.h"

void cariEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<CariListesiEkrani>("/cari");
    // This route and the transfers below share one screen class, told apart by the mode alone.
    kayit.ekran("/cari/hareket", [](const EkranBaglami &b, const Parametreler &) {
        return new CariIslemleriEkrani(b, CariIslemleriEkrani::tahsilatTediye);
    });
    kayit.ekran("/cari/virman", [](const EkranBaglami &b, const Parametreler &) {
        return new CariIslemleriEkrani(b, CariIslemleriEkrani::virmanlar);
    });
    // Without an id in the route the screen starts empty and the user picks an account.
    kayit.ekran("/cari/ekstre",
                [](const EkranBaglami &b, const Parametreler &p) { return new CariEkstreEkrani(b, p["id"]); });
    kayit.ekran<BakiyelerEkrani>("/cari/rapor");
    kayit.ekran<VadeHatirlatmaEkrani>("/cari/hatirlatma");

    // Nobody here waits for the id that the form gives, so the result is dropped.
    kayit.eylem("/cari/yeni", [](QWidget *kimden, const EkranBaglami &b) { (void)cariFormuAc(kimden, b.kap); });
    kayit.eylem("/cari/tahsilat/yeni", [](QWidget *kimden, const EkranBaglami &b) {
        (void)cariIslemFormuAc(kimden, b.kap, IslemYonu::tahsilat);
    });
    kayit.eylem("/cari/tediye/yeni", [](QWidget *kimden, const EkranBaglami &b) {
        (void)cariIslemFormuAc(kimden, b.kap, IslemYonu::tediye);
    });
}
