// Shows a ticket as it will be printed. Ends when the preview is closed, and shows nothing when the screen has gone.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QJsonObject>
#include <QWidget>

Gorev<> adisyonYazdir(QWidget *kimden, Kap &kap, QString id);          // as the service has it now
Gorev<> adisyonYazdir(QWidget *kimden, Kap &kap, QJsonObject adisyon); // as it is in view
