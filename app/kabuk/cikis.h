// Signing out, which both shells offer.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

class QWidget;

Gorev<> cikisYap(QWidget *kimden, Kap &kap, QString soru);
