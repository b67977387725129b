/*
 * Exports a report to Excel and PDF, prints it, and looks at the files that result. The program
 * reaches file and printer dialogs through the functions in disDunya, which the fixture replaces:
 * they answer with the path in yer and note the proposed file name in onerilen. A test sets yer
 * first, presses a button, waits, and reads the result back with dosya. The preview is a task that
 * stays open until it is closed, so tests close it and wait for its end.
 */
#include "kagit.h"
#include "ortak/bilesenler/disa_aktar.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/pdf_onizle.h"
#include "ortak/firma_bilgisi.h"
#include "pencere.h"
#include "sirket.h"

#include <QAbstractScrollArea>
#include <QPrinter>
#include <QScrollBar>

namespace {
// The user picks a file in the folder of the test, and a printer that prints into one, of which he wants the second
// page.
class Cikti : public Sirket {
protected:
    Cikti()
    {
        // Reads yer when it is asked, so a test can change the path between two exports.
        disDunya.kayitYeriSec = [this](QPointer<QWidget>, DosyaIstegi istek) -> Gorev<QString> {
            onerilen = istek.dosyaAdi;
            co_return yer;
        };
        disDunya.yaziciSec = [this](QPointer<QWidget>, std::shared_ptr<QPrinter> yazici) -> Gorev<bool> {
            yazici->setOutputFileName(yer);
            // Differs from the report's A4 on purpose, so that a test can tell whose paper size
            // wins.
            yazici->setPageSize(QPageSize(QPageSize::Letter)); // its usual paper
            yazici->setFromTo(2, 2);
            co_return true;
        };
    }
    // The replaced functions hold a pointer to this fixture and must not outlive it.
    ~Cikti() override { disDunya = oncekiler; }

    QByteArray dosya() const
    {
        // A file that is missing or cannot be opened looks like an empty one.
        QFile f(yer);
        return f.open(QIODevice::ReadOnly) ? f.readAll() : QByteArray();
    }
    bool hazir() const
    {
        // The button must exist already, since its pointer is used unchecked; tests wait for it
        // first.
        return olunca([&] { return pencere.dugme("PDF Olarak Kaydet")->isEnabled(); });
    }

    const SizintiAranmaz sizinti;
    // Members are set up before the constructor's body runs, so this copy still has the functions
    // from before.
    const DisDunya oncekiler = disDunya;
    QTemporaryDir klasor;
    QString yer = klasor.filePath("cikti");
    QString onerilen;
    Pencere pencere;
    // Sixty rows fill two pages, enough to ask for the second alone. The colon and the Ö have to
    // be replaced in the file name.
    const RaporVerisi rapor{
        .baslik = "Kasa: Özet", .sutunlar = {{"Ad"}}, .satirlar = QList<QList<RaporHucresi>>(60, {QString("x")})};
};
} // namespace

TEST_F(Cikti, savesAnExcelFile)
{
    bekle(excelIndir(&pencere, rapor));
    // An xlsx file is a ZIP archive, and those begin with these two letters.
    EXPECT_TRUE(dosya().startsWith("PK"));
    EXPECT_TRUE(onerilen.startsWith("Kasa_Ozet_") && onerilen.endsWith(".xlsx"));
    EXPECT_TRUE(pencere.yaziyor("Excel dosyası kaydedildi."));
}

TEST_F(Cikti, saysWhenAnExcelFileCannotBeSaved)
{
    // The folder does not exist, so writing fails. Just the fixed beginning of the message is
    // compared.
    yer = klasor.filePath("olmayan/klasor.xlsx");
    bekle(excelIndir(&pencere, rapor));
    EXPECT_TRUE(olunca([&] {
        const auto yazilar = pencere.findChildren<QLabel *>();
        return std::any_of(yazilar.begin(), yazilar.end(),
                           [](QLabel *y) { return y->text().startsWith("Excel oluşturulamadı: Dosya yazılamadı: "); });
    }));
}

TEST_F(Cikti, refusesAReportWithoutColumns)
{
    bekle(excelIndir(&pencere, {.baslik = "Boş"}));
    EXPECT_TRUE(pencere.yaziyor("Dışa aktarılacak satır yok."));
    // Still null: the user was not even asked for a file name.
    EXPECT_TRUE(onerilen.isNull());
}

TEST_F(Cikti, theButtonsExportNoEmptyList)
{
    RaporIsi veri;
    // The lambda is asked at the click, so the same buttons see the report that is put into veri
    // later.
    Pencere ekran(disaAktarDugmeleri(&pencere, kap, [&] { return veri; }));
    ekran.bas("Excel");
    EXPECT_TRUE(pencere.yaziyor("Dışa aktarılacak satır yok."));
    veri = [this] { return rapor; };
    ekran.bas("Excel");
    EXPECT_TRUE(olunca([&] { return dosya().startsWith("PK"); }));
}

