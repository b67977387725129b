#include "tablo_okuyucu.h"

#include "cekirdek/hatalar.h"
#include "cekirdek/zip.h"
#include "ortak/yazilan.h"

#include <QDate>
#include <QFile>
#include <QFileInfo>
#include <QRegularExpression>
#include <QStringDecoder>
#include <QXmlStreamReader>

using namespace Qt::StringLiterals;

// A sheet ends at column XFD and row 1048576; the other limits keep a hostile file from filling the memory.
static constexpr int enCokSutun = 16'384;
static constexpr int enCokSatir = 1'048'576;
static constexpr qint64 enCokBoy = 256 << 20;
static constexpr qint64 serbestBoy = 64 << 20; // what is longer must not have been packed a hundredfold
static constexpr int enCokDerinlik = 100;
static constexpr qsizetype enCokHucre = 5'000'000;
static constexpr qsizetype ornekBoyu = 16'000; // characters that tell how a CSV file is separated

[[noreturn]] static void cokBuyuk()
{
    throw KuralHatasi("Dosya çok büyük. Satırları birkaç dosyaya bölüp yeniden deneyin.");
}

[[noreturn]] static void okunamadi() { throw KuralHatasi("Excel sayfası okunamadı."); }

namespace {
class TabloKurucu {
public:
    void satirEkle(const QList<TabloHucresi> &satir)
    {
        if (std::ranges::none_of(satir, &TabloHucresi::dolu))
            return;
        hucreSayisi += satir.size();
        if (hucreSayisi > enCokHucre)
            cokBuyuk();
        tablo << satir;
    }

    Tablo tablo;

private:
    qsizetype hucreSayisi = 0;
};
} // namespace

// ---------------------------------------------------------------- CSV

// Spreadsheet programs in Turkey still write Windows-1254, and some UTF-16, which says so at its beginning. A letter of
// UTF-8 that was cut in half doesn't make it anything else.
QString metneCevir(const QByteArray &veri)
{
    if (veri.startsWith("\xFF\xFE") || veri.startsWith("\xFE\xFF"))
        return QStringDecoder(QStringDecoder::Utf16)(veri);
    QStringDecoder utf8(QStringDecoder::Utf8, QStringDecoder::Flag::Stateless);
    const QString metin = utf8(veri);
    const auto yabancilar = std::ranges::count_if(veri, [](char c) { return uchar(c) >= 0x80; });
    if (veri.startsWith("\xEF\xBB\xBF") || 2 * metin.count(QChar::ReplacementCharacter) <= yabancilar)
        return metin;

    static const QString latin = "ÐÝÞðýþ";
    static const QString turkce = "ĞİŞğış";
    static const QString isaretler = "€\u0081‚ƒ„…†‡ˆ‰Š‹Œ\u008D\u008E\u008F\u0090‘’“”•–—˜™š›œ\u009D\u009EŸ"; // 80 to 9F
    QString sonuc = QString::fromLatin1(veri);
    for (QChar &c : sonuc) {
        if (c >= QChar(0x80) && c <= QChar(0x9F))
            c = isaretler[c.unicode() - 0x80];
        else if (const qsizetype i = latin.indexOf(c); i >= 0)
            c = turkce[i];
    }
    return sonuc;
}

