/*
 * Holds the widgets and painting helpers that draw themselves instead of relying on a style. The
 * widgets take their colours and sizes when they are made and work out the rest while painting.
 * The helpers draw with the caller's painter, and yaz and sayiRozeti leave their font and pen set
 * on it, so a caller has to set its own again before drawing more text.
 */
#include "kabuk_parcalari.h"

BoyaliDugme::BoyaliDugme(const QString &ad, QSize boy, Islev ciz, const QColor &odakRengi)
    : ciz(std::move(ciz))
    , odakRengi(odakRengi)
{
    setAccessibleName(ad);
    setFixedHeight(boy.height());
    if (boy.width())
        setFixedWidth(boy.width());
    // Repaints the button when the mouse enters or leaves; the look under the mouse is decided
    // only while painting.
    setAttribute(Qt::WA_Hover);
    setCursor(Qt::PointingHandCursor);
    // A click leaves the keyboard where it was; only Tab brings it here.
    setFocusPolicy(Qt::TabFocus);
}
void BoyaliDugme::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    p.setRenderHint(QPainter::Antialiasing);
    if (!isEnabled())
        p.setOpacity(.55);
    // A button that has moved away from the mouse hears of it only when that moves.
    ciz(p, rect(), isEnabled() && underMouse() && rect().contains(mapFromGlobal(QCursor::pos())));
    // The line is 2 wide and centred on a rectangle 1 inside the edge, so it just reaches the edge
    // without being cut.
    if (odakHalkasi(this))
        yuvarlak(p, QRectF(rect()).adjusted(1, 1, -1, -1), 7, {}, odakRengi, 2);
}

void markaGecisi(QPainter &p, const QRectF &r)
{
    QLinearGradient gecis(r.topLeft(), r.topRight());
    gecis.setStops({{0, R::c(0x0A4F96)}, {.55, R::marka}, {1, R::c(0x1A83DB)}});
    p.fillRect(r, gecis);
}
Serit::Serit(const QColor &renk, QLayout *l) : renk(renk)
{
    if (l)
        setLayout(l);
}
void Serit::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    // An invalid colour, such as QColor(), asks for the gradient.
    if (renk.isValid())
        p.fillRect(rect(), renk);
    else
        markaGecisi(p, rect());
}

// ---------------------------------------------------------------- logo and ring
Logo::Logo(Renk renk, int boy) : kaynak(renk == beyaz ? ":/logo/zelmora_beyaz.png" : ":/logo/zelmora_renkli.png")
{
    // Multiplying first keeps the whole-number division from coarsening the proportions: a picture
    // of 250 by 100 at a height of 30 becomes 75 wide, where 250 / 100 * 30 would give 60.
    setFixedSize(kaynak.width() * boy / kaynak.height(), boy);
    setAccessibleName("Zelmora");
}
void Logo::paintEvent(QPaintEvent *)
{
    const double oran = devicePixelRatioF();
    // Scaling is done again only when the pixel ratio changes, for example on another screen. At a
    // height of 30 and a ratio of 1.5 the pixmap has 45 rows and is still drawn 30 high.
    if (resim.devicePixelRatio() != oran || resim.isNull()) {
        resim = QPixmap::fromImage(kaynak.scaledToHeight(qRound(height() * oran), Qt::SmoothTransformation));
        resim.setDevicePixelRatio(oran);
    }
    QPainter(this).drawPixmap(0, 0, resim);
}

Halka::Halka(int boy, const QColor &renk) : renk(renk) { setFixedSize(boy, boy); }
void Halka::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    p.setRenderHint(QPainter::Antialiasing);
    const double kalinlik = std::max(2.0, width() / 10.0);
    // Half of the line lies outside the circle's path, so the path has to keep away from the edge:
    // at 40 wide the line is 4 thick and ends 2 inside the widget.
    const QRectF r = QRectF(rect()).adjusted(kalinlik, kalinlik, -kalinlik, -kalinlik);
    p.setPen(QPen(R::saydam(renk, .25), kalinlik));
    p.drawEllipse(r);
    p.setPen(QPen(renk, kalinlik, Qt::SolidLine, Qt::RoundCap));
    // The angle comes from the clock and not from a counter, so late timer ticks don't slow the
    // ring. One turn takes 1100 ms; after 275 ms it stands at 90 degrees.
    const int derece = int(QDateTime::currentMSecsSinceEpoch() * 360 / 1100 % 360);
    // drawArc counts in sixteenths of a degree, and counter-clockwise when positive, so the minus
    // turns the arc clockwise.
    p.drawArc(r, -derece * 16, 100 * 16);
}

