/*
 * Draws lines of text and filled boxes, measured in points, on a PDF writer or a printer. The
 * constructor scales the painter, so that drawing and measuring share one unit. Between two pages
 * the drawing code calls yeniSayfa; pages outside the requested ranges are counted but not drawn.
 * pdf() runs the same drawing callback into a buffer in memory.
 */
#include "baski.h"

#include "cekirdek/hatalar.h"
#include "fontlar.h"

#include <QBuffer>
#include <QPdfWriter>
#include <QTextLayout>

using namespace Qt::StringLiterals;

Baski::Baski(QPagedPaintDevice &aygit) : aygit(aygit), cozunurluk(aygit.logicalDpiY()), istenenler(aygit.pageRanges())
{
    fontlariKur();
    if (!cizer.begin(&aygit))
        throw MesajliHata(u"Yazdırma başlatılamadı."_s);
    cizer.scale(cozunurluk / 72, cozunurluk / 72);
}

QSizeF Baski::alan() const { return aygit.pageLayout().paintRect(QPageLayout::Point).size(); }

void Baski::yeniSayfa()
{
    // Notes whether the page just ended was printed, before the number moves on. When only pages 2
    // and 3 are wanted, the step from 1 to 2 asks for no new sheet, as the first is still blank.
    basildi |= basilir();
    ++sayfaNo;
    if (basildi && basilir() && !aygit.newPage())
        throw MesajliHata(u"Yazdırma yarıda kaldı."_s);
}

BaskiTipi Baski::tip(double boy, QFont::Weight agirlik) const
{
    QFont f(u"Inter"_s);
    // At 600 dpi, 8 points become 0.96, which is 8 device pixels, so the metrics come out in
    // points.
    f.setPointSizeF(boy * 72 / cozunurluk); // the painter enlarges it again
    f.setWeight(agirlik);
    f.setHintingPreference(QFont::PreferNoHinting);
    // Inter replaces a minus sign or a dash between figures by a finer one, which nobody could copy out of a PDF.
    f.setStyleStrategy(QFont::PreferNoShaping);
    return {f, QFontMetricsF(f, &aygit)};
}

QStringList Baski::satirlaraBol(const QString &metin, const BaskiTipi &tip, double genislik) const
{
    QStringList sonuc;
    for (const QString &paragraf : QString(metin).remove(u'\r').split(u'\n')) {
        if (tip.olcu.horizontalAdvance(paragraf) <= genislik) {
            sonuc << paragraf;
            continue;
        }
        QTextLayout yerlesim(paragraf, tip.tip, &aygit);
        QTextOption secenek;
        secenek.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
        yerlesim.setTextOption(secenek);
        yerlesim.beginLayout();
        for (QTextLine satir; (satir = yerlesim.createLine()).isValid();) {
            // The width decides where the line ends, so it is set before textLength is read.
            satir.setLineWidth(genislik);
            sonuc << paragraf.mid(satir.textStart(), satir.textLength()).trimmed();
        }
        yerlesim.endLayout();
    }
    return sonuc;
}

void Baski::yaz(const QString &satir, const BaskiTipi &tip, const QColor &renk, QPointF yer, double genislik, bool saga)
{
    if (!basilir())
        return;
    if (saga)
        yer.rx() += genislik - tip.olcu.horizontalAdvance(satir);
    cizer.setFont(tip.tip);
    cizer.setPen(renk);
    // drawText expects the baseline, while yer is the top of the line.
    cizer.drawText(yer + QPointF(0, tip.olcu.ascent()), satir);
}

void Baski::doldur(const QRectF &kutu, const QColor &renk)
{
    if (basilir())
        cizer.fillRect(kutu, renk);
}

QByteArray BaskiBelgesi::pdf() const
{
    QByteArray sonuc;
    QBuffer tampon(&sonuc);
    tampon.open(QIODevice::WriteOnly);
    QPdfWriter yazici(&tampon);
    yazici.setResolution(72);
    yazici.setTitle(baslik);
    yazici.setCreator(u"Zelmora"_s);
    yazici.setPageLayout(sayfa);
    Baski baski(yazici);
    ciz(baski);
    return sonuc;
}
