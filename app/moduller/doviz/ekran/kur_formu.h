// A rate that a user enters, in the place of the central bank's.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

inline const QString kurYetkisi = QStringLiteral("doviz.duzenle");

// Begins with the given day and rate of the history, else with today. Refuses with a notice what the user may not do.
Gorev<> kurFormuAc(QWidget *kimden, Kap &kap, Satir kur = {});
