/*
 * Checks how CSV bytes and XLSX archives become rows of text cells, and how such cells are then
 * read as numbers and dates. Most workbooks here are built by hand from small XML parts, so that
 * odd or broken input can be given exactly; one comes from the program's own export and is read
 * back. Reading and interpreting are separate steps: tabloOku() gives cells, and sayiCoz() or
 * tarihCoz() decides later what a cell means.
 */
#include "cekirdek/hatalar.h"
#include "cekirdek/zip.h"
#include "deneme.h"
#include "ortak/disa_aktar/xlsx.h"
#include "ortak/tablo_okuyucu.h"

using namespace Qt::StringLiterals;

// Rows as "a|b|c", for tables that are easy to compare.
static QStringList satirlar(const Tablo &tablo)
{
    QStringList sonuc;
    for (const auto &satir : tablo) {
        QStringList hucreler;
        for (const auto &hucre : satir)
            hucreler << hucre.metin;
        sonuc << hucreler.join(u'|');
    }
    return sonuc;
}

static QStringList csv(const QByteArray &veri) { return satirlar(tabloOku(veri, u"liste.CSV"_s)); }

// The archive has no workbook part, so tests built with it also need the reader to fall back to
// sheet1.xml. Shared texts get a part only when some are given.
static QByteArray kitap(const QByteArray &satirlar, const QByteArray &ortakMetinler = {})
{
    ZipYazici zip;
    zip.ekle(u"xl/worksheets/sheet1.xml"_s, "<worksheet><sheetData>" + satirlar + "</sheetData></worksheet>");
    if (!ortakMetinler.isEmpty())
        zip.ekle(u"xl/sharedStrings.xml"_s, "<sst>" + ortakMetinler + "</sst>");
    return zip.bitir();
}

// Gives the message of a refused file and an empty text when the file was read. An exception of
// another type passes through and fails the test.
static QString hata(const QByteArray &veri)
{
    try {
        tabloOku(veri, u"liste.xlsx"_s);
    } catch (const KuralHatasi &h) {
        return h.mesaj;
    }
    return {};
}

TEST(TabloOkuyucu, readsCsv)
{
    // Each pair holds the raw bytes and the rows they must give. Quoted cells keep separators and
    // line breaks, and a doubled quote stands for one; a quote that never closes is plain text, so
    // its row still ends at the line break. Blank lines are dropped, but the empty third cell of
    // "a;b;" stays. A "sep=," line sets the separator and is no row itself. The form ="007" gives
    // 007 with its zeros, while =7 stays as written.
    const std::pair<QByteArray, QStringList> durumlar[] = {
        {"Ad;Tutar\r\nÇay;1,50\r\n", {u"Ad|Tutar"_s, u"Çay|1,50"_s}},
        {"\xEF\xBB\xBF"
         "Ad,Tutar;Not\n\"Çay, demli\",5",
         {u"Ad|Tutar;Not"_s, u"Çay, demli|5"_s}},
        {"Ad\tTutar\n\n \t \nÇay\t5\n", {u"Ad|Tutar"_s, u"Çay|5"_s}},
        {"a;b;\n\"bir\r\niki \"\"üç\"\"\";x\"y;z\";", {u"a|b|"_s, u"bir\r\niki \"üç\"|xy;z|"_s}},
        {"a\rb", {u"a"_s, u"b"_s}},
        {"a;24\" ekran;5\nb;17\" ekran;\"x\"", {u"a|24\" ekran|5"_s, u"b|17\" ekran|x"_s}},
        {"a,\"kapanmayan\nsatir", {u"a|\"kapanmayan"_s, u"satir"_s}},
        {"a;b\n\"kapanmayan;1\nx;2\n24\" ekran;3\n\"y\";4",
         {u"a|b"_s, u"\"kapanmayan|1"_s, u"x|2"_s, u"24\" ekran|3"_s, u"y|4"_s}},
        {"\"Ali \"Kebap; Lahmacun\" Salonu\";\"\";\"\"\"a\"\";\"\"b\"\"\"",
         {u"Ali \"Kebap; Lahmacun\" Salonu||\"a\";\"b\""_s}},
        {"", {}},
        {"Fiyat listesi, Ocak, 2025\nAd;Fiyat\nÇay;1,50\nUn;2,50", // the title has other signs than the table
         {u"Fiyat listesi, Ocak, 2025"_s, u"Ad|Fiyat"_s, u"Çay|1,50"_s, u"Un|2,50"_s}},
        {"Çay;1,50\nUn;2,50", {u"Çay|1,50"_s, u"Un|2,50"_s}},
        // Windows-1254
        {"\xD0\xFC\xFE\xDD\xFD\xF0\xDE;\x80\x93\xFE", {u"ĞüşİığŞ|€“ş"_s}},
        {"a;\xC7", {u"a|Ç"_s}},
        // one letter was cut in half
        {"Çiğdem;Muş\nLTD. \xC5;1", {u"Çiğdem|Muş"_s, u"LTD. \uFFFD|1"_s}},
        {"\xEF\xBB\xBFŞ\xFC\xFE\xDD;1", {u"Ş\uFFFD\uFFFD\uFFFD|1"_s}},
        {"sep=,\r\na;b,c\r\n1;2,3", {u"a;b|c"_s, u"1;2|3"_s}},
        {"a;b\n=\"007\";=\"0\"\n5=\"6\";=7", {u"a|b"_s, u"007|0"_s, u"5=6|=7"_s}},
    };
    for (const auto &[veri, sonuc] : durumlar)
        EXPECT_EQ(csv(veri), sonuc) << veri.toStdString();
}

