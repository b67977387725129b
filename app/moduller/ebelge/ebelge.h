// The electronic copies of documents that the service files with the tax authority: their kinds and states, and who may
// send them.
#pragma once

#include "cekirdek/kap.h"

QString ebelgeTurAdi(const QString &tur); // of efatura, earsiv, eirsaliye, emustahsil, esmm; another stands for itself
QString ebelgeDurumAdi(const QString &durum);

struct EbelgeYetkileri {
    QString gonder;
    QString iptal;
};
EbelgeYetkileri ebelgeYetkileri(const QString &belgeTuru); // empty for what isn't possible from here
bool ebelgeTuruAcik(Kap &kap, const QString &belgeTuru); // whether this user may send documents of that type
