// The forms of cheques and notes: one enters a paper, the other says what has become of it. Both ask for their rights.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "ortak/tema/renkler.h"

#include <QWidget>

inline const QColor cekRengi = R::c(0x0F766E); // of all that belongs to cheques and notes

// Gives the id of what was saved.
Gorev<std::optional<QString>> cekGirisFormuAc(QWidget *kimden, Kap &kap, QString tur);
Gorev<> cekDurumFormuAc(QWidget *kimden, Kap &kap, QString evrakId);
