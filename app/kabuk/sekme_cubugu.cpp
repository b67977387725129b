/*
 * Draws the tab strip with a QTabBar that lies inside a clipping widget and is scrolled by being
 * moved. A new state comes in through goster and is copied into the bar; clicks and keys go out as
 * secildi or kapatilacak, and a tab disappears only when a later state lacks it. kayma counts the
 * pixels hidden at the left, and each scroll, resize or new state passes through yerlestir, which
 * keeps it in range.
 */
#include "sekme_cubugu.h"

#include "kabuk_parcalari.h"

static const QColor serit = R::c(0xD3DDE8);
static constexpr int boy = 36;
static constexpr int enCokYazi = 240;

// Qt's own tabs for keys and screen readers, painted here.
class SekmeCubugu::Sekmeler : public QTabBar {
public:
    explicit Sekmeler(SekmeCubugu *cubuk) : QTabBar(cubuk->gorus), cubuk(cubuk)
    {
        setExpanding(false);
        setUsesScrollButtons(false);
        setDrawBase(false);
        setMouseTracking(true);
        setAccessibleName("Açık sekmeler");
    }
    void goster(const SekmeDurumu &durum)
    {
        // Adding, removing and selecting tabs would otherwise emit currentChanged and come back as
        // a choice of the user.
        const QSignalBlocker sus(this);
        // Measured in bold for unselected tabs too, so no tab changes its width when the selection
        // moves.
        const QFontMetricsF olcu(tip(true));
        const int adet = int(durum.sekmeler.size());
        // Tabs are reused by position. When B is closed in A, B, C, the last one is removed and
        // the second is relabelled from B to C.
        while (count() > adet)
            removeTab(count() - 1);
        while (count() < adet)
            addTab({});
        for (int i = 0; i < adet; ++i) {
            const QString &ad = durum.sekmeler[i].ad;
            // The data holds the plain title; the tab's text has gone through menuMetni and can't
            // be compared with it.
            if (tabData(i).toString() == ad)
                continue;
            const double genislik = olcu.horizontalAdvance(ad);
            yaziGenislikleri.insert(ad, qCeil(std::min<double>(genislik, enCokYazi)));
            setTabData(i, ad);
            setTabText(i, menuMetni(ad));
            setTabToolTip(i, genislik > enCokYazi ? ipucuMetni(ad) : QString());
        }
        setCurrentIndex(durum.aktif);
    }

protected:
    QSize tabSizeHint(int i) const override
    {
        // 16 on each side of the title and 22 for the cross, which the first tab lacks: a title
        // 100 wide gives 132 there and 154 elsewhere.
        return {yaziGenislikleri.value(tabData(i).toString()) + 32 + (i ? 22 : 0), boy};
    }
    QSize minimumTabSizeHint(int i) const override { return tabSizeHint(i); }

    void paintEvent(QPaintEvent *e) override
    {
        QPainter p(this);
        for (int i = 0; i < count(); ++i)
            if (e->rect().intersects(tabRect(i)))
                ciz(p, i);
    }
    void mouseMoveEvent(QMouseEvent *e) override
    {
        fare = e->position();
        update();
    }
    void leaveEvent(QEvent *) override
    {
        fare = {-1, -1};
        update();
    }
    void mousePressEvent(QMouseEvent *e) override
    {
        const int i = tabAt(e->position().toPoint());
        if (i < 0)
            return;
        // The first tab has no cross, so a press at that spot selects it.
        const bool carpida = e->button() == Qt::LeftButton && i && carpi(i).contains(e->position());
        if (carpida || e->button() == Qt::MiddleButton)
            emit cubuk->kapatilacak(i);
        else if (e->button() == Qt::LeftButton)
            setCurrentIndex(i);
    }
    void wheelEvent(QWheelEvent *e) override { e->ignore(); } // the strip moves, the tab stays

private:
    static QFont tip(bool secili) { return yaziTipi(12.5, secili ? QFont::Bold : QFont::Normal); }
    QRectF carpi(int i) const // room to hit it
    {
        const QRectF r = tabRect(i);
        return {r.right() - 32, r.top() + 8, 21, 21};
    }
    void ciz(QPainter &p, int i) const
    {
        const QRectF r = tabRect(i);
        const bool secili = i == currentIndex();
        if (secili) {
            p.fillRect(r, R::zemin);
            p.fillRect(QRectF(r.x(), 0, r.width(), 3), R::turuncu);
        } else {
            if (r.contains(fare))
                p.fillRect(r.adjusted(0, 0, 0, -1), R::c(0xDDE5EE));
            p.fillRect(QRectF(r.right() - 1, 10, 1, 16), R::c(0xBAC7D6));
        }
        // One pixel more than was measured: a tab of 154 leaves 154 - 31 - 22 = 101 for a title of
        // 100.
        yaz(p, {r.x() + 16, 1}, boy - 1, tabData(i).toString(), tip(secili), secili ? R::metin : R::etiket,
            r.width() - 31 - (i ? 22 : 0));
        if (secili && hasFocus())
            yuvarlak(p, r.adjusted(2, 5, -2, -2), 5, {}, R::marka, 2);
        if (!i)
            return;
        const bool uzerinde = carpi(i).contains(fare);
        if (uzerinde)
            yuvarlak(p, carpi(i), 5, R::saydam(R::metin, .1));
        ikonCiz(p, "kapat", carpi(i).center() - QPointF(6, 6), 12, secili || uzerinde ? R::ikincil : R::ipucu, 2.2);
    }

