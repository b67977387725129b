/*
 * Paints a payment tile from one stored OdemeDugmesiBicimi. The constructor and later changes both
 * go through ver, which replaces the whole form and asks for a repaint. paintEvent reads that form
 * with the button's enabled, pressed and hover state, and lays it out on one line or as a tile.
 */
#include "odeme_dugmesi.h"

#include "ortak/bilesenler/dokunmatik.h"

OdemeDugmesi::OdemeDugmesi(const OdemeDugmesiBicimi &bicim)
{
    setCursor(Qt::PointingHandCursor);
    setAttribute(Qt::WA_Hover);
    // A tap leaves the keyboard focus where it was.
    setFocusPolicy(Qt::NoFocus);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    setMinimumSize(parmak, parmak);
    ver(bicim);
}

void OdemeDugmesi::ver(const OdemeDugmesiBicimi &yeni)
{
    b = yeni;
    setText(b.baslik);
    setAccessibleName(b.baslik);
    setAccessibleDescription(b.altBaslik);
    update();
}

void OdemeDugmesi::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    p.setRenderHint(QPainter::Antialiasing);
    p.setOpacity(isEnabled() ? 1 : .45);
    const QRectF r = rect();
    QPainterPath yol;
    yol.addRoundedRect(r, 9, 9);
    QLinearGradient g(r.topLeft(), r.bottomRight());
    g.setColorAt(0, b.renk.ilk);
    g.setColorAt(1, b.renk.son);
    p.fillPath(yol, g);
    if (b.yazi != Qt::white)
        yuvarlak(p, r, 9, {}, R::dugmeKenar);
    if (isEnabled() && (isDown() || underMouse()))
        p.fillPath(yol, R::saydam(Qt::black, isDown() ? .18 : .07));

    p.setPen(b.yazi);
    if (b.kompakt) {
        const QFont altTip = yaziTipi(12, QFont::Medium);
        // The 6 is the gap between the texts; without a second text it goes too, so the title
        // stands centred alone.
        const double alt = b.altBaslik.isEmpty() ? 0 : QFontMetricsF(altTip).horizontalAdvance(b.altBaslik) + 6;
        p.setFont(siganTip(b.baslik, r.width() - alt - 12, 13, 9, QFont::Bold));
        const double genislik = QFontMetricsF(p.font()).horizontalAdvance(b.baslik);
        const double x = r.center().x() - (genislik + alt) / 2;
        p.drawText(QRectF(x, 0, genislik + 2, r.height()), Qt::AlignVCenter, b.baslik);
        p.setFont(altTip);
        p.setPen(R::saydam(b.yazi, .8));
        p.drawText(QRectF(x + genislik + 6, 0, alt, r.height()), Qt::AlignVCenter, b.altBaslik);
        return;
    }
    if (r.height() >= 78)
        simgeCiz(p, b.ikon, {24, 23}, 22, b.yazi);
    const double sol = r.width() < 100 ? 8 : 13;
    const double en = r.width() - sol - 6;
    p.setFont(siganTip(b.baslik, en, 15, 9, QFont::Bold));
    // Low tiles push the texts up to the edge instead of out of it: at a height of 100 the title
    // starts at 56 and the second line at 75, at 40 they start at 3 and 22.
    p.drawText(QRectF(sol, r.bottom() - std::min(44., r.height() - 3), en, 19), Qt::AlignVCenter, b.baslik);
    p.setFont(siganTip(b.altBaslik, en, 12, 9, QFont::Medium));
    p.setPen(R::saydam(b.yazi, .85));
    p.drawText(QRectF(sol, r.bottom() - std::min(25., r.height() - 22), en, 16), Qt::AlignVCenter, b.altBaslik);
}
