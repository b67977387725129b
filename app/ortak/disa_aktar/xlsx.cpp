/*
 * Builds the XML parts of a one-sheet workbook from a RaporVerisi and packs them into a zip. Kitap
 * writes the workbook and sheet parts; the content types and relationships are constant text.
 * While the sheet is written, each number format that the fixed styles lack is collected in
 * ozelKodlar, and its cells already refer to the style index that it will get. The style sheet is
 * therefore made last, from that list, and must add the formats in the same order.
 */
#include "xlsx.h"

#include "cekirdek/hatalar.h"
#include "cekirdek/zip.h"

#include <QRegularExpression>
#include <QXmlStreamWriter>

using namespace Qt::StringLiterals;

// The parts that are the same in every workbook.
static const char icerikTurleri[] =
    R"(<?xml version="1.0" encoding="UTF-8" standalone="yes"?>)"
    R"(<Types xmlns="http://schemas.openxmlformats.org/package/2006/content-types">)"
    R"(<Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>)"
    R"(<Default Extension="xml" ContentType="application/xml"/>)"
    R"(<Override PartName="/xl/workbook.xml")"
    R"( ContentType="application/vnd.openxmlformats-officedocument.spreadsheetml.sheet.main+xml"/>)"
    R"(<Override PartName="/xl/worksheets/sheet1.xml")"
    R"( ContentType="application/vnd.openxmlformats-officedocument.spreadsheetml.worksheet+xml"/>)"
    R"(<Override PartName="/xl/styles.xml")"
    R"( ContentType="application/vnd.openxmlformats-officedocument.spreadsheetml.styles+xml"/>)"
    R"(</Types>)";

static const char paketIliskileri[] =
    R"(<?xml version="1.0" encoding="UTF-8" standalone="yes"?>)"
    R"(<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">)"
    R"(<Relationship Id="rId1" Target="xl/workbook.xml")"
    R"( Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/officeDocument"/>)"
    R"(</Relationships>)";

static const char kitapIliskileri[] =
    R"(<?xml version="1.0" encoding="UTF-8" standalone="yes"?>)"
    R"(<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">)"
    R"(<Relationship Id="rId1" Target="worksheets/sheet1.xml")"
    R"( Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/worksheet"/>)"
    R"(<Relationship Id="rId2" Target="styles.xml")"
    R"( Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/styles"/>)"
    R"(</Relationships>)";

// In the order of cellXfs. Behind them come those of the numbers that are written another way, each with the one for
// the totals.
enum Bicem { Duz, Sayi, Baslik, RaporBasligi, ToplamSayisi, Tarih, UzunTarih, Metin, IlkOzel };
// Formats of our own are numbered from 164 upwards, and bicemler takes 164 to 166 itself.
static constexpr int ilkOzelKod = 167;
static constexpr int enCokOzelKod = 200; // Excel takes no more
// A cell names its style by the position of the xf in cellXfs, so a new fixed one must be added
// here and in Bicem at the same place. %1 and %3 are the counts of the two lists, %2 and %4 the
// entries added at their ends.
static const char bicemler[] =
    R"(<?xml version="1.0" encoding="UTF-8" standalone="yes"?>)"
    R"(<styleSheet xmlns="http://schemas.openxmlformats.org/spreadsheetml/2006/main">)"
    R"(<numFmts count="%1"><numFmt numFmtId="164" formatCode="#,##0.00"/>)"
    R"(<numFmt numFmtId="165" formatCode="dd\.mm\.yyyy"/><numFmt numFmtId="166" formatCode="dd\ mmmm\ yyyy"/>%2</numFmts>)"
    R"(<fonts count="3"><font><sz val="11"/><name val="Calibri"/></font>)"
    R"(<font><b/><sz val="11"/><name val="Calibri"/></font><font><b/><sz val="14"/><name val="Calibri"/></font></fonts>)"
    R"(<fills count="3"><fill><patternFill patternType="none"/></fill><fill><patternFill patternType="gray125"/></fill>)"
    R"(<fill><patternFill patternType="solid"><fgColor rgb="FFE3EBF4"/><bgColor indexed="64"/></patternFill></fill></fills>)"
    R"(<borders count="1"><border><left/><right/><top/><bottom/><diagonal/></border></borders>)"
    R"(<cellStyleXfs count="1"><xf numFmtId="0" fontId="0" fillId="0" borderId="0"/></cellStyleXfs>)"
    R"(<cellXfs count="%3"><xf numFmtId="0" fontId="0" fillId="0" borderId="0" xfId="0"/>)"
    R"(<xf numFmtId="164" fontId="0" fillId="0" borderId="0" xfId="0" applyNumberFormat="1"/>)"
    R"(<xf numFmtId="0" fontId="1" fillId="2" borderId="0" xfId="0" applyFont="1" applyFill="1"/>)"
    R"(<xf numFmtId="0" fontId="2" fillId="0" borderId="0" xfId="0" applyFont="1"/>)"
    R"(<xf numFmtId="164" fontId="1" fillId="2" borderId="0" xfId="0" applyNumberFormat="1" applyFont="1" applyFill="1"/>)"
    R"(<xf numFmtId="165" fontId="0" fillId="0" borderId="0" xfId="0" applyNumberFormat="1"/>)"
    R"(<xf numFmtId="166" fontId="0" fillId="0" borderId="0" xfId="0" applyNumberFormat="1"/>)"
    R"(<xf numFmtId="49" fontId="0" fillId="0" borderId="0" xfId="0" applyNumberFormat="1"/>%4</cellXfs></styleSheet>)";

