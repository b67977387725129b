// Sends a saved document to the tax authority, through the service.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "ortak/tema/cizim.h"

RozetTuru ebelgeDurumTuru(const QString &durum); // the colour of a state

// Asks first. True when an e-document came of it.
Gorev<bool> ebelgeGonderTur(QWidget *baglam, Kap &kap, QString belgeId, QString belgeNo, QString belgeTuru);
