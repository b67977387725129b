// Takes the bill of a table at the till, whole or the part of one guest.
#pragma once

#include "cekirdek/gorev.h"
#include "moduller/restoran/hesap.h"
#include "ortak/bilesenler/kabuk_turu.h"

struct HesapIstegi {
    QString adisyonId;
    bool paket = false;
    std::optional<HesapSecimi> secim = {};                // none: the whole bill
    std::function<void(const QJsonObject &)> guncel = {}; // the ticket as it stands while it is locked
};

// True when the sale stands in the books. Otherwise nothing was written, the lock is released, and the user knows why.
// `ekran` is the page that it is asked from; the till opens over it.
Gorev<bool> hesapAl(Ekran *ekran, HesapIstegi istek);

// Of bills that this device was taking when the program was killed or its session ended: the service keeps them locked
// as long as it hears from the device. Others' locks stay, and so does what was asked for in this session.
void kalanKilitleriBirak(Kap &kap, const QStringList &adisyonlar);
