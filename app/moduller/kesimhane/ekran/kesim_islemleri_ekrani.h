// Every slaughter, chilling and cutting, the newest first.
#pragma once

#include "ortak/bilesenler/kabuk_turu.h"

class KesimIslemleriEkrani : public Ekran {
public:
    explicit KesimIslemleriEkrani(const EkranBaglami &baglam);
};
