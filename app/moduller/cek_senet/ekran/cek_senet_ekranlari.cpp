/*
 * Registers the list, its report form, the screen of steps, and the actions that open the entry
 * form directly.
 */
#include "cek_senet_ekranlari.h"

#include "bordrolar_ekrani.h"
#include "cek_formlari.h"
#include "cek_senet_listesi_ekrani.h"

void cekSenetEkranlariniKaydet(EkranKaydi &kayit)
{
    for (const bool rapor : {false, true})
        kayit.ekran(rapor ? "/cek-senet/rapor" : "/cek-senet", [rapor](const EkranBaglami &b, const Parametreler &) {
            return new CekSenetListesiEkrani(b, rapor);
        });
    kayit.ekran<BordrolarEkrani>("/cek-senet/bordro");
    // The id of the saved paper is dropped, as there is no list here to select it in.
    for (const QString tur : {"musteri_cek", "firma_cek"})
        kayit.eylem("/cek-senet/" + tur + "/yeni",
                    [tur](QWidget *kimden, const EkranBaglami &b) { (void)cekGirisFormuAc(kimden, b.kap, tur); });
}
