// The collections and payments of all accounts, newest first, or the transfers between them.
#pragma once

#include "ortak/bilesenler/kabuk_turu.h"

class CariIslemleriEkrani : public Ekran {
public:
    enum Tur { tahsilatTediye, virmanlar };
    CariIslemleriEkrani(const EkranBaglami &baglam, Tur gosterilen);
};
