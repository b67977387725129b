// Which values of which record were changed, by whom and when, as the service keeps it.
#pragma once

#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/bilesenler/veri_tablosu.h"

class IslemGunluguEkrani : public Ekran {
public:
    explicit IslemGunluguEkrani(const EkranBaglami &baglam);

private:
    struct Soru {
        QString tablo;
        QString islem;
        int sayfa = 1;
    };

    void iste(int sayfa); // as the filters stand
    void goster(const QJsonObject &yanit);
    void ayrinti(const QJsonObject &kayit);

    FiltreSecimi<> *tabloSecimi;
    FiltreSecimi<> *islemSecimi;
    VeriTablosu<QJsonObject> *tablo;
    AracDugmesi *devami;
    SunucuIcerigi *icerik;
    Soru sorulan;
    int gosterilenSayfa = 0;
    QList<QJsonObject> kayitlar;
};
