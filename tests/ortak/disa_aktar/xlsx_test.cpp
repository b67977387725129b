/*
 * Writes reports with xlsxOlustur, opens the result as a zip and compares what its XML parts say.
 * sayfa() flattens the worksheet into a list of strings; sayiBicimleri() builds on it and joins
 * the values of column B to their number formats through the style index. ornek() supplies the
 * sample that several tests change before writing it. The last test needs no workbook and checks
 * cell texts and file names.
 */
#include "cekirdek/hatalar.h"
#include "cekirdek/zip.h"
#include "deneme.h"
#include "ortak/disa_aktar/xlsx.h"

#include <QXmlStreamReader>

using namespace Qt::StringLiterals;

// The cells often don't fit their columns: a text like a formula, numbers in a text column, a text
// in a number column, a row that is one cell short and an empty string where a day belongs.
static RaporVerisi ornek()
{
    return {.baslik = u"Ankara'daki şubeler: Ocak/Şubat"_s,
            .altBaslik = u"2025"_s,
            .sutunlar = {{u"Ad"_s}, {u"Tutar"_s, true, 12.5}, {u"Gün"_s, false, 20, true}},
            .satirlar = {{u"=1+1"_s, Ondalik::basamakli(123450, 2), QDate(2025, 1, 5)},
                         {Ondalik::basamakli(125, 3), u"yok"_s},
                         {qint64(12), qint64(12), QString()}},
            .toplam = QList<RaporHucresi>{u"Toplam"_s, Ondalik(7), QDate(2025, 1, 5)}};
}

// Cells as "B5 s1 1234.5", and what else the sheet says.
static QStringList sayfa(const RaporVerisi &veri)
{
    ZipOkuyucu zip(xlsxOlustur(veri));
    const auto aygit = zip.ac(u"xl/worksheets/sheet1.xml"_s);
    QStringList sonuc;
    QXmlStreamReader x(aygit.get());
    // Text is added to the entry begun last, which is how a value gets behind its cell's address
    // and style. This needs an entry in the list before the first text arrives.
    while (!x.atEnd()) {
        x.readNext();
        const auto o = x.attributes();
        if (x.isStartElement() && x.name() == u"c")
            sonuc << u"%1 s%2 "_s.arg(o.value("r"_L1), o.value("s"_L1));
        else if (x.isStartElement() && x.name() == u"pane")
            sonuc << u"pane %1 %2"_s.arg(o.value("ySplit"_L1), o.value("topLeftCell"_L1));
        else if (x.isStartElement() && x.name() == u"col")
            sonuc << u"col %1"_s.arg(o.value("width"_L1)) + (o.hasAttribute("style"_L1) ? u" metin"_s : QString());
        else if (x.isStartElement() && x.name() == u"autoFilter")
            sonuc << u"filter %1"_s.arg(o.value("ref"_L1));
        else if (x.isCharacters())
            sonuc.last() += x.text();
    }
    EXPECT_FALSE(x.hasError()) << x.errorString().toStdString();
    return sonuc;
}

TEST(Xlsx, writesNumbersAsNumbersAndDaysAsDays)
{
    // Title and subtitle take rows 1 and 2, the header row 4, the data rows 5 to 7. A number in a
    // text column is written as it is shown, so 0.125 becomes "0,125" in A6, while B5 holds the
    // number 1234.5. 45662 is 5 January 2025 as Excel counts days. The missing and the empty cell,
    // C6 and C7, leave no entry, and the filter stops above the total in row 8.
    const QStringList beklenen{u"pane 4 A5"_s,
                               u"col 20.0"_s,
                               u"col 12.5"_s,
                               u"col 20.0"_s,
                               u"A1 s3 Ankara'daki şubeler: Ocak/Şubat"_s,
                               u"A2 s 2025"_s,
                               u"A4 s2 Ad"_s,
                               u"B4 s2 Tutar"_s,
                               u"C4 s2 Gün"_s,
                               u"A5 s =1+1"_s,
                               u"B5 s1 1234.5"_s,
                               u"C5 s6 45662"_s,
                               u"A6 s 0,125"_s,
                               u"B6 s yok"_s,
                               u"A7 s 12"_s,
                               u"B7 s1 12"_s,
                               u"A8 s2 Toplam"_s,
                               u"B8 s4 7"_s,
                               u"C8 s5 45662"_s,
                               u"filter A4:C7"_s};
    EXPECT_EQ(sayfa(ornek()), beklenen);
}

