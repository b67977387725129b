// The posts of the web shop's blog.
#pragma once

#include "icerik_listesi.h"

class BlogYonetimiEkrani : public Ekran {
public:
    explicit BlogYonetimiEkrani(const EkranBaglami &baglam);

private:
    void goster();
    void yeniYazi();

    QList<QJsonObject> yazilar;
    AracDugmesi *yeni;
    AracDugmesi *ilk; // where there is none yet
    QWidget *bos;
    IcerikKarti *kart;
    QWidget *dolu;
    IcerikListesi *liste;
};
