/*
 * Carries out what leaves the program: file and print dialogs, printing, the browser and the
 * clipboard. The table `disDunya` holds the functions that do the work, and the free functions at
 * the end call through it, so a replaced entry takes effect at the next call. Dialogs are opened
 * without blocking and awaited as coroutines, while printer queries and the reading of pictures
 * run in the background. Giving up comes back as an empty result, a failure to read or write a
 * file as a `MesajliHata`.
 */
#include "disari.h"

#include "cekirdek/arka_plan.h"
#include "cekirdek/dosya_yaz.h"
#include "cekirdek/hatalar.h"
#include "video_oynatici.h"
#include "yazici_isi.h"

#include <QApplication>
#include <QBuffer>
#include <QClipboard>
#include <QDesktopServices>
#include <QFileDialog>
#include <QPrintDialog>
#include <QPrinterInfo>
#include <QStandardPaths>

// The file dialog behind all three pickers. `klasor` is static, so they share the folder that was
// used last.
static Gorev<QStringList> sor(QPointer<QWidget> pencere, DosyaIstegi istek, QFileDialog::AcceptMode tur,
                              QFileDialog::FileMode kip)
{
    // In the sandbox of macOS every other folder that the program could name is one of its own, which nobody finds.
    static QString klasor = QStandardPaths::writableLocation(QStandardPaths::DownloadLocation);
    auto *secici = new QFileDialog(pencere, istek.baslik, klasor, istek.suzgec);
    secici->setAcceptMode(tur);
    secici->setFileMode(kip);
    // "liste.xlsx" gives "xlsx", which the dialog adds to a typed name that has no suffix. Without
    // a proposed name there is none to add.
    secici->setDefaultSuffix(QFileInfo(istek.dosyaAdi).suffix());
    secici->selectFile(istek.dosyaAdi);
    secici->open();
    const int sonuc = co_await QtFuture::connect(secici, &QDialog::finished);
    if (QWidget *oneriler = QApplication::activePopupWidget()) // for a name that was typed: they would keep the keyboard
        oneriler->close();
    secici->deleteLater();
    if (sonuc != QDialog::Accepted)
        co_return QStringList();
    // Only after a choice; giving up leaves the folder as it was.
    klasor = secici->directory().path();
    co_return secici->selectedFiles();
}

static Gorev<QString> birDosyaSor(QPointer<QWidget> pencere, DosyaIstegi istek, QFileDialog::AcceptMode tur)
{
    const auto kip = tur == QFileDialog::AcceptOpen ? QFileDialog::ExistingFile : QFileDialog::AnyFile;
    const QStringList secilen = co_await sor(pencere, istek, tur, kip);
    // An empty list, from a dialog that was given up, becomes an empty string here.
    co_return secilen.value(0);
}

static Gorev<bool> yaziciSor(QPointer<QWidget> pencere, std::shared_ptr<QPrinter> yazici)
{
    // The dialog writes the user's settings into `yazici`, which the caller shares and prints with
    // afterwards.
    auto *secici = new QPrintDialog(yazici.get(), pencere);
    secici->setOption(QAbstractPrintDialog::PrintPageRange);
    secici->open();
    const int sonuc = co_await QtFuture::connect(secici, &QDialog::finished);
    secici->deleteLater();
    co_return sonuc == QDialog::Accepted;
}

// Nothing of it waits on the thread of the screens: the system may ask the printer for its state.
static Gorev<bool> yaziciyaGonder(QString ad, BaskiBelgesi belge)
{
    // The name and the document are captured as copies, because the work runs on another thread.
    co_return co_await arkaPlanda([ad, belge] {
        const QPrinterInfo bilgi = QPrinterInfo::printerInfo(ad);
        // A name that the system doesn't know gives a null info. That and a printer in error both
        // answer false before a job is made.
        if (bilgi.isNull() || bilgi.state() == QPrinter::Error)
            return false;
        QPrinter yazici(bilgi, QPrinter::HighResolution);
        return yaziciIsiVer(yazici, belge);
    });
}

