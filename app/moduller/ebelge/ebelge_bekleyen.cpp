#include "ebelge_bekleyen.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

EbelgeBekleyen::EbelgeBekleyen(ApiIstemci &api, OturumYoneticisi &oturum) : Deger(0), api(api)
{
    saat.setInterval(300s);
    connect(&saat, &QTimer::timeout, this, [this] { (void)yenile(); });
    oturum.izle(this, [this](const OturumDurumu &o) {
        const bool gorur =
            o.asama == OturumAsamasi::hazir && o.bilgi && o.bilgi->yetkiVar(u"efatura.gelen.goruntule"_s);
        const QString yeni = gorur ? o.bilgi->kullaniciId() + u' ' + o.sirketId : QString();
        if (std::exchange(kimin, yeni) == yeni) // the session info alone was refreshed
            return;
        ++sonNo;
        koy(0);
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
        const QJsonObject yanit = co_await api.yokla(u"ebelge/bekleyen"_s);
        if (no == sonNo)
            koy(int(std::clamp(yanit["sayi"].toDouble(), 0., 1e6)));
    } catch (const ApiHatasi &) { // the next one follows
    }
}

EbelgeBekleyen &ebelgeBekleyenSaglayici(Kap &kap)
{
    return kap.tek<ebelgeBekleyenSaglayici>(
        [&] { return std::make_unique<EbelgeBekleyen>(apiSaglayici(kap), oturumSaglayici(kap)); });
}
