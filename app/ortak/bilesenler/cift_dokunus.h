// A finger that taps twice means it once. When the first tap takes a card away, the next one comes to its place, and
// for a moment neither that card nor anything in it can be pressed: the second tap isn't meant for it.
#pragma once

#include <QElapsedTimer>
#include <QWidget>

class CiftDokunus : public QObject {
    Q_OBJECT
public:
    explicit CiftDokunus(QWidget *kart);
    void yenilendi() { gecen.start(); } // the card shows something else in the same place

    static bool korur(const QWidget *basilan); // see istemsiz_basis.cpp, which asks

    static inline int sure = 400; // ms; a test on a busy machine takes longer for two taps

protected:
    bool eventFilter(QObject *o, QEvent *e) override;

private:
    QElapsedTimer gecen;
};
