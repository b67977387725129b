// The company that everyone works in, and queries that follow it.
#pragma once

#include "cekirdek/kap.h"
#include "sorgu.h"

Deger<QString> &sirketSaglayici(Kap &kap); // the id, empty while no company is chosen
Sorgu &sorguSaglayici(Kap &kap);

// A watched query of the current company, whose id is its first argument.
std::unique_ptr<IzlenenSorgu> sirketSorgusu(Kap &kap, const QByteArray &sql, const QSet<QString> &tablolar,
                                            const QVariantList &digerleri = {});
