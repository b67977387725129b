// Lines as they come into a document: a stock card at the price that the account gets, and a service.
#pragma once

#include "fatura_taslagi.h"
#include "moduller/stok/et_ayari.h"

class VtDosyasi;

FaturaSatiri stokSatiri(VtDosyasi &d, const FaturaTaslagi &t, const EtAyari &et, const Satir &stok);
// Stock lines that still have the price of the former account's list, with that of the present one's.
QList<FaturaSatiri> yeniCarininFiyatlari(VtDosyasi &d, const FaturaTaslagi &t, const Satir &eskiCari);
FaturaSatiri hizmetSatiri(const FaturaTaslagi &t, const Satir &hizmet);
