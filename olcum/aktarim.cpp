// A large company moves in: 50,000 cards from one file, beside those that it has, while the list of cards is open.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/aktarim/ekran/aktarim_ekrani.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/bilesenler/tablo_gorunumu.h"

using namespace olcum;

static void dosyaYaz(const QString &yol)
{
    QFile dosya(yol);
    if (!dosya.open(QIODevice::WriteOnly))
        qFatal("no file for the cards");
    dosya.write("Stok Kodu;Stok Adı;Birim;KDV %;Barkod;Alış;Satış;Miktar\n");
    // Codes and barcodes differ on each line. For i = 1000 the line has code AK1000, barcode
    // 9900000001000 (99 and eleven digits), prices 100,50 and 110,90, and amount 1.
    for (int i = 0; i < 50'000; ++i)
        dosya.write(QString("AK%1;Aktarılan ürün %1;Adet;20;99%2;%3,50;%4,90;%5\n")
                        .arg(i)
                        .arg(i, 11, 10, QChar('0'))
                        .arg(i % 900)
                        .arg(i % 900 + 10)
                        .arg(i % 40 + 1)
                        .toUtf8());
}

// Compares only the start of the text, because the number in brackets changes. Gives null when no
// visible button fits, which lets it serve as a condition to wait for.
static AracDugmesi *dugme(QWidget *icinde, const QString &metin)
{
    for (auto *d : icinde->findChildren<AracDugmesi *>())
        if (d->isVisible() && d->text().startsWith(metin))
            return d;
    return nullptr;
}

OLCUM(aktarim)
{
    const QTemporaryDir klasor;
    const QString yol = klasor.filePath("stoklar.csv");
    dosyaYaz(yol);
    // Answers the request for a file at once with the prepared path, so no dialog waits for a
    // user.
    disDunya.dosyaSec = [yol](QPointer<QWidget>, DosyaIstegi) -> Gorev<QString> { co_return yol; };

    BuyukDefter d;
    const auto liste = d.ekranAc("/stok");
    olunca([&] { return liste->findChild<TabloGorunumu *>()->satirSayisi() >= 50'000; });
    const auto ekran = d.ekranAc("/ayarlar/aktarim");
    auto *mod = ekran->findChild<DilimliSecim *>();
    mod->sec(1);
    // The signal is sent by hand, so that the screen reacts as it does to a choice by the user.
    emit mod->degisti(1);
    QElapsedTimer t;
    t.start();
    // Lets events run for half a second, so that the work of switching does not fall into the
    // preview's time.
    olunca([&] { return t.elapsed() > 500; }); // until it stands
    dugme(ekran.get(), "Excel Seç")->click();
    // The number on the button shows that all 50,000 lines have been read and accepted.
    const Sure onizleme = olunca([&] { return dugme(ekran.get(), "Aktar (50000)"); });
    yaz("aktarim_onizleme_ms", onizleme.toplam, 5000);
    yaz("aktarim_onizleme_tutma_ms", onizleme.enUzunTutma, 50);

    dugme(ekran.get(), "Aktar (")->click();
    olunca([&] { return Katman::acikMi(ekran.get()); });
    // The dialog is searched for from the window, as it need not be a child of the screen. The
    // exact text tells its button from the screen's own, which continues with a bracket.
    for (auto *b : ekran->window()->findChildren<AracDugmesi *>())
        if (b->isVisible() && b->text() == "Aktar")
            b->click();
    // The button is kept by pointer, because its text may change during the import. Its
    // disappearance marks the end.
    const auto *aktar = dugme(ekran.get(), "Aktar (");
    const Sure yazim = olunca([&] { return !aktar->isVisible(); });
    // Milliseconds become seconds here: 95000 is written as 95, against a limit of 120.
    yaz("aktarim_50000_kart_sn", yazim.toplam / 1000, 120);
    yaz("aktarim_tutma_ms", yazim.enUzunTutma, 50);
}
