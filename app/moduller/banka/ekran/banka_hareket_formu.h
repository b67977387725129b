// Money that comes into a bank account or leaves it for something that no other screen records.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

inline const QString bankaHareketYetkisi = "banka.hareket.olustur"; // to enter, change and delete them

struct BankaHareketBaslangici {
    bool giris = true;    // of a new one
    Satir hareket = {};   // to change
    QString hesapId = {}; // of a new one; empty: the first account
};

// Gives the id of what was saved, and refuses with a notice what the user may not do.
Gorev<std::optional<QString>> bankaHareketFormuAc(QWidget *kimden, Kap &kap, BankaHareketBaslangici baslangic = {});
