#include "odak_yeri.h"

#include "tablo_gorunumu.h"

static bool alabilir(const QWidget *w) { return w && w->isEnabled() && w->isVisible(); }

OdakYeri::OdakYeri(QWidget *sayfa) : QObject(sayfa), sayfa(sayfa)
{
    connect(qApp, &QApplication::focusChanged, this, &OdakYeri::degisti);
}

void OdakYeri::degisti(const QWidget *eski, QWidget *yeni)
{
    if (yeni != QApplication::focusWidget())
        return; // a dialog above has taken it back meanwhile
    const bool kapatildi = eski && eski == son && !eski->isEnabled() && yeni && sayfa->isAncestorOf(yeni);
    if (yeni == sayfa || kapatildi)
        ver();
    else if (yeni && sayfa->isAncestorOf(yeni))
        son = yeni;
}

void OdakYeri::ver()
{
    QWidget *yer = son;
    if (!alabilir(yer))
        yer = sayfa->findChild<TabloGorunumu *>(); // there the arrow keys and Enter work too
    if (!alabilir(yer))
        yer = sayfa;
    if (!yer->hasFocus())
        yer->setFocus();
}