static Tablo csvAyir(QStringView metin, QChar ayirac)
{
    TabloKurucu kurucu;
    QList<TabloHucresi> satir;
    QString alan;
    const auto alanBitti = [&] {
        if (satir.size() == enCokSutun)
            cokBuyuk();
        satir << TabloHucresi{.metin = std::exchange(alan, {}), .virgullu = ayirac == u','};
    };
    const auto satirBitti = [&] {
        alanBitti();
        kurucu.satirEkle(std::exchange(satir, {}));
    };

    const auto sinir = [&](qsizetype i) {
        return i < 0 || i >= metin.size() || metin[i] == ayirac || metin[i] == u'\n' || metin[i] == u'\r';
    };
    // Where the quotation that begins at `bas` ends; -1 when that is only a sign, such as the one of inches: it would
    // swallow the lines that follow. Doubled ones stand for one, and single ones within a text for themselves.
    const auto alintiSonu = [&](qsizetype bas) -> qsizetype {
        const bool alanda = !alan.isEmpty();
        for (qsizetype i = bas + 1; i < metin.size() && !(alanda && (metin[i] == u'\n' || metin[i] == u'\r')); ++i) {
            if (metin[i] != u'"')
                continue;
            const qsizetype ilk = i;
            while (i + 1 < metin.size() && metin[i + 1] == u'"')
                ++i;
            const bool tek = (i - ilk) % 2 == 0;
            if (tek && sinir(i + 1) && !(alanda && sinir(ilk - 1)))
                return i;
            if (alanda || (tek && (ilk == bas + 1 || sinir(ilk - 1)))) // where the next field begins with one
                return -1;
        }
        return -1;
    };

    for (qsizetype i = 0; i < metin.size(); ++i) {
        const QChar c = metin[i];
        if (const qsizetype son = c == u'"' ? alintiSonu(i) : -1; son > 0) {
            alan += metin.mid(i + 1, son - i - 1).toString().replace("\"\"", "\"");
            i = son;
        } else if (c == u'=' && sinir(i - 1) && i + 1 < metin.size() && metin[i + 1] == u'"') {
            continue; // ="007" keeps spreadsheet programs from making a number of it
        } else if (c == ayirac) {
            alanBitti();
        } else if (c == u'\n' || c == u'\r') {
            i += c == u'\r' && i + 1 < metin.size() && metin[i + 1] == u'\n';
            satirBitti();
        } else {
            alan += c;
        }
    }
    satirBitti();
    return kurucu.tablo;
}

// The one that cuts most lines into equally many fields. A title above the table may hold any of them, and so may the
// amounts: with commas in each line, semicolons win.
static QChar ayiracBul(QStringView metin)
{
    QChar enIyi = u',';
    qsizetype enCok = 0;
    for (const QChar ayirac : {u';', u'\t', u','}) {
        QHash<qsizetype, qsizetype> satirSayilari; // by the number of fields
        for (const auto &satir : csvAyir(metin.left(ornekBoyu), ayirac)) {
            const qsizetype sayi = satir.size() > 1 ? ++satirSayilari[satir.size()] : 0;
            if (sayi > enCok) {
                enCok = sayi;
                enIyi = ayirac;
            }
        }
    }
    return enIyi;
}

static Tablo csvOku(const QByteArray &veri)
{
    const QString metin = metneCevir(veri);
    // A first line for spreadsheet programs, which don't show it.
    static const QRegularExpression ayiracSatiri("\\Asep=(.)(\\r\\n|\\r|\\n)",
                                                 QRegularExpression::CaseInsensitiveOption);
    const auto verilen = ayiracSatiri.match(metin);
    const QStringView satirlar = QStringView(metin).mid(verilen.capturedLength());
    const QChar ayirac = verilen.hasMatch() ? verilen.capturedView(1).front() : ayiracBul(satirlar);
    return csvAyir(satirlar, ayirac);
}

// ---------------------------------------------------------------- Excel

namespace {
// One part of a workbook. A missing one reads as empty. All reading goes through `readNext`, which refuses what no
// workbook has and only costs time and memory: elements without end inside each other, and a document type, whose
// entities can grow to gigabytes.
class Parca : public QXmlStreamReader {
public:
    Parca(ZipOkuyucu &zip, const QString &ad) : aygit(zip.ac(ad))
    {
        if (aygit && aygit->size() > std::min(enCokBoy, std::max(serbestBoy, 100 * zip.boy())))
            cokBuyuk();
        setDevice(aygit.get());
    }
    bool var() const { return bool(aygit); }

    TokenType readNext()
    {
        const TokenType tur = QXmlStreamReader::readNext();
        derinlik += int(tur == StartElement) - int(tur == EndElement);
        if (tur == DTD || derinlik > enCokDerinlik)
            okunamadi();
        return tur;
    }
    bool readNextStartElement()
    {
        TokenType tur = readNext();
        while (tur != StartElement && tur != EndElement && tur != Invalid)
            tur = readNext();
        return tur == StartElement;
    }
    void skipCurrentElement()
    {
        while (readNextStartElement())
            skipCurrentElement();
    }

    bool ogeyeGit(QStringView ad) // the next element of this name; false when there is none
    {
        while (!atEnd()) {
            if (readNext() == StartElement && name() == ad)
                return true;
        }
        if (var() && hasError())
            okunamadi();
        return false;
    }

