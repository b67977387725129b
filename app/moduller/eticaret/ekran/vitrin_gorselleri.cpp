/*
 * Lets the user pick a picture for the shop, and paints base64 pictures in rounded boxes without
 * holding up the window. Giving a box a new text only marks the decoded image as outdated; the
 * next paint starts the decoding in the background, and its result asks for one more paint. The
 * field sets such a box beside its buttons, passes clicks on as signals, and works out the state
 * of its controls in one place from the picture, the busy flag and the permission.
 */
#include "vitrin_gorselleri.h"

#include "cekirdek/arka_plan.h"
#include "moduller/eticaret/vitrin_gorseli.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/gorsel.h"

Gorev<std::optional<QString>> vitrinGorselSec(QWidget *baglam, QSize kutu, bool pngKoru)
{
    const auto dosya = co_await gorselDosyasiSec(baglam, "Görsel Seç");
    if (!dosya)
        co_return std::nullopt;
    // Reading, scaling and compressing work on copies captured by value, so nothing is shared with
    // the window's thread.
    co_return co_await arkaPlanda(
        [dosya = *dosya, kutu, pngKoru] { return vitrinGorselHazirla(dosya, kutu, pngKoru); });
}

// ---------------------------------------------------------------- one picture
VitrinResmi::VitrinResmi(QSize boy, double yaricap, Qt::AspectRatioMode sigdir)
    : boy(boy)
    , yaricap(yaricap)
    , sigdir(sigdir)
{
    setFixedSize(boy);
    setCursor(Qt::PointingHandCursor);
}

void VitrinResmi::ver(const QString &yeni)
{
    // std::exchange stores the new text and returns the old one, so the same picture given again
    // costs neither decoding nor painting.
    if (std::exchange(veri, yeni) == yeni)
        return;
    cozulenOran = 0; // the former one stays until the new one can be painted
    // Without a text the painting never starts coz(), so the old image has to be dropped here.
    if (bos())
        resim = {};
    update();
}

Gorev<> VitrinResmi::coz()
{
    // Set ahead of the co_await, so that paints arriving meanwhile don't start the same work
    // again. It stays set for a picture that can't be read, which is therefore not tried again at
    // each paint.
    cozulenOran = devicePixelRatioF();
    const QString bu = veri;
    const QSize piksel = (QSizeF(boy) * cozulenOran).toSize();
    // A picture of 1000 x 500 for 84 x 60 pixels becomes 84 x 42 when it is shown whole, and 120 x
    // 60 when it has to fill the box.
    const QImage yeni = co_await arkaPlanda([=, sigdir = sigdir] {
        const QImage tam = Gorsel::oku(QByteArray::fromBase64(bu.toLatin1()));
        return tam.isNull() ? tam : Gorsel::sigdir(tam, tam.size().scaled(piksel, sigdir));
    });
    // Another picture was given during the decoding. Its own paint starts a new run, and this late
    // result must not replace it.
    if (bu != veri)
        co_return;
    resim = yeni;
    update();
}

void VitrinResmi::bosuCiz(QPainter &p, const QRectF &r)
{
    // The icon takes half the height up to 28: a box 41 high leaves 40 for `r` and gets 20.
    const double boyut = std::min(28., r.height() / 2);
    ikonCiz(p, "gorsel", r.center() - QPointF(boyut, boyut) / 2, boyut, R::ipucu, 1.8);
}

void VitrinResmi::paintEvent(QPaintEvent *)
{
    const double oran = devicePixelRatioF();
    // ver() resets cozulenOran to 0, which no screen has, so this one comparison catches a new
    // picture too.
    if (!bos() && cozulenOran != oran) // the window may have come to a finer screen
        (void)coz();
    QPainter p(this);
    p.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    const QRectF r = QRectF(rect()).adjusted(.5, .5, -.5, -.5);
    const bool uzerinde = isEnabled() && underMouse() && !testAttribute(Qt::WA_TransparentForMouseEvents);
    yuvarlak(p, r, yaricap, uzerinde && resim.isNull() ? R::uzeri : R::acikPanel);
    if (resim.isNull()) {
        bosuCiz(p, r);
    } else {
        QPainterPath kose;
        kose.addRoundedRect(r, yaricap, yaricap);
        p.setClipPath(kose);
        // On whole pixels of the screen, so that it stays as sharp as it was made.
        const QSizeF yer = QSizeF(resim.size()).scaled(size(), sigdir);
        // Rounds the margin down to device pixels: 5 left over at a ratio of 1.5 gives floor(3.75)
        // / 1.5 = 2. Where the picture is larger than the box the margin is negative, and the clip
        // cuts off what hangs over.
        const auto basi = [oran](double bos) { return std::floor(bos / 2 * oran) / oran; };
        p.drawImage(QRectF(QPointF(basi(width() - yer.width()), basi(height() - yer.height())), yer), resim);
        // Lifted for the frame, which runs along the clip's own edge and would be cut by it.
        p.setClipping(false);
    }
    yuvarlak(p, r, yaricap, {}, odakHalkasi(this) ? R::marka : R::saydam(R::metin, .15));
}

