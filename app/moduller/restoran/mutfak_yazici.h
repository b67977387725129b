// Brings the kitchen its paper. The service makes the tickets and says which of them this device shall print.
#pragma once

#include "cekirdek/servis.h"

#include <QJsonValue>

class MutfakYazici : public QObject {
public:
    explicit MutfakYazici(Kap &kap) : kap(kap) {}

    // Claims, prints and reports one ticket; false when it didn't come out here. It never fails.
    Gorev<bool> fisBas(QString id);

private:
    Kap &kap;
};
inline MutfakYazici &mutfakYaziciSaglayici(Kap &kap) { return servis<MutfakYazici>(kap); }

void mutfakFisleriniBas(Kap &kap, const QJsonValue &idler); // in the background: nobody waits for paper
