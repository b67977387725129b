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
    const bool kapatildi = eski && eski == son && !eski->isEnabled(); // what comes next may be outside of the page
    if (yeni == sayfa || kapatildi)
        ver();
    else if (eski && eski == son && !eski->isVisible() && !sayfa->isAncestorOf(yeni)) {
        if (!sayfa->isVisible() || Katman::acikMi(sayfa))
            return;
        // At once, since the next key may lie ready; then to what takes its place, as when a list turns into a report.
        sayfa->setFocus();
        const auto yerineGecene = [this] {
            if (sayfa->hasFocus())
                ver();
        };
        QMetaObject::invokeMethod(this, yerineGecene, Qt::QueuedConnection);
    } else if (yeni && sayfa->isAncestorOf(yeni)) {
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
