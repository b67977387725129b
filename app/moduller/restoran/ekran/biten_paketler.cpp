/*
 * Sums up the ended orders in a header button and lists them below it while that is checked. `ver`
 * stores the orders, renews the header's text and calls `listele`, which decides whether the list
 * is filled and shown; toggling the header runs `listele` alone. The list moves a fixed set of row
 * widgets over the part in view at each scroll or resize. A row's print button comes out as the
 * signal `yazdirIstendi`.
 */
#include "biten_paketler.h"

#include "kabuk/kabuk_parcalari.h"
#include "moduller/restoran/adisyon.h"
#include "ortak/bilesenler/dokunmatik.h"

static bool iptal(const QJsonObject &siparis) { return adisyon::metin(siparis, "durum") == "iptal"; }

// Cancelled orders are counted apart and add nothing to the sum: orders of 100 and 50 with a
// cancelled one of 80 give 2 orders, 150 TL and 1 cancelled. With none cancelled that last part is
// left out.
static QString ozet(const QList<QJsonObject> &bitenler)
{
    Ondalik toplam;
    int iptaller = 0;
    for (const QJsonObject &b : bitenler) {
        if (iptal(b))
            ++iptaller;
        else
            toplam += adisyon::sayi(b, "toplam");
    }
    const QString metin =
        QString("Bugün biten: %1 sipariş · %2 TL").arg(bitenler.size() - iptaller).arg(Bicim::tutar(toplam));
    return iptaller ? metin + QString(" · %1 iptal").arg(iptaller) : metin;
}

// ---------------------------------------------------------------- parts
class BitenPaketler::Baslik : public Dugme {
public:
    Baslik()
    {
        setCheckable(true);
        setFixedHeight(44);
        setCursor(Qt::PointingHandCursor);
        setAttribute(Qt::WA_Hover);
        setFocusPolicy(Qt::TabFocus);
    }
    void ver(const QString &metin)
    {
        if (text() == metin)
            return;
        setText(metin);
        setAccessibleName(metin);
        update();
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        const QRectF r = rect();
        if (underMouse() || isDown())
            yuvarlak(p, r, yaricap - 1, R::acikPanel);
        simgeCiz(p, isChecked() ? "asagi" : "sag", {23, r.center().y()}, 18, R::ikincil, 2.4);
        // The text starts at 42 and may be as wide as the header less 54, which leaves 12 pixels
        // free on the right.
        yaz(p, {42, 0}, r.height(), text(), yaziTipi(13, QFont::DemiBold), R::etiket, r.width() - 54);
        if (odakHalkasi(this))
            yuvarlak(p, r, yaricap - 1, {}, R::marka, 2);
    }
};

class BitenPaketler::Satir : public QWidget {
public:
    Satir() : yazdir(new IkonDugmesi("yazdir", "Yazdır", parmak, 18))
    {
        setFixedHeight(boy);
        setLayout(pay(satir({esnek(), yazdir}), 0, 1, 64, 0)); // the corner belongs to the assistant's button
    }
    void ver(const QJsonObject &yeni)
    {
        // The exchange stores the new record and compares the old one with it. Scrolling hands
        // rows their records over and over, and an unchanged one needs no formatting or repaint.
        if (std::exchange(kayit, yeni) == yeni)
            return;
        const auto metin = [&](const char *alan) { return adisyon::metin(yeni, alan); };
        ad = metin("ad") + " · " + (metin("musteri_ad").isEmpty() ? "İsimsiz" : metin("musteri_ad"));
        QStringList ayrintilar{Bicim::tarihSaat(metin("acilis")).section(' ', 1),
                               metin("kurye").isEmpty() ? "" : "Kurye: " + metin("kurye"),
                               iptal(yeni) ? "İptal: " + metin("kapanis_sebep") : ""};
        // A null string equals an empty one in Qt, so this drops the details that don't apply, and
        // the join leaves no stray separators.
        ayrintilar.removeAll(QString());
        ayrinti = ayrintilar.join(" · ");
        toplam = Bicim::tutar(adisyon::sayi(yeni, "toplam")) + " ₺";
        setAccessibleName(ad + ", " + ayrinti + ", " + toplam);
        update();
    }