// Each code gets one numFmt and two xf entries, plain first and then bold on the fill of the
// totals; sayiBicemi counts on that order. The codes contain quotation marks, which would end the
// attribute if they weren't escaped.
static QByteArray bicemlerXml(const QStringList &ozelKodlar)
{
    QString kodlar;
    QString bicimler;
    for (qsizetype i = 0; i < ozelKodlar.size(); ++i) {
        const QString no = QString::number(ilkOzelKod + i);
        kodlar += uR"(<numFmt numFmtId="%1" formatCode="%2"/>)"_s.arg(no, ozelKodlar[i].toHtmlEscaped());
        bicimler += uR"(<xf numFmtId="%1" fontId="0" fillId="0" borderId="0" xfId="0" applyNumberFormat="1"/>)"
                    uR"(<xf numFmtId="%1" fontId="1" fillId="2" borderId="0" xfId="0" applyNumberFormat="1")"
                    uR"( applyFont="1" applyFill="1"/>)"_s.arg(no);
    }
    // All four values go into one arg call, which replaces in a single pass: a "%1" inside a
    // format code stays as it is. With two codes the counts are 3 + 2 = 5 formats and 8 + 2 * 2 =
    // 12 styles.
    return QString::fromLatin1(bicemler)
        .arg(QString::number(3 + ozelKodlar.size()), kodlar, QString::number(IlkOzel + 2 * ozelKodlar.size()), bicimler)
        .toUtf8();
}

// Gives "#,##0" for 0 places and "#,##0.00" for 2. Beyond six only the display is cut; the cell
// still gets the value's own text.
static QString sayiKodu(int basamak) // a quotient can have any number of places
{
    return basamak ? "#,##0." + QString(std::min(basamak, 6), u'0') : "#,##0";
}

// Limits of the format. Excel opens nothing that passes them.
static constexpr qsizetype enCokSatir = 1'048'576;
static constexpr qsizetype enUzunMetin = 32'767;

void xlsxSiniri(qsizetype satirSayisi)
{
    if (satirSayisi > enCokSatir)
        throw KuralHatasi("Excel bir sayfada en çok 1.048.576 satır alır. Listeyi daraltıp yeniden deneyin.");
}

// Letters for a column counted from 0. There is no digit for zero, so one is taken off before each
// division: 25 gives "Z", and 26 becomes 27, which yields "A", leaves 1 and yields "A" again:
// "AA".
static QString sutunAdi(qsizetype sira)
{
    QString ad;
    for (++sira; sira > 0; sira = (sira - 1) / 26)
        ad.prepend(QChar(u'A' + ushort((sira - 1) % 26)));
    return ad;
}

// Without what XML cannot hold, such as the control characters that scanners send.
static QString xmlMetni(const QString &metin)
{
    QString sonuc;
    sonuc.reserve(metin.size());
    for (qsizetype i = 0; i < metin.size(); ++i) {
        const QChar c = metin[i];
        // A character outside the basic plane is kept only as a whole pair. Half of one, as left()
        // can leave behind when it cuts a text, is dropped below.
        if (c.isHighSurrogate() && i + 1 < metin.size() && metin[i + 1].isLowSurrogate()) {
            sonuc += c;
            sonuc += metin[++i];
        } else if (!c.isSurrogate() && c < QChar(0xFFFE) && (c >= u' ' || c == u'\t' || c == u'\n' || c == u'\r')) {
            sonuc += c;
        }
    }
    return sonuc;
}

