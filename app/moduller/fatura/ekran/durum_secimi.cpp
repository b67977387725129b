/*
 * Draws a row of equally wide segments and lets a click or the left and right keys choose one.
 * Both ways end in sec(), which ignores a choice that changes nothing and otherwise repaints and
 * emits degisti.
 */
#include "durum_secimi.h"

DurumSecimi::DurumSecimi(const QList<Durum> &durumlar, int secili) : durumlar(durumlar), secili(secili)
{
    setFont(yaziTipi(13, QFont::DemiBold));
    setFixedHeight(36);
    setMaximumWidth(int(durumlar.size()) * 190);
    setFocusPolicy(Qt::TabFocus);
    setCursor(Qt::PointingHandCursor);
    // The list must not be empty and secili has to be an index in it, as both are used as given.
    setAccessibleName(durumlar[secili].ad);
}

void DurumSecimi::sec(int yeni)
{
    // Right on the last segment or left on the first one ends here: the choice doesn't wrap round.
    if (yeni == secili || yeni < 0 || yeni >= durumlar.size())
        return;
    secili = yeni;
    setAccessibleName(durumlar[yeni].ad);
    update();
    emit degisti(yeni);
}

// With three states on a width of 300, a click at 150 gives 150 * 3 / 300 = 1.5, so index 1.
void DurumSecimi::mousePressEvent(QMouseEvent *e) { sec(int(e->position().x() * double(durumlar.size()) / width())); }

void DurumSecimi::keyPressEvent(QKeyEvent *e)
{
    if (e->key() != Qt::Key_Left && e->key() != Qt::Key_Right)
        return e->ignore();
    sec(secili + (e->key() == Qt::Key_Right ? 1 : -1));
}

void DurumSecimi::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    p.setFont(font());
    yuvarlak(p, rect(), 8, R::acikPanel, odakHalkasi(this) ? R::marka : R::dugmeKenar);
    const double en = (width() - 6.0) / double(durumlar.size());
    for (int i = 0; i < durumlar.size(); ++i) {
        const Durum &d = durumlar[i];
        const QRectF r(3 + i * en, 3, en, height() - 6);
        if (i == secili)
            yuvarlak(p, r, 6, d.renk);
        const QColor renk = i == secili ? QColor(Qt::white) : R::ikincil;
        const double metin = QFontMetricsF(font()).horizontalAdvance(d.ad);
        // Icon and text are centred as one block: 16 for the icon and 7 for the gap make the 23.
        const double x = r.center().x() - (metin + 23) / 2;
        ikonCiz(p, d.ikon, {x, r.center().y() - 8}, 16, renk, i == secili ? 2.4 : 2);
        p.setPen(renk);
        p.drawText(QRectF(x + 23, r.y(), metin + 2, r.height()), Qt::AlignVCenter, d.ad);
    }
}
