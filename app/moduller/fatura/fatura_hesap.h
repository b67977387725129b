// The amounts of trade documents. Every place that shows, checks, saves or prints one gets it here, so that all of them
// agree to the kuruş: the order of the roundings is part of the result.
#pragma once

#include "temel/ondalik.h"

#include <QList>

// What someone enters in a line.
struct SatirGirdisi {
    Ondalik miktar = 1;
    Ondalik fiyat = {}; // in the document's currency
    bool kdvDahil = false;
    int kdv = 20; // rates in percent
    Ondalik iskonto = {};
    Ondalik tevkifatOrani = {}; // of the VAT

    bool operator==(const SatirGirdisi &) const = default;
};

struct SatirSonucu {
    Ondalik netFiyat; // of one unit, without VAT
    Ondalik brut;     // before the discount
    Ondalik iskontoTutar;
    Ondalik matrah;
    Ondalik kdvTutar;
    Ondalik toplam;
};

// A line in lira, and in the document's currency where that is another one.
struct SatirHesabi {
    Ondalik fiyat;
    SatirSonucu tl;
    Ondalik tevkifatTutar;
    std::optional<SatirSonucu> doviz;
    Ondalik dovizTevkifat;
};

struct KdvSatiri {
    int oran = 0;
    Ondalik matrah;
    Ondalik kdvTutar;
    Ondalik tevkifatTutar;
};

struct BelgeToplami {
    Ondalik araToplam;
    Ondalik iskontoToplam;
    Ondalik matrah;
    Ondalik kdvToplam;
    Ondalik tevkifatToplam;
    Ondalik genelToplam;
    Ondalik odenecek; // less what is withheld
    Ondalik miktarToplam;
    Ondalik stopajTutar;
    Ondalik sgkTutar;
    std::optional<Ondalik> dovizGenelToplam; // these two only in a foreign currency
    std::optional<Ondalik> dovizOdenecek;
    QList<KdvSatiri> kdvSatirlari; // by rate
};

struct Kesintiler { // of a producer receipt, in percent of the base
    Ondalik stopaj;
    Ondalik sgk;
};

namespace FaturaHesap {
SatirSonucu cekirdek(const SatirGirdisi &satir);
SatirHesabi satir(const SatirGirdisi &satir, const std::optional<Ondalik> &kur = {}); // the rate of a foreign currency
BelgeToplami toplam(const QList<SatirGirdisi> &satirlar, const std::optional<Ondalik> &kur = {},
                    const Kesintiler &kesintiler = {});
} // namespace FaturaHesap
