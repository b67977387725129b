// The sales of now beside those of an earlier period, up to the same day.
#pragma once

#include "satislar.h"

enum class Karsilastirma { ayOncekiAy, ayGecenYil, yilGecenYil };

struct KarsilastirmaDonemleri {
    Donem once;
    Donem simdi;
};
// A day that the earlier month lacks is that month's last.
KarsilastirmaDonemleri karsilastirmaAraligi(Karsilastirma tur, QDate bugun);

struct KarsilastirmaSatiri {
    QString id;
    QString ad;
    QString kod;
    Ondalik onceSatis = {};
    Ondalik simdiSatis = {};
    Ondalik onceKar = {};
    Ondalik simdiKar = {};

    Ondalik fark() const { return simdiSatis - onceSatis; }
    std::optional<Ondalik> degisim() const { return yuzde(fark(), onceSatis); }
};

// Of the sales of both periods; what has changed most comes first.
QList<KarsilastirmaSatiri> karsilastir(const SatisVerisi &veri, const KarsilastirmaDonemleri &donemler,
                                       AnalizGrubu grup);
