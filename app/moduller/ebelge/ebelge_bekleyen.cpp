/*
 * Follows the session: when the user, the company or the right to see incoming invoices changes,
 * the old value is cleared and polling starts or stops. Each request takes a number from sonNo,
 * and its answer counts only while that number is the newest.
 */
#include "ebelge_bekleyen.h"

#include "temel/bicim.h"

using namespace std::chrono_literals;

std::optional<int> BekleyenEbelgeler::kalanGun(const QDateTime &simdi) const
{
    if (!enEski.isValid())
        return {};
    // The division drops the part of a day that has begun: with gun 7 and an arrival 50 hours ago,
    // 180000 / 86400 is 2, which leaves 5. The clamp gives 0 when the time is over, and gun when
    // the device's clock is behind the arrival.
    return int(std::clamp<qint64>(gun - enEski.secsTo(simdi) / 86400, 0, gun));
}

EbelgeBekleyen::EbelgeBekleyen(ApiIstemci &api, OturumYoneticisi &oturum) : Deger(BekleyenEbelgeler()), api(api)
{
    saat.setInterval(300s);
    connect(&saat, &QTimer::timeout, this, [this] { (void)yenile(); });
    oturum.izle(this, [this](const OturumDurumu &o) {
        const bool gorur = o.asama == OturumAsamasi::hazir && o.bilgi && o.bilgi->yetkiVar("efatura.gelen.goruntule");
        const QString yeni = gorur ? o.bilgi->kullaniciId() + u' ' + o.sirketId : QString();
        if (std::exchange(kimin, yeni) == yeni) // the session info alone was refreshed
            return;
        // Answers still on their way belong to the former user or company; the new number makes
        // them void.
        ++sonNo;
        koy({});
        saat.stop();
        if (!gorur)
            return;
        saat.start();
        QTimer::singleShot(0, this, [this] { (void)yenile(); });
    });
}

Gorev<> EbelgeBekleyen::yenile()
{
    if (kimin.isNull())
        co_return;
    const int no = ++sonNo;
    try {
        const QJsonObject yanit = co_await api.yokla("ebelge/bekleyen");
        // The numbers are limited before the conversion, because a double that doesn't fit into an
        // int has no defined result.
        if (no == sonNo)
            koy({int(std::clamp(yanit["sayi"].toDouble(), 0., 1e6)), Bicim::tarihCoz(yanit["en_eski"].toVariant()),
                 int(std::clamp(yanit["gun"].toDouble(7), 0., 1e3))});
    } catch (const ApiHatasi &) { // the next one follows
    }
}

EbelgeBekleyen &ebelgeBekleyenSaglayici(Kap &kap)
{
    return kap.tek<ebelgeBekleyenSaglayici>(
        [&] { return std::make_unique<EbelgeBekleyen>(apiSaglayici(kap), oturumSaglayici(kap)); });
}
