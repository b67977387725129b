// Paints the table as a grid: header, the rows in view, totals.
#include "tablo_gorunumu.h"

// Built at the first header drawn, when the application that fonts need is running, and then
// shared by all tables.
static const OlculuTip &baslikTipi()
{
    static const OlculuTip t(yaziTipi(12.5, QFont::Bold));
    return t;
}

void TabloGorunumu::izgaraCiz(QPainter &p, const QRect &alan)
{
    p.save();
    p.translate(-yatay->value(), 0); // header, rows and totals scroll sideways together
    satirlariCiz(p, alan);
    baslikCiz(p);
    altCiz(p);
    // Undone before the outline, which belongs to the widget and must not move with the columns.
    p.restore();
    cerceveCiz(p);
}

void TabloGorunumu::satirlariCiz(QPainter &p, const QRect &alan)
{
    // In shifted coordinates the visible part begins at the scroll value: scrolled by 120 and 800
    // wide, it spans 120 to 920 and lands on 0 to 800.
    const QRect govde(yatay->value(), baslikBoyu, width(), govdeBoyu());
    p.save();
    p.setClipRect(govde);
    p.fillRect(govde, R::yuzey);

    // Turns a y of the widget into a y within all rows. Scrolled by 100 under a header of 40, it
    // is 60, so with rows of 30 a repaint from y 40 begins at 100 / 30, row 3.
    const int kayma = dikey->value() - baslikBoyu;
    const int ilk = std::max(0, (alan.top() + kayma) / satirBoyu);
    // Without rows this is -1 and the loop below does not run.
    const int son = std::min(satirSayisi() - 1, (std::min(alan.bottom(), govde.bottom()) + kayma) / satirBoyu);
    for (int i = ilk; i <= son; ++i)
        satirCiz(p, i);

    // After the rows, whose background would cover it. The clip hides it while the selected row is
    // out of view.
    if (seciliSatir >= 0)
        p.fillRect(QRectF(0, satirKutusu(seciliSatir).top(), 3, satirBoyu), R::marka);
    p.restore();
}

void TabloGorunumu::satirCiz(QPainter &p, int satir)
{
    const double y = satirKutusu(satir).top();
    // The later choice wins: selected over hovered, hovered over striped.
    QColor zemin = satir % 2 ? R::tekSatir : R::yuzey;
    if (satir == uzerindekiSatir)
        zemin = R::c(0xEDF3FA);
    if (satir == seciliSatir)
        zemin = R::secim;
    p.fillRect(QRectF(0, y, icerikGenisligi(), satirBoyu), zemin);
    if (isaretSutunu)
        onayCiz(p, onayYeri(y + 10), isaretli(satir) ? Qt::Checked : Qt::Unchecked);

    for (int i = 0; i < yerler.size(); ++i) {
        const SutunYeri &s = yerler[i];
        const Bicim &b = sutunlar[s.sutun];
        QRectF kutu = hucreKutusu(satir, s);
        const auto h = hucre(satir, s.sutun);
        // Such a cell runs on over the columns after it as long as their text is empty. Moving `i`
        // along skips them: if columns 3 and 4 are empty, the box of 2 ends where 4 does, and
        // painting goes on at 5.
        while (h && h->tasar && i + 1 < yerler.size() && metin(satir, yerler[i + 1].sutun).isEmpty())
            kutu.setRight(hucreKutusu(satir, yerler[++i]).right());
        p.fillRect(QRectF(kutu.right() + 10, y, 1, satirBoyu), R::saydam(R::c(0x6F8CB0), .17));
        if (!h)
            metinCiz(p, kutu, metin(satir, s.sutun), hucreTipi(b.sayisal), R::metin, b.saga);
        else if (!b.saga && !b.sayisal)
            hucreCiz(p, kutu, *h);
        else {
            const OlculuTip &tip = hucreTipi(b.sayisal, h->agirlik);
            metinCiz(p, kutu, h->metin, tip, h->renk, b.saga);
            // Underlines just the text, so a right-aligned one is measured back from the right
            // edge.
            if (const double en = tip.genislik(h->metin); !h->ipucu.isEmpty())
                p.fillRect(QRectF(b.saga ? kutu.right() - en : kutu.left(), kutu.center().y() + 8, en, 1), h->renk);
        }
    }
}

