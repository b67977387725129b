// The sales that were sent to the fiscal cash registers, and what is left to do with them.
#pragma once

#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/bilesenler/veri_tablosu.h"

class YazarKasaIslemleriEkrani : public Ekran {
public:
    explicit YazarKasaIslemleriEkrani(const EkranBaglami &baglam);

protected:
    void showEvent(QShowEvent *e) override;

private:
    void goster(const QJsonObject &yanit);
    void kaydet(const QJsonObject &satis);
    void sorgula(const QJsonObject &satis);
    Gorev<> sonuclandir(QJsonObject satis);

    VeriTablosu<QJsonObject> *tablo;
    SunucuIcerigi *liste;
};
