#include "disari.h"

#include <QClipboard>
#include <QDesktopServices>
#include <QFileDialog>
#include <QGuiApplication>

static Gorev<QStringList> sor(QPointer<QWidget> pencere, DosyaIstegi istek, QFileDialog::AcceptMode tur)
{
    auto *secici = new QFileDialog(pencere, istek.baslik, {}, istek.suzgec);
    secici->setAcceptMode(tur);
    if (tur == QFileDialog::AcceptOpen)
        secici->setFileMode(istek.cok ? QFileDialog::ExistingFiles : QFileDialog::ExistingFile);
    secici->setDefaultSuffix(QFileInfo(istek.dosyaAdi).suffix());
    secici->selectFile(istek.dosyaAdi);
    secici->open();
    const int sonuc = co_await QtFuture::connect(secici, &QDialog::finished);
    secici->deleteLater();
    co_return sonuc == QDialog::Accepted ? secici->selectedFiles() : QStringList();
}

static Gorev<QString> yerSor(QPointer<QWidget> pencere, DosyaIstegi istek)
{
    co_return (co_await sor(pencere, istek, QFileDialog::AcceptSave)).value(0);
}

DisDunya disDunya{
    .dosyaSec = [](QPointer<QWidget> p, DosyaIstegi i) { return sor(p, i, QFileDialog::AcceptOpen); },
    .kayitYeriSec = yerSor,
    .ac = [](const QUrl &adres) { return QDesktopServices::openUrl(adres); },
    .kopyala = [](const QString &metin) { QGuiApplication::clipboard()->setText(metin); },
};

Gorev<QStringList> dosyalariSec(QWidget *baglam, DosyaIstegi istek)
{
    istek.cok = true;
    return disDunya.dosyaSec(baglam->window(), istek);
}
static Gorev<QString> birDosya(Gorev<QStringList> secilenler) { co_return (co_await std::move(secilenler)).value(0); }
Gorev<QString> dosyaSec(QWidget *baglam, DosyaIstegi istek)
{
    return birDosya(disDunya.dosyaSec(baglam->window(), istek));
}
Gorev<QString> kayitYeriSec(QWidget *baglam, DosyaIstegi istek)
{
    return disDunya.kayitYeriSec(baglam->window(), istek);
}

bool tarayicidaAc(const QString &adres)
{
    const QUrl url(adres.trimmed());
    return (url.scheme() == "http" || url.scheme() == "https") && disDunya.ac(url);
}
void dosyayiAc(const QString &yol) { disDunya.ac(QUrl::fromLocalFile(yol)); }
void panoyaKopyala(const QString &metin) { disDunya.kopyala(metin); }
