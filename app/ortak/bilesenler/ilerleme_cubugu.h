// How far something has got, or only that it goes on while nobody can say.
#pragma once
#include "ortak/tema/cizim.h"

class IlerlemeCubugu : public QWidget {
public:
    IlerlemeCubugu()
    {
        setFixedHeight(8);
        sayac.start(33, this);
    }
    void ver(std::optional<double> yeniOran)
    {
        oran = yeniOran;
        update();
    }

protected:
    void timerEvent(QTimerEvent *) override
    {
        if (!oran)
            update();
    }
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        yuvarlak(p, rect(), 4, R::ayirac);
        QPainterPath kenar;
        kenar.addRoundedRect(rect(), 4, 4);
        p.setClipPath(kenar);
        if (oran)
            return yuvarlak(p, QRectF(0, 0, width() * *oran, 8), 4, R::marka);
        const double yer = double(QDateTime::currentMSecsSinceEpoch() % 1500) / 1500; // moving: nothing is known yet
        yuvarlak(p, QRectF((yer * 1.35 - .35) * width(), 0, width() * .35, 8), 4, R::marka);
    }

private:
    std::optional<double> oran;
    QBasicTimer sayac;
};
