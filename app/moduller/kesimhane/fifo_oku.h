// Reads the movements of meat and replays them. For jobs on the database threads: a million of them take a while.
#pragma once

#include "cekirdek/veritabani/ikizler.h"
#include "islem_taslagi.h"
#include "kesim_hesap.h"

// What is left of the cards at the end of a day, over all warehouses, and where what went out came from. An operation
// that is being corrected is left out. Goods that are only carried from one warehouse to another stay the same.
// With twins of the connection it takes a fraction of the time.
FifoSonucu fifoOku(VtDosyasi &d, const QString &sirketId, const QStringList &stokIdleri, QDate sonGun,
                   const QString &haricIslem = {}, Ikizler *ikizler = nullptr);

// What the input of an operation costs. Read once for its card, time and batch, it answers for every weight that is
// typed.
class GirdiMaliyeti {
public:
    GirdiMaliyeti() = default;
    GirdiMaliyeti(VtDosyasi &d, const QString &sirketId, const IslemTaslagi &taslak);

    Ondalik tutar(const Ondalik &girdiKg) const;

private:
    StokLotlari stok;
    Ondalik partiTutari; // what the batch adds, as far as the weight goes
    Ondalik partiKg;     // zero: all of it, whatever the weight
};