// ---------------------------------------------------------------- scrolling
namespace {
// Stands in for the area's own bar, which is hidden but still does the scrolling. Range and steps
// are copied from it, and the value is passed both ways.
class UsttekiCubuk : public QScrollBar {
public:
    explicit UsttekiCubuk(QAbstractScrollArea *alan) : QScrollBar(Qt::Vertical, alan), asil(alan->verticalScrollBar())
    {
        alan->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
        alan->installEventFilter(this);
        connect(asil, &QScrollBar::rangeChanged, this, &UsttekiCubuk::uydur);
        // The two connections don't chase each other, because setValue signals only a real change.
        connect(asil, &QScrollBar::valueChanged, this, &QScrollBar::setValue);
        connect(this, &QScrollBar::valueChanged, asil, &QScrollBar::setValue);
        uydur();
    }

protected:
    bool eventFilter(QObject *, QEvent *e) override
    {
        // The bar is in no layout and has to follow the area's size itself. Returning false lets
        // the area handle the event as well.
        if (e->type() == QEvent::Resize)
            uydur();
        return false;
    }

private:
    void uydur()
    {
        setPageStep(asil->pageStep());
        setRange(asil->minimum(), asil->maximum());
        setSingleStep(asil->singleStep());
        setVisible(asil->maximum() > asil->minimum());
        setGeometry(parentWidget()->width() - 12, 0, 12, parentWidget()->height());
    }

    QScrollBar *const asil;
};
} // namespace

// The area is the bar's parent and deletes it, so no pointer needs to be kept.
void cubuguUsteAl(QAbstractScrollArea *alan) { new UsttekiCubuk(alan); }

// ---------------------------------------------------------------- small parts
double yaz(QPainter &p, QPointF solUst, double boy, const QString &metin, const QFont &tip, const QColor &renk,
           double enCok)
{
    const QFontMetricsF olcu(tip);
    const QString kisa = olcu.elidedText(metin, Qt::ElideRight, enCok);
    const double genislik = olcu.horizontalAdvance(kisa);
    p.setFont(tip);
    p.setPen(renk);
    // The 2 extra are room for drawing only; the width returned is that of the text after cutting,
    // which lets a caller place what comes next.
    p.drawText(QRectF(solUst, QSizeF(genislik + 2, boy)), Qt::AlignVCenter | Qt::AlignLeft, kisa);
    return genislik;
}

void sayiRozeti(QPainter &p, double sag, double orta, int sayi)
{
    const QString metin = sayi > 99 ? "99+" : QString::number(sayi);
    const QFont tip = yaziTipi(10.5, QFont::Bold);
    // Never narrower than it is high, so with a radius of 9 a single digit sits in a circle and
    // "99+" in a longer pill.
    const double genislik = std::max(18.0, QFontMetricsF(tip).horizontalAdvance(metin) + 10);
    const QRectF r(sag - genislik, orta - 9, genislik, 18);
    yuvarlak(p, r, 9, R::turuncu);
    p.setFont(tip);
    p.setPen(Qt::white);
    p.drawText(r, Qt::AlignCenter, metin);
}

QIcon menuIkonu(const QString &ikon, const QColor &renk)
{
    QPixmap resim(60, 60);
    // Set before the painter starts, so that drawing happens in units of 20 by 20 while the
    // picture holds 60 by 60 pixels.
    resim.setDevicePixelRatio(3);
    resim.fill(Qt::transparent);
    QPainter p(&resim);
    ikonKareCiz(p, QRectF(0, 0, 20, 20), ikon.isEmpty() ? "belge" : ikon, renk, 12);
    // Painting has to end before the pixmap is turned into an icon.
    p.end();
    return resim;
}
