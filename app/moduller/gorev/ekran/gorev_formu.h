// A task: what is to be done, by when and by whom.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

// A new one, or a row of the lists. Gives the id of what was saved, and refuses with a notice what the user may not do.
Gorev<std::optional<QString>> gorevFormuAc(QWidget *kimden, Kap &kap, Satir gorev = {});
