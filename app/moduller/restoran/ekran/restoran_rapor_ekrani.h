// What the restaurant has sold in a period: by waiter, by product and by table, and what was cancelled or on the house.
// The service adds it up.
#pragma once

#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/rapor_sayfasi.h"
#include "ortak/bilesenler/sunucu_icerigi.h"

enum class RestoranRaporu { garson, urun, islem, masa };

class RestoranRaporEkrani : public Ekran {
public:
    explicit RestoranRaporEkrani(const EkranBaglami &baglam);

private:
    void goster(const Donem &yeniDonem, const QJsonObject &yeni);
    void kartlariVer(const QJsonObject &ozet);
    void tabloKur(); // another report begins anew, with its own columns and order
    void suz();
    void satirlariVer();
    RaporIsi disaAktar() const;

    DonemSecici *donem;
    FiltreSecimi<RestoranRaporu> *rapor;
    FiltreSecimi<> *tur;
    AramaKutusu *ara;
    QList<OzetKarti *> kartlar;
    QBoxLayout *tabloYeri;
    VeriTablosu<QJsonObject> *tablo = nullptr;
    SunucuIcerigi *icerik;

    Donem sorulan;
    Donem gosterilen; // what the figures are of
    QJsonObject yanit;
};
