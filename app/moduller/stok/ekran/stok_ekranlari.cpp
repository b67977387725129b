/*
 * Ties the stock paths to the screen classes that are built for them, and one more path to an
 * action that opens an empty product card.
 */
#include "stok_ekranlari.h"

#include "envanter_ekrani.h"
#include "fiyat_gor_ekrani.h"
#include "moduller/stok/ekran/hizmet/hizmetler_ekrani.h"
#include "moduller/stok/ekran/sayim/sayim_ekrani.h"
#include "moduller/stok/ekran/varyant/stok_modelleri_ekrani.h"
#include "stok_formu.h"
#include "stok_hareketleri_ekrani.h"
#include "stok_listesi_ekrani.h"

void stokEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<StokListesiEkrani>("/stok");
    kayit.ekran<HizmetlerEkrani>("/stok/hizmet");
    kayit.ekran<StokModelleriEkrani>("/stok/model");
    kayit.ekran<StokHareketleriEkrani>("/stok/hareket");
    kayit.ekran<EnvanterEkrani>("/stok/rapor");
    kayit.ekran<SayimEkrani>("/stok/sayim");
    kayit.ekran<FiyatGorEkrani>("/stok/fiyat-gor");

    // An action, not a screen: the card opens over the caller, and the saved id is dropped.
    kayit.eylem("/stok/yeni", [](QWidget *kimden, const EkranBaglami &b) { (void)stokFormuAc(kimden, b.kap); });
}
