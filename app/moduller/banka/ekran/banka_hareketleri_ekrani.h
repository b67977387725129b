// Movements of bank accounts that are entered by hand, transfers, or the report of one account.
#pragma once

#include "moduller/kasa/ekran/para_hareketleri_ekrani.h"

class BankaHareketleriEkrani : public ParaHareketleriEkrani {
public:
    BankaHareketleriEkrani(const EkranBaglami &baglam, HareketListesi liste);
};
