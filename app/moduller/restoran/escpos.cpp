/*
 * Turns a MutfakFisi into the byte stream of a network printer: commands that begin with ESC or
 * GS, mixed with text of one byte per letter. escposFisi builds the ticket from top to bottom, and
 * its text lines pass through kodla, which picks the bytes from the two tables. Size, bold and
 * alignment stay set in the printer until changed, so the order in which the pieces are joined
 * matters.
 */
#include "mutfak_fisi.h"

#include <QTextBoundaryFinder>

// Code page 857, as far as menus need it.
static const QHash<QChar, int> turkceSayfa{
    {u'Ç', 128}, {u'ü', 129}, {u'é', 130}, {u'â', 131}, {u'ä', 132}, {u'à', 133}, {u'ç', 135}, {u'ê', 136},
    {u'ë', 137}, {u'è', 138}, {u'ï', 139}, {u'î', 140}, {u'ı', 141}, {u'Ä', 142}, {u'É', 144}, {u'ô', 147},
    {u'ö', 148}, {u'û', 150}, {u'ù', 151}, {u'İ', 152}, {u'Ö', 153}, {u'Ü', 154}, {u'Ş', 158}, {u'ş', 159},
    {u'Ğ', 166}, {u'ğ', 167}, {u'Â', 182}, {u'Î', 215}, {u'Û', 234},
};
static const QHash<QChar, char> benzeri{
    {u'ç', 'c'}, {u'Ç', 'C'}, {u'ğ', 'g'}, {u'Ğ', 'G'}, {u'ı', 'i'}, {u'İ', 'I'}, {u'ö', 'o'},
    {u'Ö', 'O'}, {u'ş', 's'}, {u'Ş', 'S'}, {u'ü', 'u'}, {u'Ü', 'U'}, {u'â', 'a'}, {u'Â', 'A'},
    {u'î', 'i'}, {u'û', 'u'}, {u'·', '-'}, {u'—', '-'}, {u'–', '-'},
};

// A letter and the marks on it are one for the reader, and one on the paper.
static QByteArray kodla(const QString &metin, bool turkce)
{
    // Codes below 128 go out unchanged, control characters too, so those must have been replaced
    // before, as the constructor of MutfakFisi does.
    QByteArray sonuc;
    QTextBoundaryFinder harfler(QTextBoundaryFinder::Grapheme, metin);
    for (qsizetype yer = 0; yer < metin.size(); yer = harfler.toNextBoundary()) {
        // Only the first unit of a grapheme counts: an "s" followed by a combining cedilla prints
        // as one "s", and an emoji as one "?".
        const QChar c = metin[yer];
        if (c.unicode() < 128)
            sonuc += char(c.unicode());
        else if (turkce && turkceSayfa.contains(c))
            sonuc += char(turkceSayfa[c]);
        else
            sonuc += benzeri.value(c, '?');
    }
    return sonuc;
}

QByteArray escposFisi(const MutfakFisi &fis)
{
    const auto esc = [](char komut, char deger) { return QByteArray{"\x1B"} + komut + deger; };
    const auto boy = [](char deger) { return QByteArray{"\x1D!"} + deger; };
    constexpr char olagan = 0;
    constexpr char yuksek = 0x01;
    constexpr char iri = 0x11; // twice as high and as wide
    const auto satir = [&](const QString &metin) { return kodla(metin, fis.turkce) + '\n'; };
    const auto kalin = [&](const QString &metin) { return esc('E', 1) + satir(metin) + esc('E', 0); };
    const QByteArray cizgi = QByteArray(fis.dar ? 32 : 48, '-') + '\n';

    QByteArray b = "\x1B@"; // whatever was set before
    // The same flag decides in kodla whether bytes from turkceSayfa are used, so the table chosen
    // here and the text always agree.
    if (fis.turkce)
        b += esc('t', 13);
    b += esc('a', 1); // centred
    if (fis.iptal)
        b += boy(iri) + kalin("*** İPTAL ***");
    b += boy(olagan) + satir(fis.istasyon);
    b += boy(iri) + kalin(fis.masa) + boy(olagan);
    if (!fis.salon.isEmpty())
        b += satir(fis.salon);
    b += satir(fis.kimNeZaman);
    b += esc('a', 0);
    b += cizgi;
    for (const MutfakFisi::Kalem &k : fis.kalemler) {
        b += boy(yuksek) + kalin(k.urun) + boy(olagan);
        if (!k.notu.isEmpty())
            b += satir("   > " + k.notu);
    }
    b += cizgi;
    if (fis.iptal && !fis.sebep.isEmpty())
        b += satir("Sebep: " + fis.sebep);
    b += "\n\n\n\n";
    // The length is given because the command ends in a zero byte, at which a plain string would
    // stop.
    b += QByteArray("\x1DVB\0", 4); // forward, and cut
    return b;
}
