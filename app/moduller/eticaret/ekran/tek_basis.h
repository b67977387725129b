// Of a double click only the first press counts. The second one would meet the record that has moved up into the place
// of the one just handled.
#pragma once

#include <QAbstractButton>
#include <QEvent>

class TekBasis : public QObject {
public:
    explicit TekBasis(QAbstractButton *dugme) : QObject(dugme) { dugme->installEventFilter(this); }

protected:
    bool eventFilter(QObject *, QEvent *e) override { return e->type() == QEvent::MouseButtonDblClick; }
};
