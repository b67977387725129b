// The modules whose screens and actions the program has.
#include "ortak/bilesenler/ekran_kaydi.h"

#include "ana_sayfa.h"
#include "moduller/aktarim/ekran/aktarim_ekranlari.h"
#include "moduller/ayarlar/ekran/ayarlar_ekranlari.h"
#include "moduller/banka/ekran/banka_ekranlari.h"
#include "moduller/cari/ekran/cari_ekranlari.h"
#include "moduller/cek_senet/ekran/cek_senet_ekranlari.h"
#include "moduller/depo/ekran/depo_ekranlari.h"
#include "moduller/doviz/ekran/doviz_ekranlari.h"
#include "moduller/ebelge/ekran/ebelge_ekranlari.h"
#include "moduller/eticaret/ekran/eticaret_ekranlari.h"
#include "moduller/fatura/ekran/fatura_ekranlari.h"
#include "moduller/genel_bakis/ekran/genel_bakis_ekranlari.h"
#include "moduller/gorev/ekran/gorev_ekranlari.h"
#include "moduller/hizli_satis/ekran/hizli_satis_ekranlari.h"
#include "moduller/kasa/ekran/kasa_ekranlari.h"
#include "moduller/kesimhane/ekran/kesimhane_ekranlari.h"
#include "moduller/masraf/ekran/masraf_ekranlari.h"
#include "moduller/ozel_ekran/ekran/ozel_ekranlari.h"
#include "moduller/pazaryeri/ekran/pazaryeri_ekranlari.h"
#include "moduller/personel/ekran/personel_ekranlari.h"
#include "moduller/rapor/ekran/rapor_ekranlari.h"
#include "moduller/restoran/ekran/restoran_ekranlari.h"
#include "moduller/stok/ekran/stok_ekranlari.h"
#include "moduller/taksit/ekran/taksit_ekranlari.h"
#include "moduller/tanimlar/ekran/tanimlar_ekranlari.h"
#include "moduller/yazar_kasa/ekran/yazar_kasa_ekranlari.h"
#include "moduller/yazdirma/ekran/yazdirma_ekranlari.h"
#include "yapilacak_ekrani.h"

// The registry is made by the lambda given to kap.tek(), with this function as the template
// argument. The lambda returns it only after the home page, the fallback and the modules have been
// entered, so callers get it complete. They get a reference and don't own it.
EkranKaydi &ekranKaydiSaglayici(Kap &kap)
{
    return kap.tek<ekranKaydiSaglayici>([] {
        auto kayit = std::make_unique<EkranKaydi>();
        // k is the plain address of the registry on the heap. It stays valid when the unique_ptr
        // is moved out at the end, where a reference to the local kayit would dangle. AnaSayfa
        // keeps a reference to the registry, so the registry has to outlive the pages made here.
        kayit->anaSayfa = [k = kayit.get()](const EkranBaglami &b, const Parametreler &) {
            return new AnaSayfa(b, *k);
        };
        // Gets the context alone: the route's parameters are dropped here, as they are for the
        // home page.
        kayit->bulunmayan = [](const EkranBaglami &b, const Parametreler &) { return new YapilacakEkrani(b); };
        // Each module enters its own screens through one function. A new module needs its header
        // above and a call in this list; the header alone adds nothing to the registry.
        bankaEkranlariniKaydet(*kayit);
        cariEkranlariniKaydet(*kayit);
        cekSenetEkranlariniKaydet(*kayit);
        depoEkranlariniKaydet(*kayit);
        dovizEkranlariniKaydet(*kayit);
        ebelgeEkranlariniKaydet(*kayit);
        faturaEkranlariniKaydet(*kayit);
        kasaEkranlariniKaydet(*kayit);
        kesimhaneEkranlariniKaydet(*kayit);
        eticaretEkranlariniKaydet(*kayit);
        pazaryeriEkranlariniKaydet(*kayit);
        ozelEkranlariKaydet(*kayit);
        aktarimEkranlariniKaydet(*kayit);
        masrafEkranlariniKaydet(*kayit);
        personelEkranlariniKaydet(*kayit);
        gorevEkranlariniKaydet(*kayit);
        raporEkranlariniKaydet(*kayit);
        restoranEkranlariniKaydet(*kayit);
        hizliSatisEkranlariniKaydet(*kayit);
        stokEkranlariniKaydet(*kayit);
        taksitEkranlariniKaydet(*kayit);
        yazarKasaEkranlariniKaydet(*kayit);
        yazdirmaEkranlariniKaydet(*kayit);
        genelBakisEkranlariniKaydet(*kayit);
        ayarlarEkranlariniKaydet(*kayit);
        tanimlarEkranlariniKaydet(*kayit);
        return kayit;
    });
}
