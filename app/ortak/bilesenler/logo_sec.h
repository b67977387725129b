// Lets the user pick the company's logo from a file.
#pragma once

#include "cekirdek/gorev.h"
#include "ortak/logo_hazirla.h"

#include <QWidget>

Gorev<std::optional<HazirLogo>> logoSec(QWidget *baglam); // nothing when the user gave up; fails when it is no picture
