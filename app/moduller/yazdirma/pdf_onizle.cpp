/*
 * Shows a PDF in a window and prints or saves it from the same bytes. pdfOnizle starts hazirla,
 * which has the document made in the background, and opens the window, where a waiting text stands
 * until then. Once the bytes are in pdf, the view, kaydet and dosyayaYaz work from them, so an
 * empty pdf means not ready or failed. kaydet lets the user choose a printer and hands a copy of
 * the bytes to bas, which renders them page by page.
 */
#include "pdf_onizle.h"

#include "cekirdek/arka_plan.h"
#include "cekirdek/hatalar.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/form.h"

#include <QPdfDocument>
#include <QPdfView>
#include <QPrinter>

static constexpr int cozunurluk = 300; // dots per inch on paper

// Only the first page is asked, so a document is taken to have one paper size throughout.
static QPageLayout kagit(const QPdfDocument &belge)
{
    const QSizeF boy = belge.pagePointSize(0);
    return {QPageSize(boy, QPageSize::Point, {}, QPageSize::FuzzyOrientationMatch),
            boy.width() > boy.height() ? QPageLayout::Landscape : QPageLayout::Portrait,
            {}};
}

static void bas(QByteArray pdf, QPrinter &yazici)
{
    // The document reads from the buffer and the buffer from pdf, so they are declared in this
    // order and destroyed in the reverse.
    QBuffer tampon(&pdf);
    tampon.open(QIODevice::ReadOnly);
    QPdfDocument belge;
    belge.load(&tampon);
    // Without a chosen range both ends are 0 and the whole document is printed; a range of 2 to 9
    // on four pages prints 2 to 4.
    const int ilk = std::max(yazici.fromPage(), 1);
    const int son = yazici.toPage() > 0 ? std::min(yazici.toPage(), belge.pageCount()) : belge.pageCount();

    QPainter p(&yazici);
    for (int sayfa = ilk; sayfa <= son; ++sayfa) {
        // The painter has already opened the first sheet, so only later ones ask for a new page.
        if (sayfa > ilk && !yazici.newPage())
            throw MesajliHata("Yazdırma yarıda kaldı.");
        // A point is 1/72 inch: a page 595 points wide becomes 595 * 300 / 72, about 2479 pixels.
        const QImage cizim = belge.render(sayfa - 1, (belge.pagePointSize(sayfa - 1) * cozunurluk / 72).toSize());
        QImage beyazda(cizim.size(), QImage::Format_RGB32);
        beyazda.fill(Qt::white);
        QPainter(&beyazda).drawImage(0, 0, cizim);
        QSizeF boy = belge.pagePointSize(sayfa - 1) * yazici.resolution() / 72;
        // boundedTo differs from boy as soon as one side is too long; the page is then shrunk in
        // proportion, but a small page is never enlarged.
        if (const QSizeF yer = yazici.paperRect(QPrinter::DevicePixel).size(); boy != boy.boundedTo(yer))
            boy.scale(yer, Qt::KeepAspectRatio); // the user chose a smaller paper
        p.drawImage(QRectF({}, boy), beyazda);
    }
}

namespace {
struct Sayfalar : QPdfView {
    Sayfalar()
    {
        setPageMode(PageMode::MultiPage);
        setZoomMode(ZoomMode::FitToWidth);
        setFrameShape(NoFrame);
        QPalette renkler = palette();
        renkler.setColor(QPalette::Dark, R::zemin); // around the pages
        setPalette(renkler);
    }
    QSize sizeHint() const override { return {868, 2000}; } // as high as the window lets it
};

class PdfOnizleme : public FormPenceresi<> {
public:
    PdfOnizleme(const QString &baslik, const QString &dosyaAdi)
        : FormPenceresi(
              {.baslik = baslik, .ikon = "yazdir", .genislik = 900, .kaydetMetni = "Yazdır", .vazgecMetni = "Kapat"})
        , baslik(baslik)
        , dosyaAdi(dosyaAdi)
        , durum(new Yazi("Hazırlanıyor…", yaziTipi(13), R::ikincil))
        , dosyaDugmesi(new AracDugmesi("PDF Olarak Kaydet", "indir"))
    {
        connect(dosyaDugmesi, &QAbstractButton::clicked, this, [this] { (void)dosyayaYaz(); });
        dosyaDugmesi->setEnabled(false);
        durum->setAlignment(Qt::AlignCenter);
        for (QWidget *w : std::initializer_list<QWidget *>{durum, sayfalar}) {
            w->setParent(this); // the stack shows it at once, and without a parent it would open as a window
            yigin->addWidget(w);
        }
        govdeVer(yigin, {dosyaDugmesi});
        belge = new QPdfDocument(this); // after the view, and so gone after it: the view draws on a thread
        sayfalar->setDocument(belge);
    }