// A sheet name may have 31 characters and none of those replaced here. One that comes out blank is
// replaced by "Sayfa1".
static QString sayfaAdi(const QString &baslik)
{
    QString ad = xmlMetni(baslik.left(31));
    for (QChar &c : ad) {
        if (u"\\/?*[]:"_s.contains(c))
            c = u' ';
    }
    if (ad.trimmed().isEmpty())
        return "Sayfa1";
    // front() and back() need a name that isn't empty, which the return above ensures.
    for (QChar *uc : {&ad.front(), &ad.back()}) { // Excel takes no apostrophe there
        if (*uc == u'\'')
            *uc = u' ';
    }
    return ad;
}

// Shows the number as the text does: its places, and what stands before and behind it.
static QString yaziliKod(const YaziliSayi &sayi)
{
    // The groups are the text in front, the minus sign, the decimals and the text behind.
    // "1.234,50 A" has two decimals and " A" behind them, which gives #,##0.00" A". The dots are
    // taken as thousands separators, as Excel puts in its own.
    static const QRegularExpression desen("^(.*?)([-\u2212]?)[\\d.]+(?:,(\\d+))?(.*)$");
    const auto e = desen.match(sayi.metin);
    const auto yazi = [&](int i) {
        const QString metin = xmlMetni(e.captured(i)).remove(u'"');
        return metin.isEmpty() ? QString() : u'"' + metin + u'"';
    };
    const QString kod = yazi(1) + sayiKodu(int(e.capturedLength(3))) + yazi(4);
    // A second section after the semicolon is used for negative numbers, and Excel then adds no
    // minus sign. Repeating the code there keeps the sign away, as in the text.
    const bool isaretsiz = sayi.deger.negatif() && e.capturedLength(2) == 0; // what we owe is marked in another way
    return isaretsiz ? kod + u';' + kod : kod;
}

using Ozellikler = std::initializer_list<std::pair<const char *, QString>>;

// Leaves the element open, so the caller can still add attributes before any content is written,
// and has to close it.
static void ac(QXmlStreamWriter &x, const char *ad, Ozellikler ozellikler = {})
{
    x.writeStartElement(QString::fromLatin1(ad));
    for (const auto &[ozellik, deger] : ozellikler)
        x.writeAttribute(QString::fromLatin1(ozellik), deger);
}

static void oge(QXmlStreamWriter &x, const char *ad, Ozellikler ozellikler)
{
    ac(x, ad, ozellikler);
    x.writeEndElement();
}

namespace {
// Fixes the row numbers once for both parts, so that the filter range in the workbook and the one
// in the sheet agree. With a subtitle the title is row 1, the subtitle row 2, row 3 stays empty
// and the headings are row 4; ten data rows then end at row 14, and totals go to row 15.
class Kitap {
public:
    explicit Kitap(const RaporVerisi &veri)
        : veri(veri)
        , baslikSatiri(veri.yalin                 ? 1
                       : veri.altBaslik.isEmpty() ? 3
                                                  : 4)
        , sonSatir(baslikSatiri + veri.satirlar.size())
    {
        // Counts a row for the totals even when there are none, and throws before anything is
        // written.
        xlsxSiniri(sonSatir + 1);
        for (qsizetype i = 0; i < veri.sutunlar.size(); ++i)
            harfler << sutunAdi(i);
    }

    void kitapYaz(QXmlStreamWriter &x)
    {
        const QString ad = sayfaAdi(veri.baslik);
        ac(x, "workbook", {{"xmlns", tablo}, {"xmlns:r", iliski}});
        ac(x, "sheets");
        oge(x, "sheet", {{"name", ad}, {"sheetId", "1"}, {"r:id", "rId1"}});
        x.writeEndElement();
        ac(x, "definedNames");
        ac(x, "definedName", {{"name", "_xlnm._FilterDatabase"}, {"localSheetId", "0"}, {"hidden", "1"}});
        // The sheet name stands in apostrophes, so one inside it is doubled. The result looks like
        // 'Stok'!$A$4:$D$14. There must be at least one column for harfler.last(). What is still
        // open here is closed by writeEndDocument.
        x.writeCharacters(u'\'' + QString(ad).replace(u'\'', "''") + "'!$A$" + QString::number(baslikSatiri) + ":$" +
                          harfler.last() + u'$' + QString::number(sonSatir));
    }

