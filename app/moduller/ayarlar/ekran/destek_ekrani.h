// What was asked of support, and what support has answered.
#pragma once

#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/bilesenler/veri_tablosu.h"

class DestekEkrani : public Ekran {
public:
    explicit DestekEkrani(const EkranBaglami &baglam);

private:
    Gorev<> talebiAc(int no); // 0 for a new one

    SunucuIcerigi *icerik;
    int sonNo = 0; // of the talks that were there when they were last asked for
};
