/*
 * Ties the two warehouse screens to their paths, and a third path to the transfer form, opened
 * without a source.
 */
#include "depo_ekranlari.h"

#include "depolar_ekrani.h"
#include "transfer_formu.h"
#include "transferler_ekrani.h"

void depoEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<DepolarEkrani>("/depo");
    kayit.ekran<TransferlerEkrani>("/depo/transfer");
    kayit.eylem("/depo/transfer/yeni",
                [](QWidget *kimden, const EkranBaglami &b) { (void)transferFormuAc(kimden, b.kap); });
}