TEST(TabloOkuyucu, readsTheCellsOfAWorkbook)
{
    // Shared text 1 is joined from its two runs, and the missing index 9 gives an empty cell, so
    // row 3 vanishes like row 2. Cells without an address follow the one before: in row 9 they
    // fill A, B and C, then C9 comes after F9 and replaces the 1 in C with 7. Gaps become empty
    // cells.
    const QByteArray veri =
        kitap("<row r='1'><c r='B1' t='s'><v>1</v></c><c r='D1' "
              "t='inlineStr'><is><r><t>i_x000D_</t></r><r><t>_x</t></r></is></c></row>"
              "<row r='2'/><row r='3'><c r='A3' t='s'><v>9</v></c><c r='B3'/></row>"
              "<row r='9'><c><f>A1*2</f><v>1234.5</v></c><c t='str'><f>x</f><v>1.5</v></c><c t='b'><v>1</v></c><c "
              "r='F9'><v>45662</v></c>"
              "<c r='C9'><v>7</v></c></row>"
              "<row r='10'><c><v>8.690000000001E12</v></c><c><v>1.1000000000000001</v></c><c><v>-0.1</v></c><c "
              "t='n'><v>120.01</v></c></row>",
              "<si><t>ilk</t></si><si><r><t>zengin </t></r><r><rPr/><t>metin</t></r></si>");
    const Tablo tablo = tabloOku(veri, u"liste.xlsx"_s);
    // Number cells are written with a decimal comma and without binary noise or exponent, as
    // 1.1000000000000001 becomes 1,1. The text cell 1.5 keeps its dot.
    EXPECT_EQ(satirlar(tablo),
              (QStringList{u"|zengin metin||i\r_x"_s, u"1234,5|1.5|7|||45662"_s, u"8690000000001|1,1|-0,1|120,01"_s}));
    EXPECT_TRUE(tablo[1][0].sayi);
    EXPECT_FALSE(tablo[1][1].sayi); // a text that looks like one
}

TEST(TabloOkuyucu, aFormulaWithoutItsResultIsAnError)
{
    // The first two formulas have no stored result and must be told apart from empty cells. With
    // t='str' an empty result is a real empty text, so the last two cells together read 5.
    const Tablo tablo = tabloOku(kitap("<row><c><f>A1</f></c><c><f>A1</f><v/></c><c t='str'><f>A1</f><v/></c>"
                                       "<c><f>A1</f><v>5</v></c></row>"),
                                 u"a.xlsx"_s);
    for (const int i : {0, 1})
        EXPECT_TRUE(formulHatasi(tablo[0][i]));
    EXPECT_EQ(tablo[0][2].metin + tablo[0][3].metin, u"5");
}

