// Groups of the shop's customers: what discount they get, and whether they may buy on account.
#pragma once

#include "ortak/bilesenler/kabuk_turu.h"

#include "cekirdek/gorev.h"

#include <QJsonObject>

class AracDugmesi;
class SatirListesi;
class SunucuIcerigi;

class MusteriGruplariEkrani : public Ekran {
public:
    explicit MusteriGruplariEkrani(const EkranBaglami &baglam);

private:
    bool degistirebilir() const;
    void duzenle();
    void goster(const QJsonObject &yanit);
    Gorev<> ac(QJsonObject grup); // empty for a new one
    Gorev<> sil(QJsonObject grup);

    QList<QJsonObject> gruplar;
    AracDugmesi *yeni;
    AracDugmesi *ilkGrup;
    SatirListesi *liste;
    SunucuIcerigi *icerik;
};
