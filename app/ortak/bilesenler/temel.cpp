/*
 * Holds the small widgets that pages are put together from, and a few helpers for tooltips, labels
 * and focus. Cizim joins a size with a paint function, and the icons and the line differ only in
 * the function that they give it. Yazi leaves the painting to QLabel unless its text has to be cut
 * or made smaller. Kaydirma takes its height from the layout inside it, so it has to tell the
 * layout around it when that content changes.
 */
#include "temel.h"

#include "istemsiz_basis.h"

Yazi::Yazi(const QString &metin, const QFont &tip, const QColor &renk, bool kisalt) : kisalt(kisalt)
{
    setTextFormat(Qt::PlainText);
    setForegroundRole(QPalette::WindowText); // inside a button too
    setText(metin);
    setFont(tip);
    renkVer(renk);
    if (kisalt)
        setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
}
Yazi *Yazi::sarili()
{
    setWordWrap(true);
    return this;
}

// Such a text costs four times as much as another one, so it becomes one only when somebody points at it: totals are
// built anew with every key.
namespace {
// Belongs to the label that it watches. The first time the pointer enters or a button goes down,
// it makes the text selectable and removes itself; returning false lets the label handle that same
// event, so a drag can start with it.
class SecilebilirYapan : public QObject {
public:
    explicit SecilebilirYapan(QLabel *yazi) : QObject(yazi), yazi(yazi) { yazi->installEventFilter(this); }

protected:
    bool eventFilter(QObject *, QEvent *e) override
    {
        if (e->type() == QEvent::Enter || e->type() == QEvent::MouseButtonPress) {
            yazi->removeEventFilter(this);
            yazi->setTextInteractionFlags(Qt::TextSelectableByMouse | Qt::TextSelectableByKeyboard);
            // It is still running inside its own event filter here, so it can't be deleted at
            // once.
            deleteLater();
        }
        return false;
    }

private:
    QLabel *const yazi;
};
} // namespace
Yazi *Yazi::secilebilir()
{
    new SecilebilirYapan(this);
    return this;
}
void Yazi::renkVer(const QColor &renk)
{
    QPalette p = palette();
    p.setColor(QPalette::WindowText, renk);
    setPalette(p);
}
QSize Yazi::minimumSizeHint() const
{
    const QSize boy = QLabel::minimumSizeHint();
    // A text that may be cut lets the layout squeeze it down to 24 pixels; with QLabel's own
    // minimum it would push its neighbours instead.
    return kisalt ? QSize(24, boy.height()) : boy;
}
void Yazi::paintEvent(QPaintEvent *e)
{
    const QRectF yer = contentsRect();
    // A line that is aligned to the right and doesn't wrap counts as a figure. The check of the
    // width also keeps the scale below from becoming 0.
    const bool rakam = !kisalt && alignment() & Qt::AlignRight && !wordWrap() && yer.width() > 0;
    const double gereken = rakam ? QFontMetricsF(font()).horizontalAdvance(text()) : 0;
    if (!kisalt && (!rakam || gereken <= yer.width()))
        return QLabel::paintEvent(e);
    QPainter p(this);
    p.setPen(palette().color(QPalette::WindowText));
    if (kisalt)
        return p.drawText(contentsRect(), int(alignment()) | Qt::TextSingleLine,
                          fontMetrics().elidedText(text(), Qt::ElideRight, width()));
    // A figure is never cut, which would make it another one, but gets smaller.
    p.translate(yer.right(), yer.center().y());
    // A figure that needs 120 pixels and has 90 is drawn at 0.75 in both directions, so the digits
    // keep their shape. The origin lies at the right edge, half way down, which is why the
    // rectangle begins at -gereken.
    p.scale(yer.width() / gereken, yer.width() / gereken);
    p.drawText(QRectF(-gereken, -yer.height(), gereken, 2 * yer.height()), Qt::AlignVCenter | Qt::TextSingleLine,
               text());
}

