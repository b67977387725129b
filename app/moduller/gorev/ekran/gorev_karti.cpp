/*
 * Shows one task as a card that can be pressed as a whole and may carry a button for the next
 * step. The constructor lays out the parts once, according to the column's step, and ver() fills
 * them with a row. A card can be given another row later, so ver() sets every changing part anew.
 * Lateness is worked out there and kept for the painting.
 */
#include "gorev_karti.h"

#include "gorev_gorunumu.h"
#include "kabuk/kabuk_parcalari.h"
#include "moduller/cari/cari_servisi.h"
#include "ortak/bilesenler/cift_dokunus.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "temel/bicim.h"

static constexpr QMargins golgePayi{12, 2, 12, 6}; // around the card, for its shadow
static constexpr int oncelikEni = 72;              // so that the dates of all cards stand in one line

// The radius of 15 makes a circle of the 30 by 30 button. Under the mouse the colours change
// places: a full ground with a white icon.
static QAbstractButton *ilerletDugmesi(const PanoAdimi &adim)
{
    auto *dugme = new BoyaliDugme(
        adim.ad, {30, 30},
        [adim](QPainter &p, const QRectF &r, bool uzerinde) {
            yuvarlak(p, r, 15, uzerinde ? adim.renk : R::saydam(adim.renk, .1));
            simgeCiz(p, adim.ikon, r.center(), 16, uzerinde ? QColor(Qt::white) : adim.renk, 2.4);
        },
        R::marka);
    ipucuVer(dugme, adim.ad);
    return dugme;
}

// A step without a name marks the last column: the title is grey there and no button is made, so
// ilerlet stays null.
GorevKarti::GorevKarti(const PanoAdimi &adim)
    : baslik((new Yazi({}, yaziTipi(13.5, QFont::Bold), adim.ad.isEmpty() ? R::ikincil : R::metin))->sarili())
    , cari(new Yazi({}, yaziTipi(12), R::ikincil, true))
    , oncelik(new Rozet({}, RozetTuru::notr))
    , saat(new Cizim({14, 14},
                     [this](QPainter &p, const QRectF &r) {
                         // Reads the flag when painting, so the colour follows the row given last.
                         ikonCiz(p, "saat", r.topLeft(), 14, gecikmis ? R::hata : R::ikincil);
                     }))
    , son(new Yazi({}, rakamTipi(12), R::ikincil))
{
    baslik->setMinimumWidth(1); // a word without an end is cut
    auto *oncelikYeri = new QWidget;
    oncelikYeri->setLayout(pay(satir({oncelik, esnek()}), 0));
    oncelikYeri->setFixedWidth(oncelikEni);
    auto *sonYeri = new QWidget;
    sonYeri->setLayout(pay(satir({saat, bosluk(6), son}), 0));
    auto *bilgiler = new Akis({oncelikYeri, sonYeri}, 0, 4); // one below the other in a narrow column
    auto *alt = satir({esnek(sutun({esnek(), bilgiler, esnek()}))});
    if (!adim.ad.isEmpty())
        alt->addWidget(ilerlet = ilerletDugmesi(adim));
    // The margins include the room for the shadow: the left one is 12 + 14 = 26, the bottom one 6
    // + 9 = 15 with a button and 6 + 12 = 18 without.
    const int dikey = ilerlet ? 9 : 12;
    setLayout(pay(sutun({baslik, cari, bosluk(ilerlet ? 1 : 5), alt}, 3), golgePayi.left() + 14, golgePayi.top() + 11,
                  golgePayi.right() + (ilerlet ? 10 : 14), golgePayi.bottom() + dikey));
    // Makes Qt repaint when the mouse enters or leaves, which the border's hover colour depends
    // on.
    setAttribute(Qt::WA_Hover);
    new CiftDokunus(this); // the next card comes to the place of one that has moved on
}

void GorevKarti::ver(const Satir &yeni, bool degisir)
{
    kayit = yeni;
    // Fixed until the next call: a task that becomes late while shown turns red only when its row
    // is given again.
    gecikmis = gecikti(yeni);
    const auto [oncelikAdi, tur] = gorevOnceligi(yeni);
    const QString sonMetni = sonTarihMetni(yeni["son_tarih"]);
    baslik->setText(yeni.metin("baslik"));
    cari->setText(cariMetni(yeni));
    cari->setVisible(!cari->text().isEmpty());
    oncelik->ver(oncelikAdi, tur);
    // Without a readable due date there is no clock either.
    saat->setVisible(Bicim::tarihCoz(yeni["son_tarih"]).isValid());
    son->setText(sonMetni);
    son->setFont(rakamTipi(12, gecikmis ? QFont::Bold : QFont::Normal));
    son->renkVer(gecikmis ? R::hata : R::ikincil);
    setAccessibleName(QStringList{baslik->text(), cari->text(), oncelikAdi, sonMetni, gecikmis ? "gecikti" : ""}
                          .join(' ')
                          .simplified());
    // The button is hidden where the user may change nothing, and is null in the last column.
    if (ilerlet)
        ilerlet->setVisible(degisir);
    setEnabled(degisir); // otherwise it only tells
    setCursor(degisir ? Qt::PointingHandCursor : Qt::ArrowCursor);
    setFocusPolicy(degisir ? Qt::TabFocus : Qt::NoFocus);
    update();
}

// The visible card without its shadow. hitButton() uses it too, so a press on the shadow doesn't
// count.
QRect GorevKarti::kutu() const { return rect() - golgePayi; }

void GorevKarti::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    const bool uzerinde = isEnabled() && underMouse();
    kartGolgesi(p, kutu(), 8);
    // Lateness outranks the mouse: a late card keeps its red border under it.
    yuvarlak(p, kutu(), 8, R::yuzey, gecikmis ? R::c(0xE11D48) : uzerinde ? R::alanKenarUzeri : R::menuKenar);
    // Painted last with no fill, so that it lies over the border and leaves the card's ground
    // alone.
    if (odakHalkasi(this))
        yuvarlak(p, kutu(), 8, {}, R::marka, 2);
}
