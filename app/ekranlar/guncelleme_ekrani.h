// This version may no longer be used: the page that takes the place of everything, and the notice that a newer one is
// there.
#pragma once

#include "baslangic_ekranlari.h"

class GuncellemeEkrani : public Gecisli {
public:
    explicit GuncellemeEkrani(Kap &kap);
};

class YeniSurumSeridi : public QWidget {
public:
    YeniSurumSeridi(QWidget *pencere, Kap &kap);

protected:
    void paintEvent(QPaintEvent *) override;
};
