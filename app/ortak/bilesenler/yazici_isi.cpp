/*
 * Makes a PDF of the document and pipes it to the `lp` command, with the printer's settings turned
 * into its options. The page is settled first, since both the options and the PDF are made from
 * it.
 */
#include "yazici_isi.h"

#include "cekirdek/hatalar.h"
#include "yazici_sayfasi.h"

#include <QPrintEngine>
#include <QPrinter>
#include <QProcess>

static QStringList secenekler(const QPrinter &yazici)
{
    const QPageLayout sayfa = yazici.pageLayout();
    QStringList sonuc{"media=" + sayfa.pageSize().key()};
    const QPrinter::DuplexMode yuzler = yazici.duplex();
    const bool yatay = sayfa.orientation() == QPageLayout::Landscape;
    // DuplexAuto turns landscape pages on the short edge and portrait ones on the long edge, where
    // DuplexLongSide ends up too.
    if (yuzler == QPrinter::DuplexNone)
        sonuc << "sides=one-sided";
    else if (yuzler == QPrinter::DuplexShortSide || (yuzler == QPrinter::DuplexAuto && yatay))
        sonuc << "sides=two-sided-short-edge";
    else
        sonuc << "sides=two-sided-long-edge";
    if (yazici.colorMode() == QPrinter::GrayScale)
        sonuc << "print-color-mode=monochrome";
    if (!yazici.pageRanges().isEmpty())
        sonuc << "page-ranges=" + yazici.pageRanges().toString();
    // What else the print dialog offers, by name and value. Qt has the key in a private header.
    constexpr auto cupsSecenekleri = QPrintEngine::PrintEnginePropertyKey(0xfe00);
    const QStringList digerleri = yazici.printEngine()->property(cupsSecenekleri).toStringList();
    // Names and values take turns in the list; a last name without a value is left out.
    for (qsizetype i = 0; i + 1 < digerleri.size(); i += 2)
        sonuc << digerleri[i] + '=' + digerleri[i + 1];
    return sonuc;
}

bool yaziciIsiVer(QPrinter &yazici, BaskiBelgesi belge)
{
    sayfayiVer(yazici, belge);
    belge.sayfa = yazici.pageLayout();
    QStringList komut{"-s", "-d", yazici.printerName(), "-t", belge.baslik, "-n", QString::number(yazici.copyCount())};
    for (const QString &s : secenekler(yazici))
        komut << "-o" << s;
    QProcess lp;
    lp.start("lp", komut);
    if (!lp.waitForStarted())
        throw MesajliHata("Yazdırma programı (lp) açılamadı: " + lp.errorString());
    lp.write(belge.pdf());
    // `lp` reads its input to the end, so without this it would go on waiting, and so would the
    // next line.
    lp.closeWriteChannel();
    return lp.waitForFinished() && lp.exitStatus() == QProcess::NormalExit && !lp.exitCode();
}