TEST(TabloOkuyucu, aMacCountsItsDaysFrom1904)
{
    ZipYazici zip;
    zip.ekle(u"xl/workbook.xml"_s, "<workbook><workbookPr date1904='1'/></workbook>");
    zip.ekle(u"xl/worksheets/sheet1.xml"_s,
             "<worksheet><row><c><v>44634</v></c><c t='str'><v>15.03.2026</v></c><c><v>5</v></c></row></worksheet>");
    const Tablo tablo = tabloOku(zip.bitir(), u"a.xlsx"_s);
    // Day numbers of the 1904 calendar are 1462 lower, so 44634 here is the day that 46096 means
    // in other workbooks. The whole cell is passed on, since its text alone does not tell the
    // calendar.
    EXPECT_EQ(tarihCoz(tablo[0][0]), u"2026-03-15");
    EXPECT_EQ(tarihCoz(tablo[0][1]), u"2026-03-15");
    // The shift must not touch the text of a cell, or each amount in such a workbook would be
    // wrong by 1462.
    EXPECT_EQ(tablo[0][2].metin, u"5"); // an amount
}

TEST(TabloOkuyucu, readsWhatTheProgramWrites)
{
    RaporVerisi rapor{.baslik = u"Şablon"_s,
                      .sutunlar = {{u"Kod"_s}, {u"Fiyat"_s, true}, {u"Tarih"_s}},
                      .satirlar = {{u"=<a&\"b\">\x01\n"_s, Ondalik::basamakli(123450, 2), QDate(2025, 1, 5)}},
                      .yalin = true};
    const Tablo tablo = tabloOku(xlsxOlustur(rapor), u"sablon.xlsx"_s);
    // A text that starts with = comes back as text and not as a formula. The control character,
    // which XML 1.0 cannot hold, is gone while the line break stays, and the date returns as its
    // day number.
    EXPECT_EQ(satirlar(tablo), (QStringList{u"Kod|Fiyat|Tarih"_s, u"=<a&\"b\">\n|1234,5|45662"_s}));
    EXPECT_EQ(tarihCoz(tablo[1][2].metin), u"2025-01-05");
}

TEST(TabloOkuyucu, findsTheFirstSheetThroughTheWorkbook)
{
    ZipYazici zip;
    // The first sheet listed is rId7, although rId1 comes first among the relationships and has
    // the usual file name. Its target is absolute, the other one relative to xl/. Choosing the
    // wrong sheet would give no rows.
    zip.ekle(u"xl/workbook.xml"_s,
             "<workbook xmlns:r='i'><sheets><sheet name='a' r:id='rId7'/><sheet r:id='rId1'/></sheets></workbook>");
    zip.ekle(u"xl/_rels/workbook.xml.rels"_s, "<Relationships><Relationship Id='rId1' Target='worksheets/sheet1.xml'/>"
                                              "<Relationship Id='rId7' Target='/xl/baska.xml'/></Relationships>");
    zip.ekle(u"xl/worksheets/sheet1.xml"_s, "<worksheet/>");
    zip.ekle(u"xl/baska.xml"_s, "<worksheet><row><c><v>5</v></c></row></worksheet>");
    EXPECT_EQ(satirlar(tabloOku(zip.bitir(), u"a.xlsx"_s)), QStringList{u"5"_s});
}

