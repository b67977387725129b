// The discount coupons of the web shop.
#pragma once

#include "icerik_listesi.h"
#include "ortak/bilesenler/kayan_satirlar.h"

class KuponlarEkrani : public Ekran {
public:
    explicit KuponlarEkrani(const EkranBaglami &baglam);

private:
    QWidget *yeniSatir();
    void goster();
    void ac(const QJsonObject &kupon); // an empty one for a new coupon

    QList<QJsonObject> kuponlar;
    AracDugmesi *yeni;
    AracDugmesi *ilk; // where there is none yet
    QWidget *bos;
    KayanSatirlar *satirlar;
    Kart *kart;
    QWidget *dolu;
    IcerikListesi *liste;
};