    void sayfaYaz(QXmlStreamWriter &x)
    {
        // The format prescribes the order of these elements: views, columns, rows, then the
        // filter.
        ac(x, "worksheet", {{"xmlns", tablo}});
        ac(x, "sheetViews");
        ac(x, "sheetView", {{"workbookViewId", "0"}});
        // Freezes everything down to the headings, so that only the data scrolls.
        oge(x, "pane",
            {{"ySplit", QString::number(baslikSatiri)},
             {"topLeftCell", u'A' + QString::number(baslikSatiri + 1)},
             {"activePane", "bottomLeft"},
             {"state", "frozen"}});
        x.writeEndElement();
        x.writeEndElement();

        ac(x, "cols");
        for (qsizetype i = 0; i < veri.sutunlar.size(); ++i) {
            const QString sira = QString::number(i + 1);
            QString genislik = QString::number(veri.sutunlar[i].genislik, 'g', QLocale::FloatingPointShortest);
            if (!genislik.contains(u'.'))
                genislik += ".0";
            ac(x, "col", {{"min", sira}, {"max", sira}, {"width", genislik}, {"customWidth", "1"}});
            // Empty cells aren't written at all, so only the column's own style makes them text
            // when somebody fills them in.
            if (metinKalir(veri.sutunlar[i]))
                x.writeAttribute("style", QString::number(Metin));
            x.writeEndElement();
        }
        x.writeEndElement();

        ac(x, "sheetData");
        if (!veri.yalin) {
            satirYaz(x, 1, {veri.baslik}, RaporBasligi);
            if (!veri.altBaslik.isEmpty())
                satirYaz(x, 2, {veri.altBaslik}, Duz);
        }
        QList<RaporHucresi> basliklar;
        for (const RaporSutunu &s : veri.sutunlar)
            basliklar << s.baslik;
        satirYaz(x, baslikSatiri, basliklar, Baslik);
        for (qsizetype i = 0; i < veri.satirlar.size(); ++i)
            satirYaz(x, baslikSatiri + 1 + i, veri.satirlar[i], Duz);
        // The totals share the heading style, and hucreYaz knows them by it.
        if (veri.toplam)
            satirYaz(x, sonSatir + 1, *veri.toplam, Baslik);
        x.writeEndElement();

        oge(x, "autoFilter", {{"ref", u"A%1:%2%3"_s.arg(baslikSatiri).arg(harfler.last()).arg(sonSatir)}});
    }

    QStringList ozelKodlar; // of the numbers on the sheet, once it has been written

private:
    // A plain table gets filled in, and Excel takes the zeros in front from codes and tax numbers.
    bool metinKalir(const RaporSutunu &sutun) const { return veri.yalin && !sutun.sayisal; }

    void satirYaz(QXmlStreamWriter &x, qsizetype no, const QList<RaporHucresi> &hucreler, Bicem bicem)
    {
        const QString satirNo = QString::number(no);
        ac(x, "row", {{"r", satirNo}});
        // A title row has a single cell and so goes through the first column's settings; cells
        // beyond the last column are dropped.
        for (qsizetype i = 0; i < std::min(hucreler.size(), veri.sutunlar.size()); ++i)
            hucreYaz(x, harfler[i] + satirNo, hucreler[i], veri.sutunlar[i], bicem);
        x.writeEndElement();
    }

    // Gives the style index for a format code and registers the code on first use. The second code
    // has i = 1, so it gets 8 + 2 = 10, or 11 in the totals. Once the list is full, a new code
    // falls back to two decimals: the number stays right, but text beside it is no longer shown.
    int sayiBicemi(const QString &kod, bool toplam)
    {
        qsizetype i = ozelKodlar.indexOf(kod);
        if (kod == "#,##0.00" || (i < 0 && ozelKodlar.size() == enCokOzelKod))
            return toplam ? ToplamSayisi : Sayi;
        if (i < 0) {
            i = ozelKodlar.size();
            ozelKodlar << kod;
        }
        return int(IlkOzel + 2 * i + toplam);
    }

