// The places where goods lie.
#pragma once

#include "cekirdek/veritabani/izlenen.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"

class DepolarEkrani : public Ekran {
public:
    explicit DepolarEkrani(const EkranBaglami &baglam);

protected:
    // Every stock movement would sum the counts anew, so they run only while the screen is shown.
    // Both events are needed: one alone would leave the list paused or running for good.
    void showEvent(QShowEvent *) override { depolar->duraklat(false); }
    void hideEvent(QHideEvent *) override { depolar->duraklat(true); }

private:
    const std::unique_ptr<IzlenenSorgu> depolar;
};
