// Asked by whatever opens a form or runs an action, since buttons are not the only way there.
#pragma once

#include "cekirdek/kap.h"

#include <QWidget>

// True when the user holds the right; otherwise the message says so.
bool yetkiIste(const QWidget *kimden, Kap &kap, const QString &yetki,
               const QString &yoksaMesaj = QStringLiteral("Bu işlem için yetkiniz yok."));
