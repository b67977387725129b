// What each card has earned in a period: its sales less what the goods have cost on average until today.
#pragma once

#include "satislar.h"

struct StokKarSatiri {
    QString id;
    QString kod;
    QString ad;
    QString birim;
    Ondalik miktar;
    Ondalik satis;
    Ondalik ortalama; // cost of one unit
    Ondalik maliyet;

    Ondalik kar() const { return satis - maliyet; }
    std::optional<Ondalik> karYuzde() const { return yuzde(kar(), maliyet); }
};

QList<StokKarSatiri> stokKarHesapla(const SatisVerisi &veri); // the most profitable first, without deleted cards
