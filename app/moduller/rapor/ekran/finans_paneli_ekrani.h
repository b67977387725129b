// Trade and money, month by month.
#pragma once

#include "moduller/rapor/finans_aylari.h"
#include "ortak/bilesenler/rapor_sayfasi.h"

class DilimliSecim;

class FinansPaneliEkrani : public Ekran {
public:
    explicit FinansPaneliEkrani(const EkranBaglami &baglam);

private:
    void goster();
    QLayout *ozetler() const;
    QWidget *ticaret() const;
    QWidget *nakit() const;
    RaporIsi disaAktar() const;

    DilimliSecim *sure;
    QBoxLayout *yer; // of all above the table
    SayfaTablosu<FinansAyi> *tablo;
    RaporIcerigi *icerik;
    QList<FinansAyi> aylar;
};
