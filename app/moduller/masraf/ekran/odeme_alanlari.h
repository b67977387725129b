// Where an expense is paid from, as the forms of vouchers and recurring expenses ask for it: the kind, and the one of
// that kind. What a record names already stays on offer when it is no longer in use.
#pragma once

#include "moduller/masraf/masraf_servisi.h"
#include "ortak/bilesenler/alanlar.h"

class CariAlani;

class MasrafOdemeAlanlari : public QWidget {
public:
    // `kayit` is a voucher or a recurring expense with its account, as `cariKarti` reads it; empty for a new one.
    MasrafOdemeAlanlari(Kap &kap, const Satir &kayit);

    OdemeYeri deger() const;
    void turVer(const QString &odemeTuru); // another kind, of which nothing is chosen yet

private:
    void turDegisti();

    SecimAlani<> *const tur;
    QHash<QString, SecimAlani<> *> yerler; // by kind, all but the account
    CariAlani *const cari;
};
