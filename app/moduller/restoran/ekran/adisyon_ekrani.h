// What a table has ordered, and what it orders now. Opened over the shell by `ustSayfaAc`.
#pragma once

#include "ortak/bilesenler/kabuk_turu.h"

struct AdisyonYeri {
    QString masaId;          // null for a package order
    QString masaAdi;         // stands there as long as the table has no ticket
    QString adisyonId;       // of a package order
    bool hesap = false;      // the bill is taken as soon as the ticket is there
    bool garsonModu = false; // waiters take this device over by their PIN
};

class AdisyonEkrani : public Ekran {
public:
    AdisyonEkrani(const EkranBaglami &baglam, const AdisyonYeri &yer);
};
