#include "disa_aktar.h"

#include "bildirim.h"
#include "cekirdek/arka_plan.h"
#include "cekirdek/hatalar.h"
#include "disari.h"
#include "dugme.h"
#include "ortak/disa_aktar/rapor_pdf.h"
#include "ortak/disa_aktar/xlsx.h"
#include "pdf_onizle.h"

static void satirYok(QWidget *baglam) { bildir(baglam, "Dışa aktarılacak satır yok.", RozetTuru::uyari); }

Gorev<> excelIndir(QWidget *baglam, RaporVerisi veri)
{
    const QPointer<QWidget> pencere = baglam->window();
    if (veri.sutunlar.isEmpty())
        co_return satirYok(pencere);
    try {
        const QByteArray dosya = co_await arkaPlanda([veri] { return xlsxOlustur(veri); });
        const DosyaIstegi istek{.baslik = "Excel Dosyasını Kaydet",
                                .suzgec = "Excel dosyaları (*.xlsx)",
                                .dosyaAdi = dosyaAdi(veri.baslik) + ".xlsx"};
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
    const FirmaBilgisi firma = co_await firmaBilgisi(kap);
    if (ekran)
        co_await pdfOnizle(ekran, raporPdfOlustur(veri, firma), dosyaAdi(veri.baslik));
}

static Gorev<> aktar(QWidget *ekran, RaporIsi is, std::function<void(RaporVerisi)> yap)
{
    const QPointer<QWidget> duruyor = ekran;
    RaporVerisi veri;
    if (is)
        veri = co_await arkaPlanda(std::move(is));
    if (!duruyor)
        co_return;
    if (veri.satirlar.isEmpty())
        satirYok(ekran);
    else
        yap(std::move(veri));
}

QLayout *disaAktarDugmeleri(QWidget *ekran, Kap &kap, std::function<RaporIsi()> olustur)
{
    const auto dugme = [=](const QString &etiket, const QString &ikon, std::function<void(RaporVerisi)> yap) {
        auto *d = new AracDugmesi(etiket, ikon);
        QObject::connect(d, &QAbstractButton::clicked, d, [=] { (void)aktar(ekran, olustur(), yap); });
        return d;
    };
    return satir({dugme("Excel", "indir", [=](RaporVerisi v) { (void)excelIndir(ekran, std::move(v)); }),
                  dugme("PDF", "yazdir", [=, &kap](RaporVerisi v) { (void)pdfAc(ekran, kap, std::move(v)); })},
                 8);
}
