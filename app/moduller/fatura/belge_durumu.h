// What the state of a saved document allows, read from its row in `belgeler`.
#pragma once

#include "cekirdek/veritabani/satir.h"

QString silinemezNedeni(const Satir &belge); // because of its e-document; null when nothing stands in the way
bool ebelgesiGitti(const Satir &belge);      // it is at the tax system, or on its way there

bool durumuBitmis(const Satir &belge);     // of an order, a quotation or a service slip
QString donusumEngeli(const Satir &belge); // why it isn't offered to be converted; null when it is
bool ebelgeGonderilebilir(const QString &ebelgeDurum);
QString ebelgeDurumMetni(const QString &ebelgeDurum);
