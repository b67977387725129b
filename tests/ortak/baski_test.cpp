/*
 * Tests the tools that all printed papers share: barcodes, labels, fonts, tables that run over
 * pages, and receipts on a roll. Most tests draw into a document, and Kagit gives back its text or
 * its picture; the font tests measure on a PDF writer without drawing. The rule behind most of
 * them is that nothing is lost: each row comes out once, amounts stay whole, and text is shrunk,
 * wrapped or shortened to fit.
 */
#include "deneme.h"
#include "kagit.h"

#include "ortak/barkod.h"
#include "ortak/baski_tablosu.h"
#include "ortak/etiket.h"

#include <QPdfWriter>

using namespace Qt::StringLiterals;

namespace {

// The margins are in points. The page is small, so that sixty rows need several.
const QPageLayout a6(QPageSize(QPageSize::A6), QPageLayout::Portrait, {20, 20, 20, 20});

// How wide the dark and light stretches of a row of pixels are, in the narrowest one's width.
QList<int> cubukGenislikleri(const QImage &resim, int y)
{
    // Starts with a light stretch of width 0, so a row that begins dark also has a first entry to
    // drop.
    QList<int> genislikler{0};
    bool koyu = false;
    for (int x = 0; x < resim.width(); ++x) {
        // exchange() compares a pixel with the one before and remembers it in the same step; a new
        // stretch begins where they differ.
        if ((qGray(resim.pixel(x, y)) < 128) != std::exchange(koyu, qGray(resim.pixel(x, y)) < 128))
            genislikler << 0;
        ++genislikler.last();
    }
    genislikler = genislikler.mid(1, genislikler.size() - 2); // without the paper beside them
    // Stretches of 3, 6 and 3 pixels become 1, 2 and 1. A row without bars leaves an empty list,
    // which has no smallest element, hence the 1.
    const int modul = genislikler.isEmpty() ? 1 : *std::min_element(genislikler.begin(), genislikler.end());
    for (int &g : genislikler)
        g = qRound(double(g) / modul);
    return genislikler;
}

} // namespace

// Each figure is two bars and two gaps of seven modules; the right half mirrors the left one's first set.
TEST(Barkod, anEanCarriesItsFigures)
{
    // The place in the list is the figure: 3, 2, 1, 1 stands for 0.
    static const QList<QList<int>> rakamlar{{3, 2, 1, 1}, {2, 2, 2, 1}, {2, 1, 2, 2}, {1, 4, 1, 1}, {1, 1, 3, 2},
                                            {1, 2, 3, 1}, {1, 1, 1, 4}, {1, 3, 1, 2}, {1, 2, 1, 3}, {3, 1, 1, 2}};
    const QString metin = u"8690504003304"_s;
    const Barkod kod = barkodKodla(metin);
    ASSERT_TRUE(kod.ean);
    ASSERT_EQ(kod.moduller, 95);
    ASSERT_EQ(kod.cubuklar.size(), 30);
    QString sagYari; // after three guard bars at the left, twelve of the left half, and two in the middle
    // Twelve bars, two to a figure, give the last six figures.
    for (qsizetype i = 16; i < 28; i += 2) {
        const auto [a, aEn] = kod.cubuklar[i];
        const auto [b, bEn] = kod.cubuklar[i + 1];
        // The second gap ends where the next bar starts. For the last figure that is bar 28, the
        // first guard bar at the right, so the index stays within the 30.
        sagYari += QString::number(rakamlar.indexOf({aEn, b - a - aEn, bEn, kod.cubuklar[i + 2].first - b - bEn}));
    }
    EXPECT_EQ(sagYari, metin.right(6));

    EXPECT_TRUE(barkodKodla(u"96385074"_s).ean);
    EXPECT_FALSE(barkodKodla(u"8690504003305"_s).ean); // a scanner would give back another check digit
    // It can still be encoded, just not as an EAN.
    EXPECT_GT(barkodKodla(u"8690504003305"_s).moduller, 0);
    EXPECT_EQ(barkodKodla(u"ÇAY-1"_s).moduller, 0);
    EXPECT_EQ(barkodKodla({}).moduller, 0);
    EXPECT_FALSE(kareKod(u"Şeker 1 kg"_s, 60).isEmpty());
}

