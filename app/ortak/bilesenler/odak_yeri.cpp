#include "odak_yeri.h"

#include "katman.h"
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
    // Another view takes its place, as when a list turns into a report.
    const auto gizleneninYerine = [this] {
        if (sayfa->isVisible() && !alabilir(son) && !sayfa->isAncestorOf(QApplication::focusWidget()) &&
            !Katman::acikMi(sayfa))
            ver();
    };
    const bool kapatildi = eski && eski == son && !eski->isEnabled() && yeni && sayfa->isAncestorOf(yeni);
    if (yeni == sayfa || kapatildi)
        ver();
    else if (eski && eski == son && !eski->isVisible() && !sayfa->isAncestorOf(yeni))
        QMetaObject::invokeMethod(this, gizleneninYerine, Qt::QueuedConnection);
    else if (yeni && sayfa->isAncestorOf(yeni)) {
        son = yeni;
        sayfa->setFocusProxy(nullptr); // it said where to begin
    }
}

void OdakYeri::ver()
{
    QWidget *yer = son;
    if (!alabilir(yer)) { // in a list the arrow keys and Enter work too
        const auto tablolar = sayfa->findChildren<TabloGorunumu *>();
        const auto acik = std::ranges::find_if(tablolar, alabilir);
        yer = acik == tablolar.end() ? nullptr : *acik;
    }
    if (!alabilir(yer))
        yer = sayfa;
    if (!yer->hasFocus())
        yer->setFocus();
}
