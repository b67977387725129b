/*
 * Draws a grid of round colour swatches and lets one be chosen by mouse or arrow keys. Both lead
 * to sec, which stores the colour and repaints; yer gives the place of a swatch for painting and
 * hit tests alike.
 */
#include "renk_paleti.h"

RenkPaleti::RenkPaleti(const QStringList &renkler) : renkler(renkler)
{
    QSizePolicy yer(QSizePolicy::Preferred, QSizePolicy::Fixed);
    yer.setHeightForWidth(true);
    setSizePolicy(yer);
    setFocusPolicy(Qt::TabFocus);
    setCursor(Qt::PointingHandCursor);
}

void RenkPaleti::sec(const QString &renk)
{
    secili = renk;
    setAccessibleDescription(renk);
    update();
}

int RenkPaleti::heightForWidth(int w) const
{
    const int sutunlar = std::max(1, w / adim);
    // Rounds the rows up, drops the gap after the last one and adds room for the ring: 10 colours
    // at width 200 give 4 columns, 3 rows and a height of 3 * 44 - 10 + 8 = 130.
    return (int(renkler.size()) + sutunlar - 1) / sutunlar * adim - ara + 2 * pay;
}

QRectF RenkPaleti::yer(int i) const
{
    return {double(pay + i % sutun() * adim), double(pay + i / sutun() * adim), boy, boy};
}

void RenkPaleti::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    for (int i = 0; i < renkler.size(); ++i) {
        const QRectF r = yer(i);
        const bool secilmis = renkler[i] == secili;
        yuvarlak(p, r, boy / 2., QColor(renkler[i]));
        if (!secilmis)
            continue;
        yuvarlak(p, r.adjusted(-3, -3, 3, 3), boy / 2. + 3, {}, odakHalkasi(this) ? R::marka : R::metin, 2);
        ikonCiz(p, "tamam", r.topLeft() + QPointF(8, 8), 18, Qt::white, 3);
    }
}

void RenkPaleti::mousePressEvent(QMouseEvent *e)
{
    for (int i = 0; i < renkler.size(); ++i)
        if (yer(i).contains(e->position()))
            sec(renkler[i]);
}

void RenkPaleti::keyPressEvent(QKeyEvent *e)
{
    const int yon = e->key() == Qt::Key_Right ? 1 : e->key() == Qt::Key_Left ? -1 : 0;
    if (!yon)
        return QWidget::keyPressEvent(e);
    // Stops at both ends. If the chosen colour is not in the list, indexOf gives -1 and either
    // arrow leads to the first one.
    sec(renkler[std::clamp(int(renkler.indexOf(secili)) + yon, 0, int(renkler.size()) - 1)]);
}
