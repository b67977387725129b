// Income and expenses that are entered by hand, transfers between cash boxes, or the report of one box.
#pragma once

#include "para_hareketleri_ekrani.h"

class KasaHareketleriEkrani : public ParaHareketleriEkrani {
public:
    KasaHareketleriEkrani(const EkranBaglami &baglam, HareketListesi liste);
};
