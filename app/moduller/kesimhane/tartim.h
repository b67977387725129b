// The meat that lies in a warehouse, for weighing it.
#pragma once

#include "cekirdek/kap.h"
#include "ortak/kayit_listesi.h"
#include "temel/ondalik.h"

// Code, name and unit of the cards by name, without any sums: these take a while longer.
Satirlar tartilacakAdlar(VtDosyasi &d, const QStringList &stokIdleri);

// The same cards with the sums of the warehouse, as a count of it finds them (see sayimStoklari). Without a warehouse
// those of all. It lives as long as its reader.
std::unique_ptr<KayitListesi> tartilacaklarSaglayici(Kap &kap, const QStringList &stokIdleri, const QString &depoId);

// What a weighing finds. Its figures are those that posting it writes; there are none before the sums are read, or
// while nothing has been weighed.
std::optional<Ondalik> sistemdekiKg(const Satir &stok);
std::optional<Ondalik> tartimFarki(const Satir &stok, const std::optional<Ondalik> &tartilan);
std::optional<Ondalik> tartimFiresi(const Satir &stok, const std::optional<Ondalik> &tartilan); // in lira
