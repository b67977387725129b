/*
 * Works out how tall a choice row must be at a given width and paints it: a round icon at the
 * left, the name, and up to two lines of description. heightForWidth and paintEvent both take
 * those lines from aciklamaSatirlari, so the room reserved matches what is drawn. Everything shown
 * is fixed at construction; only hover, focus and the enabled state change the picture.
 */
#include "secenek_satiri.h"

#include "kabuk/kabuk_parcalari.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/tema/satirlar.h"

static constexpr int sol = 60; // where the texts begin
static constexpr int adBoyu = 20;
static constexpr int aciklamaBoyu = 17;

SecenekSatiri::SecenekSatiri(const SecenekBicimi &bicim) : b(bicim)
{
    setText(b.ad);
    setAccessibleName(b.ad);
    setAccessibleDescription(b.aciklama);
    setCursor(Qt::PointingHandCursor);
    setAttribute(Qt::WA_Hover);
    setFocusPolicy(Qt::TabFocus);
    QSizePolicy boy(QSizePolicy::Expanding, QSizePolicy::Preferred);
    boy.setHeightForWidth(true);
    setSizePolicy(boy);
}

// "Seç" begins 38 from the right edge, so a recommended row keeps 52 free there and others 12. At
// 240 wide that leaves 240 - 60 - 52 = 128 for the texts.
double SecenekSatiri::metinEni(int w) const { return w - sol - (b.onerilen ? 52 : 12); }

QStringList SecenekSatiri::aciklamaSatirlari(int w) const
{
    return b.aciklama.isEmpty() ? QStringList() : satirlaraBol(b.aciklama, yaziTipi(12.5), metinEni(w), 2);
}

int SecenekSatiri::heightForWidth(int w) const
{
    // Two lines of description need 20 + 20 + 34 = 74. Without one the sum is 40, and the minimum
    // of 56 holds.
    return std::max(56, 20 + adBoyu + int(aciklamaSatirlari(w).size()) * aciklamaBoyu);
}

void SecenekSatiri::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    const QRectF r = rect();
    const bool acik = isEnabled();
    const bool uzerinde = acik && (underMouse() || isDown());
    if (b.onerilen)
        yuvarlak(p, r, 9, R::saydam(b.renk, uzerinde ? .15 : .08), R::saydam(b.renk, .3));
    else if (uzerinde)
        yuvarlak(p, r, 9, R::uzeri);
    const QRectF daire(12, r.center().y() - 18, 36, 36);
    yuvarlak(p, daire, 18, R::saydam(b.renk, acik ? .14 : .05));
    simgeCiz(p, b.ikon, daire.center(), 18, acik ? b.renk : R::ikincil);

    const QStringList satirlar = aciklamaSatirlari(width());
    double y = std::round(r.center().y() - (adBoyu + satirlar.size() * aciklamaBoyu) / 2.0);
    yaz(p, {sol, y}, adBoyu, b.ad, yaziTipi(14, QFont::Bold), acik ? R::metin : R::ikincil, metinEni(width()));
    y += adBoyu;
    for (const QString &satir : satirlar) {
        yaz(p, {sol, y}, aciklamaBoyu, satir, yaziTipi(12.5), R::ikincil);
        y += aciklamaBoyu;
    }
    if (b.onerilen)
        yaz(p, {r.right() - 38, 0}, r.height(), "Seç", yaziTipi(13, QFont::Bold), b.renk.darker(115));
    if (odakHalkasi(this))
        yuvarlak(p, r, 9, {}, R::marka, 2);
}
