// What the lists of documents show in their columns, and what SQL reads and adds up for them. Without a kind it is the
// report of the group.
#pragma once

#include "moduller/fatura/fatura_turleri.h"
#include "ortak/bilesenler/sutun.h"

QList<Sutun<Satir>> belgeSutunlari(BelgeGrubu grup, const QString &tur);

struct BelgeSorgusu {
    BelgeSorgusu(BelgeGrubu grup, const QString &tur);

    QByteArray alanlar; // of `belgeler b` and `cariler c`
    QByteArray
        toplamlar; // also that of each kind, in kuruş, under its name; `dovizli` counts those in other currencies
    QSet<QString> izlenen;
};
