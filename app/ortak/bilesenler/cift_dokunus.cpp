#include "cift_dokunus.h"

#include <QAbstractButton>
#include <QEvent>

CiftDokunus::CiftDokunus(QWidget *kart) : QObject(kart), kart(kart)
{
    gecen.start();
    kart->installEventFilter(this);
    for (QAbstractButton *dugme : kart->findChildren<QAbstractButton *>())
        dugme->installEventFilter(this);
}

bool CiftDokunus::eventFilter(QObject *o, QEvent *e)
{
    if (o == kart && (e->type() == QEvent::Move || e->type() == QEvent::Show))
        gecen.start();
    const bool basildi = e->type() == QEvent::MouseButtonPress || e->type() == QEvent::MouseButtonDblClick;
    return basildi && !gecen.hasExpired(sure);
}
