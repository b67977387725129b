// The card of a person.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

// A new one, or the given row of the staff. Gives the id of what was saved, and refuses with a notice what the user may
// not do.
Gorev<std::optional<QString>> personelFormuAc(QWidget *kimden, Kap &kap, Satir personel = {});
