// Month sheet that opens under a date field. Mouse and keys: arrows move the day, page keys the month, Enter takes it.
#pragma once
#include "ortak/tema/cizim.h"

class Takvim : public QWidget {
    Q_OBJECT
public:
    explicit Takvim(QDate secili); // an invalid one, or one outside of the years on offer, starts at the nearest day
    void ac(const QWidget *alan);

signals:
    void secildi(QDate gun);

protected:
    void paintEvent(QPaintEvent *) override;
    void mouseMoveEvent(QMouseEvent *e) override;
    void mousePressEvent(QMouseEvent *e) override;
    void wheelEvent(QWheelEvent *e) override;
    void keyPressEvent(QKeyEvent *e) override;
    void leaveEvent(QEvent *) override;

private:
    static constexpr int gunSayisi = 6 * 7;
    inline static const QDate ilkGun{2000, 1, 1};
    inline static const QDate sonGun{2100, 12, 31};

    QDate ay() const { return {imlec.year(), imlec.month(), 1}; }
    QDate gun(int i) const { return ay().addDays(i - (ay().dayOfWeek() - 1)); } // weeks start on Monday
    static QRectF kutu(int i) { return {12.0 + i % 7 * 36, 70.0 + i / 7 * 34, 36, 34}; }
    void git(QDate gun);
    void sec(QDate gun);

    QDate imlec; // the day that Enter takes
    QPointF fare{-1, -1};
};
