// Tables as a test writes them: one line a row, cells parted by "|".
#pragma once

#include "moduller/aktarim/aktarim_servisi.h"

inline Tablo aktarimTablosu(const QStringList &satirlar)
{
    Tablo tablo;
    for (const QString &satir : satirlar) {
        tablo.append(QList<TabloHucresi>());
        for (const QString &hucre : satir.split('|'))
            tablo.last() << TabloHucresi{hucre};
    }
    return tablo;
}
