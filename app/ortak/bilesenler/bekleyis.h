// Tells what somebody waits for, where nothing else on the screen does and the line may hang.
#pragma once

#include "bildirim.h"

#include <QPointer>
#include <QTimer>

class Bekleyis {
public:
    Bekleyis(QPointer<QWidget> kimden, const QString &metin)
    {
        saat.callOnTimeout([=] {
            if (kimden)
                bildir(kimden, metin, RozetTuru::uyari);
        });
        saat.start(1000);
    }

private:
    QTimer saat;
};
