#include "pdf_onizle.h"

#include "cekirdek/arka_plan.h"
#include "cekirdek/hatalar.h"
#include "disari.h"
#include "form.h"
#include "yazici_isi.h"
#include "yazici_sayfasi.h"

#include <QPdfDocument>
#include <QPdfView>
#include <QPrinter>

namespace {
// As wide as the window; small ones, such as slips and labels, only so large that several are in view.
struct Sayfalar : QPdfView {
    Sayfalar()
    {
        setPageMode(PageMode::MultiPage);
        setPageSpacing(8);
        setFrameShape(NoFrame);
        QPalette renkler = palette();
        renkler.setColor(QPalette::Dark, R::zemin); // around the pages
        setPalette(renkler);
    }
    QSize sizeHint() const override { return {868, 2000}; } // as high as the window lets it
    void goster(QPdfDocument *belge)
    {
        setDocument(belge);
        boyutlandir();
    }

protected:
    void resizeEvent(QResizeEvent *e) override
    {
        boyutlandir();
        QPdfView::resizeEvent(e);
    }

private:
    void boyutlandir()
    {
        static constexpr double enCok = 2.2; // pixels to the point
        const double en = document() && document()->pageCount() ? document()->pagePointSize(0).width() * enCok : 0;
        const QMargins kenar = documentMargins();
        const int cubuk = style()->pixelMetric(QStyle::PM_ScrollBarExtent); // also while there is none
        const bool sigar = en > 0 && en < width() - cubuk - kenar.left() - kenar.right();
        setZoomFactor(enCok * 72 / logicalDpiX());
        setZoomMode(sigar ? ZoomMode::Custom : ZoomMode::FitToWidth);
    }
};

bool yazdir(QPrinter &yazici, const BaskiBelgesi &belge)
{
#ifndef Q_OS_MACOS // whose print dialog makes files too, and only QPrinter knows when
    if (yazici.outputFileName().isEmpty())
        return yaziciIsiVer(yazici, belge);
#endif
    sayfayiVer(yazici, belge); // whoever chooses a printer gets its usual page
    Baski baski(yazici);
    belge.ciz(baski);
    return true;
}

class PdfOnizleme : public FormPenceresi<> {
public:
    PdfOnizleme(const BaskiBelgesi &belge, const QString &dosyaAdi)
        : FormPenceresi({.baslik = belge.baslik,
                         .ikon = "yazdir",
                         .genislik = 900,
                         .kaydetMetni = "Yazdır",
                         .vazgecMetni = "Kapat"})
        , belge(belge)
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
    }

    Gorev<> hazirla()
    {
        try {
            pdf = co_await arkaPlanda([belge = belge] { return belge.pdf(); });
        } catch (const std::exception &) {
            durum->sarili()->setText("PDF oluşturulamadı: " + hataMetni(std::current_exception()));
            co_return;
        }
        auto *tampon = new QBuffer(okunan.get());
        tampon->setData(pdf);
        tampon->open(QIODevice::ReadOnly);
        okunan->load(tampon);
        // The view asks for the size of every page, and the first time that takes long for thousands of labels.
        co_await arkaPlanda([okunan = okunan] {
            for (int i = 0; i < okunan->pageCount(); ++i)
                (void)okunan->pagePointSize(i);
        });
        sayfalar->goster(okunan.get());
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
        const auto yazici = std::make_shared<QPrinter>(QPrinter::HighResolution);
        yazici->setDocName(belge.baslik);
        yazici->setPageLayout(belge.sayfa);
        if (co_await disDunya.yaziciSec(window(), yazici) &&
            !co_await arkaPlanda([belge = belge, yazici] { return yazdir(*yazici, belge); }))
            throw MesajliHata("Yazıcı belgeyi kabul etmedi.");
        co_return false;
    }
    Gorev<> dosyayaYaz()
    {
        const DosyaIstegi istek{.baslik = "PDF Olarak Kaydet", .suzgec = "PDF dosyaları (*.pdf)", .dosyaAdi = dosyaAdi};
        const auto yazildi = co_await yaz(this, [this, istek] { return dosyaKaydet(this, istek, pdf); });
        if (yazildi.value_or(false))
            bildir(this, "PDF kaydedildi.");
    }

    const BaskiBelgesi belge;
    const QString dosyaAdi;
    QByteArray pdf;
    // Goes after the view, which draws on a thread.
    const std::shared_ptr<QPdfDocument> okunan{new QPdfDocument, [](QPdfDocument *d) { d->deleteLater(); }};
    Yazi *const durum; // stands there until the pages do
    AracDugmesi *const dosyaDugmesi;
    Sayfalar *const sayfalar = new Sayfalar;
    QStackedLayout *const yigin = new QStackedLayout;
};
} // namespace

Gorev<> pdfOnizle(QWidget *baglam, BaskiBelgesi belge, QString dosyaAdi)
{
    static QPointer<QWidget> acik;
    if (acik && acik->isVisible()) // a double click, or a held key, asks more than once
        co_return;
    static const QRegularExpression yasak("[^A-Za-z0-9_ ğüşıöçĞÜŞİÖÇ-]");
    if (dosyaAdi.isEmpty())
        dosyaAdi = belge.baslik;
    auto *onizleme = new PdfOnizleme(belge, dosyaAdi.replace(yasak, "_") + ".pdf");
    acik = onizleme;
    (void)onizleme->hazirla();
    co_await formAc(baglam, onizleme);
}
