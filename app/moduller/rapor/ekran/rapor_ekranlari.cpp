/*
 * Ties the type of each report screen to the path that opens it, in a single function that fills
 * the register it is given.
 */
#include "rapor_ekranlari.h"

#include "donem_karsilastirma_ekrani.h"
#include "finans_paneli_ekrani.h"
#include "hareketsiz_ekrani.h"
#include "islem_gecmisi_ekrani.h"
#include "kdv_raporu_ekrani.h"
#include "satis_analizi_ekrani.h"
#include "stok_kar_ekrani.h"
#include "yaslandirma_ekrani.h"

// The paths are plain text that the compiler can't check, so links to these screens must spell
// them just as here.
void raporEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<FinansPaneliEkrani>("/rapor/finans");
    kayit.ekran<SatisAnaliziEkrani>("/rapor/satis-analizi");
    kayit.ekran<DonemKarsilastirmaEkrani>("/rapor/karsilastirma");
    kayit.ekran<HareketsizEkrani>("/rapor/hareketsiz");
    kayit.ekran<KdvRaporuEkrani>("/rapor/kdv");
    kayit.ekran<StokKarEkrani>("/rapor/stok-kar");
    kayit.ekran<YaslandirmaEkrani>("/rapor/yaslandirma");
    kayit.ekran<IslemGecmisiEkrani>("/rapor/islem-gecmisi");
}
