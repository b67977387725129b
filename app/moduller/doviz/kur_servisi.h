// Asks the service for exchange rates, and tells it of those that users enter. The device gets them with the next pull,
// which follows at once; it never writes any itself.
#pragma once

#include "cekirdek/servis.h"
#include "ortak/bugun.h"
#include "temel/ondalik.h"

struct TcmbKurlari { // what the central bank gave
    QString tarih;
    int adet = 0;      // of currencies whose rate was written
    bool eski = false; // it didn't answer, and these are the last ones
};

struct GunlukKur {
    QDate tarih;
    QString kod;
    Ondalik alis;
    Ondalik satis;

    QString kusur(QDate bugun) const; // why it can't be a rate; null when it can
};

class KurServisi : public QObject {
public:
    explicit KurServisi(Kap &kap)
        : api(apiSaglayici(kap))
        , senkron(senkronSaglayici(kap))
        , bugun(bugunSaglayici(kap))
    {
    }

    Gorev<TcmbKurlari> tcmbdenAl();
    Gorev<> kaydet(GunlukKur kur); // takes the place of the bank's rate of that day

private:
    ApiIstemci &api;
    SenkronMotoru &senkron;
    Deger<QDate> &bugun;
};

inline KurServisi &kurServisiSaglayici(Kap &kap) { return servis<KurServisi>(kap); }