// How the cells of the second column are shown, as "number format".
static QStringList sayiBicimleri(const RaporVerisi &veri)
{
    ZipOkuyucu zip(xlsxOlustur(veri));
    const auto aygit = zip.ac(u"xl/styles.xml"_s);
    QXmlStreamReader x(aygit.get());
    QHash<QString, QString> kodlar;
    QStringList bicemler;
    // One pass is enough because the stylesheet lists its numFmt elements before the xf elements
    // that refer to them. An id without a numFmt gives an empty code.
    while (!x.atEnd()) {
        x.readNext();
        if (x.isStartElement() && x.name() == u"numFmt")
            kodlar[x.attributes().value("numFmtId"_L1).toString()] = x.attributes().value("formatCode"_L1).toString();
        else if (x.isStartElement() && x.name() == u"xf")
            bicemler << kodlar.value(x.attributes().value("numFmtId"_L1).toString());
    }
    EXPECT_FALSE(x.hasError()) << x.errorString().toStdString();
    // A cell's s counts from the first entry of cellXfs, so with this one left in, each lookup
    // would be off by one.
    bicemler.removeFirst(); // of cellStyleXfs
    QStringList sonuc;
    // "B2 s1 0.125" splits into address, style and value: s1 gives index 1, and the rest from the
    // third part on is the value. Cells with a bare "s" have no style to look up and are skipped.
    for (const QString &hucre : sayfa(veri))
        if (hucre.startsWith(u'B') && hucre.section(u' ', 1, 1).size() > 1)
            sonuc << hucre.section(u' ', 2) + u' ' + bicemler[hucre.section(u' ', 1, 1).mid(1).toInt()];
    return sonuc.mid(1); // without the heading
}

TEST(Xlsx, showsANumberAsTheListDoesAndKeepsItANumber)
{
    // The written text decides the format, while the cell keeps the number. What surrounds the
    // digits becomes a quoted literal, with its own quotes dropped; quoted, the % does not scale
    // the value. "1.234,50 A" shows a negative number without a minus, so its format needs a
    // second section for negatives; "−12" has the sign and gets by with one.
    RaporVerisi veri{.baslik = u"Liste"_s,
                     .sutunlar = {{u"Ad"_s}, {u"Sayı"_s, true}},
                     .satirlar = {{u"a"_s, Ondalik::basamakli(125, 3)},
                                  {u"b"_s, Ondalik(460)},
                                  {u"c"_s, YaziliSayi{Ondalik::basamakli(123450, 2), u"1.234,50 B"_s}},
                                  {u"ç"_s, YaziliSayi{Ondalik::basamakli(-123450, 2), u"1.234,50 A"_s}},
                                  {u"d"_s, YaziliSayi{-12, u"−12 \"Koli\" & <m2>"_s}},
                                  {u"e"_s, YaziliSayi{20, u"%20"_s}}},
                     .yalin = true};
    EXPECT_EQ(sayiBicimleri(veri), (QStringList{u"0.125 #,##0.000"_s, u"460 #,##0.00"_s, u"1234.5 #,##0.00\" B\""_s,
                                                u"-1234.5 #,##0.00\" A\";#,##0.00\" A\""_s,
                                                u"-12 #,##0\" Koli & <m2>\""_s, u"20 \"%\"#,##0"_s}));
    // As a quantity, 460 is shown without the two decimal places it had as an amount.
    veri.sutunlar[1].miktar = true;
    EXPECT_EQ(sayiBicimleri(veri)[1], u"460 #,##0");
}

