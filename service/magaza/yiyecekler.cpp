/*
 * Paints a wide picture of foods on a lit background, wholly from vector paths. vitrinResmi finds
 * the painting function for each name, and yerlestir moves and scales the painter so that the
 * function can work in its own small coordinates. The foods build outlines with kapali, elips and
 * kutu and colour them through boya, cizgi and parlama. The order of calls is the order of layers:
 * what comes later covers what came before.
 */
#include "yiyecekler.h"

#include <QPainter>
#include <QPainterPath>

// Everything stands in a box of 100 by 100. Shapes are lit from the upper left.
static void boya(QPainter &p, const QPainterPath &sekil, const QColor &renk)
{
    // The light's centre lies 35% across and 25% down the outline's bounding box, and its radius
    // is the longer side. A box at (24, 28) of 52 by 56 is lit from (42.2, 42) with a radius of
    // 56.
    const QRectF r = sekil.boundingRect();
    QRadialGradient isik(r.topLeft() + QPointF(r.width() * .35, r.height() * .25), std::max(r.width(), r.height()));
    isik.setColorAt(0, renk.lighter(118));
    isik.setColorAt(1, renk.darker(122));
    p.fillPath(sekil, isik);
}
// Needs at least one point. The indexes wrap round, so the last point joins the first without a
// seam.
static QPainterPath kapali(const QList<QPointF> &noktalar) // a round outline through all points
{
    QPainterPath yol(noktalar.first());
    const auto n = noktalar.size();
    for (qsizetype i = 0; i < n; ++i) {
        const QPointF a = noktalar[i];
        const QPointF b = noktalar[(i + 1) % n];
        // The curve passes each point in the direction of the line between its neighbours, a sixth
        // of that line being the handle on both sides, so no corner shows. In the drop on the
        // honey jar, from (50, 47) to (57, 58), the handles are about (52.3, 47) and (57, 54.8).
        yol.cubicTo(a + (b - noktalar[(i + n - 1) % n]) / 6, b - (noktalar[(i + 2) % n] - a) / 6, b);
    }
    return yol;
}
// Takes the centre and the two radii, so 20 and 25 make a shape 40 wide and 50 high. In kutu the
// same names are the full width and height, from the upper left corner.
static QPainterPath elips(double x, double y, double en, double boy)
{
    QPainterPath yol;
    yol.addEllipse(QPointF(x, y), en, boy);
    return yol;
}
static QPainterPath kutu(double x, double y, double en, double boy, double yaricap)
{
    QPainterPath yol;
    yol.addRoundedRect(x, y, en, boy, yaricap, yaricap);
    return yol;
}
static void cizgi(QPainter &p, const QPainterPath &yol, const QColor &renk, double kalinlik)
{
    p.strokePath(yol, QPen(renk, kalinlik, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
}
static void cizgi(QPainter &p, QPointF a, QPointF b, const QColor &renk, double kalinlik)
{
    QPainterPath yol(a);
    yol.lineTo(b);
    cizgi(p, yol, renk, kalinlik);
}
static void parlama(QPainter &p, double x, double y, double en, double boy, double aci = -30)
{
    p.save();
    // Moving first makes the spot turn about its own centre instead of the corner of the box.
    p.translate(x, y);
    p.rotate(aci);
    p.fillPath(elips(0, 0, en, boy), QColor(255, 255, 255, 110));
    p.restore();
}

static const QColor yesil(0x4F, 0xA8, 0x3D);
static const QColor kahverengi(0x8A, 0x5A, 0x33);
static const QColor kirmizi(0xE5, 0x43, 0x3F);
static const QColor porselen(0xF4, 0xF6, 0xFA);

// ---------------------------------------------------------------- what lies on it
static void domates(QPainter &p)
{
    boya(p, kapali({{50, 29}, {74, 28}, {87, 52}, {76, 78}, {50, 85}, {24, 78}, {13, 52}, {26, 28}}),
         QColor(0xEE, 0x4B, 0x2F));
    // Five copies of one leaf, turned about the stem at (50, 31). The leaf at 0 points straight
    // up, to y = 10.
    for (const int aci : {-105, -62, 0, 62, 105}) {
        p.save();
        p.translate(50, 31);
        p.rotate(aci);
        boya(p, kapali({{0, 2}, {5, -8}, {0, -21}, {-5, -8}}), yesil);
        p.restore();
    }
    parlama(p, 28, 49, 5, 10, 25);
}

static void zeytin(QPainter &p)
{
    cizgi(p, {30, 24}, {88, 18}, kahverengi, 3);
    boya(p, kapali({{48, 22}, {58, 8}, {78, 4}, {68, 18}}), yesil);
    boya(p, kapali({{34, 24}, {20, 12}, {8, 16}, {18, 26}}), yesil);
    for (const auto &[x, y] : {std::pair(66., 50.), {36., 60.}}) {
        // The stalk starts inside the olive's outline, and the olive painted next hides that end.
        cizgi(p, {x + 4, y - 22}, {x + 8, 21}, kahverengi, 2.4);
        boya(p, elips(x, y, 20, 25), QColor(0x8D, 0xA8, 0x2C));
        parlama(p, x - 8, y - 8, 4, 8, 20);
    }
}

static void ekmek(QPainter &p)
{
    // Not undone here: yerlestir restores the painter after each food.
    p.translate(0, 5);
    boya(p, kapali({{12, 58}, {20, 40}, {42, 32}, {64, 32}, {84, 42}, {90, 60}, {82, 76}, {50, 80}, {20, 77}}),
         QColor(0xDB, 0x96, 0x4A));
    for (const double x : {30., 48., 66.})
        boya(p, kapali({{x, 62}, {x + 2, 50}, {x + 11, 39}, {x + 11, 51}}), QColor(0xF6, 0xD3, 0x9B));
}

static void peynir(QPainter &p)
{
    QPainterPath ust(QPointF(10, 55));
    for (const QPointF &n : {QPointF(62, 24), {90, 44}, {90, 50}})
        ust.lineTo(n);
    p.fillPath(ust, QColor(0xFF, 0xE0, 0x82));
    // The front begins at y = 48 on the right while the top face reaches down to 50, so no gap
    // shows between them.
    QPainterPath on(QPointF(10, 55));
    for (const QPointF &n : {QPointF(90, 48), {90, 78}, {10, 82}})
        on.lineTo(n);
    boya(p, on, QColor(0xF8, 0xBE, 0x36));
    for (const auto &[x, y, r] : {std::tuple(28., 68., 6.), {52., 61., 4.}, {72., 68., 7.5}, {48., 76., 3.}})
        p.fillPath(elips(x, y, r, r), QColor(0xD9, 0x95, 0x17));
    p.fillPath(elips(60, 38, 7, 3.2), QColor(0xEE, 0xBB, 0x45));
}

static void yumurta(QPainter &p)
{
    const auto tek = [&p](double x, double y, const QColor &renk) {
        boya(p,
             kapali({{x, y - 30},
                     {x + 13, y - 20},
                     {x + 20, y + 2},
                     {x + 15, y + 20},
                     {x, y + 27},
                     {x - 15, y + 20},
                     {x - 20, y + 2},
                     {x - 13, y - 20}}),
             renk);
        parlama(p, x - 8, y - 8, 4, 8, 20);
    };
    // The back egg goes first. They span x = 44 to 84 and 16 to 56, so the front one covers part
    // of it.
    tek(64, 50, QColor(0xDD, 0xA5, 0x74));
    tek(36, 57, QColor(0xF1, 0xCB, 0x9F));
}

static void bal(QPainter &p)
{
    boya(p, kutu(24, 28, 52, 56, 12), QColor(0xF3, 0xA3, 0x1C));
    boya(p, kutu(28, 14, 44, 15, 4), QColor(0xB9, 0x7A, 0x3C));
    p.fillPath(kutu(24, 44, 52, 25, 0), QColor(0xFF, 0xF7, 0xE2));
    p.fillPath(kapali({{50, 47}, {57, 58}, {50, 66}, {43, 58}}), QColor(0xF3, 0xA3, 0x1C));
    parlama(p, 31, 36, 3, 5, 0);
}

static void cay(QPainter &p)
{
    boya(p, elips(50, 82, 36, 8), porselen);
    p.fillPath(elips(50, 81, 24, 4.5), QColor(0xD4, 0xDC, 0xE8));
    // Gives the glass from the height ust downwards. lale(0) is the whole glass and lale(24) the
    // tea, which leaves the rim from 12 to 24 clear.
    const auto lale = [](double ust) { // the slim waist of a tea glass
        QPainterPath yol(QPointF(30, 12));
        yol.cubicTo(32, 32, 39, 34, 35, 50);
        yol.cubicTo(31, 66, 34, 80, 42, 80);
        yol.lineTo(58, 80);
        yol.cubicTo(66, 80, 69, 66, 65, 50);
        yol.cubicTo(61, 34, 68, 32, 70, 12);
        yol.closeSubpath();
        QPainterPath yarim;
        yarim.addRect(0, ust, 100, 100);
        return yol.intersected(yarim);
    };
    p.fillPath(lale(0), QColor(0xCF, 0xE6, 0xF3));
    boya(p, lale(24), QColor(0xC0, 0x3A, 0x12));
    parlama(p, 40, 60, 2.6, 9, 8);
}

static void kahve(QPainter &p)
{
    boya(p, elips(46, 80, 38, 8), porselen);
    // The handle is a full ring; the cup painted over it hides its left part.
    cizgi(p, elips(76, 52, 9, 10), QColor(0xE3, 0xE8, 0xF0), 5);
    boya(p, kapali({{16, 38}, {20, 62}, {34, 78}, {58, 78}, {72, 62}, {76, 38}, {46, 34}}), porselen);
    p.fillPath(elips(46, 39, 29, 8), QColor(0xDD, 0xE3, 0xEC));
    boya(p, elips(46, 40, 25, 6), QColor(0x6B, 0x3A, 0x1E));
    cizgi(p, {24, 58}, {68, 58}, QColor(0x2E, 0x6F, 0xB7), 3);
}

static void kebap(QPainter &p)
{
    // Turns both skewers about the middle of the box, right ends up, and sets them 2 lower.
    p.translate(50, 52);
    p.rotate(-32);
    p.translate(-50, -50);
    for (const double y : {36., 66.}) {
        cizgi(p, {0, y}, {100, y}, QColor(0x9A, 0xA7, 0xB8), 3);
        for (int i = 0; i < 5; ++i) {
            static const QColor sebzeler[] = {yesil, kirmizi};
            const bool et = i % 2 == 0;
            // Meat at even places, vegetables at odd ones. Adding (y > 50) swaps the colours on
            // the second skewer: green then red on the upper, red then green on the lower.
            boya(p, kutu(13 + i * 14.5, y - (et ? 11 : 9), 13.5, et ? 22 : 18, 5),
                 et ? QColor(0x9B, 0x50, 0x2A) : sebzeler[(i / 2 + (y > 50)) % 2]);
        }
    }
}

// ---------------------------------------------------------------- pictures
using Ciz = void (*)(QPainter &);
static void yerlestir(QPainter &p, Ciz ciz, const QRectF &yer) // with its shadow on the table
{
    // Saving and restoring also undoes what the food itself did to the painter, so the next one
    // starts clean. The shadow comes before the food and lies under it.
    p.save();
    p.translate(yer.topLeft());
    p.scale(yer.width() / 100, yer.height() / 100);
    p.fillPath(elips(50, 86, 36, 5), QColor(30, 45, 75, 34));
    ciz(p);
    p.restore();
}

QImage servis::vitrinResmi(const QColor &renk, const QStringList &yiyecekler)
{
    // A name that is not a key gives a null function, which yerlestir would then call. A new food
    // therefore needs its entry here before a caller may name it.
    static const QHash<QString, Ciz> hepsi{{"domates", domates}, {"zeytin", zeytin},   {"ekmek", ekmek},
                                           {"peynir", peynir},   {"yumurta", yumurta}, {"bal", bal},
                                           {"cay", cay},         {"kahve", kahve},     {"kebap", kebap}};
    QImage resim(960, 400, QImage::Format_RGB32);
    resim.fill(renk);
    QPainter p(&resim);
    p.setRenderHint(QPainter::Antialiasing);
    QLinearGradient isik(0, 0, 960, 400);
    isik.setColorAt(0, QColor(255, 255, 255, 150));
    isik.setColorAt(1, Qt::transparent);
    p.fillRect(resim.rect(), isik);
    p.fillPath(elips(620, 220, 300, 300), QColor(255, 255, 255, 50));
    p.fillPath(elips(620, 220, 210, 210), QColor(255, 255, 255, 50));
    // Centres the row on x = 600 for any number of foods. Three start at 260, 470 and 680, and the
    // last ends at 940 of 960; a fourth would reach past the right edge. Steps of 210 let boxes of
    // 260 overlap by 50. An empty list leaves just the background.
    double x = 575 - 105. * double(yiyecekler.size());
    for (const QString &ad : yiyecekler) {
        yerlestir(p, hepsi[ad], {x, 85, 260, 260});
        x += 210;
    }
    return resim;
}
