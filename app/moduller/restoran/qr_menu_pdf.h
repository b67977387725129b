// What leads guests to the menu, to be printed: a poster for the window or the till, and a card for each table.
#pragma once

#include "ortak/baski.h"

struct MasaQrKarti {
    QString ad;
    QString adres;
    QString salon = {}; // only where there are several
};
QString masaMenuAdresi(const QString &adres, const QString &masaId); // tells the menu who orders

BaskiBelgesi qrAfisi(const QString &baslik, const QString &adres, const QColor &renk);
BaskiBelgesi qrMasaKartlari(const QString &baslik, const QList<MasaQrKarti> &kartlar, const QColor &renk);