TEST(Etiket, whatDoesNotFitIsNeitherBrokenNorPrintedOverTheNextLabel)
{
    const QSizeF mm(40, 30);
    const QPageLayout rulo(QPageSize(mm, QPageSize::Millimeter, {}, QPageSize::ExactMatch), QPageLayout::Portrait, {});
    // A page exactly as large as the label, without margins, so what runs over the edge is cut off
    // and missed below.
    const auto bas = [&](const Etiket &etiket) {
        return Kagit({u"Etiket"_s, rulo, [=](Baski &b) { etiketCiz(b, etiket, QRectF({}, b.alan())); }});
    };
    Kagit kagit = bas({u"Ev Yapımı Kayısı Reçeli "_s.repeated(9), u"ST-000000000000000000000000000001"_s,
                       u"12.345.678.901,25 TL"_s, u"UZUN-BARKOD-0123456789-ABCDEFGHIJKLMNOPQRSTUVWXYZ"_s});
    // The price and the barcode text must be whole, whatever the name needs.
    EXPECT_TRUE(kagit.sayfalar[0].contains(u"12.345.678.901,25TL"_s)) << kagit.sayfalar[0].toStdString();
    EXPECT_TRUE(kagit.sayfalar[0].endsWith(u"UZUN-BARKOD-0123456789-ABCDEFGHIJKLMNOPQRSTUVWXYZ"_s));
    // A single text is shortened, and with one mark.
    EXPECT_EQ(kagit.sayfalar[0].count(u"…"_s), 1);

    const QImage resim = bas({u"Çay"_s, {}, {}, u"8690504003304"_s}).resim(0);
    // A row of pixels that runs through the bars, counted from the lower edge.
    const QList<int> cubuklar = cubukGenislikleri(resim, resim.height() - 180);
    // An EAN has 30 bars with 29 gaps between them, and together they are 95 modules wide.
    EXPECT_EQ(cubuklar.size(), 59);
    EXPECT_EQ(std::accumulate(cubuklar.begin(), cubuklar.end(), 0), 95);
}

TEST(Baski, aLetterIsAsLargeAsItWasAskedFor)
{
    for (const int cozunurluk : {72, 600}) { // the preview's, and a printer's
        QBuffer bos;
        bos.open(QIODevice::WriteOnly);
        QPdfWriter aygit(&bos);
        aygit.setResolution(cozunurluk);
        const Baski b(aygit);
        // The width must grow exactly with the size. If 4.6 were rounded to 5 whole pixels at 72
        // dots per inch, the ratio would be about 6.43 instead of 5.92.
        for (const double boy : {4.6, 6.5, 7.75, 14.2})
            EXPECT_NEAR(b.tip(boy).genislik(u"1.234,50 TL"_s) / boy, 5.92, .02) << boy;
    }
}

TEST(Baski, whatIsMadeToFitStaysOnOneLine)
{
    QBuffer bos;
    bos.open(QIODevice::WriteOnly);
    QPdfWriter aygit(&bos);
    aygit.setResolution(72);
    const Baski b(aygit);
    // siganTip() and satirlaraBol() must measure alike. If the first took a text for narrower than
    // the second does, it would break in spite of the chosen size; many widths are tried to find
    // such a case.
    int kirilan = 0;
    for (const QString &metin : {u"1.234.567,89 TL"_s, u"ST-0000-0041-A1"_s, u"12.345.678.901,25 TL"_s})
        for (double en = 40; en < 110; en += 1.3)
            kirilan += b.satirlaraBol(metin, b.siganTip(metin, en, 14, QFont::Bold), en).size() > 1;
    EXPECT_EQ(kirilan, 0);
}