KucukGorsel::KucukGorsel(QSize boy) : VitrinResmi(boy, 8, Qt::KeepAspectRatioByExpanding)
{
    // Clicks go to what lies beneath, and paintEvent() reads the same attribute to leave out the
    // hover colour.
    setAttribute(Qt::WA_TransparentForMouseEvents);
    setFocusPolicy(Qt::NoFocus);
}

// ---------------------------------------------------------------- field
namespace {
class SecilenGorsel : public VitrinResmi {
public:
    explicit SecilenGorsel(QSize boy) : VitrinResmi(boy, 10, Qt::KeepAspectRatio)
    {
        setAccessibleName("Görsel seç");
        setFocusPolicy(Qt::NoFocus); // the button beside it does the same
    }

private:
    void bosuCiz(QPainter &p, const QRectF &r) override
    {
        // The icon reaches from 26 above the centre to 2 below it; the text, in a rectangle whose
        // top is 40 lower, is centred 20 below.
        ikonCiz(p, "gorsel", r.center() - QPointF(14, 26), 28, R::ipucu, 1.8);
        p.setFont(yaziTipi(12.5, QFont::Medium));
        p.setPen(R::ikincil);
        p.drawText(r.adjusted(0, 40, 0, 0), Qt::AlignCenter, "Görsel seç");
    }
};

class GorselYazilari : public QWidget { // a label that wraps would ask for less than fits beside the picture
public:
    QSize sizeHint() const override { return {320, QWidget::sizeHint().height()}; }
};
} // namespace

VitrinGorselAlani::VitrinGorselAlani(const VitrinGorselBicimi &bicim)
    : kaldirilir(bicim.kaldirilir)
    , kutu(new SecilenGorsel(bicim.boy))
    , aciklama(new Yazi(bicim.aciklama, yaziTipi(12), R::ikincil))
    , sec(new AracDugmesi("Görsel Seç", "yukle"))
    , kaldir(new AracDugmesi("Kaldır", {}, DugmeTuru::tehlikeli))
{
    auto *yazilar = new GorselYazilari;
    yazilar->setLayout(sutun({new Yazi(bicim.etiket, yaziTipi(13.5, QFont::Bold)), bosluk(3), aciklama->sarili(),
                              bosluk(10), new Akis({sec, kaldir}, 8, 8)}));
    setLayout(new Akis({kutu, yazilar}, 14, 10));
    connect(kutu, &QAbstractButton::clicked, this, &VitrinGorselAlani::secilsin);
    connect(sec, &QAbstractButton::clicked, this, &VitrinGorselAlani::secilsin);
    connect(kaldir, &QAbstractButton::clicked, this, &VitrinGorselAlani::kaldirilsin);
    duzenle();
}

void VitrinGorselAlani::ver(const QString &onizleme)
{
    kutu->ver(onizleme);
    duzenle();
}

void VitrinGorselAlani::mesgulVer(bool m)
{
    mesgul = m;
    duzenle();
}

void VitrinGorselAlani::izinVer(bool degisir)
{
    izinli = degisir;
    duzenle();
}

// Has to run after each change of the picture, `mesgul` or `izinli`, since the controls depend on
// them together. Removal is hidden where it isn't possible, but only disabled while work is going
// on.
void VitrinGorselAlani::duzenle()
{
    sec->setText(kutu->bos() ? "Görsel Seç" : "Değiştir");
    sec->setMesgul(mesgul);
    sec->setEnabled(izinli);
    kutu->setEnabled(izinli && !mesgul);
    kaldir->setVisible(kaldirilir && izinli && !kutu->bos());
    kaldir->setEnabled(!mesgul);
}
