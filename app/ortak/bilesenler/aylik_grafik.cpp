#include "aylik_grafik.h"

AylikGrafik::AylikGrafik(QList<qint64> buYil, QList<qint64> gecenYil)
    : buYil(std::move(buYil))
    , gecenYil(std::move(gecenYil))
{
    setFixedHeight(230);
}
void AylikGrafik::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    const qint64 enCok = std::max({qint64(1), *std::max_element(buYil.begin(), buYil.end()),
                                   *std::max_element(gecenYil.begin(), gecenYil.end())});
    for (int i = 0; i < 4; ++i) {
        const double y = std::min(std::round(i * alanBoyu() / 3), alanBoyu() - 1);
        p.fillRect(QRectF(0, y, width(), 1), i == 3 ? R::menuKenar : R::inceAyirac);
    }
    for (int ay = 0; ay < 12; ++ay)
        ayCiz(p, ay, alanBoyu() / double(enCok));

    // The highest value names the scale; it covers the line behind it.
    const QString tepe = QLocale(QLocale::Turkish).toString(enCok);
    const QFont tip = rakamTipi(10.5);
    const double genislik = QFontMetricsF(tip).horizontalAdvance(tepe);
    p.fillRect(QRectF(width() - genislik - 5, 2, genislik + 5, 15), R::yuzey);
    p.setFont(tip);
    p.setPen(R::ikincil);
    p.drawText(QRectF(width() - 90, 3, 90, 14), Qt::AlignRight | Qt::AlignVCenter, tepe);
}
void AylikGrafik::ayCiz(QPainter &p, int ay, double olcek) const
{
    static const QStringList adlar{"Oca", "Şub", "Mar", "Nis", "May", "Haz", "Tem", "Ağu", "Eyl", "Eki", "Kas", "Ara"};
    const double sutun = width() / 12.0;
    auto cubuk = [&](double sol, qint64 deger, const QColor &renk) {
        const double boy = std::round(std::max(2.0, double(deger) * olcek));
        p.save();
        p.setClipRect(QRectF(sol, 0, 10, alanBoyu())); // cuts off the lower, rounded end
        yuvarlak(p, QRectF(sol, alanBoyu() - boy, 10, boy + 4), 3, renk);
        p.restore();
    };
    const double orta = std::round(ay * sutun + sutun / 2);
    cubuk(orta - 11, gecenYil[ay], gecenRenk);
    cubuk(orta + 1, buYil[ay], buRenk);
    p.setFont(yaziTipi(11));
    p.setPen(R::ikincil);
    p.drawText(QRectF(ay * sutun, alanBoyu() + 5, sutun, 17), Qt::AlignCenter, adlar[ay]);
}
