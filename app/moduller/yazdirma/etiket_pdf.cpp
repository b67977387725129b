/*
 * Turns a list of stock cards with quantities into pages of labels. etiketPdf prepares the texts
 * of each card's label once and derives the page grid from the template's size code; the returned
 * closure then repeats each label as often as asked. One running position counts across the cards,
 * so labels of different cards share a sheet.
 */
#include "etiket_pdf.h"

#include "cekirdek/hatalar.h"
#include "moduller/stok/stoklar.h"
#include "ortak/etiket.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

const QList<std::pair<QString, QString>> etiketBoyutlari{
    {"40x30", "40 × 30 mm (termal)"},        {"50x30", "50 × 30 mm (termal)"},
    {"58x40", "58 × 40 mm (termal)"},        {"100x50", "100 × 50 mm (termal)"},
    {"a4_3x8", "A4 — 3 × 8 (70 × 37 mm)"},   {"a4_2x7", "A4 — 2 × 7 (105 × 42 mm)"},
    {"a4_4x10", "A4 — 4 × 10 (52 × 29 mm)"},
};

namespace {
// With the defaults of one column and one row a page holds a single label, which is the case of
// the rolls.
struct Yerlesim {
    QPageLayout sayfa;
    int sutun = 1;
    int satir = 1;
};

struct Basilacak {
    Etiket etiket;
    int adet;
};
} // namespace

// A code names the millimetres of one label on a roll, or the columns and rows of a sheet.
static Yerlesim yerlesim(const QString &boyut)
{
    const bool bilinen =
        std::ranges::any_of(etiketBoyutlari, [&](const auto &secenek) { return secenek.first == boyut; });
    const QString kod = bilinen ? boyut : etiketBoyutlari.first().first;
    const bool tabaka = kod.startsWith("a4_");
    // "a4_3x8" loses its prefix and splits into 3 columns and 8 rows; "40x30" makes a page of
    // exactly 40 by 30 mm. Both numbers are read without a check, so a new code must keep this
    // form.
    const QStringList olculer = kod.mid(tabaka ? 3 : 0).split(u'x');
    const QSize olcu(olculer[0].toInt(), olculer[1].toInt());
    if (tabaka)
        return {QPageLayout(QPageSize(QPageSize::A4), QPageLayout::Portrait, {5, 5, 5, 5}, QPageLayout::Millimeter),
                olcu.width(), olcu.height()};
    return {QPageLayout(QPageSize(QSizeF(olcu), QPageSize::Millimeter, {}, QPageSize::ExactMatch),
                        QPageLayout::Portrait, {})};
}

static Etiket etiketYap(const Satir &stok, const YazdirmaSablonu &sablon)
{
    Etiket e{.ad = stok.metin("ad"), .kod = {}, .fiyat = {}, .barkod = {}};
    if (sablon.ac("kod"))
        e.kod = stok.metin("kod");
    if (sablon.ac("fiyat"))
        e.fiyat = Bicim::tutar(etiketFiyati(stok)) + " TL";
    if (sablon.ac("barkod")) {
        // Several barcodes stand in one field, parted by spaces; the first is printed, and a card
        // without one gets its stock code instead.
        const QString ilk = stok.metin("barkodlar").trimmed().section(u' ', 0, 0);
        e.barkod = ilk.isEmpty() ? stok.metin("kod") : ilk;
    }
    return e;
}

static void ciz(Baski &baski, const QList<Basilacak> &basilacaklar, const Yerlesim &y, bool cerceveli)
{
    const QSizeF hucre(baski.alan().width() / y.sutun, baski.alan().height() / y.satir);
    int sira = 0;
    for (const Basilacak &b : basilacaklar) {
        for (int i = 0; i < b.adet; ++i, ++sira) {
            // On a 3 × 8 sheet the 25th label has sira 24, so yer returns to 0 and a page is
            // begun; yer 4 is the second column of the second row.
            const int yer = sira % (y.sutun * y.satir);
            if (sira > 0 && yer == 0)
                baski.yeniSayfa();
            const QRectF kutu(QPointF(yer % y.sutun * hucre.width(), yer / y.sutun * hucre.height()), hucre);
            etiketCiz(baski, b.etiket, kutu);
            if (cerceveli) // on the line of its neighbours
                baski.cerceve(kutu.adjusted(-.15, -.15, .15, .15), 0, .3, QColor(0x9E, 0x9E, 0x9E));
        }
    }
}

BaskiBelgesi etiketPdf(const QList<EtiketKalemi> &kalemler, const YazdirmaSablonu &sablon)
{
    QList<Basilacak> basilacaklar;
    qint64 toplam = 0;
    for (const EtiketKalemi &k : kalemler) {
        if (k.adet <= 0)
            continue;
        basilacaklar << Basilacak{etiketYap(k.stok, sablon), k.adet};
        toplam += k.adet;
    }
    if (basilacaklar.isEmpty())
        throw KuralHatasi("Basılacak etiket yok.");
    const Yerlesim y = yerlesim(sablon.ayar["boyut"].toString());
    // A roll has one column and so gets no frame, whatever the template says.
    const bool cerceveli = y.sutun > 1 && sablon.ac("cerceve");
    return {u"Stok Etiketleri (%1 adet)"_s.arg(toplam), y.sayfa,
            [=](Baski &baski) { ciz(baski, basilacaklar, y, cerceveli); }};
}
