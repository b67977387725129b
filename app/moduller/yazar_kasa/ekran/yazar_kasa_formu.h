// A register's own data, and which of its departments stands for which VAT rate.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QJsonObject>

QString cihazYolu(const QJsonObject &cihaz); // where the service has it

// Both are true when something was saved. A device without data is a new one; `kayitli` is all that the service has of
// devices and brands.
Gorev<bool> yazarKasaFormuAc(QWidget *kimden, Kap &kap, QJsonObject cihaz, QJsonObject kayitli);
Gorev<bool> kdvEslemeFormuAc(QWidget *kimden, Kap &kap, QJsonObject cihaz);
