// Those who take orders with a PIN of their own, on a device that somebody else has signed in.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QWidget>

Gorev<> garsonlariYonet(QWidget *kimden, Kap &kap); // until it is closed
