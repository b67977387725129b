/*
 * Prints labels with etiketPdf() and reads them back, as text through Kagit and in the last test
 * as pixels. Two helpers make the input: a row of goods, and a template of the type "etiket" whose
 * settings decide the size and what is shown. The bars are compared with what barkodKodla() gives
 * for the text that a scanner should read. Text comes back from these pages without its spaces, so
 * the expected strings have none.
 */
#include "deneme.h"
#include "kagit.h"

#include "cekirdek/hatalar.h"
#include "moduller/yazdirma/etiket_pdf.h"
#include "ortak/barkod.h"

using namespace Qt::StringLiterals;

// The price is without tax by default: 50 and 10 percent make the 55,00 that the first test
// counts.
static Satir stok(const QString &ad, const QString &kod, const QVariant &barkodlar = {}, const QVariant &fiyat = "50")
{
    return {{"ad", ad},        {"kod", kod},        {"barkodlar", barkodlar},
            {"satis1", fiyat}, {"satis1_dahil", 0}, {"kdv_orani", "10"}};
}

static YazdirmaSablonu sablon(const QJsonObject &ayar) { return YazdirmaSablonu(u"etiket"_s, {}, ayar); }

TEST(EtiketPdf, aSheetHoldsAsManyAsItsSizeSays)
{
    // A sheet of 2 by 7 holds 14, so 15 need a second page; 24 fill one of 3 by 8 exactly; 41 are
    // one too many for 4 by 10. An empty or unknown size falls back to the 40 mm label, one to a
    // page.
    static constexpr struct {
        const char *boyut;
        int adet;
        int sayfa;
        double en; // of a page in millimetres
    } durumlar[] = {{"40x30", 3, 3, 40},     {"100x50", 1, 1, 100}, {"a4_2x7", 15, 2, 210}, {"a4_3x8", 24, 1, 210},
                    {"a4_4x10", 41, 2, 210}, {"", 2, 2, 40},        {"bozuk", 2, 2, 40}};
    for (const auto &d : durumlar) {
        const Kagit k(etiketPdf({{stok(u"Çay"_s, u"C1"_s), d.adet}}, sablon({{"boyut", d.boyut}})));
        EXPECT_EQ(k.sayfalar.size(), d.sayfa) << d.boyut;
        EXPECT_NEAR(k.pdf.pagePointSize(0).width() * 25.4 / 72, d.en, .5) << d.boyut;
        EXPECT_EQ(k.sayfalar.join(u' ').count(u"55,00TL"_s), d.adet) << d.boyut;
    }
    // Nothing to print is refused with an error instead of giving an empty document.
    EXPECT_THROW((void)etiketPdf({{stok(u"Çay"_s, u"C1"_s), 0}}, sablon({})), KuralHatasi);
}

TEST(EtiketPdf, showsWhatWasChosen)
{
    const Satir cay = stok(u"Çay"_s, u"C1"_s, u"96385074 8690504003304"_s);
    EXPECT_EQ(Kagit(etiketPdf({{cay, 1}}, sablon({{"fiyat", false}, {"kod", false}, {"barkod", false}}))).sayfalar[0],
              u"Çay"_s);
    EXPECT_TRUE(Kagit(etiketPdf({{cay, 1}}, sablon({{"fiyat", false}}))).sayfalar[0].startsWith(u"ÇayC1"_s));
    // A price that includes tax is printed as it is. 0.045 with 10 percent is 0.0495 and gives
    // 0,05; rounded up to 0.05 before the tax it would become 0.055 and print 0,06. An empty or
    // unreadable price counts as zero.
    for (const auto &[fiyat, dahil, beklenen] : {std::tuple("99.99", 1, u"99,99TL"_s),
                                                 {"0.045", 0, u"0,05TL"_s},
                                                 {"", 0, u"0,00TL"_s},
                                                 {"yok", 1, u"0,00TL"_s}}) {
        const Satir s{{"ad", u"Çay"_s},  {"kod", u"C1"_s},        {"barkodlar", {}},
                      {"satis1", fiyat}, {"satis1_dahil", dahil}, {"kdv_orani", "10"}};
        EXPECT_TRUE(Kagit(etiketPdf({{s, 1}}, sablon({}))).sayfalar[0].contains(beklenen)) << beklenen.toStdString();
    }
}

