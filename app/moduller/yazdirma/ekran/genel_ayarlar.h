// The logo, the IBAN and what else every printed page shares.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QWidget>

Gorev<> genelAyarlarAc(QWidget *kimden, Kap &kap); // ends when the form is closed
