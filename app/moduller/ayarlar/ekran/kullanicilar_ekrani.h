// Who works with the company's data, and what each of them may do.
#pragma once

#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/bilesenler/veri_tablosu.h"

class KullanicilarEkrani : public Ekran {
public:
    explicit KullanicilarEkrani(const EkranBaglami &baglam);

private:
    Gorev<> rolleriAl();
    Gorev<> formuAc(QJsonObject kullanici); // an empty one for somebody new

    VeriTablosu<QJsonObject> *tablo;
    SunucuIcerigi *icerik;
    QJsonObject roller; // and the catalogue of rights, as they came
};