TEST_F(Cikti, aReportIsPreviewedSavedAndPrinted)
{
    // The unvan is blank, so the trimmed ad has to stand in for it.
    bekle(v.satirYaz("sirketler", {{"id", "s1"}, {"kod", "1"}, {"ad", " Yıldız "}, {"unvan", " "}}));
    EXPECT_EQ(bekle(firmaBilgisi(kap)).unvan, "Yıldız");

    auto onizleme = pdfAc(&pencere, kap, rapor);
    ASSERT_TRUE(olunca([&] { return pencere.dugme("PDF Olarak Kaydet"); }));
    ASSERT_TRUE(hazir());
    pencere.bas("PDF Olarak Kaydet");
    ASSERT_TRUE(olunca([&] { return !dosya().isEmpty(); }));
    EXPECT_TRUE(onerilen.startsWith("Kasa_Ozet_") && onerilen.endsWith(".pdf"));
    EXPECT_TRUE(dosya().startsWith("%PDF"));

    yer = klasor.filePath("kagit.pdf");
    pencere.bas("Yazdır");
    // The button comes back when the job is done, and the file can be read from then on.
    ASSERT_TRUE(olunca([&] { return pencere.dugme("Yazdır")->isEnabled(); }));
    QPdfDocument kagit;
    kagit.load(yer);
    // One page of two, on A4 in spite of the printer's Letter, and its text still counts both
    // pages.
    EXPECT_EQ(kagit.pageCount(), 1);
    EXPECT_EQ(kagit.pagePointSize(0).toSize(), QPageSize(QPageSize::A4).sizePoints());
    EXPECT_TRUE(kagit.getAllText(0).text().contains("2/2")); // text, not a picture of it
    EXPECT_FALSE(onizleme.bitti());

    tusla(Qt::Key_Escape);
    EXPECT_TRUE(olunca([&] { return onizleme.bitti(); }));
}

// The system's program for print jobs is one of the test, which writes down what it was given.
TEST_F(Cikti, aPrinterOfThisComputerTakesTheJobOrItIsSaid)
{
    const auto verilen = [this](const char *ad) {
        QFile f(klasor.filePath(ad));
        return f.open(QIODevice::ReadOnly) ? f.readAll() : QByteArray();
    };
    QFile lp(klasor.filePath("lp"));
    ASSERT_TRUE(lp.open(QIODevice::WriteOnly));
    // Works in its own folder. It fails if a file named kapali is there; else it writes its
    // arguments to komut, each followed by a bar, and its standard input to kagit.
    lp.write("#!/bin/sh\ncd \"${0%/*}\"\n[ -e kapali ] && exit 1\nprintf '%s|' \"$@\" >komut\ncat >kagit\n");
    lp.setPermissions(QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    lp.close();
    const QByteArray yollar = qgetenv("PATH");
    // Puts the path back even when an ASSERT leaves the test early.
    const auto geri = qScopeGuard([&] { qputenv("PATH", yollar); });
    // The test's folder goes in front, so this lp is found before one of the system.
    qputenv("PATH", QFile::encodeName(klasor.path()) + ':' + yollar);
    disDunya.yaziciSec = [](QPointer<QWidget>, std::shared_ptr<QPrinter> yazici) -> Gorev<bool> {
        yazici->setCopyCount(3);
        yazici->setFromTo(2, 2);
        co_return true;
    };

    auto onizleme = pdfAc(&pencere, kap, rapor);
    ASSERT_TRUE(olunca([&] { return pencere.dugme("PDF Olarak Kaydet"); }));
    ASSERT_TRUE(hazir());
    const auto yazdir = [&] {
        pencere.bas("Yazdır");
        return olunca([&] { return pencere.dugme("Yazdır")->isEnabled(); });
    };
    ASSERT_TRUE(yazdir());
    EXPECT_FALSE(pencere.yaziyor("Yazıcı belgeyi kabul etmedi."));
    // The two bars after -d enclose an empty printer name. Copies and page range travel as
    // options, while the document itself goes over whole, with both pages.
    EXPECT_EQ(verilen("komut").toStdString(),
              "-s|-d||-t|Kasa: Özet|-n|3|-o|media=A4|-o|sides=one-sided|-o|page-ranges=2|");
    EXPECT_EQ(Kagit(verilen("kagit")).sayfalar.size(), 2);

    // Opening it for writing creates the file, which makes the script refuse the next job.
    ASSERT_TRUE(QFile(klasor.filePath("kapali")).open(QIODevice::WriteOnly));
    ASSERT_TRUE(yazdir());
    EXPECT_TRUE(pencere.yaziyor("Yazıcı belgeyi kabul etmedi."));
    pencere.bas("Kapat");
    bekle(std::move(onizleme));
}

TEST_F(Cikti, severalLabelsAreInViewAtOnce)
{
    // ExactMatch keeps the 40 by 30 mm from being swapped for a standard size close to it.
    const QPageLayout etiket(QPageSize(QSizeF(40, 30), QPageSize::Millimeter, {}, QPageSize::ExactMatch),
                             QPageLayout::Portrait, {});
    auto onizleme = pdfOnizle(&pencere, {"Etiketler", etiket, [](Baski &b) { b.yeniSayfa(); }});
    ASSERT_TRUE(olunca([&] { return pencere.dugme("PDF Olarak Kaydet"); }));
    ASSERT_TRUE(hazir());
    const auto alanlar = pencere.findChildren<QAbstractScrollArea *>();
    const auto sayfalar = std::ranges::find_if(alanlar, [](auto *a) { return a->inherits("QPdfView"); });
    ASSERT_NE(sayfalar, alanlar.end());
    // A scroll bar that ends at 0 has nowhere to go, so both labels are in view.
    EXPECT_EQ((*sayfalar)->verticalScrollBar()->maximum(), 0);
    pencere.bas("Kapat");
    bekle(std::move(onizleme));
}

TEST_F(Cikti, aFailureStandsInThePlaceOfThePages)
{
    // The error is thrown while the pages are drawn; its text must follow the preview's own words,
    // and the window must still close.
    auto onizleme = pdfOnizle(&pencere, {"Fatura", {}, [](Baski &) { throw KuralHatasi("Logo bozuk."); }});
    EXPECT_TRUE(olunca([&] { return pencere.yaziyor("PDF oluşturulamadı: Logo bozuk."); }));
    pencere.bas("Kapat");
    bekle(std::move(onizleme));
}
