// Who takes the order: asks for the waiter's PIN where the restaurant has waiters.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QWidget>

Gorev<bool> pinSor(QWidget *kimden, Kap &kap);
Gorev<bool> garsonGerekli(QWidget *kimden, Kap &kap, bool garsonModu); // whether somebody is there to go on
// Whether the failure was the end of the waiter's session and somebody has signed in since: then it is worth another
// try.
Gorev<bool> garsonHatasiMi(QWidget *kimden, Kap &kap, std::exception_ptr hata);
