/*
 * Renders small reports to PDF, loads the bytes back with QPdfDocument and checks what a reader
 * gets: page count, page size and text. Belge makes that round trip in its constructor, so a test
 * just fills a RaporVerisi and asks for pages. Strings compared with metin() hold no blanks, those
 * compared with getAllText() do.
 */
#include "deneme.h"
#include "ortak/disa_aktar/rapor_pdf.h"

#include <QBuffer>
#include <QPdfDocument>
#include <QPdfSelection>

using namespace Qt::StringLiterals;

namespace {
// The document goes on reading from the device after load(), so bytes and buffer are members and
// not locals of the constructor.
class Belge : public QPdfDocument {
public:
    explicit Belge(const RaporVerisi &veri) : bayt(raporPdfOlustur(veri, {u"Yıldız Ticaret A.Ş."_s}).pdf())
    {
        tampon.setBuffer(&bayt);
        tampon.open(QIODevice::ReadOnly);
        load(&tampon);
    }
    QString metin(int sayfa) // without blanks: the reader guesses them from the distances
    {
        return getAllText(sayfa).text().simplified().remove(u' ');
    }

private:
    QByteArray bayt;
    QBuffer tampon;
};
} // namespace

static RaporVerisi rapor(int satirSayisi)
{
    RaporVerisi veri{.baslik = u"Cari Listesi"_s, .sutunlar = {{u"Ünvan"_s}, {u"Bakiye"_s, true}}};
    for (int i = 0; i < satirSayisi; ++i)
        veri.satirlar << QList<RaporHucresi>{u"Müşteri%1"_s.arg(i), Ondalik::basamakli(-1250, 2)};
    return veri;
}

TEST(RaporPdf, repeatsTheHeadingAndKeepsTheTextSelectable)
{
    RaporVerisi veri = rapor(100);
    veri.altBaslik = u"Ağustos – Eylül"_s;
    veri.toplam = QList<RaporHucresi>{u"Toplam"_s, Ondalik(-1250)};
    Belge belge(veri);
    ASSERT_EQ(belge.pageCount(), 3);
    int musteri = 0;
    for (int i = 0; i < 3; ++i) {
        const QString metin = belge.metin(i);
        EXPECT_TRUE(metin.startsWith(u"YıldızTicaretA.Ş.CariListesiAğustos–EylülSayfa%1/3ÜnvanBakiye"_s.arg(i + 1)))
            << metin.toStdString();
        // The minus sign after the number keeps Müşteri1 from matching Müşteri10. The counter runs
        // on across the pages and sticks at the first row that is missing, so 100 means that the
        // whole list was found.
        for (; metin.contains(u"Müşteri%1−12,50"_s.arg(musteri)); ++musteri)
            ;
    }
    EXPECT_EQ(musteri, 100);
    EXPECT_TRUE(belge.metin(2).contains(u"Toplam−1.250,00Zelmora·"_s));
}

TEST(RaporPdf, breaksARowThatIsLongerThanAPage)
{
    RaporVerisi veri = rapor(3);
    QString uzun;
    for (int i = 0; i < 2000; ++i)
        uzun += u"s%1; "_s.arg(i);
    // The run of x offers no place to break, so it has to be split inside the word.
    veri.satirlar[1][0] = uzun + QString(2000, u'x');
    Belge belge(veri);
    QString metin;
    for (int i = 0; i < belge.pageCount(); ++i)
        metin += belge.metin(i);
    // A count of one shows that no piece was lost or printed twice at a page break.
    for (int i = 0; i < 2000; ++i)
        ASSERT_EQ(metin.count(u"s%1;"_s.arg(i)), 1) << i;
    EXPECT_EQ(metin.count(u'x'), 2000);
    EXPECT_TRUE(metin.contains(u"Müşteri2"_s));
}

TEST(RaporPdf, aSixthColumnTurnsThePage)
{
    RaporVerisi veri = rapor(0);
    veri.sutunlar.resize(5);
    EXPECT_EQ(Belge(veri).pagePointSize(0).toSize(), QSize(595, 842));
    veri.sutunlar.resize(6);
    EXPECT_EQ(Belge(veri).pagePointSize(0).toSize(), QSize(842, 595));
}

TEST(RaporPdf, keepsATelephoneNumberOnOneLine)
{
    const RaporVerisi veri{.baslik = u"Rehber"_s,
                           .sutunlar = {{u"Ad"_s, false, 60}, {u"Telefon"_s, false, 8}},
                           .satirlar = {{u"Ada Büfe"_s, u"0500 000 00 06"_s}}};
    // metin() would hide a line break here, as it turns it into a blank and removes it.
    EXPECT_TRUE(Belge(veri).getAllText(0).text().contains(u"0500 000 00 06"_s));
}

TEST(RaporPdf, neverBreaksAmountsInACrowdedTable)
{
    RaporVerisi veri{.baslik = u"Döküm"_s};
    veri.satirlar.resize(20);
    for (int i = 0; i < 14; ++i) {
        veri.sutunlar << RaporSutunu{u"Tutar"_s, true};
        for (auto &satir : veri.satirlar)
            satir << Ondalik::basamakli(14814814680, 2);
    }
    EXPECT_EQ(Belge(veri).getAllText(0).text().count(u"148.148.146,80"_s), 14 * 20);
}
