// Asked by whatever opens a form or runs an action, since buttons are not the only way there.
#pragma once

#include "cekirdek/kap.h"

#include <QWidget>

// True when the user holds the right; otherwise he is told so with the message.
bool yetkiIste(const QWidget *kimden, Kap &kap, const QString &yetki, const QString &yoksaMesaj);
