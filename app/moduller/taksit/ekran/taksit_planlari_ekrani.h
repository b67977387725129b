// Every instalment sale of the company, with what is still to come of it.
#pragma once

#include "cekirdek/veritabani/izlenen.h"
#include "ortak/bilesenler/sayfa.h"

class TaksitPlanlariEkrani : public Ekran {
public:
    explicit TaksitPlanlariEkrani(const EkranBaglami &baglam);

protected:
    void showEvent(QShowEvent *) override { planlar->duraklat(false); }
    void hideEvent(QHideEvent *) override { planlar->duraklat(true); }

private:
    const std::unique_ptr<IzlenenSorgu> planlar;
};
