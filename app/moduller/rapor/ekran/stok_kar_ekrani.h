// What each card has earned in a period.
#pragma once

#include "moduller/rapor/stok_kar.h"
#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "satis_icerigi.h"

class StokKarEkrani : public Ekran {
public:
    explicit StokKarEkrani(const EkranBaglami &baglam);

private:
    void ozetle();
    RaporIsi disaAktar() const;

    DonemSecici *donem;
    OzetKarti *satisKarti;
    OzetKarti *maliyetKarti;
    OzetKarti *karKarti;
    OzetKarti *oranKarti;
    VeriTablosu<StokKarSatiri> *tablo;
    SatisIcerigi *icerik;
    Donem gelen;
    Donem gosterilen; // the same, as soon as a long list is in its place
};
