/*
 * Turns report data into an Excel file or a PDF preview and tells the user what went wrong. A
 * press runs `aktar`, which waits for content still being read, has the report made in the
 * background, and passes it to the function of the button. Both buttons share one flag, so a
 * second export can't start beside the first.
 */
#include "disa_aktar.h"

#include "bildirim.h"
#include "cekirdek/arka_plan.h"
#include "cekirdek/hatalar.h"
#include "disari.h"
#include "dugme.h"
#include "ortak/disa_aktar/rapor_pdf.h"
#include "ortak/disa_aktar/xlsx.h"
#include "pdf_onizle.h"
#include "yuklenen_icerik.h"

static void satirYok(QWidget *baglam) { bildir(baglam, "Dışa aktarılacak satır yok.", RozetTuru::uyari); }

Gorev<> excelIndir(QWidget *baglam, RaporVerisi veri)
{
    // Held weakly, since the window may go while the file is made or the dialog is open; hence the
    // check before each use.
    const QPointer<QWidget> pencere = baglam->window();
    if (veri.sutunlar.isEmpty())
        co_return satirYok(pencere);
    try {
        const QByteArray dosya = co_await arkaPlanda([veri] { return xlsxOlustur(veri); });
        const DosyaIstegi istek{.baslik = "Excel Dosyasını Kaydet",
                                .suzgec = "Excel dosyaları (*.xlsx)",
                                .dosyaAdi = dosyaAdi(veri.baslik) + ".xlsx"};
        // False means that the user gave up, and then nothing is told.
        if (pencere && co_await dosyaKaydet(pencere, istek, dosya) && pencere)
            bildir(pencere, "Excel dosyası kaydedildi.");
    } catch (const std::exception &) {
        if (pencere)
            bildir(pencere, "Excel oluşturulamadı: " + hataMetni(std::current_exception()), RozetTuru::hata);
    }
}

Gorev<> pdfAc(QWidget *baglam, Kap &kap, RaporVerisi veri)
{
    const QPointer<QWidget> ekran = baglam;
    if (veri.sutunlar.isEmpty())
        co_return satirYok(baglam);
    // Read before the preview opens; the screen may have gone by then.
    const FirmaBilgisi firma = co_await firmaBilgisi(kap);
    if (ekran)
        co_await pdfOnizle(ekran, raporPdfOlustur(veri, firma), dosyaAdi(veri.baslik));
}

using Aktar = std::function<Gorev<>(const RaporVerisi &)>;

// However often it is pressed until the file is there.
static Gorev<> aktar(QWidget &ekran, std::function<RaporIsi()> olustur, YuklenenIcerik *icerik, Aktar yap,
                     std::shared_ptr<bool> suruyor)
{
    // Sets the flag and reads its old value in one step: a press during a running export finds
    // true and ends here.
    if (std::exchange(*suruyor, true))
        co_return;
    // Clears the flag on every way out, also after an exception; otherwise the buttons would stay
    // dead.
    const auto bitis = qScopeGuard([suruyor] { *suruyor = false; });
    // A loop, because a change of state need not mean that the reading is over.
    while (icerik && icerik->okunuyor())
        co_await QtFuture::connect(icerik, &YuklenenIcerik::durumDegisti);
    RaporVerisi veri;
    // Content that failed to load gives an empty function, so `veri` stays empty and ends in the
    // notice below.
    if (RaporIsi is = !icerik || icerik->yuklendi() ? olustur() : RaporIsi())
        veri = co_await arkaPlanda(std::move(is));
    // Stricter than the check in `excelIndir`: a report with columns but no rows stops here.
    if (veri.satirlar.isEmpty())
        co_return satirYok(&ekran);
    try {
        co_await yap(veri);
    } catch (const std::exception &) {
        bildir(&ekran, "Rapor dışa aktarılamadı: " + hataMetni(std::current_exception()), RozetTuru::hata);
    }
    arkaPlandaBirak(std::move(veri));
}

QLayout *disaAktarDugmeleri(QWidget *ekran, Kap &kap, std::function<RaporIsi()> olustur, YuklenenIcerik *icerik)
{
    const auto dugme = [=, suruyor = std::make_shared<bool>()](const QString &etiket, const QString &ikon, Aktar yap) {
        auto *d = new AracDugmesi(etiket, ikon);
        QObject::connect(d, &QAbstractButton::clicked, d,
                         [=] { (void)aktar(*ekran, olustur, icerik, yap, suruyor); });
        return d;
    };
    return satir({dugme("Excel", "indir", [=](const RaporVerisi &v) { return excelIndir(ekran, v); }),
                  dugme("PDF", "yazdir", [=, &kap](const RaporVerisi &v) { return pdfAc(ekran, kap, v); })},
                 8);
}
