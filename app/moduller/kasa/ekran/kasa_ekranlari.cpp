/*
 * Ties the cash box paths to what they open: three of them share one screen class and differ only
 * in the kind of list, while the path for a new entry opens a form.
 */
#include "kasa_ekranlari.h"

#include "kasa_hareket_formu.h"
#include "kasa_hareketleri_ekrani.h"
#include "kasalar_ekrani.h"

void kasaEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<KasalarEkrani>("/kasa");
    const auto hareketler = [&](const QString &yol, HareketListesi liste) {
        // liste is captured by value because the factory runs after this call has returned.
        kayit.ekran(
            yol, [liste](const EkranBaglami &b, const Parametreler &) { return new KasaHareketleriEkrani(b, liste); });
    };
    hareketler("/kasa/hareket", HareketListesi::elle);
    hareketler("/kasa/transfer", HareketListesi::transfer);
    hareketler("/kasa/rapor", HareketListesi::rapor);
    kayit.eylem("/kasa/hareket/yeni",
                [](QWidget *kimden, const EkranBaglami &b) { (void)kasaHareketFormuAc(kimden, b.kap); });
}
