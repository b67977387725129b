// How the server reminds customers of overdue debts by itself.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QJsonObject>
#include <QWidget>

Gorev<std::optional<QJsonObject>> hatirlatmaAyarlariAc(QWidget *kimden, Kap &kap, QJsonObject ayarlar);