    void hucreYaz(QXmlStreamWriter &x, const QString &yer, const RaporHucresi &hucre, const RaporSutunu &sutun,
                  Bicem bicem)
    {
        const auto sayiYaz = [&](int b, const QString &deger) {
            ac(x, "c", {{"r", yer}, {"s", QString::number(b)}});
            x.writeTextElement("v", deger);
            x.writeEndElement();
        };
        // True for the headings as well, but those are texts and never reach the number branches.
        const bool toplam = bicem == Baslik;
        const auto *gun = std::get_if<QDate>(&hucre);
        const auto *ondalik = std::get_if<Ondalik>(&hucre);
        const auto *adet = std::get_if<qint64>(&hucre);
        const auto *yazili = std::get_if<YaziliSayi>(&hucre);
        if (gun && gun->isValid()) {
            // Excel stores a day as a number. Counting from 30 December 1899 matches it from 1
            // March 1900 on, because Excel has a 29 February 1900 that never was; 1 January 2024
            // is 45292. An invalid day goes on to the text branch.
            sayiYaz(sutun.uzunTarih && bicem == Duz ? UzunTarih : Tarih,
                    QString::number(QDate(1899, 12, 30).daysTo(*gun)));
        } else if (ondalik && sutun.sayisal) {
            // Places come from the value: 1.5 is shown with one in a quantity column and with two
            // elsewhere.
            const int basamak = ondalik->ondalikSayisi();
            sayiYaz(sayiBicemi(sayiKodu(sutun.miktar ? basamak : std::max(2, basamak)), toplam), ondalik->metin());
        } else if (adet && sutun.sayisal) {
            sayiYaz(toplam ? ToplamSayisi : Sayi, QString::number(*adet));
        } else if (yazili) {
            sayiYaz(sayiBicemi(yaziliKod(*yazili), toplam), yazili->deger.metin());
        } else if (const QString metin = xmlMetni(hucreMetni(hucre).left(enUzunMetin)); !metin.isEmpty()) {
            // Also takes decimals and counts from columns that aren't numeric. The text stands in
            // the cell itself, so no shared string part is needed, and "preserve" keeps spaces at
            // its ends. Style 0 is the default and is left out.
            ac(x, "c", {{"r", yer}, {"t", "inlineStr"}});
            if (const int b = bicem == Duz && metinKalir(sutun) ? Metin : bicem; b != Duz)
                x.writeAttribute("s", QString::number(b));
            ac(x, "is");
            ac(x, "t", {{"xml:space", "preserve"}});
            x.writeCharacters(metin);
            x.writeEndElement();
            x.writeEndElement();
            x.writeEndElement();
        }
    }

    static inline const QString tablo = "http://schemas.openxmlformats.org/spreadsheetml/2006/main";
    static inline const QString iliski = "http://schemas.openxmlformats.org/officeDocument/2006/relationships";

    // Only referred to, so the report has to outlive the Kitap.
    const RaporVerisi &veri;
    const qsizetype baslikSatiri;
    const qsizetype sonSatir; // of the data; the totals stay outside the filter
    QStringList harfler;      // of the columns
};
} // namespace

QByteArray xlsxOlustur(const RaporVerisi &veri)
{
    Kitap kitap(veri);
    const auto xml = [&](void (Kitap::*yaz)(QXmlStreamWriter &)) {
        QByteArray metin;
        QXmlStreamWriter x(&metin);
        x.writeStartDocument("1.0", true);
        (kitap.*yaz)(x);
        x.writeEndDocument(); // closes what is open
        return metin;
    };

    ZipYazici zip;
    zip.ekle("[Content_Types].xml", icerikTurleri);
    zip.ekle("_rels/.rels", paketIliskileri);
    zip.ekle("xl/workbook.xml", xml(&Kitap::kitapYaz));
    zip.ekle("xl/_rels/workbook.xml.rels", kitapIliskileri);
    zip.ekle("xl/worksheets/sheet1.xml", xml(&Kitap::sayfaYaz));
    // Has to come after sayfaYaz, which fills ozelKodlar; earlier the list would be empty and the
    // cells would point to styles that don't exist.
    zip.ekle("xl/styles.xml", bicemlerXml(kitap.ozelKodlar));
    return zip.bitir();
}
