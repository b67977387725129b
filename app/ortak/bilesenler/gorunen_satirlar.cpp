/*
 * Shows a long list with few widgets, by giving the rows that leave the view to the records that
 * enter it. yerlestir does this after a scroll, a resize, a new list or a choice; between calls a
 * row is either in gorunenler or, as a spare, in bostakiler. The choice is kept as an index and as
 * an id, so that ver can find it again. Mouse and keyboard both choose through sec and open
 * through seciliyiAc.
 */
#include "gorunen_satirlar.h"

#include "istemsiz_basis.h"

#include <QAccessible>

static QString kimlik(const QJsonObject &kayit) { return kayit["id"].toVariant().toString(); }

// ---------------------------------------------------------------- a row
GorunenSatir::GorunenSatir()
{
    setCursor(Qt::PointingHandCursor);
    setAttribute(Qt::WA_Hover);
    setFocusPolicy(Qt::NoFocus);
}

void GorunenSatir::ver(const QJsonObject &yeni, bool seciliMi)
{
    if (std::exchange(secili, seciliMi) != seciliMi)
        update();
    if (gosterilen == yeni)
        return;
    gosterilen = yeni;
    setAccessibleName(okunan());
    update();
}

void GorunenSatir::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    if (secili || underMouse())
        p.fillRect(rect(), secili ? R::secim : R::c(0xEDF3FA));
    if (y())
        p.fillRect(0, 0, width(), 1, R::inceAyirac);
    ciz(p);
}

// ---------------------------------------------------------------- the list
GorunenSatirlar::GorunenSatirlar(const QString &ad, std::function<GorunenSatir *()> yap)
    : yap(std::move(yap))
    , govde(new QWidget)
    , olcu(yeniSatir())
{
    // The measuring row is a spare like the others. It can be made in the initialisers because yap
    // and govde are declared before olcu.
    bostakiler << olcu;
    setWidget(govde);
    setWidgetResizable(true);
    setFrameShape(NoFrame);
    setAccessibleName(ad);
    setFocusPolicy(Qt::StrongFocus);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    govde->setAutoFillBackground(false);
    viewport()->setAutoFillBackground(false);
    connect(verticalScrollBar(), &QScrollBar::valueChanged, this, &GorunenSatirlar::yerlestir);
}

GorunenSatir *GorunenSatirlar::yeniSatir()
{
    GorunenSatir *satir = yap();
    satir->setParent(govde);
    satir->hide();
    // What was pressed is opened, also when another record has come to lie under the finger since.
    connect(satir, &QAbstractButton::pressed, this, [=] { satir->setProperty("basilan", kimlik(satir->kayit())); });
    connect(satir, &QAbstractButton::clicked, this, [=, this] {
        if (satir->property("basilan").toString() != kimlik(satir->kayit()))
            return;
        for (qsizetype i = 0; i < kayitlar.size(); ++i)
            if (kimlik(kayitlar[i]) == kimlik(satir->kayit()))
                sec(i);
        seciliyiAc();
    });
    return satir;
}

void GorunenSatirlar::ver(const QList<QJsonObject> &yeni)
{
    kayitlar = yeni;
    // When the chosen record is absent, secilenId stays, so a later list that has it again gets
    // the choice back.
    secilen = -1;
    for (qsizetype i = 0; i < kayitlar.size() && !secilenId.isEmpty() && secilen < 0; ++i)
        if (kimlik(kayitlar[i]) == secilenId)
            secilen = i;
    boyVer();
    updateGeometry();
    yerlestir();
}

void GorunenSatirlar::basaDon()
{
    secilenId.clear();
    secilen = -1;
    verticalScrollBar()->setValue(0);
    // setValue moves the rows only when the value changes; with the list already at 0, the old
    // choice would stay painted.
    yerlestir();
}

void GorunenSatirlar::seciliyiAc()
{
    if (secilen >= 0)
        emit acildi(kayitlar[secilen]);
}

