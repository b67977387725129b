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

QLayout *disaAktarDugmeleri(QWidget *ekran, Kap &kap, std::function<std::optional<RaporVerisi>()> olustur)
{
    const auto dugme = [=](const QString &etiket, const QString &ikon, auto aktar) {
        auto *d = new AracDugmesi(etiket, ikon);
        QObject::connect(d, &QAbstractButton::clicked, d, [=] {
            const auto veri = olustur();
            if (veri && !veri->satirlar.isEmpty())
                aktar(*veri);
            else
                satirYok(ekran);
        });
        return d;
    };
    return satir({dugme("Excel", "indir", [=](const RaporVerisi &v) { (void)excelIndir(ekran, v); }),
                  dugme("PDF", "yazdir", [=, &kap](const RaporVerisi &v) { (void)pdfAc(ekran, kap, v); })},
                 8);
}
