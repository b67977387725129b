// Goods in or out that no document brings.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

struct StokHareketBaslangici {
    Satir hareket = {}; // to change
    Satir stok = {};    // for a new one
};
Gorev<std::optional<QString>> stokHareketFormuAc(QWidget *kimden, Kap &kap, StokHareketBaslangici baslangic = {});
