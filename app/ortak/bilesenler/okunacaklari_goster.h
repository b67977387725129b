// Shows what the program has to say, see `okunacaklar`. It goes once the user says that he has read it.
#pragma once
#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

class QWidget;

Gorev<> okunacaklariGoster(Kap &kap, QWidget *pencere);