    static constexpr int boy = 43;
    IkonDugmesi *const yazdir;
    QJsonObject kayit;

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        p.fillRect(0, 0, width(), 1, R::inceAyirac);
        const bool iptalMi = iptal(kayit);
        simgeCiz(p, iptalMi ? "kapat" : "tamam", {23, boy / 2.0}, 18, iptalMi ? R::hata : R::yesil, 2.6);
        const QFont tip = rakamTipi(13.5, QFont::Bold);
        // The amount is measured so that it ends 8 pixels before the button. The name and details
        // start at 44 and are `tutar` - 56 wide, so they stop 12 pixels before the amount.
        const double tutar = yazdir->x() - 8 - QFontMetricsF(tip).horizontalAdvance(toplam);
        yaz(p, {tutar, 0}, boy, toplam, tip, R::metin);
        yaz(p, {44, 4}, 18, ad, yaziTipi(13, QFont::DemiBold), R::metin, tutar - 56);
        yaz(p, {44, 22}, 16, ayrinti, yaziTipi(12), R::ikincil, tutar - 56);
    }

private:
    QString ad;
    QString ayrinti;
    QString toplam;
};

// Has only as many rows as are in view, however long the day was.
class BitenPaketler::Liste : public QScrollArea {
public:
    explicit Liste(const std::function<Satir *()> &yap) : govde(new QWidget)
    {
        setWidget(govde);
        setWidgetResizable(true);
        setFrameShape(NoFrame);
        setFocusPolicy(Qt::NoFocus);
        setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
        govde->setAutoFillBackground(false);
        viewport()->setAutoFillBackground(false);
        // 220 / 43 + 2 makes 7 rows, and all can be needed: scrolled to one pixel before a row's
        // end, the view holds that pixel, five whole rows and 4 pixels of a seventh.
        for (int i = 0; i < enCokBoy / Satir::boy + 2; ++i) {
            satirlar << yap();
            satirlar.last()->setParent(govde);
        }
        connect(verticalScrollBar(), &QScrollBar::valueChanged, this, &Liste::yerlestir);
    }
    void ver(const QList<QJsonObject> &yeni)
    {
        kayitlar = yeni;
        // The body is as tall as all the orders together, which gives the scroll bar its range
        // though few widgets exist: 10 orders make 430 pixels seen through 220, while 3 make a
        // list of 129.
        govde->setMinimumHeight(int(kayitlar.size()) * Satir::boy);
        setFixedHeight(std::min(enCokBoy, govde->minimumHeight()));
        // Needed besides resizeEvent: new orders may leave the height as it was, and then no
        // resize comes.
        yerlestir();
    }

protected:
    void resizeEvent(QResizeEvent *e) override
    {
        QScrollArea::resizeEvent(e);
        yerlestir();
    }

private:
    // Order i goes to widget i % 7. Scrolled to order 3, the widgets 3 to 6 keep the orders 3 to
    // 6, and 0 to 2 move down to take 7 to 9.
    void yerlestir()
    {
        const int ilk = verticalScrollBar()->value() / Satir::boy;
        for (int i = ilk; i < ilk + satirlar.size(); ++i) {
            Satir *satir = satirlar[i % satirlar.size()]; // a row keeps its widget while it is in view
            // Past the last order a widget keeps its old record and is only hidden.
            if (i < kayitlar.size())
                satir->ver(kayitlar[i]);
            satir->setGeometry(0, i * Satir::boy, viewport()->width(), Satir::boy);
            satir->setVisible(i < kayitlar.size());
        }
    }

    static constexpr int enCokBoy = 220;
    QWidget *govde;
    QList<Satir *> satirlar;
    QList<QJsonObject> kayitlar;
};

// ---------------------------------------------------------------- the section
BitenPaketler::BitenPaketler() : baslik(new Baslik)
{
    liste = new Liste([this] {
        auto *satir = new Satir;
        // The id is read at the press and not at the connecting, because a row stands for
        // different orders as the list scrolls.
        connect(satir->yazdir, &QAbstractButton::clicked, this,
                [=, this] { emit yazdirIstendi(adisyon::metin(satir->kayit, "id")); });
        return satir;
    });
    liste->hide();
    cubuguUsteAl(liste);
    new ParmakKaydirma(liste);
    connect(baslik, &QAbstractButton::toggled, this, &BitenPaketler::listele);
    setLayout(pay(sutun({baslik, liste}), 1));
    // Gives the header its text for a day without orders. It comes last because it uses both the
    // header and the list.
    ver({});
}

void BitenPaketler::ver(const QList<QJsonObject> &yeni)
{
    bitenler = yeni;
    baslik->ver(ozet(bitenler));
    listele();
}

// A closed list isn't filled; opening it comes through here and brings the newest orders. Without
// orders it stays hidden even while the header is checked, and opens by itself when some arrive.
void BitenPaketler::listele()
{
    const bool acik = baslik->isChecked() && !bitenler.isEmpty();
    if (acik)
        liste->ver(bitenler);
    liste->setVisible(acik);
}