QSize GorunenSatirlar::sizeHint() const // a layout can't take more
{
    return {300, int(std::min<qsizetype>(kayitlar.size() * satirBoyu(), 100'000))};
}
QSize GorunenSatirlar::minimumSizeHint() const
{
    return {100, int(std::min<qsizetype>(kayitlar.size(), 2)) * satirBoyu()};
}

void GorunenSatirlar::boyVer()
{
    constexpr int serbestKose = 56; // so that the last row can be read beside the assistant's button
    const int boy = int(kayitlar.size()) * satirBoyu();
    // With rows of 80 in a height of 400, five take 400 and get no extra room, six take 480 and
    // become 536.
    govde->setMinimumHeight(boy > height() ? boy + serbestKose : boy);
}

void GorunenSatirlar::resizeEvent(QResizeEvent *e)
{
    // Comes first, because the base class fits the body and the scroll range to this minimum.
    boyVer();
    QScrollArea::resizeEvent(e);
    if (e->size().width() != e->oldSize().width())
        updateGeometry(); // narrow rows are higher
    yerlestir();
}

void GorunenSatirlar::yerlestir()
{
    const int boy = satirBoyu();
    const qsizetype ilk = verticalScrollBar()->value() / boy;
    // Two more for the rows cut at top and bottom: scrolled to 200, with rows of 80 and a height
    // of 450, rows 2 to 8 are laid out, and row 8 starts at 640, just before the end at 650.
    const qsizetype son = std::min<qsizetype>(kayitlar.size(), ilk + viewport()->height() / boy + 2);
    QHash<QString, GorunenSatir *> kalanlar;
    for (qsizetype i = ilk; i < son; ++i) // a row keeps its widget while it is in view
        if (GorunenSatir *satir = gorunenler.take(kimlik(kayitlar[i])))
            kalanlar.insert(kimlik(kayitlar[i]), satir);
    // What is left has gone out of view. It becomes spare before the second pass, which would
    // otherwise make new widgets while these lie unused.
    bostakiler += gorunenler.values();
    gorunenler = kalanlar;
    for (qsizetype i = ilk; i < son; ++i) {
        GorunenSatir *&satir = gorunenler[kimlik(kayitlar[i])];
        if (!satir)
            satir = bostakiler.isEmpty() ? yeniSatir() : bostakiler.takeLast();
        satir->setGeometry(0, int(i) * boy, viewport()->width(), boy);
        satir->ver(kayitlar[i], i == secilen);
        satir->show();
    }
    for (GorunenSatir *satir : std::as_const(bostakiler))
        satir->hide();
}

// ---------------------------------------------------------------- the keyboard
void GorunenSatirlar::sec(qsizetype sira)
{
    if (kayitlar.isEmpty())
        return;
    secilen = std::clamp<qsizetype>(sira, 0, kayitlar.size() - 1);
    secilenId = kimlik(kayitlar[secilen]);
    const int ust = int(secilen) * satirBoyu();
    QScrollBar *cubuk = verticalScrollBar();
    // Scrolls no further than needed: with rows of 80 in a height of 400, row 7 is in full view
    // from 240 to 560, so 0 becomes 240 and 300 stays.
    cubuk->setValue(std::clamp(cubuk->value(), ust + satirBoyu() - viewport()->height(), ust));
    yerlestir();
    // Rows don't take the focus themselves, so a screen reader has to be told which one is meant.
    if (GorunenSatir *satir = gorunenler.value(secilenId)) {
        QAccessibleEvent olay(satir, QAccessible::Focus);
        QAccessible::updateAccessibility(&olay);
    }
}

void GorunenSatirlar::keyPressEvent(QKeyEvent *e)
{
    const int sayfa = std::max(1, viewport()->height() / satirBoyu() - 1);
    switch (e->key()) {
    case Qt::Key_Down:
        return sec(secilen + 1);
    case Qt::Key_Up:
        return sec(secilen - 1);
    case Qt::Key_PageDown:
        return sec(secilen + sayfa);
    case Qt::Key_PageUp:
        return sec(secilen - sayfa);
    case Qt::Key_Home:
        return sec(0);
    case Qt::Key_End:
        return sec(kayitlar.size() - 1);
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_Space:
        if (!e->isAutoRepeat() && !okuyucununTusu(e))
            seciliyiAc();
        return;
    default:
        e->ignore();
    }
}

void GorunenSatirlar::focusInEvent(QFocusEvent *e)
{
    QScrollArea::focusInEvent(e);
    // A mouse click chooses its own row, so only Tab begins with the top one in view.
    if (secilen < 0 && (e->reason() == Qt::TabFocusReason || e->reason() == Qt::BacktabFocusReason))
        sec(verticalScrollBar()->value() / satirBoyu());
}
