// The service's clock, by which the restaurant counts how long somebody waits. It goes on while no answer comes.
#pragma once

#include "adisyon.h"

class SunucuSaati {
public:
    void kur(const QJsonObject &yanit) // by its `sunucu_zaman`, or else by this device
    {
        const QDateTime an = adisyon::an(adisyon::metin(yanit, "sunucu_zaman"));
        const qint64 yeni = an.isValid() ? QDateTime::currentDateTime().msecsTo(an) : 0;
        if (qAbs(yeni - fark) > 2000) // less is the network's, and would turn minutes back
            fark = yeni;
    }
    QDateTime simdi() const { return QDateTime::currentDateTime().addMSecs(fark); }

private:
    qint64 fark = 0;
};
