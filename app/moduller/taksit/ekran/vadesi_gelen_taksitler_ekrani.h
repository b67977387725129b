// The instalments of all plans that are still to be collected, those that are due first.
#pragma once

#include "cekirdek/veritabani/izlenen.h"
#include "ortak/bilesenler/sayfa.h"

class VadesiGelenTaksitlerEkrani : public Ekran {
public:
    explicit VadesiGelenTaksitlerEkrani(const EkranBaglami &baglam);

protected:
    void showEvent(QShowEvent *) override { taksitler->duraklat(false); }
    void hideEvent(QHideEvent *) override { taksitler->duraklat(true); }

private:
    const std::unique_ptr<IzlenenSorgu> taksitler;
};