void TabloGorunumu::baslikCiz(QPainter &p)
{
    const int genislik = icerikGenisligi();
    p.fillRect(QRect(0, 0, genislik, baslikBoyu), R::c(0xE3EBF4));
    p.fillRect(QRect(0, baslikBoyu - 2, genislik, 2), R::baslikCizgisi);
    if (isaretSutunu)
        onayCiz(p, onayYeri(8), hepsininDurumu());
    for (const SutunYeri &s : yerler) {
        const Bicim &b = sutunlar[s.sutun];
        const bool sirali = s.sutun == siraSutunu;
        // A sorted column gives up 17 px more for its arrow: at x 100 and 120 wide, its title ends
        // at 192 instead of 209.
        const QRectF kutu(s.x + 10, 0, s.genislik - 21 - (sirali ? 17 : 0), baslikBoyu - 2);
        metinCiz(p, kutu, b.baslik, baslikTipi(), R::etiket, b.saga);
        if (sirali)
            siraOkuCiz(p, kutu, b);
        p.fillRect(QRectF(s.x + s.genislik - 1, 9, 1, baslikBoyu - 20), R::baslikCizgisi);
    }
}

void TabloGorunumu::siraOkuCiz(QPainter &p, const QRectF &baslik, const Bicim &b)
{
    // A title that is cut off ends with its box, so the arrow never moves out of the room kept for
    // it: centred 10 px behind the text and 14 wide, it takes up 3 to 17 px.
    const double metinSonu = baslik.left() + std::min(baslikTipi().olcu.horizontalAdvance(b.baslik), baslik.width());
    p.save();
    p.translate((b.saga ? baslik.right() : metinSonu) + 10, baslik.center().y());
    // Mirrors the downward arrow so that it points up.
    if (artan)
        p.scale(1, -1);
    ikonCiz(p, "asagi", {-7, -7}, 14, R::marka, 2.6);
    p.restore();
}

// Below the rows: strip under the sideways scroll bar, totals, background of the last line.
void TabloGorunumu::altCiz(QPainter &p)
{
    const int genislik = icerikGenisligi();
    // Runs down from strip to strip; one that is left out takes no height, and the next moves up.
    double y = baslikBoyu + govdeBoyu();
    p.fillRect(QRectF(0, y, genislik, yatayCubukBoyu()), R::acikPanel);
    y += yatayCubukBoyu();
    if (toplamVar) {
        p.fillRect(QRectF(0, y, genislik, toplamBoyu), R::c(0xEEF3F8));
        p.fillRect(QRectF(0, y, genislik, 2), R::baslikCizgisi);
        for (const SutunYeri &s : yerler) {
            const Bicim &b = sutunlar[s.sutun];
            const QRectF kutu(s.x + 10, y + 1, s.genislik - 21, toplamBoyu - 1);
            metinCiz(p, kutu, toplam(s.sutun), hucreTipi(b.sayisal, QFont::Bold), R::metin, b.saga);
        }
        y += toplamBoyu;
    }
    if (altlik) {
        p.fillRect(QRectF(0, y, genislik, altlikBoyu), R::yuzey);
        p.fillRect(QRectF(0, y, genislik, 1), R::ayirac);
    }
}

// Rounded outline: the page's colour outside the corners, then the line.
void TabloGorunumu::cerceveCiz(QPainter &p)
{
    // From the corner along the top to (10, 0), then by a quarter circle to (0, 10); filling
    // closes it back to the corner.
    QPainterPath kose; // what a 10 px corner leaves out
    kose.lineTo(10, 0);
    kose.arcTo(0, 0, 20, 20, 90, 90);
    p.setRenderHint(QPainter::Antialiasing);
    // One corner serves all four: moved to the far edge and mirrored there by a scale of -1.
    for (const bool sagda : {false, true})
        for (const bool altta : {false, true}) {
            p.save();
            p.translate(sagda ? width() : 0, altta ? height() : 0);
            p.scale(sagda ? -1 : 1, altta ? -1 : 1);
            p.fillPath(kose, palette().color(QPalette::Window));
            p.restore();
        }
    yuvarlak(p, rect(), 10, {}, R::menuKenar);
}
