// A document that the service has opened in the books, such as the order from a web shop, may still be on its way to
// this device.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QWidget>

// True as soon as it is here: what is missing is fetched. Otherwise the user is told why there is nothing to open yet.
Gorev<bool> belgeGelsin(QWidget *baglam, Kap &kap, QString belgeId, QString belgeNo);
