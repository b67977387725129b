// Everybody who has signed up to the web shop, and the dealers who ask to be let in.
#pragma once

#include "ortak/bilesenler/kabuk_turu.h"

#include "cekirdek/gorev.h"

#include <QHash>
#include <QJsonObject>

class AracDugmesi;
class CipSecimi;
class SatirListesi;
class SunucuIcerigi;

class EticaretUyelerEkrani : public Ekran {
public:
    explicit EticaretUyelerEkrani(const EkranBaglami &baglam);

private:
    Gorev<> gruplariAl(QObject *soran);
    Gorev<QJsonObject> ayrintiAl(QString id);
    void yenile();
    void goster(const QJsonObject &yanit);
    Gorev<> ac(QJsonObject uye); // empty for a new one

    QHash<QString, QJsonObject> uyeler; // by id, also those that the filters leave out by now
    QList<QJsonObject> gruplar;
    bool gruplarEski = true; // they have to be read again
    QString aranan;
    bool acik = false; // a member, or on its way
    CipSecimi *durum;
    SatirListesi *liste;
    SunucuIcerigi *icerik;
};
