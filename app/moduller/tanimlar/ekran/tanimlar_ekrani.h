// What the company defines once: its units of measure; and what it can look up: places and exchange rates.
#pragma once

#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"

class TanimlarEkrani : public Ekran {
public:
    explicit TanimlarEkrani(const EkranBaglami &baglam);
};

class BirimlerSekmesi : public Ekran {
public:
    explicit BirimlerSekmesi(const EkranBaglami &baglam);
};

class KonumlarSekmesi : public Ekran { // countries, their provinces, and the districts of these
public:
    explicit KonumlarSekmesi(const EkranBaglami &baglam);

private:
    struct Sutunu {
        Kart *kart;
        VeriTablosu<Satir> *tablo;
        std::unique_ptr<Deger<Satirlar>> liste;
    };
    void goster(int sutun, const QString &baslik, const QString &ustId);

    std::array<Sutunu, 3> sutunlar;
};

class KurlarSekmesi : public Ekran {
public:
    explicit KurlarSekmesi(const EkranBaglami &baglam);
};