TEST(Xlsx, aPlainTableBeginsWithItsHeaderAndKeepsWhatIsTypedIntoIt)
{
    RaporVerisi veri = ornek();
    veri.yalin = true;
    const QStringList s = sayfa(veri);
    EXPECT_EQ(s.first(), u"pane 1 A2");
    EXPECT_EQ(s.mid(1, 2), (QStringList{u"col 20.0 metin"_s, u"col 12.5"_s})); // 0012 stays a code
    EXPECT_EQ(s[4], u"A1 s2 Ad");
    // Entries 0 to 3 are the pane and the columns, 4 to 6 the header. Style 7 stands where the
    // sheet with a title leaves the text cell unstyled.
    EXPECT_EQ(s[7], u"A2 s7 =1+1");
    EXPECT_EQ(s.last(), u"filter A1:C4");
}

TEST(Xlsx, namesSheetsAsExcelAllows)
{
    // Characters that a sheet name can't hold become blanks one by one, as do apostrophes at
    // either end, while one in the middle stays. The control character is dropped, the third name
    // is cut after 31 characters, and a name with nothing left becomes Sayfa1.
    const std::pair<QString, QString> durumlar[] = {
        {u"Kasa: Ocak/Şubat"_s, u"Kasa  Ocak Şubat"_s},
        {u"Ankara'daki şubeler"_s, u"Ankara'daki şubeler"_s},
        {u"Otuz bir harften sonrası kesilir, gerisi kalır"_s, u"Otuz bir harften sonrası kesili"_s},
        {u"'tırnaklı'"_s, u" tırnaklı "_s},
        {u"a<&\"\x02"_s, u"a<&\""_s},
        {u"*"_s, u"Sayfa1"_s},
    };
    for (const auto &[baslik, ad] : durumlar) {
        RaporVerisi veri = ornek();
        veri.baslik = baslik;
        // Column 28 is the second one after Z, hence AB in the range below.
        veri.sutunlar.resize(28);
        ZipOkuyucu zip(xlsxOlustur(veri));
        const auto aygit = zip.ac(u"xl/workbook.xml"_s);
        QXmlStreamReader x(aygit.get());
        // readNextStartElement() returns false at an end tag, so this gets to the sheet only as
        // long as no element closes ahead of it.
        while (x.readNextStartElement() && x.name() != u"sheet")
            ;
        EXPECT_EQ(x.attributes().value("name"_L1), ad);
        while (!x.atEnd() && !x.isCharacters())
            x.readNext();
        // The next text after the sheet is a range that quotes the sheet's name, and inside the
        // quotes an apostrophe has to be doubled.
        EXPECT_EQ(x.text(), u'\'' + QString(ad).replace(u'\'', u"''"_s) + u"'!$A$4:$AB$7"_s);
    }
}

TEST(RaporVerisi, givesCellTextsAndAFileName)
{
    // The flag matters to whole numbers and amounts, which get at least two places in a number
    // column: 12 becomes "12,00". Texts and days come out the same either way.
    const std::tuple<RaporHucresi, bool, QString> durumlar[] = {
        {{}, true, {}},
        {u"metin"_s, true, u"metin"_s},
        {Ondalik::basamakli(123456, 2), false, u"1.234,56"_s},
        {Ondalik(-5), true, u"−5,00"_s},
        {Ondalik::basamakli(345678, 4), true, u"34,5678"_s}, // a rate keeps its places
        {qint64(12), false, u"12"_s},
        {qint64(12), true, u"12,00"_s},
        {QDate(2025, 1, 5), true, u"05.01.2025"_s},
    };
    for (const auto &[hucre, sayisal, metin] : durumlar)
        EXPECT_EQ(hucreMetni(hucre, sayisal), metin);

    EXPECT_EQ(dosyaAdi(u"Cari Listesi"_s, QDate(2025, 1, 5)), u"Cari_Listesi_20250105");
    // Turkish letters turn into their plain relatives, but â becomes an underscore. Colon and
    // blank together give just one.
    EXPECT_EQ(dosyaAdi(u"Stok Kâr Raporu: ĞÜŞİÖÇ ğüşıöç"_s, QDate(2025, 1, 5)),
              u"Stok_K_r_Raporu_GUSIOC_gusioc_20250105");
}
