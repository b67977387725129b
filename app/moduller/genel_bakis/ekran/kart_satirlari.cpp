/*
 * Builds the lines of a card as a column of buttons that paint themselves, with a thin rule
 * between neighbours. A line with `basinca` reacts to hover, keyboard focus and clicks, while one
 * without it lets the mouse through. The line keeps its own copy of its format, so the list that
 * was passed in may go away after the call.
 */
#include "kart_satirlari.h"

#include "ortak/bilesenler/hucre.h"

static constexpr int satirPayi = 16;

namespace {
class KartSatiri : public Dugme {
public:
    explicit KartSatiri(const KartSatirBicimi &bicim) : b(bicim)
    {
        setFixedHeight(b.altBaslik.isEmpty() ? 40 : 56);
        // The text is only painted, so a screen reader needs it here; simplified() removes the
        // double spaces that empty parts leave.
        setAccessibleName(QStringList{b.baslik, b.altBaslik, b.deger, b.altDeger}.join(' ').simplified());
        if (!b.basinca) {
            setAttribute(Qt::WA_TransparentForMouseEvents);
            return;
        }
        setAttribute(Qt::WA_Hover);
        setCursor(Qt::PointingHandCursor);
        setFocusPolicy(Qt::TabFocus);
        connect(this, &QAbstractButton::clicked, this, b.basinca);
    }

protected:
    void paintEvent(QPaintEvent *) override;

private:
    const KartSatirBicimi b;
};
} // namespace

void KartSatiri::paintEvent(QPaintEvent *)
{
    static const OlculuTip ad(yaziTipi(13, QFont::DemiBold));
    static const OlculuTip alt(yaziTipi(12));
    static const OlculuTip kalinAlt(yaziTipi(12, QFont::Bold));
    static const OlculuTip tutar(rakamTipi(12.5, QFont::Bold));

    QPainter p(this);
    const QRectF zemin = rect().adjusted(6, 3, -6, -3);
    if (underMouse())
        yuvarlak(p, zemin, 6, R::uzeri);
    if (odakHalkasi(this))
        yuvarlak(p, zemin, 6, {}, R::marka, 2);

    const auto yaz = [&](double ust, double boy, const QString &sol, const OlculuTip &solTip, const QColor &solRenk,
                         const QString &sag, const OlculuTip &sagTip, const QColor &sagRenk) {
        const QRectF satir(satirPayi, ust, width() - 2 * satirPayi, boy);
        // The right text is measured first and the left one gets the rest. At a width of 300 the
        // line has 268; a right text 60.4 wide takes 62, which leaves 268 - 62 - 12 = 194 for the
        // left.
        const double sagEni = sag.isEmpty() ? 0 : std::ceil(sagTip.olcu.horizontalAdvance(sag)) + 1;
        metinCiz(p, satir.adjusted(0, 0, -sagEni - 12, 0), sol, solTip, solRenk);
        metinCiz(p, satir.adjusted(satir.width() - sagEni, 0, 0, 0), sag, sagTip, sagRenk, true);
    };
    const QColor sonRenk = b.gecikmis ? R::hata : R::ikincil;
    if (b.altBaslik.isEmpty())
        return yaz(0, height(), b.baslik, ad, R::metin, b.deger, b.gecikmis ? kalinAlt : alt, sonRenk);
    yaz(9, 19, b.baslik, ad, R::metin, b.deger, tutar, R::metin);
    yaz(28, 18, b.altBaslik, alt, R::ikincil, b.altDeger, kalinAlt, sonRenk);
}

QLayout *kartSatirlari(const QList<KartSatirBicimi> &satirlar, const QString &yoksa)
{
    auto *l = sutun({});
    if (satirlar.isEmpty())
        l->addLayout(pay(sutun({(new Yazi(yoksa, yaziTipi(13), R::ikincil))->sarili()}), satirPayi));
    for (const KartSatirBicimi &b : satirlar) {
        // Only from the second line on, so that no rule stands above the first.
        if (l->count())
            l->addLayout(pay(satir({cizgi(R::inceAyirac)}), satirPayi, 0, satirPayi, 0));
        l->addWidget(new KartSatiri(b));
    }
    return l;
}
