/*
 * Restarts a timer when the card moves or is shown, and `korur` searches upwards from the pressed
 * widget for a card whose timer still runs.
 */
#include "cift_dokunus.h"

#include <QEvent>

CiftDokunus::CiftDokunus(QWidget *kart) : QObject(kart)
{
    gecen.start();
    kart->installEventFilter(this);
}

bool CiftDokunus::korur(const QWidget *basilan)
{
    // Stops at the window, so a guarded card behind a dialog doesn't block the dialog.
    for (const QWidget *w = basilan; w; w = w->isWindow() ? nullptr : w->parentWidget())
        if (const auto *c = w->findChild<CiftDokunus *>({}, Qt::FindDirectChildrenOnly); c && !c->gecen.hasExpired(sure))
            return true;
    return false;
}

bool CiftDokunus::eventFilter(QObject *, QEvent *e)
{
    if (e->type() == QEvent::Move || e->type() == QEvent::Show)
        gecen.start();
    return false;
}
