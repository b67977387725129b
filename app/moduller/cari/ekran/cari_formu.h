// The card of a customer or supplier.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

// A new card, for which `unvan` proposes a name, or the given one. Gives the id once it is saved, and refuses with a
// notice what the user may not do.
Gorev<std::optional<QString>> cariFormuAc(QWidget *kimden, Kap &kap, Satir cari = {}, QString unvan = {});
