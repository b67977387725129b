/*
 * Paints and sizes the buttons and the segmented choice by hand. In the push button, `sizeHint`
 * adds up the same parts that `paintEvent` later lays out from left to right, so their widths must
 * change together. Colours come from `renkler`, which decides by kind and state. In the segmented
 * choice, `kenarlar` gives the edges for size, painting and clicks alike, and clicks and arrow
 * keys both pass through `kullaniciSecti`.
 */
#include "dugme.h"

#include "kabuk/kabuk_turu.h"

AracDugmesi::AracDugmesi(const QString &etiket, const QString &ikon, DugmeTuru tur, const QString &kisayol)
    : ikon(ikon)
    , kisayol(kisayol)
    , tur(tur)
{
    setText(etiket);
    setFont(yaziTipi(13, dolu() ? QFont::DemiBold : QFont::Medium));
    setCursor(Qt::PointingHandCursor);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    setFocusPolicy(Qt::TabFocus); // a click leaves the focus where the user works
    setAutoDefault(true);         // Enter presses it
}
// Hides the base class's method, which isn't virtual: through a `QPushButton` pointer the
// accessible name would not follow.
void AracDugmesi::setText(const QString &etiket)
{
    QPushButton::setText(etiket);
    setAccessibleName(etiket);
}
void AracDugmesi::setMesgul(bool m)
{
    mesgul = m;
    setEnabled(!m);
    // The ring needs room of its own, so the layout has to ask for the size again.
    updateGeometry();
    update();
}
bool AracDugmesi::kisayolGorunur() const { return !kisayol.isEmpty() && kabukTuru(this) == KabukTuru::Masaustu; }
QSize AracDugmesi::sizeHint() const
{
    // An outlined button with an icon and a text 50 wide takes 24 + 50 + 23 = 97, and 22 more
    // while busy. The first number is the padding of both sides together.
    double g = (dolu() ? 28 : 24) + QFontMetricsF(font()).horizontalAdvance(text());
    if (!ikon.isEmpty())
        g += 23;
    if (mesgul)
        g += 22;
    if (kisayolGorunur())
        g += 7 + kbdBoyu(kisayol).width();
    return {qCeil(g), 34};
}
QColor AracDugmesi::anaRenk() const
{
    return tur == DugmeTuru::olumlu ? R::yesil : tur == DugmeTuru::yikici ? R::hata : R::marka;
}
AracDugmesi::Renkler AracDugmesi::renkler() const
{
    // Must come before the test for disabled, since `setMesgul` also disables the button and it
    // would turn grey.
    if (mesgul)
        return {R::saydam(anaRenk(), .7), {}, Qt::white};
    if (!isEnabled()) // all kinds look alike
        return {R::c(0xF7F9FB), R::c(0xD8E0E9), R::pasif};
    if (dolu()) {
        const QColor ana = anaRenk();
        return {isDown() ? ana.darker(122) : underMouse() ? ana.darker(110) : ana, {}, Qt::white};
    }
    const bool tehlikeli = tur == DugmeTuru::tehlikeli;
    const QColor yazi = tehlikeli ? R::hata : R::metin;
    const QColor uzeri = tehlikeli ? R::c(0xFEF2F2) : R::c(0xF1F5F9);
    const QColor uzeriKenar = tehlikeli ? R::c(0xE3A49E) : R::c(0xA3B2C5);
    // Down without the pointer over it, as when pressed by key, darkens the ground but keeps the
    // usual border.
    if (!underMouse())
        return {isDown() ? uzeri.darker(104) : R::yuzey, R::dugmeKenar, yazi};
    return {isDown() ? uzeri.darker(104) : uzeri, uzeriKenar, yazi};
}
void AracDugmesi::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    p.setRenderHint(QPainter::Antialiasing);
    const QRectF r = rect();
    const Renkler renk = renkler();
    // No border colour means a coloured ground. That holds for the filled kinds, and for outlined
    // ones while they are busy, but not for a filled one that is merely disabled.
    const bool koyuZemin = !renk.kenar.isValid();
    yuvarlak(p, r, 7, renk.dolgu, renk.kenar);
    // A ring in the brand colour would be lost on a coloured ground, so a white one is drawn
    // inside the edge.
    if (odakHalkasi(this) && koyuZemin)
        yuvarlak(p, r.adjusted(2, 2, -2, -2), 5, {}, R::saydam(Qt::white, .85), 1.5);
    else if (odakHalkasi(this))
        yuvarlak(p, r, 7, {}, R::marka, 2);

    // Half the padding, plus half of what the layout gave beyond the hint: a filled button with a
    // hint of 100 that is 120 wide starts at 14 + 10 = 24.
    double x = (dolu() ? 14 : 12) + (width() - sizeHint().width()) / 2.0;
    if (mesgul) {
        const QRectF halka(x + 1, height() / 2.0 - 6, 12, 12);
        p.setPen(QPen(R::saydam(Qt::white, .35), 2));
        p.drawEllipse(halka);
        p.setPen(QPen(Qt::white, 2, Qt::SolidLine, Qt::RoundCap));
        // Qt counts angles in sixteenths of a degree, from three o'clock and anticlockwise. This
        // arc starts at the top and runs 100 degrees clockwise.
        p.drawArc(halka, 90 * 16, -100 * 16);
        x += 22;
    }
    if (!ikon.isEmpty()) {
        ikonCiz(p, ikon, {x, height() / 2.0 - 8}, 16, isEnabled() ? renk.yazi : R::menuKenar);
        x += 23;
    }
    const double g = QFontMetricsF(font()).horizontalAdvance(text());
    p.setFont(font());
    p.setPen(renk.yazi);
    p.drawText(QRectF(x, 0, g + 2, height()), Qt::AlignVCenter | Qt::AlignLeft, text());
    if (kisayolGorunur()) {
        p.setOpacity(isEnabled() ? 1 : .55);
        kbdCiz(p, {std::round(x + g + 7), 8.5}, kisayol, koyuZemin);
    }
}

