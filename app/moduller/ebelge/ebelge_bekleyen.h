// How many incoming e-invoices wait at the service to be imported, asked every five minutes. What was last heard stays
// while there is no connection.
#pragma once

#include "cekirdek/saglayicilar.h"

class EbelgeBekleyen : public Deger<int> {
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
