// What has been sent to the server and what has not, and the backup of everything on this device.
#pragma once

#include "cekirdek/veritabani/izlenen.h"
#include "ortak/bilesenler/sayfa.h"

// The writes that the server has not taken yet, the oldest first. After a day without a network these are thousands,
// which are read only while somebody looks at them.
IzlenenSorgu &gidenKutusuSaglayici(Kap &kap);

class SenkronDurumEkrani : public Ekran {
public:
    explicit SenkronDurumEkrani(const EkranBaglami &baglam);
    ~SenkronDurumEkrani() override { gidenKutusuSaglayici(kap).duraklat(true); }

protected:
    void showEvent(QShowEvent *) override { gidenKutusuSaglayici(kap).duraklat(false); }
    void hideEvent(QHideEvent *) override { gidenKutusuSaglayici(kap).duraklat(true); }

private:
    Gorev<> yedekle();

    AracDugmesi *yedekDugmesi;
};
