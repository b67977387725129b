// A note of a talk with an account. It is written once: a wrong one is deleted.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QWidget>

// Gives the id of what was saved, and refuses with a notice what the user may not do.
Gorev<std::optional<QString>> cariNotFormuAc(QWidget *kimden, Kap &kap);
