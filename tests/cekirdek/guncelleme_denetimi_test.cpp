/*
 * Checks that the first update check goes to the server address stored in the settings, not to the
 * one the client held before.
 */
#include "cekirdek/saglayicilar.h"
#include "deneme.h"
#include "deneme_servisi.h"

#include <QTemporaryDir>

namespace {
class BosDepo : public TokenDeposu {
    Gorev<QString> oku() override { co_return QString(); }
    Gorev<> yaz(QString) override { co_return; }
    Gorev<> sil() override { co_return; }
};
} // namespace

TEST(GuncellemeDenetimi, theFirstCheckAsksTheServiceThatWasChosen)
{
    const QTemporaryDir klasor;
    DenemeServisi servis(klasor.path());
    servis.guncellemeVer("9.0.0", false);
    Kap kap;
    veritabaniBagla(kap, std::make_unique<YerelVeritabani>(klasor.filePath("d.sqlite")));
    tokenDeposuBagla(kap, std::make_unique<BosDepo>());
    bekle(veritabaniSaglayici(kap).ayarYaz("sunucu_adresi", servis.adres()));
    // Nothing is expected to answer on port 1, so version 9.0.0 can only come from the address
    // stored just above.
    apiSaglayici(kap).adres = "http://127.0.0.1:1";

    const GuncellemeDenetimi &denetim = guncellemeSaglayici(kap);
    EXPECT_TRUE(olunca([&] { return denetim.deger().sonSurum == "9.0.0"; }));
}
