// Enters a collection from an account or a payment to it, or changes one.
#pragma once

#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"
#include "ortak/bilesenler/bildirim.h"
#include "temel/ondalik.h"

enum class IslemYonu { tahsilat, tediye };

struct CariIslemOnerisi { // what the opener knows already
    Satir cari = {};
    std::optional<Ondalik> tutar = {};
    QString faturaId = {}; // of which this amount is open
    QString evrakNo = {};
    QString aciklama = {};
};

// Both give the id of the movement that was saved, and refuse with a notice what the user may not do. A movement comes
// with the code and the names of its account.
Gorev<std::optional<QString>> cariIslemFormuAc(QWidget *kimden, Kap &kap, IslemYonu yon, CariIslemOnerisi oneri = {});
Gorev<std::optional<QString>> cariIslemDuzenle(QWidget *kimden, Kap &kap, Satir hareket);

bool cariIslemYetkisi(QWidget *kimden, Kap &kap, bool tahsilat); // says so when there is none
