/*
 * Keeps the waiter's session in two places that must agree: the value of GarsonDurumu and the
 * X-Garson header of the shared API client. giris fills both, cikis empties both, and gecerli ends
 * the session as soon as they differ or it has been idle too long.
 */
#include "garson.h"

#include "cekirdek/json.h"
#include "cekirdek/saglayicilar.h"
#include "ortak/json_listesi.h"

static const QString baslik = "X-Garson";

GarsonDurumu &garsonSaglayici(Kap &kap)
{
    return kap.tek<garsonSaglayici>([&] { return std::make_unique<GarsonDurumu>(apiSaglayici(kap)); });
}

Gorev<> GarsonDurumu::giris(QString pin, std::function<bool()> vazgecildi)
{
    // Until the answer is there nothing changes, so an earlier waiter stays signed in if this one
    // gives up.
    const QJsonObject yanit = co_await api.post("restoran/garson-giris", QJsonObject{{"pin", pin}});
    if (vazgecildi && vazgecildi())
        co_return;
    const QJsonObject garson = yanit["garson"].toObject();
    const GarsonOturumu yeni{.ad = alanMetni(garson, "ad"),
                             .anahtar = yanit["anahtar"].toString(),
                             .yetkili = json::bayrak(garson["yetkili"]),
                             .sonKullanim = QDateTime::currentDateTime()};
    // The header comes before the value, so whoever acts on the new value already sends the new
    // key.
    api.ekBasliklar[baslik] = yeni.anahtar;
    koy(yeni);
}

std::optional<GarsonOturumu> GarsonDurumu::gecerli()
{
    using namespace std::chrono_literals;
    // Last used at 12:00, a session still counts at 12:04 and is over at 12:05 sharp.
    const auto &o = deger();
    if (o && api.ekBasliklar.value(baslik) == o->anahtar &&
        o->sonKullanim.addDuration(5min) > QDateTime::currentDateTime())
        return o;
    cikis();
    return std::nullopt;
}

void GarsonDurumu::dokun()
{
    // Only the time is renewed; whether the session has run out is for gecerli to say.
    if (auto o = deger()) {
        o->sonKullanim = QDateTime::currentDateTime();
        koy(o);
    }
}

void GarsonDurumu::cikis()
{
    api.ekBasliklar.remove(baslik);
    koy(std::nullopt);
}
