// The VAT of a period.
#pragma once

#include "moduller/rapor/kdv.h"
#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/rapor_sayfasi.h"

class KdvRaporuEkrani : public Ekran {
public:
    explicit KdvRaporuEkrani(const EkranBaglami &baglam);

private:
    using Sonuc = std::pair<Donem, KdvSonucu>;

    QWidget *sayfa(const KdvSonucu &kdv) const;
    QLayout *ozetler(const KdvSonucu &kdv) const;
    RaporIsi disaAktar() const;

    DonemSecici *donem;
    RaporIcerigi *icerik;
    std::optional<Sonuc> gosterilen;
};