    Gorev<> hazirla(std::function<QByteArray()> olustur)
    {
        try {
            pdf = co_await arkaPlanda(std::move(olustur));
        } catch (const std::exception &) {
            durum->sarili()->setText("PDF oluşturulamadı: " + hataMetni(std::current_exception()));
            co_return;
        }
        // The document keeps reading from the buffer, which as its child lives as long as it does.
        auto *tampon = new QBuffer(belge);
        tampon->setData(pdf);
        tampon->open(QIODevice::ReadOnly);
        belge->load(tampon);
        yigin->setCurrentWidget(sayfalar);
        sayfalar->setFocus(); // the keys turn the pages
        dosyaDugmesi->setEnabled(true);
    }

protected:
    void keyPressEvent(QKeyEvent *e) override
    {
        QKeyEvent yazdir(QEvent::KeyPress, Qt::Key_F9, Qt::NoModifier);
        FormPenceresi::keyPressEvent(e->matches(QKeySequence::Print) ? &yazdir : e);
    }

private:
    Gorev<bool> kaydet() override // prints, and stays open
    {
        if (pdf.isEmpty())
            co_return false;
        // Shared, because the choice of the printer and the background job both hold it across
        // suspensions; the job also takes its own copy of the bytes.
        const auto yazici = std::make_shared<QPrinter>(QPrinter::HighResolution);
        yazici->setResolution(cozunurluk);
        yazici->setDocName(baslik);
        // The PDF brings its own margins, so the origin must be the corner of the paper and not of
        // the printable area.
        yazici->setFullPage(true);
        yazici->setPageLayout(kagit(*belge));
        if (co_await disDunya.yaziciSec(window(), yazici))
            co_await arkaPlanda([pdf = pdf, yazici] { bas(pdf, *yazici); });
        co_return false;
    }
    Gorev<> dosyayaYaz()
    {
        const DosyaIstegi istek{.baslik = "PDF Olarak Kaydet", .suzgec = "PDF dosyaları (*.pdf)", .dosyaAdi = dosyaAdi};
        const auto yazildi = co_await yaz(this, [this, istek] { return dosyaKaydet(this, istek, pdf); });
        if (yazildi.value_or(false))
            bildir(this, "PDF kaydedildi.");
    }

    const QString baslik;
    const QString dosyaAdi;
    QByteArray pdf;
    QPdfDocument *belge;
    Yazi *const durum; // stands there until the pages do
    AracDugmesi *const dosyaDugmesi;
    Sayfalar *const sayfalar = new Sayfalar;
    QStackedLayout *const yigin = new QStackedLayout;
};
} // namespace

Gorev<> pdfOnizle(QWidget *baglam, QString baslik, std::function<QByteArray()> olustur, QString dosyaAdi)
{
    static const QRegularExpression yasak("[^A-Za-z0-9_ ğüşıöçĞÜŞİÖÇ-]");
    // A slash or a dot becomes an underscore: "Fiş 12/3" is saved as "Fiş 12_3.pdf", and an ending
    // given by the caller would not survive.
    const QString ad = (dosyaAdi.isEmpty() ? baslik : dosyaAdi).replace(yasak, "_") + ".pdf";
    auto *onizleme = new PdfOnizleme(baslik, ad);
    (void)onizleme->hazirla(std::move(olustur));
    co_await formAc(baglam, onizleme);
}
