// A finger that taps twice means it once. When the first tap takes a card away, the next one comes to its place, and
// for a moment neither that card nor its buttons can be pressed: the second tap isn't meant for it.
#pragma once

#include <QElapsedTimer>
#include <QWidget>

class CiftDokunus : public QObject {
public:
    explicit CiftDokunus(QWidget *kart); // with the buttons that it has by now
    void yenilendi() { gecen.start(); }  // the card shows something else in the same place

    static constexpr int sure = 400; // ms

protected:
    bool eventFilter(QObject *o, QEvent *e) override;

private:
    QWidget *const kart;
    QElapsedTimer gecen;
};
