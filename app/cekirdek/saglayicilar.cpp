/*
 * Makes the core's shared services on demand and connects them: a factory asks the other accessors
 * for what its service needs, so those are made first. The callbacks handed to the writer and the
 * number service read the session each time they run instead of keeping a copy, so they follow a
 * change of company or device. The database has no default, so it has to be bound before anything
 * that needs it is asked for.
 */
#include "saglayicilar.h"

#include "hatalar.h"
#include "senkron/giden_kutusu.h"

// Throws in every stage but `hazir`. While books are being downloaded a company is already chosen,
// so that stage gets a message of its own.
static QString seciliSirket(Kap &kap)
{
    const OturumDurumu &oturum = oturumSaglayici(kap).deger();
    if (oturum.asama == OturumAsamasi::hazirlaniyor)
        throw KuralHatasi(gidenKutusu::defterYarim);
    if (oturum.asama != OturumAsamasi::hazir)
        throw KuralHatasi("Önce bir şirket seçin.");
    return oturum.sirketId;
}

void veritabaniBagla(Kap &kap, std::unique_ptr<YerelVeritabani> veritabani)
{
    // Bound under the accessor's own key, so that the accessor finds this instance. The lambda
    // moves from a parameter it holds by reference, so it has to run before this function returns.
    kap.tek<veritabaniSaglayici>([&] { return std::move(veritabani); });
}

void tokenDeposuBagla(Kap &kap, std::unique_ptr<TokenDeposu> depo)
{
    kap.tek<tokenDeposuSaglayici>([&] { return std::move(depo); });
}

YerelVeritabani &veritabaniSaglayici(Kap &kap)
{
    return kap.tek<veritabaniSaglayici>([]() -> std::unique_ptr<YerelVeritabani> {
        throw std::logic_error("veritabani"); // the program has not bound it
    });
}

ApiIstemci &apiSaglayici(Kap &kap)
{
    return kap.tek<apiSaglayici>([] { return std::make_unique<ApiIstemci>(); });
}

TokenDeposu &tokenDeposuSaglayici(Kap &kap)
{
    return kap.tek<tokenDeposuSaglayici>(
        []() -> std::unique_ptr<TokenDeposu> { return std::make_unique<GuvenliTokenDeposu>(); });
}

SenkronMotoru &senkronSaglayici(Kap &kap)
{
    return kap.tek<senkronSaglayici>(
        [&] { return std::make_unique<SenkronMotoru>(veritabaniSaglayici(kap), apiSaglayici(kap)); });
}

Deger<int> &senkronDegisimSaglayici(Kap &kap)
{
    return kap.tek<senkronDegisimSaglayici>([&] {
        auto sayac = std::make_unique<Deger<int>>(0);
        // Set only when the counter is first asked for; changes before that aren't counted. The
        // bare pointer obliges the engine to report nothing once the counter is gone.
        senkronSaglayici(kap).degisimDinleyici = [s = sayac.get()](const QSet<QString> &) { s->koy(s->deger() + 1); };
        return sayac;
    });
}

OturumYoneticisi &oturumSaglayici(Kap &kap)
{
    return kap.tek<oturumSaglayici>([&] {
        return std::make_unique<OturumYoneticisi>(veritabaniSaglayici(kap), apiSaglayici(kap),
                                                  tokenDeposuSaglayici(kap), senkronSaglayici(kap));
    });
}

YerelYazici &yaziciSaglayici(Kap &kap)
{
    return kap.tek<yaziciSaglayici>([&] {
        const auto baglam = [&kap]() -> YaziciBaglami {
            const OturumDurumu &oturum = oturumSaglayici(kap).deger();
            // Throws unless the session is ready, so no context comes out for half-prepared books.
            return {.sirketId = seciliSirket(kap),
                    .cihazId = oturum.cihazId,
                    .kullaniciId = oturum.bilgi ? oturum.bilgi->kullaniciId() : QString(),
                    .saltOkunurMesaji = oturum.saltOkunurMesaji(),
                    .oturumNo = apiSaglayici(kap).oturumNo};
        };
        return std::make_unique<YerelYazici>(veritabaniSaglayici(kap), baglam,
                                             [&kap] { senkronSaglayici(kap).tetikle(); });
    });
}

NumaraServisi &numaraSaglayici(Kap &kap)
{
    return kap.tek<numaraSaglayici>([&] {
        const auto cihazId = [&kap] {
            const QString id = oturumSaglayici(kap).deger().cihazId;
            return id.isEmpty() ? "0000" : id;
        };
        return std::make_unique<NumaraServisi>(
            veritabaniSaglayici(kap), apiSaglayici(kap), [&kap] { return seciliSirket(kap); }, cihazId);
    });
}

GuncellemeDenetimi &guncellemeSaglayici(Kap &kap)
{
    return kap.tek<guncellemeSaglayici>([&] {
        auto denetim = std::make_unique<GuncellemeDenetimi>(apiSaglayici(kap));
        // The address of the service comes with the stored session.
        oturumSaglayici(kap).izle(denetim.get(), [d = denetim.get()](const OturumDurumu &oturum) {
            // Each later state that arrives calls `baslat` again, so it has to bear repeated
            // calls.
            if (oturum.asama != OturumAsamasi::yukleniyor)
                d->baslat();
        });
        return denetim;
    });
}
