/*
 * Finds the help video of a screen and plays it in a layer over the window or, failing that, opens
 * its address in the browser. The button follows the session for the address of its route and
 * hands it on when clicked. There the address is cut down to the video's code: without a code, or
 * without a player for it, the browser takes over.
 */
#include "yardim_video.h"

#include "cekirdek/saglayicilar.h"
#include "disari.h"
#include "dugme.h"
#include "katman.h"

#include <QRegularExpression>

QString yardimVideosuBul(const QMap<QString, QString> &videolar, const QString &rota)
{
    // A route of /cari?tip=1 is looked up as it stands and then as /cari; with neither, the empty
    // string comes back.
    return videolar.value(rota, videolar.value(QUrl(rota).path()));
}

static const QColor kirmizi = R::c(0xDC2626);

static void oynatCiz(QPainter &p, const QRectF &r)
{
    p.save();
    p.setRenderHint(QPainter::Antialiasing);
    p.translate(r.center());
    // From here on the drawing is 18 units wide, whatever `r` is. The circle reaches 8 + 1.75 / 2
    // = 8.875 from the centre, so its line stays inside.
    p.scale(r.width() / 18, r.width() / 18);
    p.setPen(QPen(kirmizi, 1.75));
    p.drawEllipse(QPointF(), 8, 8);
    p.setPen(Qt::NoPen);
    p.setBrush(kirmizi);
    p.drawPolygon(QPolygonF{{-2.4, -3.6}, {-2.4, 3.6}, {3.4, 0}});
    p.restore();
}

// ---------------------------------------------------------------- player
namespace {
class VideoYeri : public QWidget { // keeps the shape of the picture
public:
    // Taken as a child, the player goes with this widget; resizeEvent gives it its size, as no
    // layout does.
    explicit VideoYeri(QWidget *oynatici) : oynatici(oynatici) { oynatici->setParent(this); }
    bool hasHeightForWidth() const override { return true; }
    // A width of 960 gives a height of 540.
    int heightForWidth(int genislik) const override { return genislik * 9 / 16; }

protected:
    void resizeEvent(QResizeEvent *) override { oynatici->setGeometry(rect()); }

private:
    QWidget *const oynatici;
};
} // namespace

static void videoPenceresiAc(QWidget *baglam, QWidget *oynatici, const QString &adres)
{
    auto *disarida = new AracDugmesi("YouTube'da aç", "disari");
    auto *kapat = new IkonDugmesi("kapat", "Kapat", 34, 20);
    auto *ust = satir({new Cizim({20, 20}, oynatCiz), bosluk(8),
                       esnek(new Yazi("Nasıl kullanılır?", yaziTipi(14, QFont::DemiBold), R::metin, true)), disarida,
                       bosluk(4), kapat});
    // Below the picture its black goes on for as long as the corners are round.
    auto *panel = new Cizim({}, [](QPainter &p, const QRectF &r) {
        // Black fills the whole rounded panel first; the clip then lets the surface colour cover
        // just the top 50, behind the title and the buttons.
        yuvarlak(p, r, 10, Qt::black);
        p.setClipRect(QRectF(0, 0, r.width(), 50));
        yuvarlak(p, r, 10, R::yuzey);
    });
    panel->setLayout(pay(sutun({pay(ust, 16, 8, 4, 8), esnek(new VideoYeri(oynatici))}), 0, 0, 0, 10));
    panel->setAccessibleName("Nasıl kullanılır?");
    const int ekran = baglam->window()->width();
    auto *katman = new Katman(baglam, panel, {.enCokGenislik = ekran > 1000 ? 960 : ekran, .yaricap = 10, .kenar = 16});
    QObject::connect(disarida, &QAbstractButton::clicked, katman, [adres] { tarayicidaAc(adres); });
    QObject::connect(kapat, &QAbstractButton::clicked, katman, &Katman::kapat);
    QObject::connect(katman, &Katman::escBasildi, katman, &Katman::kapat);
    QObject::connect(katman, &Katman::disariTiklandi, katman, &Katman::kapat);
}

void yardimVideosuAc(QWidget *baglam, const QString &verilen)
{
    static const QRegularExpression yalnizKod("^[A-Za-z0-9_-]{11}$"); // stands for its page
    // The code may come after other parameters and before more: watch?list=a&v= with the code and
    // &t=30 behind it still gives the code alone.
    static const QRegularExpression sayfa(
        "^https://(?:(?:www\\.|m\\.|music\\.)?youtube\\.com/(?:watch\\?(?:.*&)?v=|embed/|shorts/)"
        "|www\\.youtube-nocookie\\.com/embed/|youtu\\.be/)([A-Za-z0-9_-]{11})");
    QString adres = verilen.trimmed();
    if (yalnizKod.match(adres).hasMatch())
        adres.prepend("https://www.youtube.com/watch?v=");
    const QString kod = sayfa.match(adres).captured(1);
    if (QWidget *oynatici = kod.isEmpty() ? nullptr : disDunya.videoOynat(kod))
        videoPenceresiAc(baglam, oynatici, adres);
    else
        tarayicidaAc(adres);
}

// ---------------------------------------------------------------- button
YardimVideoDugmesi::YardimVideoDugmesi(const Ekran &ekran) : QPushButton("Nasıl kullanılır?")
{
    setFont(yaziTipi(13, QFont::Medium));
    setCursor(Qt::PointingHandCursor);
    setFocusPolicy(Qt::TabFocus);
    setAutoDefault(true);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    ipucuVer(this, "Bu ekranın kullanımını anlatan video");
    connect(this, &QAbstractButton::clicked, this, [this] { yardimVideosuAc(this, adres); });
    oturumSaglayici(ekran.kap).izle(this, [this, rota = ekran.rota](const OturumDurumu &oturum) {
        // Looked up anew at each change of the session, so the button comes and goes with it.
        // `rota` is a copy, because `ekran` is only a reference here.
        adres = oturum.bilgi ? yardimVideosuBul(oturum.bilgi->yardimVideolari(), rota) : QString();
        if (parentWidget() || adres.isEmpty()) // a widget without a parent would open as a window
            setVisible(!adres.isEmpty());
    });
}
// 49 is the 37 at which paintEvent begins the text and 12 to the right of it, so the two have to
// change together.
QSize YardimVideoDugmesi::sizeHint() const { return {qCeil(QFontMetricsF(font()).horizontalAdvance(text())) + 49, 34}; }
void YardimVideoDugmesi::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    yuvarlak(p, rect(), 7, underMouse() || isDown() ? R::c(0xFEF2F2) : R::yuzey,
             odakHalkasi(this) ? kirmizi : R::c(0xFCA5A5));
    oynatCiz(p, {12, 8, 18, 18});
    p.setPen(kirmizi);
    p.setFont(font());
    p.drawText(QRectF(37, 0, width() - 37, height()), Qt::AlignVCenter, text());
}
