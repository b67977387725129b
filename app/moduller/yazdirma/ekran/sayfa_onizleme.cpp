/*
 * Turns a document's PDF into images in the background and paints them one below the other. goster
 * keeps only the newest request, and a single loop works until none is left. heightForWidth and
 * paintEvent both size pages with boyu, so the height asked of the layout matches what is painted.
 */
#include "sayfa_onizleme.h"

#include "cekirdek/arka_plan.h"
#include "cekirdek/hatalar.h"
#include "ortak/tema/cizim.h"

#include <QPdfDocument>

static constexpr int kenar = 14;
static constexpr double keskinlik = 2.5; // pixels of a page to the point, enough for any screen
static constexpr double enCokBuyutme = 1.5;

static QList<QImage> sayfalariCiz(const BaskiBelgesi &belge)
{
    // The document reads from the buffer and the buffer from these bytes. Declared in this order,
    // they are destroyed in reverse, and neither goes before its reader.
    QByteArray pdf = belge.pdf();
    QBuffer tampon(&pdf);
    tampon.open(QIODevice::ReadOnly);
    QPdfDocument okunan;
    okunan.load(&tampon);
    QList<QImage> sayfalar;
    for (int i = 0; i < okunan.pageCount(); ++i) {
        // An A4 page of 595 x 842 points becomes 1488 x 2105 pixels. The pixel ratio set below
        // makes its logical size that of the paper again.
        const QSize boy = (okunan.pagePointSize(i) * keskinlik).toSize();
        QImage sayfa(boy, QImage::Format_RGB32);
        sayfa.fill(Qt::white);
        QPainter(&sayfa).drawImage(0, 0, okunan.render(i, boy));
        sayfa.setDevicePixelRatio(keskinlik);
        sayfalar << sayfa;
    }
    return sayfalar;
}

SayfaOnizleme::SayfaOnizleme()
{
    QSizePolicy s(QSizePolicy::Expanding, QSizePolicy::Preferred);
    s.setHeightForWidth(true);
    setSizePolicy(s);
    setAccessibleName("Önizleme");
}

Gorev<> SayfaOnizleme::goster(std::function<BaskiBelgesi()> belge)
{
    istenen = std::move(belge);
    // A loop already under way will find the request just stored, so a second one is not started.
    if (std::exchange(ciziliyor, true))
        co_return;
    while (istenen) {
        try {
            // Empties the request before waiting, so one that arrives during the drawing is seen
            // by the loop condition.
            sayfalar = co_await arkaPlanda([belge = std::exchange(istenen, {})] { return sayfalariCiz(belge()); });
            hata.clear();
        } catch (const std::exception &) {
            sayfalar.clear();
            hata = "Önizleme oluşturulamadı: " + hataMetni(std::current_exception());
        }
        updateGeometry();
        update();
    }
    ciziliyor = false;
}

QSizeF SayfaOnizleme::boyu(const QImage &sayfa, int w) const
{
    const QSizeF kagit = sayfa.deviceIndependentSize();
    // A4 in a width of 428 is scaled by 400 / 595; in a width of 2000 it stops at 1.5.
    return kagit * std::min((w - 2 * kenar) / kagit.width(), enCokBuyutme);
}

int SayfaOnizleme::heightForWidth(int w) const
{
    double boy = kenar;
    for (const QImage &sayfa : sayfalar)
        boy += boyu(sayfa, w).height() + kenar;
    return qCeil(boy);
}

void SayfaOnizleme::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    p.setRenderHint(QPainter::SmoothPixmapTransform);
    double y = kenar;
    for (const QImage &sayfa : sayfalar) {
        const QSizeF boy = boyu(sayfa, width());
        const QRectF yer(QPointF(std::round((width() - boy.width()) / 2), y), boy);
        p.fillRect(yer.adjusted(-1, -1, 1, 1), R::menuKenar);
        p.drawImage(yer, sayfa);
        y += boy.height() + kenar;
    }
    if (!hata.isEmpty()) {
        p.setFont(yaziTipi(13));
        p.setPen(R::hata);
        p.drawText(rect().adjusted(kenar, kenar, -kenar, -kenar), Qt::AlignHCenter | Qt::TextWordWrap, hata);
    }
}
