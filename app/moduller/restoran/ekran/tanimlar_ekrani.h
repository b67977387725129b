// The restaurant's halls and their tables. They live on the service alone.
#pragma once

#include "cekirdek/gorev.h"
#include "ortak/bilesenler/kabuk_turu.h"

#include <QJsonObject>

class AracDugmesi;
class Kart;
class MasaCipi;
class SalonSatiri;
class SunucuIcerigi;
template <class W> class KayitDizisi;

class RestoranTanimlarEkrani : public Ekran {
public:
    explicit RestoranTanimlarEkrani(const EkranBaglami &baglam);
    ~RestoranTanimlarEkrani() override;

private:
    QWidget *govde();
    QWidget *salonKarti();
    QWidget *masaKarti();
    void dugmeleriGoster();
    void goster();
    void salonSec(const QString &id);

    Gorev<> salonFormu(QJsonObject salon); // an empty one for a new hall
    Gorev<> salonSil(QJsonObject salon);
    Gorev<> masaEkle();
    Gorev<> masaDuzenle(QJsonObject masa);
    Gorev<> masaSil(QJsonObject masa);

    QJsonObject yanit; // the last good one
    QString salon;     // the one whose tables are shown; empty while there is none

    AracDugmesi *garsonlar;
    AracDugmesi *yeniSalon;
    AracDugmesi *yeniMasa;
    SunucuIcerigi *icerik;
    QWidget *yetkisiz;
    QWidget *salonYok;
    QWidget *kartlar;
    Kart *masalar;
    QWidget *masaYok;
    std::unique_ptr<KayitDizisi<SalonSatiri>> salonSatirlari;
    std::unique_ptr<KayitDizisi<MasaCipi>> masaCipleri;
};
