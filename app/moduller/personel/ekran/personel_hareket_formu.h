// What a person is owed and paid: one movement, or the salaries of a month for everybody.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QWidget>

// Both refuse with a notice what the user may not do. The first gives the id of what was saved.
Gorev<std::optional<QString>> personelHareketFormuAc(QWidget *kimden, Kap &kap, QString personelId = {});
Gorev<> topluTahakkukAc(QWidget *kimden, Kap &kap);
