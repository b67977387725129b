// The exchange rates: the latest of each currency, and those of every day.
#pragma once

#include "moduller/doviz/kurlar.h"
#include "ortak/bilesenler/sayfa.h"

inline const QColor dovizRengi = R::c(0x0EA5E9);

// Chooses among the currencies that have a rate.
FiltreSecimi<> *dovizSuzgeci(Kap &kap);

class DovizKurlariEkrani : public Ekran {
public:
    explicit DovizKurlariEkrani(const EkranBaglami &baglam);

private:
    void sonlariGoster(const SonKurlar &kurlar);
    Gorev<> tcmbdenAl();

    AracDugmesi *tcmbDugmesi;
    QWidget *sonlar;
    bool mesgul = false;
};
