// The desktop window: showing it, full screen, and moving it by its bars.
#pragma once

#include <QWidget>

void pencereHazirla(QWidget *pencere); // shows it and gives it the keyboard
void pencereTamEkran(QWidget *pencere, bool acik);

// Pressing and dragging on the widget moves the window.
QWidget *surukleAlani(QWidget *alan);

// On macOS the content reaches up to the window's edge, and the window's own buttons lie over its top left corner.
QSize pencereDugmeleri();
void icerigiUsteUzat(QWidget *pencere);
// macOS slows a program down whose window is covered, unless others are known to wait for it.
void uyanikKal(bool acik);
