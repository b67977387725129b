// Purchase invoices that look as if they had been entered twice: the same number from the same supplier, as happens when
// devices without a network each entered them.
#pragma once

#include "cekirdek/kap.h"
#include "cekirdek/veritabani/izlenen.h"

using MukerrerGrup = Satirlar; // of documents, with `ebelge_no`, `cari_id` and `cari_unvan`

Izlenen<QList<MukerrerGrup>> &mukerrerAlislarSaglayici(Kap &kap);
QString mukerrerAnahtar(const Satir &belge);
Gorev<> mukerrerDegil(Kap &kap, QString anahtar); // the user says that they are two; this device doesn't ask again
