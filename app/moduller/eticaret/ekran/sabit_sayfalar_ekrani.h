// The fixed pages of the web shop, such as "Hakkımızda" or its terms of sale.
#pragma once

#include "icerik_listesi.h"
#include "ortak/bilesenler/kabuk_turu.h"

class SabitSayfalarEkrani : public Ekran {
public:
    explicit SabitSayfalarEkrani(const EkranBaglami &baglam);

private:
    void goster();
    void ac(const QJsonObject &sayfa); // an empty one for a new page

    QList<QJsonObject> sayfalar;
    AracDugmesi *yeni;
    IcerikKarti *kart;
    IcerikListesi *liste;
};
