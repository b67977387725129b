/*
 * Shows the sale at the till: a summary with customer, count, tax and total, and the list of
 * basket lines. Both take the basket through their ver and keep only what they need for display.
 * They don't change the basket themselves: taps leave as signals, those of a line with its key.
 * The list keeps one SatirParcasi per key and reuses it from one ver to the next, and alcakYap
 * switches either part to a lower layout.
 */
#include "satis_paneli.h"

#include "ortak/bilesenler/hucre.h"
#include "ortak/bilesenler/istemsiz_basis.h"
#include "ortak/bilesenler/sayfa.h"
#include "temel/bicim.h"

#include <QScrollBar>

// ---------------------------------------------------------------- summary
namespace {
// The customer's name as a button. It paints its own text so that a long name is cut with an
// ellipsis between the two icons, and its size hint doesn't depend on the name.
class CariCipi : public Dugme {
public:
    CariCipi()
    {
        setFixedHeight(parmak);
        setCursor(Qt::PointingHandCursor);
        setAttribute(Qt::WA_Hover);
        setFocusPolicy(Qt::NoFocus);
        setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    }
    QSize sizeHint() const override { return {200, parmak}; }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        const QRectF r = rect();
        yuvarlak(p, r, 8, R::saydam(Qt::white, underMouse() || isDown() ? .16 : .1));
        ikonCiz(p, "kullanici", {12, 11}, 18, R::lacivertYazi);
        ikonCiz(p, "asagi", {r.right() - 28, 13}, 15, R::lacivertYazi);
        p.setFont(yaziTipi(13.5, QFont::DemiBold));
        p.setPen(Qt::white);
        const QRectF yazi = r.adjusted(40, 0, -36, 0);
        p.drawText(yazi, Qt::AlignVCenter, p.fontMetrics().elidedText(text(), Qt::ElideRight, int(yazi.width())));
    }
};
} // namespace

SatisOzeti::SatisOzeti()
    : cari(new CariCipi)
    , adet(new Yazi({}, yaziTipi(13.5, QFont::DemiBold), R::lacivertYazi))
    , kdv(new Yazi({}, yaziTipi(12.5), R::lacivertYazi))
    , giris(new Yazi({}, yaziTipi(13.5, QFont::Bold), R::c(0xFDBA74)))
    , tutarYeri(new QWidget)
    , alt(pay(new QGridLayout, 0))
{
    connect(cari, &QAbstractButton::clicked, this, &SatisOzeti::cariIstendi);
    alt->setHorizontalSpacing(10);
    alt->setVerticalSpacing(0);
    alt->setRowStretch(1, 1);
    alt->setColumnStretch(1, 1);
    setLayout(pay(sutun({satir({cari, adet}, 14), bosluk(10), esnek(alt)}), 14, 11, 14, 11));
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    // Gives the tax, the entry text and the total their first cells; until then the grid is empty.
    alcakYap(false);
}

void SatisOzeti::alcakYap(bool alcak)
{
    punto = alcak ? 56 : 74;
    // Taken out first because their cells differ between the two layouts. On the call from the
    // constructor they aren't in the grid yet, and removing them does nothing.
    for (QWidget *w : {static_cast<QWidget *>(kdv), static_cast<QWidget *>(giris), tutarYeri})
        alt->removeWidget(w);
    alt->addWidget(kdv, 0, 0, Qt::AlignTop);
    if (alcak) { // the total beside them, or else over the whole width
        alt->addWidget(giris, 1, 0, Qt::AlignBottom);
        alt->addWidget(tutarYeri, 0, 1, 2, 1);
    } else {
        alt->addWidget(giris, 0, 1, Qt::AlignTop | Qt::AlignRight);
        alt->addWidget(tutarYeri, 1, 0, 1, 2);
    }
    setFixedHeight(alcak ? 116 : 156);
}

void SatisOzeti::ver(const QString &cariAdi, const Sepet &sepet, const BelgeToplami &t)
{
    cari->setText(cariAdi.isEmpty() ? "Müşteri seçin" : cariAdi);
    cari->setAccessibleName("Müşteri: " + cari->text());
    adet->setText(Bicim::miktar(sepet.adet()) + " ürün");
    QString vergi = "KDV " + Bicim::tutar(t.kdvToplam);
    if (t.iskontoToplam.pozitif())
        vergi += "  ·  İskonto −" + Bicim::tutar(t.iskontoToplam);
    kdv->setText(vergi);
    giris->setText(sepet.giris());
    // Kept as text because paintEvent draws it; no label holds the total.
    tutar = Bicim::tutar(t.odenecek);
    setAccessibleName("Toplam " + tutar + " TL");
    update();
}

