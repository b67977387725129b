// Chart of the dashboard.
#pragma once
#include "ortak/tema/cizim.h"

// Twelve months of this year beside last year's.
class AylikGrafik : public QWidget {
public:
    AylikGrafik(QList<qint64> buYil, QList<qint64> gecenYil);
    inline static const QColor buRenk = R::marka;
    inline static const QColor gecenRenk = R::c(0xC3D3E6);

protected:
    void paintEvent(QPaintEvent *) override;

private:
    void ayCiz(QPainter &p, int ay, double olcek) const;
    double alanBoyu() const { return height() - 22; }

    const QList<qint64> buYil;
    const QList<qint64> gecenYil;
};