TEST(BaskiTablosu, givesEveryRowOnceAcrossPages)
{
    static constexpr int satirSayisi = 60;
    const auto satir = [](qsizetype i) {
        // This row can't fit on a page and has to be continued on the next ones without losing a
        // word.
        const QString uzun = i == 30 ? u"kelime "_s.repeated(400) : QString(); // higher than a page
        return BaskiTablosu::Satir{{u"<%1>"_s.arg(i), u"Uzun adlı ürün, iki satırda\n"_s + uzun, u"1.234,50"_s}};
    };
    // The room left for the table on its first page, from plenty to none.
    for (const double ilkBoy : {300., 60., 20., 0.}) {
        const Kagit kagit({u"Tablo"_s, a6, [=](Baski &b) {
                               BaskiTablosu tablo(b, {{u"No"_s, 1}, {u"Ad"_s, 2}, {u"Tutar"_s, 1, true}}, satirSayisi,
                                                  satir);
                               const double boy = b.alan().height();
                               const int sayfalar = tablo.sayfala(boy, ilkBoy);
                               for (int i = 0; i < sayfalar; ++i) {
                                   if (i > 0)
                                       b.yeniSayfa();
                                   // Marks the page, so that one without any part of the table can
                                   // be told below.
                                   b.yaz(u"Sayfa"_s, b.tip(4), Qt::black, {});
                                   // On the first page the table starts so low that just ilkBoy is
                                   // left; later pages use the full height.
                                   const double ust = i ? 0 : boy - ilkBoy;
                                   EXPECT_LE(tablo.ciz(i, ust), boy + .5) << ilkBoy << " page " << i;
                               }
                           }});
        const QString hepsi = kagit.sayfalar.join(u' ');
        for (int i = 0; i < satirSayisi; ++i)
            EXPECT_EQ(hepsi.count(u"<%1>"_s.arg(i)), 1) << i;
        EXPECT_EQ(hepsi.count(u"kelime"_s), 400);
        for (const QString &sayfa : kagit.sayfalar)
            EXPECT_TRUE(sayfa == u"Sayfa"_s ? ilkBoy < 30 : sayfa.contains(u"Tutar"_s)) << sayfa.toStdString();
    }
}

TEST(BaskiSutunu, aLongNameLeavesTheAmountItsRoom)
{
    const auto fis = ruloBelgesi(u"Fiş"_s, 58, {3, 3, 3, 3}, [](Baski &b) {
        BaskiSutunu s(b, {}, b.alan().width());
        const BaskiTipi tip = b.tip(8);
        s.ikili(u"Kısa"_s, u"1,00"_s, tip);
        // A short pair takes one line, with the name and the amount beside each other.
        EXPECT_DOUBLE_EQ(s.y, tip.satirBoyu());
        s.ikili(u"Deri tulumda dinlendirilmiş Erzincan tulum peyniri"_s, u"412,50"_s, tip);
        // The long name has to wrap: with the first line that makes at least three. The amount
        // must still be there, as checked below.
        EXPECT_GT(s.y, 2.5 * tip.satirBoyu());
        return s.y;
    });
    const Kagit kagit(fis);
    ASSERT_EQ(kagit.sayfalar.size(), 1);
    for (const char *parca : {"Kısa", "1,00", "peyniri", "412,50"})
        EXPECT_TRUE(kagit.sayfalar[0].contains(parca)) << parca;
}

TEST(RuloBelgesi, losesNoLineOnThePaperOfAnotherPrinter)
{
    static constexpr int satirSayisi = 40;
    BaskiBelgesi fis = ruloBelgesi(u"Fiş"_s, 80, {3, 4, 3, 6}, [](Baski &b) {
        BaskiSutunu s(b, {}, b.alan().width());
        for (int i = 0; i < satirSayisi; ++i)
            s.ikili(u"<%1> Süzme yoğurt, tava, köy tipi, 1 kg kapta"_s.arg(i), u"12,00"_s, b.tip(8));
        return s.y;
    });
    // Draws fis anew at each call and holds it by reference, so the changes made to its page below
    // take effect.
    const auto hepsiVar = [&](qsizetype sayfa) {
        const Kagit kagit(fis);
        EXPECT_EQ(kagit.sayfalar.size(), sayfa);
        const QString hepsi = kagit.sayfalar.join(u' ');
        for (int i = 0; i < satirSayisi; ++i)
            EXPECT_EQ(hepsi.count(u"<%1>"_s.arg(i)), 1) << i;
        EXPECT_EQ(hepsi.count(u"12,00"_s), satirSayisi);
    };
    hepsiVar(1);
    // The length that the roll was given for its content at the first width.
    const double once = fis.sayfa.fullRect().height();
    fis.sayfa.setMargins(fis.sayfa.margins() + QMarginsF(20, 0, 20, 0)); // it leaves more of the roll white
    // The lines are 40 points shorter now and the names wrap more often, so the length has to be
    // worked out again for the new width.
    fis.sayfa = fis.uzat(fis.sayfa);
    EXPECT_GT(fis.sayfa.fullRect().height(), once * 1.5);
    hepsiVar(1);
    // On a sheet of fixed height the same receipt must go on over three pages, again with each
    // line once.
    fis.sayfa.setPageSize(QPageSize({226, 300}, QPageSize::Point, {}, QPageSize::ExactMatch)); // it knows no longer one
    hepsiVar(3);
}