    QString metin() // that stands in the current element itself
    {
        QString sonuc;
        for (TokenType tur = readNext(); tur != EndElement && tur != Invalid; tur = readNext()) {
            if (tur == StartElement)
                skipCurrentElement();
            else if (tur == Characters)
                sonuc += text();
        }
        return sonuc;
    }
    QString metinler() // of all `t` elements inside the current one
    {
        QString sonuc;
        while (readNextStartElement())
            sonuc += name() == u"t" ? metin() : metinler();
        return sonuc;
    }

private:
    const std::unique_ptr<QIODevice> aygit;
    int derinlik = 0;
};
} // namespace

static QString ilkSayfa(ZipOkuyucu &zip)
{
    const QString varsayilan = "xl/worksheets/sheet1.xml";
    Parca kitap(zip, "xl/workbook.xml");
    Parca iliskiler(zip, "xl/_rels/workbook.xml.rels");
    if (!kitap.ogeyeGit(u"sheet"))
        return varsayilan;
    const auto ozellikler = kitap.attributes();
    const auto id = std::find_if(ozellikler.begin(), ozellikler.end(), [](const auto &o) { return o.name() == u"id"; });
    while (id != ozellikler.end() && iliskiler.ogeyeGit(u"Relationship")) {
        const auto iliski = iliskiler.attributes();
        if (iliski.value("Id") != id->value())
            continue;
        const QString hedef = iliski.value("Target").toString();
        return hedef.startsWith(u'/') ? hedef.mid(1) : "xl/" + hedef;
    }
    return varsayilan;
}

// The column of a reference such as "AB12", from 0; -1 when it names none.
static int sutunSirasi(QStringView yer)
{
    int sutun = 0;
    qsizetype i = 0;
    for (; i < yer.size() && yer[i] >= u'A' && yer[i] <= u'Z' && sutun <= enCokSutun; ++i)
        sutun = sutun * 26 + (yer[i].unicode() - u'A' + 1);
    if (sutun > enCokSutun || yer.mid(i).toLongLong() > enCokSatir)
        throw KuralHatasi("Excel sayfasının sınırları dışında bir hücre var: " + yer.left(20).toString());
    return sutun - 1;
}

// A number as people know it: other programs write 8690000000001 as 8.690000000001E12 and 1.1 as 1.1000000000000001.
static QString sayiMetni(const QString &ham)
{
    bool sayi = false;
    const double deger = ham.toDouble(&sayi);
    const auto ondalik = sayi ? Ondalik::coz(QString::number(deger, 'g', 15)) : std::nullopt;
    QString metin = ondalik ? ondalik->metin() : ham;
    return metin.replace(u'.', u',');
}

// What XML can't hold stands in workbooks as its number: the line ends of an address come as "_x000D_".
static QString kacissiz(QString metin)
{
    static const QRegularExpression kacis("_x([0-9A-Fa-f]{4})_");
    for (qsizetype i = metin.indexOf("_x"); i >= 0; i = metin.indexOf("_x", i + 1))
        if (const auto e =
                kacis.match(metin, i, QRegularExpression::NormalMatch, QRegularExpression::AnchorAtOffsetMatchOption);
            e.hasMatch())
            metin.replace(i, e.capturedLength(), QChar(e.capturedView(1).toUShort(nullptr, 16)));
    return metin;
}

// In place of a value that only a spreadsheet program can work out.
static const QString sonucsuzFormul = "Formülün sonucu dosyada yok; dosyayı hesap tablosunda açıp kaydedin";

static TabloHucresi hucreOku(Parca &x, const QStringList &ortakMetinler)
{
    const QString tur = x.attributes().value("t").toString();
    if (tur == u"inlineStr")
        return {kacissiz(x.metinler())};
    QString deger;
    bool formul = false;
    while (x.readNextStartElement()) {
        formul = formul || x.name() == u"f";
        if (x.name() == u"v" && deger.isNull())
            deger = x.metin();
        else
            x.skipCurrentElement();
    }
    if (tur == u"s") {
        bool sayi = false;
        const int sira = deger.toInt(&sayi);
        return {sayi ? ortakMetinler.value(sira) : QString()};
    }
    if (formul && deger.isEmpty() && tur != u"str") // an empty text is a result
        return {sonucsuzFormul};
    if (tur.isEmpty() || tur == u"n")
        return {sayiMetni(deger), !deger.isEmpty()};
    return {deger};
}

