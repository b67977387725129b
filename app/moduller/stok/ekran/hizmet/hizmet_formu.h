// The card of a service: something that is sold or bought without being on a shelf.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"
#include "ortak/bilesenler/secim.h"

extern const Secenekler<QString> hizmetTurleri;

// A new card, or the given one. Gives the id of what was saved, and refuses with a notice what the user may not
// do.
Gorev<std::optional<QString>> hizmetFormuAc(QWidget *kimden, Kap &kap, Satir hizmet = {});
