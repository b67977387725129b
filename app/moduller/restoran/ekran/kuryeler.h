// The people who bring orders to the door. They are no users of the program.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QWidget>

Gorev<> kuryeleriYonet(QWidget *kimden, Kap &kap); // until the window is closed

// Who takes the order: a courier's id, or an empty text when it leaves without one. Nothing when the user gave up or
// the couriers can't be asked for.
Gorev<std::optional<QString>> kuryeSec(QWidget *kimden, Kap &kap);
