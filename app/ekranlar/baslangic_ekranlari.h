// The pages before the shell, on the blue gradient: start, first download of a company, choice of a company.
#pragma once

#include "cekirdek/kap.h"
#include "cekirdek/oturum/oturum_yoneticisi.h"
#include "kabuk/kabuk_parcalari.h"

class Gecisli : public QWidget {
protected:
    void ortala(QWidget *orta); // scrolls where the window is too small
    void paintEvent(QPaintEvent *) override;
};
QWidget *beyazKart(int genislik, QLayout *govde);

class YukleniyorEkrani : public Gecisli {
public:
    YukleniyorEkrani();
};

// The books can't be opened: another window works on them, or the disk refuses.
class AcilamadiEkrani : public Gecisli {
public:
    explicit AcilamadiEkrani(const QString &neden);
};

class HazirlaniyorEkrani : public Gecisli {
public:
    explicit HazirlaniyorEkrani(Kap &kap);
};

class SirketSecimEkrani : public Gecisli {
public:
    explicit SirketSecimEkrani(Kap &kap);

private:
    void goster(const OturumDurumu &durum);
    Gorev<> sec(QString id);
    Gorev<bool> gonderilmemisiSakla(QString neden); // false when the user would rather not

    Kap &kap;
    Yazi *hesap;
    Yazi *mesaj; // why the last choice has led back here
    QBoxLayout *sirketler;
    QAbstractButton *baskaHesap;
    QString secilen; // while it is being prepared
};
