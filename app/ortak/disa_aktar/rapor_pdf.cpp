/*
 * Lays a report out on A4 pages: a wrapped title block on top, a slice of the table below it and a
 * footer line at the bottom. raporPdfOlustur only picks the orientation and packs the drawing into
 * a callback, and raporCiz does the work once that is called with a Baski. The title block is
 * measured first because its height decides how much room the table gets, and the table is
 * paginated before anything is drawn because each page names the page count.
 */
#include "rapor_pdf.h"

#include "ortak/baski_tablosu.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

static constexpr int dikeySayfaSutunu = 5; // more columns turn the page
// Kept free beside the title lines when they are wrapped, so that a long title doesn't run into
// the page number.
static constexpr double sayfaNoGenisligi = 70;

namespace {
// Company, title and subtitle on the left, the page number on the right; the same on every page.
class SayfaBasligi {
public:
    SayfaBasligi(Baski &baski, const RaporVerisi &veri, const QString &firma) : baski(baski), kucuk(baski.tip(8))
    {
        const QColor gri(0x61, 0x61, 0x61);
        ekle(firma, baski.tip(9), gri);
        ekle(veri.baslik, baski.tip(14, QFont::Bold), QColor(0x12, 0x3B, 0x8C));
        if (!veri.altBaslik.isEmpty())
            ekle(veri.altBaslik, baski.tip(8.5), gri);
    }

    void ciz(const QString &sayfaNo) const
    {
        double y = 0;
        for (const Satir &s : satirlar) {
            baski.yaz(s.metin, s.tip, s.renk, {0, y});
            y += s.tip.satirBoyu();
        }
        // After the loop y equals boy, so the number stands one small line above the bottom of the
        // block.
        baski.yaz(sayfaNo, kucuk, QColor(0x75, 0x75, 0x75), {0, y - kucuk.satirBoyu()}, baski.alan().width(), true);
    }

    double boy = 0;

private:
    struct Satir {
        QString metin;
        BaskiTipi tip;
        QColor renk;
    };

    void ekle(const QString &metin, const BaskiTipi &tip, const QColor &renk)
    {
        const QStringList bolunmus = baski.satirlaraBol(metin, tip, baski.alan().width() - sayfaNoGenisligi);
        for (const QString &satir : bolunmus.mid(0, 4)) { // the table needs its room
            satirlar << Satir{satir, tip, renk};
            boy += tip.satirBoyu();
        }
    }

    Baski &baski;
    const BaskiTipi kucuk;
    QList<Satir> satirlar;
};
} // namespace

static void raporCiz(Baski &baski, const RaporVerisi &veri, const QString &firma)
{
    const SayfaBasligi baslik(baski, veri, firma);
    const BaskiTipi altTip = baski.tip(7);
    const double altlik = baski.alan().height() - altTip.satirBoyu();
    const QString altMetin = "Zelmora · " + Bicim::tarihSaat(QDateTime::currentDateTime());

    QList<BaskiTablosu::Sutun> sutunlar;
    for (const RaporSutunu &s : veri.sutunlar)
        sutunlar << BaskiTablosu::Sutun{s.baslik, s.genislik, s.sayisal};
    // The index behind the last data row stands for the totals. The table is given that extra row
    // only when veri.toplam is set, which is what makes the dereference valid.
    const auto satir = [&](qsizetype i) -> BaskiTablosu::Satir {
        const bool toplam = i == veri.satirlar.size();
        const QList<RaporHucresi> &hucreler = toplam ? *veri.toplam : veri.satirlar[i];
        QStringList metinler;
        for (qsizetype k = 0; k < std::min(hucreler.size(), veri.sutunlar.size()); ++k)
            metinler << hucreMetni(hucreler[k], veri.sutunlar[k]);
        return {metinler, toplam ? QColor(0xE3, 0xEB, 0xF4) : i % 2 ? QColor(0xF5, 0xF8, 0xFC) : QColor(), toplam};
    };
    BaskiTablosu tablo(baski, sutunlar, veri.satirlar.size() + (veri.toplam ? 1 : 0), satir);

    const double ust = baslik.boy + 8;
    const int sayfaSayisi = tablo.sayfala(altlik - 6 - ust);
    for (int i = 0; i < sayfaSayisi; ++i) {
        if (i > 0)
            baski.yeniSayfa();
        baslik.ciz(u"Sayfa %1/%2"_s.arg(i + 1).arg(sayfaSayisi));
        tablo.ciz(i, ust);
        baski.yaz(altMetin, altTip, QColor(0x9E, 0x9E, 0x9E), {0, altlik}, baski.alan().width(), true);
    }
}

BaskiBelgesi raporPdfOlustur(const RaporVerisi &veri, const FirmaBilgisi &firma)
{
    const auto yon = veri.sutunlar.size() > dikeySayfaSutunu ? QPageLayout::Landscape : QPageLayout::Portrait;
    // The callback holds its own copies of the data and the company, so it doesn't depend on the
    // caller's objects living until it draws.
    return {veri.baslik, {QPageSize(QPageSize::A4), yon, {28, 28, 28, 28}}, [veri, firma](Baski &baski) {
                raporCiz(baski, veri, firma.unvan);
            }};
}
