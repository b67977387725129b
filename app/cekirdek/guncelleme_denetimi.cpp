#include "guncelleme_denetimi.h"

#include "surum.h"

static constexpr std::chrono::hours aralik{6};

GuncellemeDenetimi::GuncellemeDenetimi(ApiIstemci &api) : Deger(GuncellemeDurumu{}), api(api)
{
    api.guncellemeDinleyici = [this](const ApiHatasi &hata) {
        koy({.zorunlu = true,
             .guncellemeVar = true,
             .sonSurum = hata.ayrinti["min_surum"].toString(),
             .indir = hata.ayrinti["indir"].toString(),
             .mesaj = hata.mesaj});
    };
    connect(&sayac, &QTimer::timeout, this, [this] { (void)kontrol(); });
}

GuncellemeDenetimi::~GuncellemeDenetimi() { api.guncellemeDinleyici = {}; }

void GuncellemeDenetimi::baslat()
{
    if (sayac.isActive())
        return;
    sayac.start(aralik);
    (void)kontrol();
}

Gorev<> GuncellemeDenetimi::kontrol()
{
    try {
        const QJsonObject yanit =
            co_await api.get("surum", {{"platform", uygulama::platform}, {"surum", uygulama::surum}});
        const QJsonValue son = yanit["son_surum"];
        koy({.zorunlu = yanit["zorunlu"].toBool(),
             .guncellemeVar = yanit["guncelleme_var"].toBool(),
             .sonSurum = (son.isString() ? son : yanit["min_surum"]).toString(),
             .indir = yanit["indir"].toString(),
             .mesaj = yanit["mesaj"].toVariant().toString(),
             .kapatildi = deger().kapatildi});
        co_return;
    } catch (const ApiHatasi &hata) {
        if (!hata.oturumDegisti())
            co_return; // the next check follows
    }
    co_await kontrol(); // a sign-in came between; the answer does not depend on who asks
}

void GuncellemeDenetimi::kapat()
{
    GuncellemeDurumu yeni = deger();
    yeni.kapatildi = true;
    koy(yeni);
}
