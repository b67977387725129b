// The company's fiscal cash registers, which the service drives.
#pragma once

#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/bilesenler/veri_tablosu.h"

class YazarKasaCihazlariEkrani : public Ekran {
public:
    explicit YazarKasaCihazlariEkrani(const EkranBaglami &baglam);

private:
    void goster(const QJsonObject &yanit);
    Gorev<> duzenle(QJsonObject cihaz); // an empty one is new
    Gorev<> kdvEsle(QJsonObject cihaz);
    void testEt(const QJsonObject &cihaz);
    void sil(const QJsonObject &cihaz);

    QJsonObject kayitli; // as the service answered last
    Yazi *ipucu;
    VeriTablosu<QJsonObject> *tablo;
    SunucuIcerigi *liste;
};