static Gorev<QList<std::pair<QString, QString>>> yazicilar()
{
    co_return co_await arkaPlanda([] {
        QList<std::pair<QString, QString>> sonuc;
        // The first of the pair is the name by which `yaziciyaGonder` finds the printer again, the
        // second is for showing. A printer "Ofis_1" without a description gives "Ofis_1" twice.
        for (const QPrinterInfo &y : QPrinterInfo::availablePrinters())
            sonuc.append({y.printerName(), y.description().isEmpty() ? y.printerName() : y.description()});
        return sonuc;
    });
}

// The lambdas for files are no coroutines themselves. What they call takes its arguments by value,
// which keeps them alive while the dialog is open.
DisDunya disDunya{
    .dosyaSec = [](QPointer<QWidget> p, DosyaIstegi i) { return birDosyaSor(p, i, QFileDialog::AcceptOpen); },
    .dosyalarSec =
        [](QPointer<QWidget> p, DosyaIstegi i) {
            return sor(p, i, QFileDialog::AcceptOpen, QFileDialog::ExistingFiles);
        },
    .kayitYeriSec = [](QPointer<QWidget> p, DosyaIstegi i) { return birDosyaSor(p, i, QFileDialog::AcceptSave); },
    .yaziciSec = yaziciSor,
    .yaziciyaGonder = yaziciyaGonder,
    .yazicilar = yazicilar,
    .ac = [](const QUrl &adres) { return QDesktopServices::openUrl(adres); },
    .videoOynat = videoOynat,
    .kopyala = [](const QString &metin) { QGuiApplication::clipboard()->setText(metin); },
};

// The dialog belongs to the whole window, not to the widget that asked.
Gorev<QString> dosyaSec(QWidget *baglam, DosyaIstegi istek) { return disDunya.dosyaSec(baglam->window(), istek); }
Gorev<QStringList> dosyalarSec(QWidget *baglam, DosyaIstegi istek)
{
    return disDunya.dosyalarSec(baglam->window(), istek);
}
Gorev<QString> kayitYeriSec(QWidget *baglam, DosyaIstegi istek)
{
    return disDunya.kayitYeriSec(baglam->window(), istek);
}

Gorev<std::optional<QByteArray>> gorselDosyasiSec(QWidget *baglam, QString baslik)
{
    const QString yol =
        co_await dosyaSec(baglam, {.baslik = baslik, .suzgec = "Görseller (*.png *.jpg *.jpeg *.webp *.gif)"});
    // Nothing stands for giving up alone; a file that can't be opened throws instead, and an empty
    // file gives an empty array.
    if (yol.isEmpty())
        co_return std::nullopt;
    co_return co_await arkaPlanda([yol] {
        QFile dosya(yol);
        if (!dosya.open(QIODevice::ReadOnly))
            throw MesajliHata("Dosya okunamadı: " + dosya.errorString());
        return dosya.readAll();
    });
}

Gorev<bool> dosyaKaydet(QWidget *baglam, DosyaIstegi istek, QByteArray icerik)
{
    const QString yol = co_await kayitYeriSec(baglam, std::move(istek));
    if (yol.isEmpty())
        co_return false;
    // The buffer only points to `icerik`, which lives in this coroutine until the writing is done.
    QBuffer kaynak(&icerik);
    // `dosyaYaz` answers with the text of the failure; an empty one means success.
    if (const QString hata = dosyaYaz(yol, kaynak); !hata.isEmpty())
        throw MesajliHata("Dosya yazılamadı: " + hata);
    co_return true;
}

bool tarayicidaAc(const QString &adres)
{
    // Spaces around a pasted address would spoil the scheme.
    const QUrl url(adres.trimmed());
    return (url.scheme() == "http" || url.scheme() == "https") && disDunya.ac(url);
}
void panoyaKopyala(const QString &metin) { disDunya.kopyala(metin); }
