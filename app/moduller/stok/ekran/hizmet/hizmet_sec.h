// Finds a service for a line of a document.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

// Of one kind, such as "satis", or of all.
Gorev<std::optional<Satir>> hizmetSec(QWidget *kimden, Kap &kap, QString tur = {});
