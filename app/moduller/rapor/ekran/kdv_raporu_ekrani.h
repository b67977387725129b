// The VAT of a period.
#pragma once

#include "moduller/rapor/kdv.h"
#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/rapor_sayfasi.h"

// The period and its figures are kept together as one Sonuc, so that neither can be replaced
// without the other.
class KdvRaporuEkrani : public Ekran {
public:
    explicit KdvRaporuEkrani(const EkranBaglami &baglam);

private:
    using Sonuc = std::pair<Donem, KdvSonucu>;

    QLayout *sayfa();
    void goster(const KdvSonucu &kdv);
    QLayout *ozetler(const KdvSonucu &kdv) const;
    RaporIsi disaAktar() const;

    DonemSecici *donem;
    QBoxLayout *ozetYeri;
    SayfaTablosu<KdvOrani> *oranlar;
    SayfaTablosu<KdvAyi> *aylar;
    QWidget *ayKarti; // of a longer period
    RaporIcerigi *icerik;
    // Empty until the first answer has come; the callback in the constructor sets it before the
    // page is filled.
    std::optional<Sonuc> gosterilen;
};
