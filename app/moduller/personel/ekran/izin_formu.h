// A leave: whose, from when to when, and how many working days of it count.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

struct IzinBicimi {
    Satir izin = {};         // one that exists,
    QString personelId = {}; // or whom a new one is for; empty: nobody yet
};
// Gives the id of what was saved, and refuses with a notice what the user may not do.
Gorev<std::optional<QString>> izinFormuAc(QWidget *kimden, Kap &kap, IzinBicimi bicim = {});
