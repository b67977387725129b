// What customers say about the shop's products: the shop publishes it, answers it, or takes it away.
#pragma once

#include "icerik_listesi.h"
#include "ortak/bilesenler/cip_secimi.h"
#include "ortak/bilesenler/kayan_satirlar.h"

class UrunYorumlariEkrani : public Ekran {
public:
    explicit UrunYorumlariEkrani(const EkranBaglami &baglam);

private:
    QWidget *yeniSatir();
    void goster();
    QString yol(const QJsonObject &yorum) const; // its answer has the reviews of the present filter
    QString suzgec() const;                      // as the end of a path
    void yayinla(const QJsonObject &yorum, bool yayinda);
    void yanitla(const QJsonObject &yorum);

    QList<QJsonObject> yorumlar;
    CipSecimi *durum;
    QWidget *bekleyenYok; // in the place of the list
    QWidget *yorumYok;
    KayanSatirlar *satirlar;
    Kart *kart;
    QWidget *dolu;
    IcerikListesi *liste;
};
