// Every step that cheques and notes have taken, newest first.
#pragma once

#include "ortak/bilesenler/kabuk_turu.h"

class BordrolarEkrani : public Ekran {
public:
    explicit BordrolarEkrani(const EkranBaglami &baglam);
};
