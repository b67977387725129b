// The orders that customers have placed in the web shop, by their states. Nothing of them is stored here.
#pragma once

#include "ortak/bilesenler/kabuk_turu.h"

#include <QJsonObject>
#include <QTimer>

class AramaKutusu;
class Cip;
class Kart;
class SatirAlani;
class SunucuIcerigi;

class EticaretSiparislerEkrani : public Ekran {
public:
    explicit EticaretSiparislerEkrani(const EkranBaglami &baglam);

private:
    QWidget *aracSatiri();
    QWidget *govde();
    void filtrele(const QString &durum);
    void araniyor();
    void sor(); // for another filter or search
    void goster(const QJsonObject &yanit);
    Gorev<> ac(QJsonObject siparis);

    QList<QJsonObject> siparisler;
    QJsonObject durumlar; // their names
    QString durum;        // that is chosen; empty for all
    QString aranan;
    QTimer aramaGecikmesi;
    bool acik = false; // an order, or the request for it

    AramaKutusu *ara;
    QList<std::pair<QString, Cip *>> cipler; // by the state that they choose
    QWidget *araclar;
    SunucuIcerigi *icerik;
    Kart *kart;
    SatirAlani *liste;
    QWidget *hicYok;
    QWidget *bulunmadi;
};
