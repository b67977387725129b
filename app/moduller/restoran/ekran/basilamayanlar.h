// The kitchen tickets that no printer has taken.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QJsonArray>
#include <QWidget>

Gorev<> basilamayanlariGoster(QWidget *kimden, Kap &kap, QJsonArray fisler); // until it is closed
