// The places that orders go to, such as kitchen and bar, and the printer of each.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QWidget>

Gorev<> istasyonlariYonet(QWidget *kimden, Kap &kap); // until it is closed
