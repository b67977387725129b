/*
 * Ties each route under /banka to the screen it opens, and one more route to an action that opens
 * a form instead of a screen. Three of the routes share one screen class and differ only in the
 * kind of list they pass to it.
 */
#include "banka_ekranlari.h"

#include "banka_hareket_formu.h"
#include "banka_hareketleri_ekrani.h"
#include "banka_hesaplari_ekrani.h"
#include "ekstre_ekrani.h"
#include "kredi_kartlari_ekrani.h"
#include "pos_ekrani.h"

void bankaEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<BankaHesaplariEkrani>("/banka");
    kayit.ekran<PosEkrani>("/banka/pos");
    kayit.ekran<KrediKartlariEkrani>("/banka/kredi-karti");
    const auto hareketler = [&](const QString &yol, HareketListesi liste) {
        kayit.ekran(
            yol, [liste](const EkranBaglami &b, const Parametreler &) { return new BankaHareketleriEkrani(b, liste); });
    };
    hareketler("/banka/hareket", HareketListesi::elle);
    hareketler("/banka/transfer", HareketListesi::transfer);
    hareketler("/banka/rapor", HareketListesi::rapor);
    kayit.ekran<EkstreEkrani>("/banka/ekstre");
    kayit.eylem("/banka/hareket/yeni",
                [](QWidget *kimden, const EkranBaglami &b) { (void)bankaHareketFormuAc(kimden, b.kap); });
}
