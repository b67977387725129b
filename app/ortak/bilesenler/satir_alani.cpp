#include "satir_alani.h"

// Around the widget of a row: the line below it, and its colour under the pointer or the arrow keys.
class SatirAlani::Satir : public QWidget {
public:
    Satir(SatirAlani &alan, QWidget *icerik) : QWidget(alan.viewport()), icerik(icerik), alan(alan)
    {
        setLayout(pay(satir({esnek(icerik)}), 0, 0, 0, 1));
        setAttribute(Qt::WA_Hover);
        setCursor(Qt::PointingHandCursor);
        for (auto *dugme : findChildren<QAbstractButton *>())
            dugme->setAttribute(Qt::WA_NoMousePropagation); // a grey one opens nothing
    }
    // Another record must not get the press or the key that was meant for the former one.
    void ver(int yeniSira, const QString &yeniId)
    {
        sira = yeniSira;
        if (std::exchange(id, yeniId) == yeniId)
            return;
        for (auto *dugme : findChildren<QAbstractButton *>())
            dugme->setDown(false);
        basili = false;
        if (isAncestorOf(QApplication::focusWidget()))
            alan.setFocus();
    }

    QWidget *const icerik;
    int sira = -1;
    QString id;

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        const bool secili = sira == alan.seciliSatir && alan.hasFocus();
        if (secili || underMouse())
            p.fillRect(rect(), secili ? R::secim : R::c(0xF3F7FB));
        p.fillRect(0, height() - 1, width(), 1, R::inceAyirac);
    }
    void mousePressEvent(QMouseEvent *e) override { basili = e->button() == Qt::LeftButton; }
    void mouseReleaseEvent(QMouseEvent *e) override
    {
        if (std::exchange(basili, false) && rect().contains(e->position().toPoint())) {
            alan.sec(sira);
            emit alan.acildi(sira);
        }
    }

private:
    SatirAlani &alan;
    bool basili = false;
};

// Below the last row: there the assistant's round button floats over the window's corner.
static constexpr int serbestKose = 60;

SatirAlani::SatirAlani(SatirBicimi bicim) : bicim(std::move(bicim))
{
    setFrameShape(NoFrame);
    setFocusPolicy(Qt::StrongFocus);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn); // the rows keep their width
    viewport()->setAutoFillBackground(false);
    setMinimumHeight(120);
}

void SatirAlani::ver(const QStringList &yeni)
{
    const QString secilen = idler.value(seciliSatir);
    idler = yeni;
    seciliSatir = secilen.isEmpty() ? -1 : int(idler.indexOf(secilen));
    yenile();
}

void SatirAlani::yenile()
{
    for (Satir *s : std::as_const(satirlar))
        s->sira = -1;
    yerlestir();
}

void SatirAlani::yerlestir()
{
    const int boy = satirBoyu();
    const int sayi = int(idler.size());
    QScrollBar *cubuk = verticalScrollBar();
    {
        const QSignalBlocker sus(cubuk);
        cubuk->setSingleStep(boy / 2);
        cubuk->setPageStep(viewport()->height());
        const int tasan = sayi * boy - viewport()->height();
        cubuk->setRange(0, tasan > 0 ? tasan + serbestKose : 0);
    }
    while (satirlar.size() < std::min(sayi, viewport()->height() / boy + 2)) {
        satirlar << new Satir(*this, bicim.yap());
        for (Satir *s : std::as_const(satirlar)) // their places have changed with their number
            s->sira = -1;
    }
    const int ilk = cubuk->value() / boy;
    const int kac = int(satirlar.size());
    for (int i = ilk; i < ilk + kac; ++i) {
        Satir *s = satirlar[i % kac];
        s->setVisible(i < sayi);
        if (i >= sayi)
            continue;
        s->setGeometry(0, i * boy - cubuk->value(), viewport()->width(), boy);
        if (s->sira != i) {
            s->ver(i, idler[i]);
            bicim.goster(s->icerik, i);
        }
    }
}

void SatirAlani::sec(int sira)
{
    seciliSatir = sira;
    const int boy = satirBoyu();
    QScrollBar *cubuk = verticalScrollBar();
    cubuk->setValue(std::clamp(cubuk->value(), (sira + 1) * boy - viewport()->height(), sira * boy));
    seciliyiCiz();
}
void SatirAlani::seciliyiCiz()
{
    for (Satir *s : std::as_const(satirlar))
        s->update();
}

void SatirAlani::keyPressEvent(QKeyEvent *e)
{
    const int son = int(idler.size()) - 1;
    const int sayfa = std::max(1, viewport()->height() / satirBoyu());
    const QHash<int, int> varilan{{Qt::Key_Down, seciliSatir + 1},         {Qt::Key_Up, seciliSatir - 1},
                                  {Qt::Key_PageDown, seciliSatir + sayfa}, {Qt::Key_PageUp, seciliSatir - sayfa},
                                  {Qt::Key_Home, 0},                       {Qt::Key_End, son}};
    if (const auto sira = varilan.constFind(e->key()); sira != varilan.cend() && son >= 0)
        return sec(std::clamp(*sira, 0, son));
    if ((e->key() != Qt::Key_Return && e->key() != Qt::Key_Enter) || seciliSatir < 0)
        return e->ignore();
    if (!e->isAutoRepeat())
        emit acildi(seciliSatir);
}
