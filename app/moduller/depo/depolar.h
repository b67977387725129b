// The warehouses with what lies in them, and the transfers between them. Nothing stores a quantity: it is the sum of
// the movements.
#pragma once

#include "cekirdek/kap.h"
#include "cekirdek/veritabani/izlenen.h"

// Both are summed anew after every movement, so each reader has a list of its own and pauses it while nobody can see
// it.

// Every warehouse, passive ones too, and deleted ones that another device has used, the default one first: the columns
// of `depolar` and
//   hareket_sayisi   of its movements
//   kalem_sayisi     of the cards that it has more or less than nothing of
std::unique_ptr<IzlenenSorgu> depolarOzetSaglayici(Kap &kap);

// One row for each transfer, newest first: bag_id, evrak_no, tarih, aciklama, kaynak_ad, hedef_ad and, of what moved,
//   kalem       how many cards
//   miktar_m    in ten-thousandths of the unit
//   tutar_k     in kuruş, at purchase prices
std::unique_ptr<IzlenenSorgu> transferlerSaglayici(Kap &kap);

// The first cards by name that lie in a warehouse, with `miktar_b`, how much of each: in thousandths of the unit, as
// far as a transfer can move it.
Satirlar depodakiStoklar(VtDosyasi &d, const QString &sirketId, const QString &depoId, int enCok);

Deger<Satirlar> &depolarSaglayici(Kap &kap); // passive ones too, the default one first
