/*
 * Shows records through a small pool of row widgets that are reused as the list scrolls. New
 * records, scrolling and resizing all end in yerlestir, which sets up the scroll bar, adds widgets
 * until the view is covered, then places and fills them. A widget's sira ties it to a record, and
 * -1 marks its content as stale, so that the next yerlestir fills it again. Clicks and keys choose
 * a row through sec, and seciliyiAc emits acildi for it.
 */
#include "satir_alani.h"

#include "istemsiz_basis.h"

#include <QAccessible>

static constexpr int listeSonu = 60; // free after the last row: there the assistant's round button floats

// Around the widget of a row: the line below it, and its colour under the pointer or the arrow keys.
class SatirAlani::Satir : public QAbstractButton {
public:
    Satir(SatirAlani &alan, QWidget *icerik) : QAbstractButton(alan.viewport()), icerik(icerik), alan(alan)
    {
        setLayout(pay(satir({esnek(icerik)}), 0, 0, 0, 1));
        setAttribute(Qt::WA_Hover);
        setCursor(Qt::PointingHandCursor);
        setFocusPolicy(Qt::NoFocus);
        for (auto *dugme : icerik->findChildren<QAbstractButton *>())
            dugme->setAttribute(Qt::WA_NoMousePropagation); // a grey one opens nothing
        connect(this, &QAbstractButton::clicked, &alan, [this] {
            this->alan.sec(sira);
            this->alan.seciliyiAc();
        });
    }
    void ver(int yeniSira, const QString &yeniId)
    {
        sira = yeniSira;
        // Only a change of id drops a press or the focus; refreshing the same record, as yenile
        // does, leaves both alone.
        if (std::exchange(id, yeniId) != yeniId)
            birak();
        alan.bicim.goster(icerik, sira);
        setAccessibleName(icerik->accessibleName());
        setAccessibleDescription(icerik->accessibleDescription());
    }

    int sira = -1;

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        const bool secili = sira == alan.seciliSatir;
        if (secili || underMouse())
            p.fillRect(rect(), secili ? R::secim : R::c(0xF3F7FB));
        if (sira + 1 < alan.idler.size())
            p.fillRect(0, height() - 1, width(), 1, R::inceAyirac);
    }

private:
    void birak() // another record must not get the press or the key that was meant for the former one
    {
        setDown(false);
        for (auto *dugme : icerik->findChildren<QAbstractButton *>())
            dugme->setDown(false);
        if (isAncestorOf(QApplication::focusWidget()))
            alan.setFocus();
    }

    QWidget *const icerik;
    SatirAlani &alan;
    QString id;
};

SatirAlani::SatirAlani(SatirBicimi bicim) : bicim(std::move(bicim))
{
    setFrameShape(NoFrame);
    setFocusPolicy(Qt::StrongFocus);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn); // the rows keep their width
    viewport()->setAutoFillBackground(false);
}

void SatirAlani::ver(const QStringList &yeni)
{
    // The choice follows the record's id: if the chosen row 2 comes back as row 5, 5 is chosen,
    // and if its id is gone, indexOf gives -1, which means none.
    const QString secilen = idler.value(seciliSatir);
    idler = yeni;
    seciliSatir = secilen.isEmpty() ? -1 : int(idler.indexOf(secilen));
    updateGeometry();
    yenile();
}

void SatirAlani::yenile()
{
    for (Satir *s : std::as_const(satirlar))
        s->sira = -1;
    yerlestir();
}

void SatirAlani::basaDon()
{
    seciliSatir = -1;
    verticalScrollBar()->setValue(0);
    seciliyiCiz();
}

void SatirAlani::seciliyiAc()
{
    if (seciliSatir >= 0)
        emit acildi(seciliSatir);
}

QSize SatirAlani::sizeHint() const
{
    // Kept so that resizeEvent can tell when the real width leads to another row height than this
    // hint assumed.
    soylenenBoy = satirBoyu();
    return {400, int(std::min<qsizetype>(idler.size() * soylenenBoy, 5000))}; // more than any screen has
}

void SatirAlani::resizeEvent(QResizeEvent *)
{
    yerlestir();
    if (satirBoyu() != soylenenBoy)
        updateGeometry();
}

