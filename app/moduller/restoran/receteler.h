// What the products of the recipes cost, and what is left of their price.
#pragma once

#include "cekirdek/veritabani/vt_dosyasi.h"
#include "temel/ondalik.h"

Ondalik satisHaric(const Satir &stok); // sales price 1 without VAT
// Of one unit of the product. A raw material that is no longer there costs nothing.
Ondalik receteMaliyeti(const Satirlar &recete, const QHash<QString, Satir> &stoklar);
// The share of the price that the cost leaves, in percent; none while either is unknown.
std::optional<Ondalik> receteKari(const Ondalik &satis, const Ondalik &maliyet);

struct ReceteliStok {
    Satir stok; // a row of stoklarSaglayici
    bool receteli = false;
    bool hammadde = false;    // of another product
    QString hammaddeler = {}; // their names, in the order of the recipe
    Ondalik maliyet = {};

    std::optional<Ondalik> kar() const { return receteKari(satisHaric(stok), maliyet); }
};
// All cards in their order, with what the lines of all recipes make of them.
QList<ReceteliStok> receteliStoklar(const Satirlar &stoklar, const Satirlar &receteler);
// The first products with a recipe, by name: enough to fill a screen.
QList<ReceteliStok> ilkReceteliler(VtDosyasi &d, const QString &sirketId);

struct ReceteKalemi {
    Satir hammadde;
    std::optional<Ondalik> miktar; // none until somebody enters it
};
// The recipe as it stands, without raw materials that are no longer there.
QList<ReceteKalemi> receteOku(VtDosyasi &d, const QString &sirketId, const QString &urunId);
