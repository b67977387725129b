// How one kind of document is printed, with its preview beside.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QWidget>

Gorev<> sablonFormuAc(QWidget *kimden, Kap &kap, QString belgeTur); // ends when the form is closed
