/*
 * Lays out two printable A4 documents around QR codes: a poster, and sheets of cards with lines to
 * cut along. Each has a drawing function that returns the y where its content ends. That function
 * runs twice, first under olc for this value and then for the print, moved down by half of the
 * space left over. Both runs must therefore lay out the same content, or it ends up off centre.
 */
#include "qr_menu_pdf.h"

#include "ortak/barkod.h"

#include <QPainterPathStroker>
#include <QUrl>
#include <QUrlQuery>

// Points in a millimetre, so 110 * mm is about 311.8. Bare numbers in the drawing code are points,
// while page margins are given in millimetres.
static constexpr double mm = 72 / 25.4;

static QPageLayout a4(double kenarMm)
{
    return {QPageSize(QPageSize::A4), QPageLayout::Portrait, QMarginsF(kenarMm, kenarMm, kenarMm, kenarMm),
            QPageLayout::Millimeter};
}

static void kodBas(Baski &baski, const QString &adres, QPointF yer, double boy)
{
    // Black whatever colour the rest has, because a camera needs the contrast.
    baski.doldur(kareKod(adres, boy, KareKodPayi::az).translated(yer), Qt::black);
}

QString masaMenuAdresi(const QString &adres, const QString &masaId)
{
    QUrl url(adres);
    QUrlQuery sorgu(url);
    // QUrlQuery leaves a plus as it is, which many servers read as a blank, and takes % for the
    // start of an escape. Encoded beforehand, a+b goes in as a%2Bb and arrives unchanged. Items
    // that the address has already are kept.
    sorgu.addQueryItem("masa", QString::fromLatin1(QUrl::toPercentEncoding(masaId)));
    url.setQuery(sorgu);
    return url.toString(QUrl::FullyEncoded);
}

// ---------------------------------------------------------------- the poster
static double afisCiz(Baski &baski, const QString &baslik, const QString &adres, const QColor &renk, double ust)
{
    static constexpr double kodBoyu = 110 * mm;
    // Leaves 19 on each side of the code, about 349.8 in all. The offset of 19, 19 at kodBas has
    // to match, or the code sits off centre in its frame.
    static constexpr double cerceveBoyu = kodBoyu + 2 * (16 + 3);
    const double en = baski.alan().width();
    BaskiSutunu s(baski, {0, ust}, en, Baski::ortada);
    s.yaz(baslik, baski.tip(32, QFont::Bold), renk);
    s.bosluk(10);

    const BaskiTipi menu = baski.tip(20, QFont::Bold);
    static const QString harfler = "MENÜ";
    static constexpr double harfArasi = 6;
    // Four letters have three gaps of 6, so 18 is added to the width of the word before it is
    // centred. The letters are drawn past the column, which is why s.bosluk has to step over their
    // line afterwards.
    double x = (en - menu.genislik(harfler) - double(harfler.size() - 1) * harfArasi) / 2;
    for (const QChar harf : harfler) {
        baski.yaz(harf, menu, Qt::black, {x, s.y});
        x += menu.genislik(harf) + harfArasi;
    }
    s.bosluk(menu.satirBoyu() + 28);

    const QPointF cerceve((en - cerceveBoyu) / 2, s.y);
    baski.cerceve({cerceve, QSizeF(cerceveBoyu, cerceveBoyu)}, 16, 3, renk);
    kodBas(baski, adres, cerceve + QPointF(19, 19), kodBoyu);
    s.bosluk(cerceveBoyu + 24);
    s.yaz("Menümüzü görmek için telefonunuzun kamerasıyla okutun", baski.tip(14));
    s.bosluk(8);
    s.yaz(adres, baski.tip(8), QColor(0x75, 0x75, 0x75));
    return s.y;
}