    SekmeCubugu *const cubuk;
    QHash<QString, int> yaziGenislikleri; // measured once for each title
    QPointF fare{-1, -1};
};

// Sekmeler takes gorus as its parent, so gorus must stay declared before sekmeler in the class.
SekmeCubugu::SekmeCubugu()
    : gorus(new QWidget(this))
    , sekmeler(new Sekmeler(this))
    , sola(new IkonDugmesi("sol", "Önceki sekmeler", 28, 15))
    , saga(new IkonDugmesi("sag", "Sonraki sekmeler", 28, 15))
{
    setFixedHeight(boy);
    for (IkonDugmesi *d : {sola, saga}) {
        d->setParent(this);
        d->setFocusPolicy(Qt::NoFocus); // the arrow keys go from tab to tab
        connect(d, &QAbstractButton::clicked, this, [this, d] { kaydir(d == sola ? -300 : 300); });
    }
    connect(sekmeler, &QTabBar::currentChanged, this, &SekmeCubugu::secildi);
}

void SekmeCubugu::goster(const SekmeDurumu &durum)
{
    sekmeler->goster(durum);
    aktifiGoster();
}

void SekmeCubugu::aktifiGoster()
{
    // The width of gorus and the range of kayma must be current before the tab is compared with
    // them.
    yerlestir();
    const QRect aktif = sekmeler->tabRect(sekmeler->currentIndex());
    // Scrolls no further than needed. With kayma 100 and a view of 400, a tab from 450 to 560 is
    // moved by 560 - 400 - 100 = 60.
    if (aktif.left() < kayma)
        kaydir(aktif.left() - kayma);
    else if (const int sag = aktif.x() + aktif.width(); sag > kayma + gorus->width())
        kaydir(sag - gorus->width() - kayma);
}

void SekmeCubugu::yerlestir()
{
    const int gereken = sekmeler->sizeHint().width();
    const bool tasar = gereken > width();
    sola->setVisible(tasar);
    saga->setVisible(tasar);
    saga->move(width() - 30, 4);
    sola->move(width() - 60, 4);
    gorus->setGeometry(0, 0, width() - (tasar ? 64 : 0), boy);
    // Tabs of 1200 in a strip of 1000 leave a view of 936 and an enCok of 264. When the tabs fit,
    // it is 0 and kayma returns to 0.
    const int enCok = std::max(0, gereken - gorus->width());
    kayma = std::clamp(kayma, 0, enCok);
    sekmeler->setGeometry(-kayma, 0, gereken, boy);
    sola->setEnabled(kayma > 0);
    saga->setEnabled(kayma < enCok);
}

void SekmeCubugu::kaydir(int px)
{
    // This may leave the range at either end; yerlestir clamps it.
    kayma += px;
    yerlestir();
}

void SekmeCubugu::wheelEvent(QWheelEvent *e)
{
    const QPoint oynama = e->angleDelta();
    // Sideways movement wins over vertical. A notch downwards is -120 and so scrolls 120 to the
    // right.
    kaydir(-(oynama.x() ? oynama.x() : oynama.y()));
}

void SekmeCubugu::paintEvent(QPaintEvent *) { QPainter(this).fillRect(rect(), serit); }
