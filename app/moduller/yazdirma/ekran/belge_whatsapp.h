// A document as a link in a WhatsApp message to its customer.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QWidget>

Gorev<> belgeWhatsapp(QWidget *baglam, Kap &kap, QString belgeId); // tells its failures itself
