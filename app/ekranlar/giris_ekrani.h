// Signing in.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "kabuk/kabuk_parcalari.h"

class AracDugmesi;
class MetinAlani;

class GirisEkrani : public QWidget {
public:
    explicit GirisEkrani(Kap &kap);

protected:
    void paintEvent(QPaintEvent *) override;
    void resizeEvent(QResizeEvent *) override;

private:
    class SifreAlani;
    class Uyari;
    QWidget *kart();
    Gorev<> girisYap();
    Gorev<> sunucuDegistir();

    Kap &kap;
    bool genis = false; // room for the brand panel beside the card
    QWidget *markaPaneli;
    Logo *logo;
    QWidget *ustKenar; // moves the window
    Uyari *bilgi;      // why the user was sent back here
    Uyari *hata;       // of the last attempt
    MetinAlani *eposta;
    SifreAlani *sifre;
    AracDugmesi *giris;
};
