// Groups of the shop's customers: what discount they get, and whether they may buy on account.
#pragma once

#include "icerik_listesi.h"
#include "ortak/bilesenler/kabuk_turu.h"

class SatirListesi;

class MusteriGruplariEkrani : public Ekran {
public:
    explicit MusteriGruplariEkrani(const EkranBaglami &baglam);

private:
    void goster(const QJsonObject &yanit);
    void ac(const QJsonObject &grup); // empty for a new one
    void sil(const QJsonObject &grup);

    QList<QJsonObject> gruplar;
    AracDugmesi *yeni;
    AracDugmesi *ilkGrup;
    SatirListesi *liste;
    IcerikListesi *icerik;
};
