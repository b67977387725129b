// What has been sent to the server and what has not, and the backup of everything on this device.
#pragma once

#include "ortak/bilesenler/sayfa.h"

class SenkronDurumEkrani : public Ekran {
public:
    explicit SenkronDurumEkrani(const EkranBaglami &baglam);

private:
    Gorev<> yedekle();

    AracDugmesi *yedekDugmesi;
};

// The writes that the server has not taken yet, the oldest first.
Deger<Satirlar> &gidenKutusuSaglayici(Kap &kap);
