// What the till has sold in one day, to read and to print.
#pragma once

#include "moduller/hizli_satis/z_raporu.h"
#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/rapor_sayfasi.h"

class ZRaporuEkrani : public Ekran {
public:
    explicit ZRaporuEkrani(const EkranBaglami &baglam);

private:
    QWidget *sayfa(const ZVeri &z) const;
    Gorev<> yazdir();

    QDate sorulan = QDate::currentDate();
    TarihAlani *gun;
    AracDugmesi *yazdirDugmesi;
    RaporIcerigi *icerik;
    std::optional<ZVeri> gosterilen;
};