void SatisOzeti::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    yuvarlak(p, rect(), 10, R::lacivert);
    // tutarYeri only reserves the space. The summary draws the amount itself, since a child widget
    // would clip what reaches beyond its edge.
    buyukTutarCiz(p, tutarYeri->geometry(), tutar, punto, Qt::white); // its comma reaches out of its place
}

// ---------------------------------------------------------------- basket
class SepetListesi::SatirParcasi : public QWidget {
public:
    SatirParcasi(SepetListesi &liste, const QString &anahtar)
        : liste(liste)
        , anahtar(anahtar)
        , adYeri(new Cizim({0, 19}, [this](QPainter &p, const QRectF &r) { adCiz(p, r); }))
        , ayrinti(new Yazi({}, yaziTipi(12), R::ikincil, true))
    {
        static const OlculuTip tutarTipi(rakamTipi(15, QFont::Bold));
        auto *toplamYeri = new Cizim({88, 0}, [this](QPainter &p, const QRectF &r) {
            metinCiz(p, r, toplam, tutarTipi, bedava ? R::hata : R::metin, true);
        });
        // One builder for the three buttons, which differ only in icon, hint and signal. The inner
        // lambda copies the key, as the constructor's reference may be gone by the time of a
        // click.
        const auto dugme = [&](const QString &ikon, const QString &ipucu,
                               void (SepetListesi::*sinyal)(const QString &)) {
            auto *d = new YuvarlakDugme(ikon, ipucu);
            connect(d, &QAbstractButton::clicked, &liste, [&liste, anahtar, sinyal] { emit(liste.*sinyal)(anahtar); });
            return d;
        };
        setLayout(pay(
            satir({esnek(sutun({esnek(), adYeri, ayrinti, esnek()}, 2)),
                   dugme("eksi", "Azalt", &SepetListesi::azaltildi), dugme("arti", "Artır", &SepetListesi::artirildi),
                   dugme("duzenle", "Düzenle", &SepetListesi::duzenlenecek), toplamYeri},
                  6),
            14, 0, 14, 0));
        ayriBasilir(this);
    }

    void ver(const FaturaSatiri &s, int iskonto, bool seciliMi, bool tekMi)
    {
        SatirGirdisi girdi = s;
        // The discount of the whole basket is put on a copy, so the line in the basket keeps its
        // own values.
        girdi.iskonto = iskonto;
        const Ondalik tutar = FaturaHesap::satir(girdi).tl.toplam;
        // The unit price is worked back from the line's calculated total: 54 for 3 pieces shows 18
        // each, so it agrees with the sum on the right.
        QString metin = Bicim::miktar(s.miktar) + ' ' + s.birim + " × " + Bicim::tutar(tutar.bol(s.miktar).y(2));
        if (iskonto)
            metin += "  · %" + QString::number(iskonto) + " isk.";
        ad = s.ad;
        // Needs the new name, whose length decides the height of its place.
        boyutla();
        ayrinti->setText(metin);
        toplam = Bicim::tutar(tutar);
        bedava = tutar.sifir();
        secili = seciliMi;
        tek = tekMi;
        setAccessibleName(s.ad + ", " + metin + ", " + toplam);
        update();
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        p.fillRect(rect(), secili ? R::secim : tek ? R::tekSatir : R::yuzey);
        if (secili)
            p.fillRect(0, 0, 4, height(), R::marka);
    }
    // QWidget ignores a press by default; accepting it makes the release arrive here.
    void mousePressEvent(QMouseEvent *e) override { e->accept(); }
    void mouseReleaseEvent(QMouseEvent *e) override
    {
        // A finger that slides off the row before lifting selects nothing.
        if (rect().contains(e->position().toPoint()))
            emit liste.secildi(anahtar);
    }
    // Qt sends a press and a release before the double click, so the line has usually been
    // selected by then.
    void mouseDoubleClickEvent(QMouseEvent *) override { emit liste.duzenlenecek(anahtar); }

