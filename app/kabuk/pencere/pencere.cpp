/*
 * Shows the window, switches full screen and lets a widget drag the window by an event filter.
 */
#include "pencere.h"

#include <QMouseEvent>
#include <QWindow>

void pencereHazirla(QWidget *pencere)
{
    icerigiUsteUzat(pencere);
    pencere->show();
    pencere->activateWindow();
}

void pencereTamEkran(QWidget *pencere, bool acik)
{
    // Only the one flag changes, so a maximized window is still maximized after full screen.
    if (pencere->isFullScreen() != acik)
        pencere->setWindowState(pencere->windowState().setFlag(Qt::WindowFullScreen, acik));
}

namespace {
class Surukleyen : public QObject {
public:
    using QObject::QObject;
    bool eventFilter(QObject *o, QEvent *e) override
    {
        if (e->type() != QEvent::MouseMove || !(static_cast<QMouseEvent *>(e)->buttons() & Qt::LeftButton))
            return false;
        // If the system can't start the move, the result is false and the widget gets the event
        // itself.
        return static_cast<QWidget *>(o)->window()->windowHandle()->startSystemMove();
    }
};
} // namespace

QWidget *surukleAlani(QWidget *alan)
{
    alan->installEventFilter(new Surukleyen(alan));
    return alan;
}

#ifndef Q_OS_MACOS
QSize pencereDugmeleri() { return {0, 0}; }
void icerigiUsteUzat(QWidget *) {}
void uyanikKal(bool) {}
#endif
