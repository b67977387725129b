// The incoming e-invoices that wait at the service to be imported, asked for every five minutes. What was last heard
// stays while there is no connection.
#pragma once

#include "cekirdek/saglayicilar.h"

struct BekleyenEbelgeler {
    int sayi = 0;
    QDateTime enEski = {}; // when the oldest one arrived
    int gun = 7;           // after so many days the service imports it by itself

    std::optional<int> kalanGun(const QDateTime &simdi = QDateTime::currentDateTime()) const; // of the oldest one
    bool operator==(const BekleyenEbelgeler &) const = default;
};

class EbelgeBekleyen : public Deger<BekleyenEbelgeler> {
public:
    EbelgeBekleyen(ApiIstemci &api, OturumYoneticisi &oturum);

    Gorev<> yenile(); // now, after something was imported

private:
    ApiIstemci &api;
    QTimer saat;
    QString kimin; // of which user and company; null for somebody who may not see them
    int sonNo = 0; // of the newest request
};

EbelgeBekleyen &ebelgeBekleyenSaglayici(Kap &kap);