    // A new width can move the name between one line and two.
    void resizeEvent(QResizeEvent *) override { boyutla(); }

private:
    QFont adTipi() const { return siganTip(ad, adYeri->width(), 14, 11, QFont::DemiBold); }
    // True when the name is too wide even in the font adTipi has fitted to the place.
    bool uzun() const { return QFontMetricsF(adTipi()).horizontalAdvance(ad) > adYeri->width(); }
    void boyutla() { adYeri->setFixedHeight(uzun() ? 28 : 19); }
    void adCiz(QPainter &p, const QRectF &r) const // a name that is too long for small letters takes two lines
    {
        p.setPen(R::metin);
        p.setFont(adTipi());
        uzun() ? ikiSatirYaz(p, r, ad, Qt::AlignLeft | Qt::AlignVCenter) : p.drawText(r, Qt::AlignVCenter, ad);
    }

    SepetListesi &liste;
    const QString anahtar;
    QString ad;
    Cizim *adYeri;
    Yazi *ayrinti;
    QString toplam;
    bool bedava = false;
    bool secili = false;
    bool tek = false;
};

// yer starts with a single stretch. ver inserts the lines ahead of it, so a few lines stay at the
// top instead of spreading out.
SepetListesi::SepetListesi()
    : bos(new BosDurum({"Barkod okutun veya ürüne dokunun", {}, "hizli_satis"}))
    , kisaBos(new Yazi("Barkod okutun veya ürüne dokunun", yaziTipi(14, QFont::DemiBold)))
    , yer(sutun({esnek()}))
{
    kaydirma = new Kaydirma(yer);
    new ParmakKaydirma(kaydirma);
    kaydirma->hide();
    kisaBos->hide();
    setLayout(pay(sutun({esnek(bos), hizali(kisaBos, Qt::AlignCenter), esnek(kaydirma)}), 1));
    setMinimumHeight(60);
    connect(kaydirma->verticalScrollBar(), &QScrollBar::rangeChanged, this, [this](int, int sinir) {
        // Only a growing range scrolls to the selected line; a shrinking one just updates
        // sonSinir.
        if (sinir > std::exchange(sonSinir, sinir)) // a new line has its place only now
            seciliyiGoster();
    });
}

void SepetListesi::bosuGoster()
{
    // Below 130 pixels the short text stands in for the full empty state. With lines in the basket
    // both are hidden.
    const bool sigar = height() >= 130;
    bos->setVisible(sira.isEmpty() && sigar);
    kisaBos->setVisible(sira.isEmpty() && !sigar);
}

void SepetListesi::alcakYap(bool alcak)
{
    // Remembered as well as applied, because ver gives this height to lines that are added later.
    satirBoyu = alcak ? 48 : 56;
    for (SatirParcasi *parca : std::as_const(satirlar))
        parca->setFixedHeight(satirBoyu);
}

void SepetListesi::seciliyiGoster()
{
    // An unknown key, as when nothing is selected, yields null and the view stays put.
    if (auto *parca = satirlar.value(sonSecili))
        kaydirma->ensureWidgetVisible(parca, 0, 0);
}

void SepetListesi::ver(const Sepet &sepet)
{
    QStringList yeniSira;
    for (const FaturaSatiri &s : sepet.hepsi())
        yeniSira << s.anahtar;
    // sira still holds the order of the previous call here. A dropped row leaves the hash at once
    // but is deleted later, as a signal from one of its own buttons may have led here.
    for (const QString &eski : std::as_const(sira))
        if (!yeniSira.contains(eski))
            satirlar.take(eski)->deleteLater();
    for (int i = 0; i < sepet.hepsi().size(); ++i) {
        const FaturaSatiri &s = sepet.hepsi()[i];
        // A new key gets a null entry, which the reference then fills. Rows that already exist are
        // updated but not moved, so this relies on unique keys and on remaining lines keeping
        // their relative order.
        SatirParcasi *&parca = satirlar[s.anahtar];
        if (!parca)
            yer->insertWidget(i, parca = new SatirParcasi(*this, s.anahtar));
        parca->setFixedHeight(satirBoyu); // less in a low window
        parca->ver(s, sepet.iskonto(), s.anahtar == sepet.secili(), i % 2);
    }
    // Only now, after the old order has been compared, and before bosuGoster, which reads it.
    sira = yeniSira;
    bosuGoster();
    kaydirma->setVisible(!sira.isEmpty());
    // Scrolls only when the selection changes, so a new quantity on the same line doesn't by
    // itself pull the view back. The zero timer lets pending layout work run before the row's
    // position is used.
    if (sepet.secili() != sonSecili) {
        sonSecili = sepet.secili();
        QTimer::singleShot(0, this, &SepetListesi::seciliyiGoster);
    }
}
