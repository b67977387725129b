#include "yardim_video.h"

#include "cekirdek/saglayicilar.h"
#include "disari.h"
#include "temel.h"

#include <QRegularExpression>

QString yardimVideosuBul(const QMap<QString, QString> &videolar, const QString &rota)
{
    return videolar.value(rota, videolar.value(QUrl(rota).path()));
}

void yardimVideosuAc(const QString &adres)
{
    static const QRegularExpression videoKodu("^[A-Za-z0-9_-]{11}$"); // alone, it stands for its page
    const QString duz = adres.trimmed();
    tarayicidaAc(videoKodu.match(duz).hasMatch() ? "https://www.youtube.com/watch?v=" + duz : duz);
}

YardimVideoDugmesi::YardimVideoDugmesi(const Ekran &ekran) : QPushButton("Nasıl kullanılır?")
{
    setFont(yaziTipi(13, QFont::Medium));
    setCursor(Qt::PointingHandCursor);
    setFocusPolicy(Qt::TabFocus);
    setAutoDefault(true);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    ipucuVer(this, "Bu ekranın kullanımını anlatan video");
    connect(this, &QAbstractButton::clicked, this, [this] { yardimVideosuAc(adres); });
    oturumSaglayici(ekran.kap).izle(this, [this, rota = ekran.rota](const OturumDurumu &oturum) {
        adres = oturum.bilgi ? yardimVideosuBul(oturum.bilgi->yardimVideolari(), rota) : QString();
        if (parentWidget() || adres.isEmpty()) // a widget without a parent would open as a window
            setVisible(!adres.isEmpty());
    });
}
QSize YardimVideoDugmesi::sizeHint() const { return {qCeil(QFontMetricsF(font()).horizontalAdvance(text())) + 49, 34}; }
void YardimVideoDugmesi::paintEvent(QPaintEvent *)
{
    const QColor kirmizi = R::c(0xDC2626);
    QPainter p(this);
    p.setRenderHint(QPainter::Antialiasing);
    yuvarlak(p, rect(), 7, underMouse() || isDown() ? R::c(0xFEF2F2) : R::yuzey,
             odakHalkasi(this) ? kirmizi : R::c(0xFCA5A5));
    const QRectF daire(12, 8, 18, 18);
    p.setPen(QPen(kirmizi, 1.75));
    p.drawEllipse(daire.adjusted(1, 1, -1, -1));
    p.setPen(Qt::NoPen);
    p.setBrush(kirmizi);
    p.drawPolygon(QPolygonF{{18.6, 13.4}, {18.6, 20.6}, {24.4, 17}});
    p.setPen(kirmizi);
    p.setFont(font());
    p.drawText(QRectF(37, 0, width() - 37, height()), Qt::AlignVCenter, text());
}
