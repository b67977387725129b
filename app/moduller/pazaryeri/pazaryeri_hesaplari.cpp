/*
 * Keeps one shared answer that several readers can await at once. `oku()` starts a request if
 * there is none and waits on the shared value that `iste()` fills; `yenile()`, a session reset or
 * the end of the last watching screen drops it.
 */
#include "pazaryeri_hesaplari.h"

PazaryeriHesaplari::PazaryeriHesaplari(ApiIstemci &api, const OturumYoneticisi &oturum) : api(api)
{
    connect(&oturum, &OturumYoneticisi::sifirlandi, this, [this] { simdiki.reset(); });
}

PazaryeriHesaplari &pazaryeriHesaplariSaglayici(Kap &kap)
{
    return kap.tek<pazaryeriHesaplariSaglayici>(
        [&] { return std::make_unique<PazaryeriHesaplari>(apiSaglayici(kap), oturumSaglayici(kap)); });
}

void PazaryeriHesaplari::izle(QObject *ekran, const std::function<void()> &eskiyince)
{
    ++izleyenler;
    connect(this, &PazaryeriHesaplari::eskidi, ekran, eskiyince);
    connect(ekran, &QObject::destroyed, this, [this] {
        if (!--izleyenler)
            simdiki.reset();
    });
}

// Holds its own share of the value, so readers still get a result after `simdiki` is dropped.
// Errors go into the value too, as nobody awaits this task.
Gorev<> PazaryeriHesaplari::iste(ApiIstemci &api, Yanit yanit)
{
    std::exception_ptr hata;
    try {
        yanit->koy(co_await api.get("pazaryeri/hesaplar"));
        co_return;
    } catch (const std::exception &) {
        hata = std::current_exception();
    }
    yanit->hataKoy(hata);
}

Gorev<QJsonObject> PazaryeriHesaplari::oku()
{
    while (true) {
        if (!simdiki) {
            simdiki = std::make_shared<Deger<QJsonObject>>();
            (void)iste(api, simdiki);
        }
        const Yanit beklenen = simdiki;
        std::exception_ptr hata;
        try {
            const QJsonObject yanit = co_await beklenen->ilk();
            // If A was dropped while awaited, its answer is discarded and the loop awaits a newer
            // one, B.
            if (simdiki == beklenen)
                co_return yanit;
        } catch (const std::exception &) {
            hata = std::current_exception();
        }
        if (!hata)
            continue; // a store was changed meanwhile
        // A newer request started by another reader is left alone.
        if (simdiki == beklenen)
            simdiki.reset(); // the next one tries again
        std::rethrow_exception(hata);
    }
}

void PazaryeriHesaplari::yenile()
{
    // Dropped before the signal, or a listener reading at once would get the old answer.
    simdiki.reset();
    emit eskidi();
}

QString hesapYolu(const QString &hesapId, const QString &islem)
{
    const QString yol = "pazaryeri/hesaplar/" + ApiIstemci::parca(hesapId);
    return islem.isEmpty() ? yol : yol + u'/' + islem;
}
