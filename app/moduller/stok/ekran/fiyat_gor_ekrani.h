// Tells the price of a product at the counter: scan it, or type its name and press Enter.
#pragma once

#include "cekirdek/gorev.h"
#include "ortak/bilesenler/sayfa.h"

class FiyatGorEkrani : public Ekran {
public:
    explicit FiyatGorEkrani(const EkranBaglami &baglam);

private:
    Gorev<> bul();
    void goster(QWidget *yeni);

    QLineEdit *giris;
    QBoxLayout *sonucYeri;
    QWidget *sonuc = nullptr;
    int sonArama = 0;
};
