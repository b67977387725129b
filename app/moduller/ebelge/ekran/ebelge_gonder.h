// Sends a saved document to the tax authority, through the service.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "ortak/tema/cizim.h"

#include <QJsonObject>

struct GorulenBelge;

RozetTuru ebelgeDurumTuru(const QString &durum); // the colour of a state

// Asks first. True when an e-document came of it.
Gorev<bool> ebelgeGonderTur(QWidget *baglam, Kap &kap, QString belgeId, QString belgeNo, QString belgeTuru);

// For the forms that have asked already. They tell the user how it went; where the document turns out to be another one
// than the user has seen, they show it and ask again.
Gorev<bool> ebelgeIstek(QWidget *baglam, Kap &kap, GorulenBelge belge, QString yol,
                        std::optional<QJsonObject> govde = {});
Gorev<bool> makbuzIstek(QWidget *baglam, Kap &kap, QJsonObject makbuz);
