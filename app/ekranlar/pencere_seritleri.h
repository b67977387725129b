// Bars above every page of the window, for what has to be seen whatever is open. They come and go by themselves, and
// take the keyboard from nobody.
#pragma once

#include "cekirdek/kap.h"

class QWidget;

QWidget *yeniSurumSeridi(QWidget *pencere, Kap &kap);
QWidget *yanlisSaatSeridi(QWidget *pencere, Kap &kap);
QWidget *okunacaklarSeridi(QWidget *pencere, Kap &kap); // what has to be read, to users who are signed in