TEST(TabloOkuyucu, refusesBrokenAndHostileFilesWithAMessage)
{
    const QString bozuk = u"Dosya bozuk ya da bir Excel (.xlsx) dosyası değil."_s;
    const QString okunmaz = u"Excel sayfası okunamadı."_s;
    const QString buyuk = u"Dosya çok büyük. Satırları birkaç dosyaya bölüp yeniden deneyin."_s;
    const QString sinir = u"Excel sayfasının sınırları dışında bir hücre var: "_s;

    EXPECT_EQ(hata("düz metin"), bozuk);
    const QByteArray saglam = kitap("<row><c><v>1</v></c></row>");
    // A ZIP archive keeps its directory at the end, so half of one cannot be opened.
    EXPECT_EQ(hata(saglam.left(saglam.size() / 2)), bozuk);
    EXPECT_EQ(hata({}), okunmaz);
    EXPECT_EQ(hata(kitap("<row><c><v>1</v></row>")), okunmaz);
    // Cells nested 200,000 deep must end in a message, not in an exhausted stack.
    EXPECT_EQ(hata(kitap("<row>" + QByteArray("<c>").repeated(200'000))), okunmaz);
    // Seven letters make a column number above 32 bits, which must not wrap around into a valid
    // one. XFD is column 16384, the last allowed, and XFE the first beyond it.
    EXPECT_EQ(hata(kitap("<row><c r='ZZZZZZZ1'><v>1</v></c></row>")), sinir + u"ZZZZZZZ1"_s);
    EXPECT_EQ(hata(kitap("<row><c r='XFE1'><v>1</v></c></row>")), sinir + u"XFE1"_s);
    EXPECT_EQ(hata(kitap("<row><c r='A2000000'><v>1</v></c></row>")), sinir + u"A2000000"_s);
    EXPECT_EQ(hata(kitap("<row><c r='XFD1048576'><v>1</v></c></row>")), QString());
    // Each short row reaches to column 16384, so 400 of them would unfold to 6,553,600 cells.
    EXPECT_EQ(hata(kitap(QByteArray("<row><c r='XFD1'><v>1</v></c></row>").repeated(400))), buyuk); // millions of cells
    // 300 MiB of spaces compress to a small archive, so the limit has to hold for the unpacked
    // size.
    EXPECT_EQ(hata(kitap(QByteArray(300 << 20, ' '))), buyuk);

    // Blank cells in the last column cost nothing; a workbook that defines texts of its own is none.
    const QByteArray bos = "<row><c r='A1'><v>1</v></c><c r='XFD1'/></row>";
    // If the blank XFD1 widened its row, these 20,000 rows would need some 327 million cells.
    EXPECT_EQ(satirlar(tabloOku(kitap(bos.repeated(20'000)), u"a.xlsx"_s)), QStringList(20'000, u"1"_s));
    ZipYazici zip;
    zip.ekle(u"xl/worksheets/sheet1.xml"_s, "<!DOCTYPE w [<!ENTITY a 'aaaaaaaaaa'><!ENTITY b '&a;&a;&a;&a;'>]>"
                                            "<worksheet><row><c t='str'><v>&b;&b;</v></c></row></worksheet>");
    EXPECT_EQ(hata(zip.bitir()), okunmaz);
}

TEST(TabloOkuyucu, readsNumbersInBothWays)
{
    // When both signs occur, the last one is the decimal sign. A lone dot before exactly three
    // digits groups thousands, so 1.234 is 1234, but after a single zero it is decimal, as in
    // 0.125.
    const std::pair<QString, const char *> okunan[] = {
        {u"1.234,56"_s, "1234.56"}, {u"1,234.56"_s, "1234.56"},    {u"1234,5"_s, "1234.5"},
        {u"1.234"_s, "1234"},       {u"12.345.678"_s, "12345678"}, {u"1.5"_s, "1.5"},
        {u"-12,50 TL"_s, "-12.5"},  {u"₺ 1 250,00"_s, "1250"},     {u" 7 "_s, "7"},
        {u"0.125"_s, "0.125"},      {u"-1.234"_s, "-1234"},
    };
    for (const auto &[metin, sonuc] : okunan) {
        const auto sayi = sayiCoz(metin);
        ASSERT_TRUE(sayi) << metin.toStdString();
        EXPECT_EQ(sayi->metin(), QLatin1String(sonuc));
    }
    for (const QString &metin : {u"1,234,567"_s, u"+5"_s, u"(12)"_s, u"12a"_s, u"5tl"_s, u""_s, u"1e5"_s, u"1.5,25"_s})
        EXPECT_FALSE(sayiCoz(metin)) << metin.toStdString();
}

TEST(TabloOkuyucu, readsDates)
{
    // Day comes before month unless the year leads. A time of day is dropped, also as the fraction
    // of a day number. Two-digit years, years such as 0025 and low day numbers such as 1000 give
    // an empty text instead of a guess.
    const std::pair<QString, QString> durumlar[] = {
        {u"05.01.2025"_s, u"2025-01-05"_s},
        {u"5/1/2025"_s, u"2025-01-05"_s},
        {u"2025-1-5"_s, u"2025-01-05"_s},
        {u"2025-01-05T10:30:00"_s, u"2025-01-05"_s},
        {u" 05.01.2025 14:30"_s, u"2025-01-05"_s},
        {u"45662"_s, u"2025-01-05"_s},
        {u"45662,6041666667"_s, u"2025-01-05"_s},
        {u"2025"_s, u"1905-07-17"_s}, // a bare year is a day number
        {u"31.02.2025"_s, {}},
        {u"25.01.25"_s, {}},
        {u"05.03.0025"_s, {}},
        {u"0025-03-05"_s, {}},
        {u"1000"_s, {}},
        {u"Tarih"_s, {}},
        {u""_s, {}},
    };
    for (const auto &[metin, sonuc] : durumlar)
        EXPECT_EQ(tarihCoz(metin), sonuc) << metin.toStdString();
}