TEST(EtiketPdf, aCodeWithoutBarsIsSaidOnce)
{
    // Bars can't hold the Ç, so the code is written in their place. With the line for the code
    // switched on it must not appear twice, and switched off it must not vanish.
    for (const bool kod : {true, false}) {
        const Kagit k(etiketPdf({{stok(u"Çay"_s, u"ÇAY-1"_s), 1}}, sablon({{"kod", kod}})));
        EXPECT_EQ(k.sayfalar[0].count(u"ÇAY-1"_s), 1);
    }
}

// The dark and light stretches of the rows of dots that a label printer burns, compared with the code itself.
TEST(EtiketPdf, aScannerReadsEveryBar)
{
    // The barcodes are one text, parted by spaces. The first is taken, also behind a leading
    // space, and without any the code of the item steps in.
    static const struct {
        QString kod;
        QVariant barkodlar;
        QString okunan; // empty where bars can't hold it
    } durumlar[] = {{u"C1"_s, u"8690504003304 96385074"_s, u"8690504003304"_s},
                    {u"C1"_s, u" 96385074"_s, u"96385074"_s},
                    {u"C1"_s, u"8690504003305"_s, u"8690504003305"_s}, // its check digit is wrong
                    {u"ST00041"_s, {}, u"ST00041"_s},
                    {u"ÇAY-1"_s, {}, {}}};
    for (const QString &boyut : {u"40x30"_s, u"58x40"_s})
        for (const auto &d : durumlar) {
            Kagit k(etiketPdf({{stok(u"Çay"_s, d.kod, d.barkodlar), 1}}, sablon({{"boyut", boyut}, {"kod", false}})));
            // One pixel for one dot of the printer, so that a bar which does not start or end on a
            // dot shows up here.
            QImage resim((k.pdf.pagePointSize(0) / yaziciNoktasi).toSize(), QImage::Format_RGB32);
            resim.fill(Qt::white);
            // The rendered page may be transparent where nothing is drawn, so it is laid on white.
            // The painter is a temporary and has finished before the pixels are read.
            QPainter(&resim).drawImage(0, 0, k.pdf.render(0, resim.size()));
            const auto koyu = [&](int x, int y) { return qGray(resim.pixel(x, y)) < 128; };
            const int y = resim.height() - int(15 / yaziciNoktasi); // through the middle of the bars
            // Start and width of each dark stretch, in dots for now.
            QList<std::pair<int, int>> cubuklar;
            for (int x = 1; x < resim.width(); ++x) {
                if (koyu(x, y) && !koyu(x - 1, y))
                    cubuklar.emplace_back(x, 0);
                if (koyu(x, y))
                    ++cubuklar.last().second;
            }
            const Barkod beklenen = barkodKodla(d.okunan);
            // Where bars can't hold the code both lists are empty, and the loop goes on to the
            // next case.
            ASSERT_EQ(cubuklar.size(), beklenen.cubuklar.size()) << d.kod.toStdString();
            if (cubuklar.isEmpty())
                continue;
            const int ilk = cubuklar[0].first;
            // The narrowest bar is one module wide and so gives the dots per module.
            const int modul = std::ranges::min_element(cubuklar, {}, &std::pair<int, int>::second)->second;
            for (auto &[bas, en] : cubuklar) {
                bas -= ilk;
                // Starts and widths have to be whole modules. With 2 dots to a module, a bar at 6
                // that is 4 wide becomes 3 and 2; a width of 5 would fail. Right starts and widths
                // also prove the gaps.
                EXPECT_EQ(bas % modul + en % modul, 0) << d.okunan.toStdString();
                bas /= modul;
                en /= modul;
            }
            EXPECT_EQ(cubuklar, beklenen.cubuklar) << d.okunan.toStdString();
        }
}
