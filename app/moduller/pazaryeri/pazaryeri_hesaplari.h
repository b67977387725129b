// The company's stores on marketplaces as the service has them: {hesaplar, saglayicilar}. All screens share one answer,
// and read it again after each change of a store.
#pragma once

#include "cekirdek/saglayicilar.h"

class PazaryeriHesaplari : public QObject {
    Q_OBJECT
signals:
    void eskidi(); // what was read before holds no longer

public:
    PazaryeriHesaplari(ApiIstemci &api, const OturumYoneticisi &oturum);

    // Called whenever it has to be read again, for as long as the screen lives. The answer goes with the last screen,
    // so that the next one doesn't begin with an old one.
    void izle(QObject *ekran, const std::function<void()> &eskiyince);

    Gorev<QJsonObject> oku(); // the answer that holds
    void yenile();

private:
    using Yanit = std::shared_ptr<Deger<QJsonObject>>;
    static Gorev<> iste(ApiIstemci &api, Yanit yanit);

    ApiIstemci &api;
    Yanit simdiki; // loaded, or on its way
    int izleyenler = 0;
};

PazaryeriHesaplari &pazaryeriHesaplariSaglayici(Kap &kap);

QString hesapYolu(const QString &hesapId, const QString &islem = {}); // of the service's address
