// The modules whose screens and actions the program has.
#include "ekran_kaydi.h"

#include "moduller/cari/cari_ekranlari.h"
#include "moduller/depo/depo_ekranlari.h"
#include "moduller/stok/stok_ekranlari.h"

EkranKaydi &ekranKaydiSaglayici(Kap &kap)
{
    return kap.tek<ekranKaydiSaglayici>([] {
        auto kayit = std::make_unique<EkranKaydi>();
        cariEkranlariniKaydet(*kayit);
        depoEkranlariniKaydet(*kayit);
        stokEkranlariniKaydet(*kayit);
        return kayit;
    });
}
