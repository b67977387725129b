/*
 * Lets two devices change the same cutting while neither knows of the other's change, then
 * synchronises them against one trial service. The first to arrive wins; the other's package is
 * refused and given up. After each round both databases must equal the service, and the stock must
 * show one version of the cutting, never a mixture or a sum.
 */
#include "cihaz.h"
#include "deneme.h"

#include "moduller/depo/depolar.h"
#include "moduller/kesimhane/kesimhane_servisi.h"
#include "moduller/stok/stok_servisi.h"
#include "moduller/stok/stoklar.h"

namespace {
// Only the scale is set; the other settings keep their defaults.
DenemeServisi::Ayar bosSirket()
{
    DenemeServisi::Ayar a;
    a.olcek = 0;
    return a;
}
} // namespace

// Whoever comes second is told, and nothing of his correction stays beside the first one's.
TEST(KesimhaneIkiCihaz, ACuttingThatBothCorrectCountsOnce)
{
    QTemporaryDir klasor;
    DenemeServisi servis(klasor.path(), bosSirket());
    Cihaz a(servis.adres());
    Cihaz b(servis.adres());
    a.girisYap();
    const auto kart = [&](const char *ad) {
        return bekle(stokServisiSaglayici(a.kap()).kartKaydet({.alanlar = {{"ad", ad}, {"birim", "Kg"}}}));
    };
    const QString karkas = kart("Karkas");
    const QString but = kart("But");
    const QString kol = kart("Kol");
    const auto kesimhane = [](Cihaz &c) -> KesimhaneServisi & { return kesimhaneServisiSaglayici(c.kap()); };

    IslemTaslagi t("parcalama");
    t.depoId = bekle(depolarSaglayici(a.kap()).ilk()).first().metin("id");
    t.girdiStokId = karkas;
    t.girdiKg = 100;
    t.ciktilar = {{.stokId = but, .kg = 60}};
    const QString id = bekle(kesimhane(a).islemKaydet(t));
    // The second device signs in only after this, and then corrects the same cutting by its id.
    ASSERT_TRUE(a.esitle());
    b.girisYap();

    // Loads the device's own copy and saves it under the same id. The first output is always the
    // leg; the shoulder is appended only on request, so one added earlier stays.
    const auto duzelt = [&](Cihaz &c, const Ondalik &kg, bool kolVar) {
        IslemTaslagi d = bekle(kesimhane(c).yukle(id));
        d.ciktilar[0].kg = kg;
        if (kolVar)
            d.ciktilar << CiktiTaslagi{.stokId = kol, .kg = 20};
        bekle(kesimhane(c).islemKaydet(d));
    };
    const auto eldeki = [&](Cihaz &c, const QString &stok) {
        const QString sirket = c.durum().sirketId;
        return stokMiktar(bekle(c.vt().okumaIsi([=](VtDosyasi &d) { return stokOku(d, sirket, stok); })));
    };
    // The first device goes first, so what is refused waits in the second one's outbox. No
    // synchronisation follows the giving up: that alone has to bring the device back to the
    // service's state.
    const auto esitle = [&] {
        for (Cihaz *c : {&a, &b, &a})
            EXPECT_TRUE(c->esitle());
        const Satirlar reddedilen = bekle(b.vt().oku("SELECT sira FROM giden_kutusu"));
        for (const Satir &paket : reddedilen)
            bekle(b.motor().vazgec(paket.sayi("sira")));
        for (Cihaz *c : {&a, &b})
            EXPECT_EQ(farklar(c->vt(), servis), QStringList());
        return int(reddedilen.size());
    };

    // Both add 20 kg of shoulder, yet 20 must remain and not 40.
    duzelt(a, 50, true);
    duzelt(b, 70, true);
    EXPECT_EQ(esitle(), 1);
    for (Cihaz *c : {&a, &b}) {
        EXPECT_EQ(eldeki(*c, but), Ondalik(50));
        EXPECT_EQ(eldeki(*c, kol), Ondalik(20));
    }

    duzelt(a, 40, false);
    bekle(kesimhane(b).islemSil(id));
    EXPECT_EQ(esitle(), 1) << "a deletion takes no correction along";
    EXPECT_EQ(eldeki(b, but), Ondalik(40));

    // Both want the same here, so the number of refusals is left open and only the empty stock
    // counts.
    bekle(kesimhane(a).islemSil(id));
    bekle(kesimhane(b).islemSil(id));
    esitle();
    for (Cihaz *c : {&a, &b})
        EXPECT_EQ(eldeki(*c, but), Ondalik());
}