void Dugme::keyPressEvent(QKeyEvent *e)
{
    // An ignored key goes on to the parent widget and doesn't press the button.
    if (okuyucununTusu(e))
        return e->ignore();
    if (e->key() == Qt::Key_Return || e->key() == Qt::Key_Enter)
        return click();
    QAbstractButton::keyPressEvent(e);
}
bool harfYazar(const QKeyEvent *e)
{
    const bool komut = e->modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier);
    return !komut && !e->text().isEmpty() && e->text().front().isLetterOrNumber();
}
QString ipucuMetni(const QString &duzMetin)
{
    const QStringList satirlar = duzMetin.split('\n');
    const bool uzun = std::any_of(satirlar.begin(), satirlar.end(), [](const QString &s) { return s.size() > 70; });
    if (!uzun && !Qt::mightBeRichText(duzMetin))
        return duzMetin;
    // Only marked-up tooltips wrap.
    const QString bosluklar = uzun ? "pre-wrap" : "pre";
    // Escaping shows "<b>" as it was typed. Both styles keep the line breaks; only with a line of
    // more than 70 characters may the text wrap as well.
    return "<p style='white-space:" + bosluklar + "'>" + duzMetin.toHtmlEscaped() + "</p>";
}
void ipucuVer(QWidget *w, const QString &duzMetin) { w->setToolTip(ipucuMetni(duzMetin)); }
bool odakHalkasi(const QWidget *w) { return w->hasFocus() && w->window()->testAttribute(Qt::WA_KeyboardFocusChange); }
QString menuMetni(QString duzMetin) { return duzMetin.replace('&', "&&"); }

Cizim::Cizim(QSizeF boy, Islev ciz) : ciz(std::move(ciz))
{
    // Rounded up, so a width of 16.2 takes 17 pixels and its edge isn't cut off.
    if (boy.width() > 0)
        setFixedWidth(qCeil(boy.width()));
    if (boy.height() > 0)
        setFixedHeight(qCeil(boy.height()));
}
void Cizim::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    p.setRenderHint(QPainter::Antialiasing);
    ciz(p, rect());
}

VIkon::VIkon(const QString &ikon, const QColor &renk, double boyut, double kalinlik)
    : Cizim({boyut, boyut}, [=](QPainter &p, const QRectF &) { ikonCiz(p, ikon, {}, boyut, renk, kalinlik); })
{
}
// The function reads the member and not the parameter, so renkVer() shows at the next painting.
// The base is built before `renk` is set, which does no harm as nothing is painted until later.
IkonKare::IkonKare(const QString &ikon, const QColor &renk, double boyut, double ikonBoyutu)
    : Cizim({boyut, boyut},
            [=, this](QPainter &p, const QRectF &r) { ikonKareCiz(p, r, ikon, this->renk, ikonBoyutu); })
    , renk(renk)
{
}
void IkonKare::renkVer(const QColor &yeni)
{
    renk = yeni;
    update();
}
QWidget *cizgi(const QColor &renk)
{
    return new Cizim({0, 1}, [=](QPainter &p, const QRectF &r) { p.fillRect(r, renk); });
}

Rozet::Rozet(const QString &metin, RozetTuru tur) : metin(metin), tur(tur)
{
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    setAccessibleName(metin);
}
void Rozet::ver(const QString &yeniMetin, RozetTuru yeniTur)
{
    metin = yeniMetin;
    tur = yeniTur;
    setAccessibleName(metin);
    // The size policy is fixed, so a longer text only gets its room when the layout asks
    // sizeHint() again.
    updateGeometry();
    update();
}
QSize Rozet::sizeHint() const
{
    const QSizeF boy = rozetBoyu(metin);
    return {qCeil(boy.width()), qCeil(boy.height())};
}
void Rozet::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    rozetCiz(p, {0, 0}, metin, tur);
}

Kaydirma::Kaydirma(QLayout *govde)
{
    auto *w = new QWidget;
    w->setLayout(govde);
    setWidget(w);
    setWidgetResizable(true);
    setFrameShape(NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setFocusPolicy(Qt::NoFocus);
    // setWidget() switches this on for the content, so it is switched off after that call; what
    // lies behind the area then shows through.
    w->setAutoFillBackground(false);
    viewport()->setAutoFillBackground(false);
    QSizePolicy s(QSizePolicy::Expanding, QSizePolicy::Preferred);
    s.setHeightForWidth(true);
    setSizePolicy(s);
}
bool Kaydirma::eventFilter(QObject *o, QEvent *e)
{
    if (o == widget() && e->type() == QEvent::LayoutRequest) // what is around it makes room for more
        updateGeometry();
    // The base class adjusts the content and the scroll bars in here, so it gets the event in
    // either case.
    return QScrollArea::eventFilter(o, e);
}
int Kaydirma::heightForWidth(int w) const
{
    const QLayout *govde = widget()->layout();
    // Wrapped texts need more height in a narrower page, so the layout is asked for this very
    // width.
    return govde->hasHeightForWidth() ? govde->totalHeightForWidth(w) : widget()->sizeHint().height();
}
