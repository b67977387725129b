/*
 * Draws the kitchen ticket as a page for a roll, with the same content and order as the network
 * ticket. A single position y runs down the page: yaz and cizgi start at it and move it on, so the
 * order of the calls is the order on the paper.
 */
#include "mutfak_fisi.h"

static void cizgi(Baski &baski, double &y)
{
    // y is the caller's own variable; the next text starts below the line because of what is added
    // here.
    y = noktaya(y + 4);
    baski.doldur(QRectF(0, y, baski.alan().width(), yaziciNoktasi), Qt::black);
    y += yaziciNoktasi + 4;
}

BaskiBelgesi mutfakFisiPdf(const MutfakFisi &fis)
{
    // The ticket is captured by copy, so the drawing doesn't depend on how long the caller keeps
    // its own.
    return ruloBelgesi("Mutfak Fişi " + fis.masa, fis.dar ? 57 : 80, {3, 4, 3, 8}, [fis](Baski &baski) {
        static constexpr double girinti = 10;
        const double en = baski.alan().width();
        double y = 0;
        const auto yaz = [&](const QString &metin, double boy, QFont::Weight agirlik, double hiza, double sol = 0) {
            // What is taken off at the left also comes off the width, so an indented note ends at
            // the same right edge as the dishes.
            BaskiSutunu s(baski, {sol, y}, en - sol, hiza);
            s.yaz(metin, baski.tip(boy, agirlik));
            y = s.y;
        };
        if (fis.iptal)
            yaz("*** İPTAL ***", 16, QFont::Bold, Baski::ortada);
        yaz(fis.istasyon, 9, QFont::Normal, Baski::ortada);
        yaz(fis.masa, 18, QFont::Bold, Baski::ortada);
        yaz(fis.salon, 9, QFont::Normal, Baski::ortada);
        yaz(fis.kimNeZaman, 8.5, QFont::Normal, Baski::ortada);
        cizgi(baski, y);
        for (const MutfakFisi::Kalem &k : fis.kalemler) {
            yaz(k.urun, 12, QFont::Bold, 0);
            if (!k.notu.isEmpty())
                yaz("> " + k.notu, 10, QFont::Normal, 0, girinti);
            y += 3;
        }
        cizgi(baski, y);
        if (fis.iptal && !fis.sebep.isEmpty())
            yaz("Sebep: " + fis.sebep, 9, QFont::Normal, 0);
        // The drawing hands back how far down it came.
        return y;
    });
}