static Tablo xlsxOku(const QByteArray &veri)
{
    ZipOkuyucu zip(veri);
    QStringList ortakMetinler;
    for (Parca x(zip, "xl/sharedStrings.xml"); x.ogeyeGit(u"si");) {
        if (ortakMetinler.size() == enCokHucre)
            cokBuyuk();
        ortakMetinler << kacissiz(x.metinler());
    }

    Parca kitap(zip, "xl/workbook.xml");
    const bool gun1904 =
        kitap.ogeyeGit(u"workbookPr") && QStringList{"1", "true"}.contains(kitap.attributes().value("date1904"));

    Parca x(zip, ilkSayfa(zip));
    if (!x.var())
        okunamadi();
    TabloKurucu kurucu;
    qsizetype okunan = 0; // blank ones cost time too
    while (x.ogeyeGit(u"row")) {
        QList<TabloHucresi> satir;
        qsizetype uzunluk = 0; // with blank cells at its end, which take no memory
        while (x.readNextStartElement()) {
            if (x.name() != u"c") {
                x.skipCurrentElement();
                continue;
            }
            const int sutun = sutunSirasi(x.attributes().value("r"));
            const qsizetype yer = sutun < 0 ? uzunluk : sutun;
            if (++okunan > enCokHucre || yer >= enCokSutun)
                cokBuyuk();
            uzunluk = std::max(uzunluk, yer + 1);
            TabloHucresi hucre = hucreOku(x, ortakMetinler);
            hucre.gun1904 = gun1904 && hucre.sayi;
            if (yer >= satir.size()) {
                if (hucre.metin.isEmpty())
                    continue;
                satir.resize(yer + 1);
            }
            satir[yer] = hucre;
        }
        kurucu.satirEkle(satir);
    }
    return kurucu.tablo;
}

static void belirsizleriIsaretle(Tablo &tablo)
{
    static const QRegularExpression noktali(
        "\\A-?([0-9]+\\.([0-9]{1,2}|[0-9]{4,})|(0|[0-9]{4,})\\.[0-9]{3}|[0-9]{1,3}(,[0-9]{3})+\\.[0-9]+)\\z");
    static const QRegularExpression ikiAnlamli("\\A-?[1-9][0-9]{0,2}[.,][0-9]{3}\\z");
    constexpr int enUzunSayi = 25;
    QSet<qsizetype> noktalilar; // columns
    const auto gez = [&](const QRegularExpression &desen, const auto &bulundu) {
        for (auto &satir : tablo)
            for (qsizetype i = 0; i < satir.size(); ++i) {
                const QString &metin = satir[i].metin;
                if (!satir[i].sayi && metin.size() <= enUzunSayi && (metin.contains(u'.') || metin.contains(u',')) &&
                    desen.match(metin.trimmed()).hasMatch())
                    bulundu(satir[i], i);
            }
    };
    gez(noktali, [&](TabloHucresi &, qsizetype sutun) { noktalilar.insert(sutun); });
    if (!noktalilar.isEmpty())
        gez(ikiAnlamli, [&](TabloHucresi &h, qsizetype sutun) { h.belirsiz = noktalilar.contains(sutun); });
}

static Tablo isaretli(Tablo tablo)
{
    belirsizleriIsaretle(tablo);
    return tablo;
}

Tablo tabloOku(const QByteArray &veri, const QString &dosyaAdi)
{
    if (dosyaAdi.endsWith(".csv", Qt::CaseInsensitive))
        return isaretli(csvOku(veri));
    try {
        return isaretli(xlsxOku(veri));
    } catch (const ZipHatasi &) {
        throw KuralHatasi("Dosya bozuk ya da bir Excel (.xlsx) dosyası değil.");
    }
}

Tablo tabloDosyasiOku(const QString &yol)
{
    QFile dosya(yol);
    if (!dosya.open(QIODevice::ReadOnly))
        throw KuralHatasi("Dosya açılamadı: " + dosya.errorString());
    if (dosya.size() > enCokBoy)
        cokBuyuk();
    return tabloOku(dosya.readAll(), QFileInfo(yol).fileName());
}

