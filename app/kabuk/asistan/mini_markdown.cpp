/*
 * Writes an answer into a text document line by line. miniMarkdown decides what each line is:
 * neighbouring lines that begin with a pipe form one table, list items hang from their mark, empty
 * lines become narrow gaps and the rest are paragraphs. Everything goes through one cursor, which
 * has to stand at the end of the document before the next piece is written. The flag ilk says that
 * the block under the cursor is still unused, so the next line takes it over instead of adding
 * another.
 */
#include "mini_markdown.h"

#include "ortak/tema/cizim.h"

static const QColor tabloCizgisi = R::c(0xD5DDE7);

// Text with the words between two pairs of asterisks in bold.
static void satirYaz(QTextCursor &imlec, const QString &metin, const QTextCharFormat &bicim)
{
    // The shortest match is taken, so "**a** ve **b**" gives two bold words and not one long run.
    // Asterisks without a partner stay in the text.
    static const QRegularExpression kalin("\\*\\*(.+?)\\*\\*");
    QTextCharFormat kalinBicim = bicim;
    kalinBicim.setFontWeight(QFont::Bold);
    qsizetype yer = 0;
    for (const QRegularExpressionMatch &m : kalin.globalMatch(metin)) {
        imlec.insertText(metin.mid(yer, m.capturedStart() - yer), bicim);
        imlec.insertText(m.captured(1), kalinBicim);
        yer = m.capturedEnd();
    }
    imlec.insertText(metin.mid(yer), bicim);
}

static QStringList hucreler(QString satir)
{
    // Expects a trimmed row that begins with a pipe. "| Ad | 5 |" gives "Ad" and "5"; with the
    // outer pipes left on, split would add an empty cell at each end.
    satir.remove(0, 1);
    if (satir.endsWith(u'|'))
        satir.chop(1);
    QStringList sonuc;
    for (const QString &h : satir.split(u'|'))
        sonuc << QString(h).remove("**").trimmed();
    return sonuc;
}

static void tabloYaz(QTextCursor &imlec, const QList<QStringList> &satirlar, QTextCharFormat bicim)
{
    // The whole cell has to be a number, with or without a unit: "1.250,00 TL" goes to the right,
    // "5 gün" stays on the left.
    static const QRegularExpression sayi("^[-−]?[\\d.,]+(\\s?(TL|TRY|Adet|Kg|kg|adet))?$");
    qsizetype sutunlar = 0;
    for (const QStringList &s : satirlar)
        sutunlar = std::max(sutunlar, s.size());

    QTextTableFormat tablo;
    tablo.setBorder(1);
    tablo.setBorderBrush(tabloCizgisi);
    tablo.setBorderStyle(QTextFrameFormat::BorderStyle_Solid);
    tablo.setBorderCollapse(true);
    tablo.setCellSpacing(0);
    tablo.setCellPadding(5);
    tablo.setTopMargin(6);
    tablo.setBottomMargin(6);
    QTextTable *t = imlec.insertTable(int(satirlar.size()), int(sutunlar), tablo);
    bicim.setFont(yaziTipi(12.5));
    for (int i = 0; i < t->rows(); ++i)
        for (int j = 0; j < t->columns(); ++j) {
            // Rows may differ in length. The widest one sets the columns, and value gives an empty
            // string where a shorter row has no cell.
            const QString metin = satirlar[i].value(j);
            QTextTableCell hucre = t->cellAt(i, j);
            QTextCharFormat zemin = hucre.format();
            zemin.setBackground(i ? QColor(Qt::white) : R::c(0xE9EEF4));
            hucre.setFormat(zemin);
            bicim.setFontWeight(i ? QFont::Normal : QFont::Bold);
            QTextBlockFormat blok;
            blok.setNonBreakableLines(true); // as wide as its widest cell
            blok.setAlignment(i && sayi.match(metin).hasMatch() ? Qt::AlignRight : Qt::AlignLeft);
            QTextCursor icinde = hucre.firstCursorPosition();
            icinde.setBlockFormat(blok);
            icinde.insertText(metin, bicim);
        }
    // insertTable leaves the cursor in the first cell, so it has to be led out to the block behind
    // the table.
    imlec.movePosition(QTextCursor::End);
}

void miniMarkdown(QTextDocument &belge, const QString &metin, const QColor &renk)
{
    static const QRegularExpression ayirici("^\\|[\\s:\\-|]+\\|?$");
    // The mark needs a blank after it, which keeps "**Toplam** 5" and "12.5 kg" from being taken
    // for list items.
    static const QRegularExpression madde("^\\s*([*\\-•]|\\d+[.)])\\s+(.*)$");
    static const QRegularExpression baslik("^#+\\s*");

    QTextCharFormat bicim;
    bicim.setFont(yaziTipi(13.5));
    bicim.setForeground(renk);
    QTextCursor imlec(&belge);
    bool ilk = true;
    auto yeniBlok = [&](const QTextBlockFormat &blok) {
        if (std::exchange(ilk, false))
            imlec.setBlockFormat(blok);
        else
            imlec.insertBlock(blok, bicim);
    };

    const QStringList satirlar = QString(metin).remove(u'\r').split(u'\n');
    for (qsizetype i = 0; i < satirlar.size(); ++i) {
        if (satirlar[i].trimmed().startsWith(u'|')) {
            QList<QStringList> tablo;
            for (; i < satirlar.size() && satirlar[i].trimmed().startsWith(u'|'); ++i)
                if (const QString s = satirlar[i].trimmed(); !ayirici.match(s).hasMatch())
                    tablo << hucreler(s);
            --i;
            if (tablo.isEmpty())
                continue;
            QTextBlockFormat yok; // a table always has a line before and after it
            yok.setLineHeight(1, QTextBlockFormat::FixedHeight);
            if (ilk)
                imlec.setBlockFormat(yok);
            tabloYaz(imlec, tablo, bicim);
            imlec.setBlockFormat(yok);
            // The flat block behind the table counts as unused: text that follows takes it over
            // and gives it a normal height, and at the end of the answer it stays almost
            // invisible.
            ilk = true;
            continue;
        }
        QTextBlockFormat blok;
        blok.setLineHeight(145, QTextBlockFormat::ProportionalHeight);
        if (const auto m = madde.match(satirlar[i]); m.hasMatch()) {
            blok.setTopMargin(2);
            blok.setLeftMargin(22);
            // The mark starts at 22 - 18 = 4, while wrapped lines start at 22.
            blok.setTextIndent(-18);
            blok.setTabPositions({QTextOption::Tab(18, QTextOption::LeftTab)});
            yeniBlok(blok);
            const QString isaret = m.captured(1);
            // Numbered items keep the number they came with; the other marks all become the same
            // bullet.
            imlec.insertText((isaret.front().isDigit() ? isaret : "•") + u'\t', bicim);
            satirYaz(imlec, m.captured(2).trimmed(), bicim);
        } else if (satirlar[i].trimmed().isEmpty()) {
            blok.setLineHeight(6, QTextBlockFormat::FixedHeight);
            yeniBlok(blok);
        } else {
            yeniBlok(blok);
            // Headings lose their marks and get no style of their own: "## Özet" becomes a plain
            // "Özet".
            satirYaz(imlec, QString(satirlar[i]).remove(baslik), bicim);
        }
    }
}