void SatirAlani::yerlestir()
{
    const int boy = satirBoyu();
    const int sayi = int(idler.size());
    QScrollBar *cubuk = verticalScrollBar();
    cubuk->setSingleStep(boy / 2);
    cubuk->setPageStep(viewport()->height());
    const int tasan = sayi * boy - viewport()->height();
    cubuk->setRange(0, tasan > 0 ? tasan + listeSonu : 0);
    // A view of 300 with rows of 74 gets 300 / 74 + 2 = 6 widgets, because scrolled by 73 it
    // touches rows 0 to 5.
    while (satirlar.size() < std::min(sayi, viewport()->height() / boy + 2)) {
        satirlar << new Satir(*this, bicim.yap());
        for (Satir *s : std::as_const(satirlar)) // their places have changed with their number
            s->sira = -1;
    }
    // Read only after setRange, which lowers the value if the list has become shorter.
    const int ilk = cubuk->value() / boy;
    const int kac = int(satirlar.size());
    for (int i = ilk; i < ilk + kac; ++i) {
        // With 6 widgets, scrolling from row 0 to row 1 hands the widget of row 0 to row 6; the
        // others keep their records and just move.
        Satir *s = satirlar[i % kac];
        s->setVisible(i < sayi);
        if (i >= sayi)
            continue;
        s->setGeometry(0, i * boy - cubuk->value(), viewport()->width(), boy);
        if (s->sira != i)
            s->ver(i, idler[i]);
    }
}

void SatirAlani::sec(int sira)
{
    seciliSatir = sira;
    const int boy = satirBoyu();
    QScrollBar *cubuk = verticalScrollBar();
    const int alt = (sira + 1) * boy + (sira + 1 == idler.size() ? listeSonu : 0);
    const int ust = sira * boy;
    // For row 5 of 10, with rows of 74 and a view of 300, values from 144 to 370 show it whole: 0
    // becomes 144, 200 stays. std::min keeps the lower bound from passing the upper one when the
    // view is shorter than the row.
    cubuk->setValue(std::clamp(cubuk->value(), std::min(ust, alt - viewport()->height()), ust));
    seciliyiCiz();
    // setValue has already run yerlestir through scrollContentsBy, so a row that was out of view
    // has its widget by now.
    const auto satir = std::ranges::find(satirlar, sira, &Satir::sira);
    if (satir != satirlar.end()) {
        QAccessibleEvent olay(*satir, QAccessible::Focus);
        QAccessible::updateAccessibility(&olay);
    }
}
void SatirAlani::seciliyiCiz()
{
    for (Satir *s : std::as_const(satirlar))
        s->update();
}

void SatirAlani::keyPressEvent(QKeyEvent *e)
{
    static const QSet<int> acanlar{Qt::Key_Return, Qt::Key_Enter, Qt::Key_Space};
    const bool okuyucudan = okuyucununTusu(e); // it is to see every letter
    const int son = int(idler.size()) - 1;
    const int sayfa = std::max(1, viewport()->height() / satirBoyu());
    const QHash<int, int> varilan{{Qt::Key_Down, seciliSatir + 1},         {Qt::Key_Up, seciliSatir - 1},
                                  {Qt::Key_PageDown, seciliSatir + sayfa}, {Qt::Key_PageUp, seciliSatir - sayfa},
                                  {Qt::Key_Home, 0},                       {Qt::Key_End, son}};
    // With none chosen, Down gives 0 and Up gives -2, which is clamped to 0. An empty list has son
    // = -1, which must not reach the clamp.
    if (const auto sira = varilan.constFind(e->key()); sira != varilan.cend() && son >= 0)
        return sec(std::clamp(*sira, 0, son));
    if (!acanlar.contains(e->key()) || seciliSatir < 0)
        return e->ignore();
    if (!e->isAutoRepeat() && !okuyucudan)
        seciliyiAc();
}

void SatirAlani::focusInEvent(QFocusEvent *e)
{
    const bool sekmeyle = e->reason() == Qt::TabFocusReason || e->reason() == Qt::BacktabFocusReason;
    // Tabbing in chooses the topmost row, even one partly scrolled out: at 100 with rows of 74
    // that is row 1.
    if (sekmeyle && seciliSatir < 0 && !idler.isEmpty())
        sec(verticalScrollBar()->value() / satirBoyu());
}
