/*
 * Builds the printable form of a ticket and shows it in a preview. The two public functions differ
 * only in where the ticket comes from: one fetches it by id, the other wraps the one it was given.
 * Both hand `onizle` a function that yields it, and that adds the firm's details and makes the
 * PDF.
 */
#include "adisyon_yazdir.h"

#include "cekirdek/arka_plan.h"
#include "cekirdek/saglayicilar.h"
#include "moduller/restoran/adisyon_kapatma.h"
#include "moduller/restoran/adisyon_pdf.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/pdf_onizle.h"

static Gorev<> onizle(QPointer<QWidget> ekran, Kap &kap, std::function<Gorev<QJsonObject>()> getir)
{
    try {
        const QJsonObject adisyon = co_await getir();
        const FirmaBilgisi firma = co_await firmaBilgisi(kap);
        const BaskiBelgesi baski = co_await arkaPlanda([=] { return adisyonPdf(adisyon, firma); });
        // The screen can be destroyed during the awaits above; the QPointer is then null.
        if (ekran)
            co_await pdfOnizle(ekran, baski);
    } catch (const std::exception &) {
        if (ekran)
            hataGoster(ekran);
    }
}

static Gorev<QJsonObject> yukle(Kap &kap, QString id)
{
    const QJsonObject yanit = co_await apiSaglayici(kap).get("restoran/adisyonlar/" + ApiIstemci::parca(id));
    QJsonObject adisyon = yanit["adisyon"].toObject();
    if (adisyonKapatmaSaglayici(kap).odendi(id)) // here, which the service hasn't heard of: the courier shall not ask
        adisyon["durum"] = "kapandi";
    co_return adisyon;
}
static Gorev<QJsonObject> hazir(QJsonObject adisyon) { co_return adisyon; }

Gorev<> adisyonYazdir(QWidget *kimden, Kap &kap, QString id)
{
    // This function is no coroutine and its parameters die on return, so `id` is captured by
    // value.
    return onizle(kimden, kap, [&kap, id] { return yukle(kap, id); });
}
Gorev<> adisyonYazdir(QWidget *kimden, Kap &kap, QJsonObject adisyon)
{
    return onizle(kimden, kap, [adisyon] { return hazir(adisyon); });
}
