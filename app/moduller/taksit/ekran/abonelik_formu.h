// A service that a customer is billed for every month or every year.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"
#include "ortak/bilesenler/secim.h"

extern const Secenekler<QString> abonelikPeriyotlari;

// A new one, or the given one of `aboneliklerSaglayici`. Gives the id of what was saved, and refuses with a notice what
// the user may not do.
Gorev<std::optional<QString>> abonelikFormuAc(QWidget *kimden, Kap &kap, Satir abonelik = {});
