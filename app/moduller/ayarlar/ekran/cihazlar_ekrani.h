// The devices on which the account's users have signed in. A lost one is shut out here.
#pragma once

#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/bilesenler/veri_tablosu.h"

class CihazlarEkrani : public Ekran {
public:
    explicit CihazlarEkrani(const EkranBaglami &baglam);

private:
    void erisim(const QJsonObject &cihaz, bool acik);

    SunucuIcerigi *icerik;
};
