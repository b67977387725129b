// Every subscription, and the button that bills all that are due.
#pragma once

#include "cekirdek/veritabani/satir.h"
#include "ortak/bilesenler/sayfa.h"

class IlerlemeCubugu;

class AboneliklerEkrani : public Ekran {
public:
    explicit AboneliklerEkrani(const EkranBaglami &baglam);

    void ilerledi(int sira); // with the run that is under way
    void durdu(const QString &mesaj);
    void kesimBitti();

private:
    QWidget *ilerleme();
    void bekleyenleriGoster();
    Gorev<> kes();

    Rozet *gelir;
    QWidget *durmaYeri; // why the last run stopped, until the next one
    QWidget *seritYeri; // what is due
    QString serit;      // as it reads there
    QWidget *ilerlemeYeri;
    Yazi *ilerlemeYazisi;
    IlerlemeCubugu *cubuk;
    int kesilecek = 0; // in the run that is under way
};
