// Chips above a list, of which one is chosen. They go on in further lines where there is no room.
#pragma once

#include "cip.h"
#include "secim.h"

class CipSecimi : public QWidget {
    Q_OBJECT
public:
    CipSecimi(const Secenekler<QString> &secenekler, const QString &deger);
    QString deger() const { return secilen; }
    void etiketVer(const QString &deger, const QString &etiket); // in the place of the first one, such as with a count

signals:
    void degisti(); // by the user

private:
    QMap<QString, Cip *> cipler;
    QString secilen;
};
