// Money that comes into a cash box or leaves it for something that no other screen records.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

struct KasaHareketBaslangici {
    bool gelir = true;   // of a new one
    Satir hareket = {};  // to change
    QString kasaId = {}; // of a new one; empty: the first box
};

// Gives the id of what was saved.
Gorev<std::optional<QString>> kasaHareketFormuAc(QWidget *kimden, Kap &kap, KasaHareketBaslangici baslangic = {});
