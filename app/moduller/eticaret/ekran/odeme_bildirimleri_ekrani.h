// Transfers that members of the web shop say they have made. Each is settled once; the collection itself is posted in
// the books like any other.
#pragma once

#include "ortak/bilesenler/kabuk_turu.h"

#include "cekirdek/gorev.h"

#include <QJsonObject>

class CipSecimi;
class SatirListesi;
class SunucuIcerigi;

class OdemeBildirimleriEkrani : public Ekran {
public:
    explicit OdemeBildirimleriEkrani(const EkranBaglami &baglam);

private:
    void goster(const QJsonObject &yanit);
    Gorev<> isle(QJsonObject bildirim, QString sonDurum);

    CipSecimi *durum;
    SatirListesi *liste;
    SunucuIcerigi *icerik;
};
