// The service's clock, by which the restaurant counts how long somebody waits. It goes on while no answer comes.
#pragma once

#include "adisyon.h"

class SunucuSaati {
public:
    void kur(const QJsonObject &yanit) // by its `sunucu_zaman`, or else by this device
    {
        const QDateTime an = adisyon::an(adisyon::metin(yanit, "sunucu_zaman"));
        fark = an.isValid() ? QDateTime::currentDateTime().msecsTo(an) : 0;
    }
    QDateTime simdi() const { return QDateTime::currentDateTime().addMSecs(fark); }

private:
    qint64 fark = 0;
};