BaskiBelgesi qrAfisi(const QString &baslik, const QString &adres, const QColor &renk)
{
    return {"QR Menü", a4(20), [=](Baski &baski) {
                // Measured from 0, the end is also the height. A poster taller than the page
                // starts at its top rather than above it.
                const double boy = baski.olc([&] { return afisCiz(baski, baslik, adres, renk, 0); });
                afisCiz(baski, baslik, adres, renk, std::max(0., (baski.alan().height() - boy) / 2));
            }};
}

// ---------------------------------------------------------------- the cards
static void kesimCizgisi(Baski &baski, const QRectF &kutu)
{
    static constexpr double kalinlik = .5;
    static constexpr double tire = 3;
    QPainterPath kenar;
    kenar.addRect(kutu);
    QPainterPathStroker kalem;
    kalem.setWidth(kalinlik);
    kalem.setCapStyle(Qt::FlatCap);
    // Qt counts dashes in pen widths, so 3 / .5 gives 6 for a dash of 3 points. Flat caps keep
    // that length; square ones would eat into the gaps.
    kalem.setDashPattern({tire / kalinlik, tire / kalinlik});
    baski.doldur(kalem.createStroke(kenar), QColor(0xBD, 0xBD, 0xBD));
}

static double kartCiz(Baski &baski, const QString &baslik, const MasaQrKarti &kart, const QColor &renk,
                      const QRectF &ic)
{
    static constexpr double kodBoyu = 38 * mm;
    BaskiSutunu s(baski, ic.topLeft(), ic.width(), Baski::ortada);
    const auto satir = [&](const QString &metin, const BaskiTipi &tip, const QColor &yaziRengi) {
        // Cut to the width, a text keeps to its one line, so a long name can't push the code out
        // of the card.
        baski.yaz(tip.kisalt(metin, ic.width()), tip, yaziRengi, {ic.left(), s.y}, ic.width(), Baski::ortada);
        s.bosluk(tip.satirBoyu());
    };
    const BaskiTipi kucuk = baski.tip(9, QFont::Bold);
    satir(baslik, kucuk, renk);
    s.bosluk(3);
    satir(kart.ad, baski.siganTip(kart.ad, ic.width(), 17, QFont::Bold), Qt::black);
    if (!kart.salon.isEmpty())
        satir(kart.salon, baski.tip(8), QColor(0x61, 0x61, 0x61));
    s.bosluk(5);
    kodBas(baski, kart.adres, {ic.center().x() - kodBoyu / 2, s.y}, kodBoyu);
    s.bosluk(kodBoyu + 5);
    satir("Menü için okutun", kucuk, renk);
    return s.y;
}

BaskiBelgesi qrMasaKartlari(const QString &baslik, const QList<MasaQrKarti> &kartlar, const QColor &renk)
{
    return {"Masa QR Kodları", a4(10), [=](Baski &baski) {
                static constexpr int sutun = 3;
                static constexpr int satir = 4;
                static constexpr double pay = 8;
                const QSizeF hucre(baski.alan().width() / sutun, baski.alan().height() / satir);
                for (int i = 0; i < kartlar.size(); ++i) {
                    // Twelve cards fill a sheet. Card 13 has place 1, the second column of the
                    // first row, on the sheet begun at card 12; card 0 needs no new page.
                    const int yer = i % (sutun * satir);
                    if (i > 0 && yer == 0)
                        baski.yeniSayfa();
                    const QRectF kutu(QPointF(yer % sutun * hucre.width(), yer / sutun * hucre.height()), hucre);
                    kesimCizgisi(baski, kutu);
                    QRectF ic = kutu.adjusted(pay, pay, -pay, -pay);
                    const double alt = baski.olc([&] { return kartCiz(baski, baslik, kartlar[i], renk, ic); });
                    // alt is a position on the page, not a height: with a bottom of 188 and an end
                    // at 168, the card moves down by 10.
                    ic.moveTop(ic.top() + (ic.bottom() - alt) / 2);
                    kartCiz(baski, baslik, kartlar[i], renk, ic);
                }
            }};
}
