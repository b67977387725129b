// The company's seller accounts on marketplaces.
#pragma once

#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "pazaryeri_icerigi.h"

class MagazalarEkrani : public Ekran {
public:
    explicit MagazalarEkrani(const EkranBaglami &baglam);

private:
    Gorev<YuklenenIcerik::Goster> oku();
    Gorev<> formuAc(QJsonObject magaza); // an empty one is new
    void testEt(const QJsonObject &magaza);
    void sil(const QJsonObject &magaza);

    PazaryeriHesaplari &hesaplar;
    VeriTablosu<QJsonObject> *tablo;
    PazaryeriIcerigi *icerik;
    bool formAciliyor = false;
};