QString satirKusuru(const QList<TabloHucresi> &basliklar, const QList<TabloHucresi> &satir)
{
    const auto sonBaslik = std::ranges::find_if(basliklar.rbegin(), basliklar.rend(), &TabloHucresi::dolu);
    const bool fazla = std::ranges::any_of(satir.mid(basliklar.rend() - sonBaslik),
                                           [](const TabloHucresi &h) { return h.virgullu && h.dolu(); });
    return fazla ? "Başlıklardan çok değer var (virgüllü değerler tırnak içinde olmalı)" : QString();
}

bool toplamSatiri(const QStringList &metinler)
{
    static const QSet<QString> adlar{"toplam", "geneltoplam", "aratoplam", "yekun"};
    if (metinler.size() != 1)
        return false;
    QString harfler = metinler.first().toLower();
    return adlar.contains(harfler.removeIf([](QChar c) { return !c.isLetter(); }));
}

// ---------------------------------------------------------------- cells

// Spreadsheet programs keep fifteen digits of a number, and fewer when they write a CSV file.
bool kisaltilmisSayi(const TabloHucresi &hucre)
{
    static const QRegularExpression ustlu("\\A[0-9]([.,][0-9]+)?E\\+[0-9]{2}\\z");
    const QString metin = hucre.metin.trimmed();
    return (hucre.sayi && metin.section(u',', 0, 0).size() > 15) ||
           (metin.contains("E+") && ustlu.match(metin).hasMatch());
}

bool formulHatasi(const TabloHucresi &hucre)
{
    static const QSet<QString> hatalar{
        "#N/A",    "#REF!",  "#VALUE!", "#NAME?", "#DIV/0!",  "#NULL!", "#NUM!", // in workbooks
        u"#YOK"_s, "#BAŞV!", "#DEĞER!", "#AD?",   "#SAYI/0!", "#BOŞ!",  "#SAYI!",
    };
    return hucre.metin == sonucsuzFormul || (hucre.metin.startsWith(u'#') && hatalar.contains(hucre.metin.trimmed()));
}

std::optional<Ondalik> sayiCoz(QString metin)
{
    metin = metin.trimmed().remove(u' ').remove(QChar(QChar::Nbsp)).remove(u'₺').remove("TL");
    metin.replace(u'\u2212', u'-'); // as lists of this program write it
    static const QRegularExpression turkce("\\A-?[1-9][0-9]{0,2}(\\.[0-9]{3})+(,[0-9]+)?\\z");
    static const QRegularExpression ingilizce("\\A-?[1-9][0-9]{0,2}(,[0-9]{3})+\\.[0-9]+\\z");
    static const QRegularExpression yalin("\\A-?[0-9]+([.,][0-9]+)?\\z");
    if (turkce.match(metin).hasMatch())
        metin.remove(u'.');
    else if (ingilizce.match(metin).hasMatch())
        metin.remove(u',');
    else if (!yalin.match(metin).hasMatch())
        return {};
    return Ondalik::coz(metin.replace(u',', u'.'));
}

QString tarihCoz(const QString &metin)
{
    const QString m = metin.trimmed();
    bool sayi = false;
    const double gun = QString(m).replace(u',', u'.').toDouble(&sayi);
    if (sayi && gun > 1000 && gun < 100'000) // days since the epoch of spreadsheets, the time as a fraction
        return QDate(1899, 12, 30).addDays(qint64(gun)).toString(Qt::ISODate);

    static const QRegularExpression yilBasta("\\A([0-9]{4})-([0-9]{1,2})-([0-9]{1,2})");
    static const QRegularExpression gunBasta("\\A([0-9]{1,2})[./-]([0-9]{1,2})[./-]([0-9]{4})");
    QDate tarih;
    if (const auto e = yilBasta.match(m); e.hasMatch())
        tarih.setDate(e.capturedView(1).toInt(), e.capturedView(2).toInt(), e.capturedView(3).toInt());
    else if (const auto e = gunBasta.match(m); e.hasMatch())
        tarih.setDate(e.capturedView(3).toInt(), e.capturedView(2).toInt(), e.capturedView(1).toInt());
    return olasiYil(tarih.year()) ? tarih.toString(Qt::ISODate) : QString();
}

QString tarihCoz(const TabloHucresi &hucre)
{
    constexpr int fark = 1462; // days from one epoch to the other
    const QString gun = tarihCoz(hucre.metin);
    return hucre.gun1904 && !gun.isNull() ? QDate::fromString(gun, Qt::ISODate).addDays(fark).toString(Qt::ISODate)
                                          : gun;
}
