/*
 * Ties the paths of the expense module to its screens, and one more path to the form for a new
 * voucher.
 */
#include "masraf_ekranlari.h"

#include "masraf_fisi_formu.h"
#include "masraf_fisleri_ekrani.h"
#include "masraf_sablonlari_ekrani.h"
#include "masraf_turleri_ekrani.h"
#include "ortak/bilesenler/ekran_kaydi.h"

void masrafEkranlariniKaydet(EkranKaydi &kayit)
{
    // One class serves both paths; the flag is captured by value because the loop variable is gone
    // afterwards.
    for (const bool rapor : {false, true})
        kayit.ekran(rapor ? "/masraf/rapor" : "/masraf",
                    [rapor](const EkranBaglami &b, const Parametreler &) { return new MasrafFisleriEkrani(b, rapor); });
    kayit.ekran<MasrafTurleriEkrani>("/masraf/tur");
    kayit.ekran<MasrafSablonlariEkrani>("/masraf/tekrar");
    kayit.eylem("/masraf/yeni", [](QWidget *kimden, const EkranBaglami &b) { (void)masrafFormuAc(kimden, b.kap); });
}
