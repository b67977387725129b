// A bill that somebody else has written and the till takes the money for, such as that of a table.
#pragma once

#include "cekirdek/gorev.h"
#include "moduller/fatura/fatura_taslagi.h"

struct PosSiparisi {
    QString baslik;
    Satir cari = {}; // empty: somebody without a name
    QList<FaturaSatiri> satirlar;
    QString elleKapatma = {}; // "close the table by …", for a receipt that isn't in the books yet
    std::function<Gorev<bool>()> satisOncesi = {}; // false: it may not be sold now, and the user knows why
    std::function<Gorev<>(QString belgeId)> kayittaBirlikte = {}; // inside the sale's own write
    std::function<Gorev<>(QString belgeId)> kayittanSonra = {};
};
