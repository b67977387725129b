// What has moved between the warehouses.
#pragma once

#include "cekirdek/veritabani/izlenen.h"
#include "ortak/bilesenler/sayfa.h"

class TransferlerEkrani : public Ekran {
public:
    explicit TransferlerEkrani(const EkranBaglami &baglam);

protected:
    // The query pauses while the screen is hidden and goes on when it is shown, so an unseen list
    // costs no refreshing.
    void showEvent(QShowEvent *) override { transferler->duraklat(false); }
    void hideEvent(QHideEvent *) override { transferler->duraklat(true); }

private:
    const std::unique_ptr<IzlenenSorgu> transferler;
};
