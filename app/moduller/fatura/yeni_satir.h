// Lines as they come into a document: a stock card at the price that the account gets, and a service.
#pragma once

#include "fatura_taslagi.h"
#include "moduller/stok/et_ayari.h"

class VtDosyasi;

FaturaSatiri stokSatiri(VtDosyasi &d, const FaturaTaslagi &t, const EtAyari &et, const Satir &stok);
FaturaSatiri hizmetSatiri(const FaturaTaslagi &t, const Satir &hizmet);
