// The day up to which the books are closed. The service keeps it, and every device refuses to change what lies before.
#pragma once

#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/sayfa.h"

class AracDugmesi;

class DonemKilidiEkrani : public Ekran {
public:
    explicit DonemKilidiEkrani(const EkranBaglami &baglam);

private:
    void goster();
    Gorev<> kaydet(QDate yeni); // invalid: without a lock

    Deger<Satirlar> &ayar;
    Rozet *rozet;
    TarihAlani *tarih;
    AracDugmesi *kilitle;
    AracDugmesi *kaldir;
    Yazi *yetkisiz;
    QDate kilit;
    bool mesgul = false;
};
