/*
 * Registers the staff screens under their paths, and the accrual of a month's salaries as an
 * action, which opens a form over the calling widget.
 */
#include "personel_ekranlari.h"

#include "izinler_ekrani.h"
#include "ortak/bilesenler/ekran_kaydi.h"
#include "personel_hareket_formu.h"
#include "personel_hareketleri_ekrani.h"
#include "personeller_ekrani.h"

void personelEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<PersonellerEkrani>("/personel");
    kayit.ekran<PersonelHareketleriEkrani>("/personel/hareket");
    kayit.ekran<IzinlerEkrani>("/personel/izin");
    kayit.eylem("/personel/tahakkuk",
                [](QWidget *kimden, const EkranBaglami &b) { (void)topluTahakkukAc(kimden, b.kap); });
}
