// Every task of the company in the column of its state; one click moves it on.
#pragma once

#include "cekirdek/veritabani/izlenen.h"
#include "ortak/bilesenler/sayfa.h"

class GorevPanosuEkrani : public Ekran {
public:
    explicit GorevPanosuEkrani(const EkranBaglami &baglam);

protected:
    void showEvent(QShowEvent *) override;
    void hideEvent(QHideEvent *) override { gorevler->duraklat(true); }
    void resizeEvent(QResizeEvent *) override { duzenle(); }

private:
    class Sutun;

    QWidget *baslik();
    void duzenle(); // one column at a time where there is no room for all
    void goster();

    const std::unique_ptr<IzlenenSorgu> gorevler;
    QList<Sutun *> sutunlar; // in the order of the states
    DilimliSecim *secim;
    QWidget *secimYeri;
};
