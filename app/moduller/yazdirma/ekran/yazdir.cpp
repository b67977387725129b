/*
 * Gathers what a printout needs, builds its PDF and opens the preview. The parameters other than
 * the screen and the Kap are taken by value, because the tasks go on after their first wait, when
 * the caller's own objects may be gone. The screen is held in a QPointer and checked after the
 * last read, just before the preview.
 */
#include "yazdir.h"

#include "cekirdek/arka_plan.h"
#include "cekirdek/saglayicilar.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/yazdirma/belge_pdf.h"
#include "moduller/yazdirma/ekstre_pdf.h"
#include "moduller/yazdirma/makbuz_pdf.h"
#include "ortak/bilesenler/pdf_onizle.h"

// Roll paper is measured before it is shown, which takes its time.
Gorev<> belgeYazdir(QWidget *baglam, Kap &kap, FaturaTaslagi belge)
{
    const QPointer<QWidget> ekran = baglam;
    const YazdirmaSablonu sablon = co_await sablonGetir(kap, belge.tur);
    const FirmaBilgisi firma = co_await firmaBilgisi(kap);
    // Copies the data into the job, so the background work shares nothing with this task.
    BaskiBelgesi baski = co_await arkaPlanda([=] { return belgePdf(belge, sablon, firma); });
    if (belge.belgeNo.isEmpty())
        baski.baslik += " (kaydedilmedi)";
    if (ekran)
        co_await pdfOnizle(ekran, baski);
}

Gorev<> makbuzYazdir(QWidget *baglam, Kap &kap, Satir hareket)
{
    const QPointer<QWidget> ekran = baglam;
    const auto cari = co_await veritabaniSaglayici(kap).satirOku("cariler", hareket.metin("cari_id"));
    // A receipt names its customer, so without that record the task ends with no preview.
    if (!cari)
        co_return;
    const YazdirmaSablonu sablon =
        co_await sablonGetir(kap, tahsilatMi(hareket) ? "tahsilat_makbuzu" : "tediye_makbuzu");
    const FirmaBilgisi firma = co_await firmaBilgisi(kap);
    const BaskiBelgesi baski = co_await arkaPlanda([=] { return makbuzPdf(hareket, *cari, sablon, firma); });
    if (ekran)
        co_await pdfOnizle(ekran, baski);
}

Gorev<> ekstreYazdir(QWidget *baglam, Kap &kap, QString cariId, QDate ilk, QDate son)
{
    const QPointer<QWidget> ekran = baglam;
    const auto cari = co_await veritabaniSaglayici(kap).satirOku("cariler", cariId);
    if (!cari)
        co_return;
    // The statement is read inside a single database job, which gets its own copies of the id and
    // the dates.
    const Ekstre ekstre = co_await veritabaniSaglayici(kap).okumaIsi(
        [=](VtDosyasi &d) { return ekstreOku(d, {.cariId = cariId, .ilk = ilk, .son = son}); });
    const FirmaBilgisi firma = co_await firmaBilgisi(kap);
    if (ekran)
        co_await pdfOnizle(ekran, ekstrePdf(*cari, ekstre, ilk, son, firma));
}
