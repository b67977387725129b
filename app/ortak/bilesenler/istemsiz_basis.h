// Presses that nobody meant: a key that is held down counts once, and the second tap of a finger, or the second half of
// a double click, presses nothing that has come up, or was uncovered, there since the first.
#pragma once

#include <QtGlobal>

class QApplication;
class QKeyEvent;
class QWidget;

void istemsizBasislariSuz(QApplication &uygulama);

// A row that the next one takes the place of when it goes: what is tapped twice in it is not meant for that one.
void ayriBasilir(QWidget *satir);

// In ms. When it was pressed counts: after a busy moment many keys are handled at once, and nobody typed them so fast.
qint64 basisAni(const QKeyEvent *e);

// For buttons: whether the key came right after letters or digits. So fast is only a scanner, which types on whatever
// has the keyboard and ends with Enter.
bool okuyucununTusu(const QKeyEvent *e);
inline constexpr int okuyucuAraligi = 50; // ms between two of its letters at most
