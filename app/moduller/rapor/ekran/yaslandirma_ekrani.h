// What is open between the company and its accounts, by how long it is overdue.
#pragma once

#include "moduller/rapor/yaslandirma.h"
#include "ortak/bilesenler/rapor_sayfasi.h"

class DilimliSecim;
class TarihAlani;

class YaslandirmaEkrani : public Ekran {
public:
    explicit YaslandirmaEkrani(const EkranBaglami &baglam);

private:
    struct Sonuc {
        QDate gun;
        bool alacaklar;
        QList<YaslandirmaSatiri> satirlar;
    };

    void ozetle();
    RaporIsi disaAktar() const;

    DilimliSecim *taraf;
    TarihAlani *gun;
    QDate sorulanGun;
    QList<OzetKarti *> kartlar;
    VeriTablosu<YaslandirmaSatiri> *tablo;
    RaporIcerigi *icerik;
    Sonuc gelen;      // without its rows, which the table has
    Sonuc gosterilen; // the same, as soon as a long list is in its place
};
