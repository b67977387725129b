// What the screens print, each with the template of its kind and the company's letterhead. Every one ends when its
// preview is closed, and shows nothing when the screen has gone meanwhile.
#pragma once

#include "cekirdek/kap.h"
#include "moduller/fatura/fatura_taslagi.h"

#include <QWidget>

Gorev<> belgeYazdir(QWidget *baglam, Kap &kap, FaturaTaslagi belge); // as it stands, saved or not
Gorev<> makbuzYazdir(QWidget *baglam, Kap &kap, Satir hareket);      // of a collection or a payment
Gorev<> ekstreYazdir(QWidget *baglam, Kap &kap, QString cariId, QDate ilk, QDate son);
