// What there is to do: the user's own tasks, or everybody's.
#pragma once

#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/uzun_tablo.h"

class GorevlerEkrani : public Ekran {
public:
    explicit GorevlerEkrani(const EkranBaglami &baglam);

private:
    QList<Eylem<Satir>> eylemler();
    void yeniGorev();
    void suz();

    FiltreSecimi<> *hangileri;
    FiltreDugmesi *bitenler;
    UzunTablo *tablo;
};