IkonDugmesi::IkonDugmesi(const QString &ikon, const QString &ipucu, int boy, int ikonBoyu, const QColor &renk,
                         const QColor &uzeri)
    : ikon(ikon)
    , ikonBoyu(ikonBoyu)
    , renk(renk)
    , uzeri(uzeri)
{
    setFixedSize(boy, boy);
    setCursor(Qt::PointingHandCursor);
    // Repaints when the pointer enters or leaves; `paintEvent` reads `underMouse`.
    setAttribute(Qt::WA_Hover);
    setFocusPolicy(Qt::TabFocus);
    setAccessibleName(ipucu);
    ipucuVer(this, ipucu);
}
void IkonDugmesi::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    if (underMouse() || isDown())
        yuvarlak(p, rect(), 7, uzeri);
    if (odakHalkasi(this))
        yuvarlak(p, rect(), 7, {}, R::marka, 2);
    const QPointF yarim(ikonBoyu / 2.0, ikonBoyu / 2.0);
    ikonCiz(p, ikon, QRectF(rect()).center() - yarim, ikonBoyu, renk);
}

DilimliSecim::DilimliSecim(const QStringList &dilimler, int secili) : dilimler(dilimler), secili(secili)
{
    setFont(yaziTipi(13, QFont::Medium));
    setCursor(Qt::PointingHandCursor);
    setFocusPolicy(Qt::TabFocus);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    setAccessibleName(dilimler.value(secili));
}
// For the program: it changes the choice without emitting `degisti`. The caller keeps `dilim` in
// range.
void DilimliSecim::sec(int dilim)
{
    secili = dilim;
    setAccessibleName(dilimler.value(dilim));
    update();
}
void DilimliSecim::kullaniciSecti(int dilim)
{
    // The arrow keys pass the neighbour unchecked, so this is what stops them at both ends: with
    // three segments, Right on index 2 asks for 3 and nothing happens. A click on the chosen
    // segment emits nothing either.
    if (dilim == secili || dilim < 0 || dilim >= dilimler.size())
        return;
    sec(dilim);
    emit degisti(dilim);
}
QList<double> DilimliSecim::kenarlar() const
{
    // One edge more than there are segments. Texts 40.2 and 50 wide give 3, then 3 + 41 + 24 = 68,
    // then 68 + 50 + 24 = 142; the last edge plus 3 makes the width of 145.
    QList<double> k{3};
    for (const auto &d : dilimler)
        k << k.last() + std::ceil(QFontMetricsF(font()).horizontalAdvance(d)) + 24;
    return k;
}
QSize DilimliSecim::sizeHint() const { return {int(kenarlar().last()) + 3, 34}; }
void DilimliSecim::mousePressEvent(QMouseEvent *e)
{
    const auto k = kenarlar();
    // The left edge belongs to a segment and the right one to the next, so no point hits two. The
    // margin of 3 at either side hits none.
    for (int i = 0; i < dilimler.size(); ++i)
        if (e->position().x() >= k[i] && e->position().x() < k[i + 1])
            return kullaniciSecti(i);
}
void DilimliSecim::keyPressEvent(QKeyEvent *e)
{
    if (e->key() == Qt::Key_Right)
        return kullaniciSecti(secili + 1);
    if (e->key() == Qt::Key_Left)
        return kullaniciSecti(secili - 1);
    // Other keys go on to the parent, so that shortcuts and Tab still work there.
    e->ignore();
}
void DilimliSecim::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    yuvarlak(p, rect(), 7, R::yuzey, odakHalkasi(this) ? R::marka : R::dugmeKenar, odakHalkasi(this) ? 2 : 1);
    p.setFont(font());
    const auto k = kenarlar();
    for (int i = 0; i < dilimler.size(); ++i) {
        const QRectF r(k[i], 3, k[i + 1] - k[i], height() - 6);
        if (i == secili)
            yuvarlak(p, r, 5, R::marka);
        p.setPen(i == secili ? QColor(Qt::white) : R::etiket);
        p.drawText(r, Qt::AlignCenter, dilimler[i]);
    }
}
