/*
 * Checks how the meat setting is read from JSON and how it decides which card a part is sold from.
 * In the single-stock mode a linked part goes to its main card; in the separate mode the links
 * have no effect. The last test follows the setting from the service to its provider.
 */
#include "moduller/stok/et_ayari.h"

#include "sirket.h"

using namespace Qt::StringLiterals;

TEST(EtAyari, anythingUnreadableMeansSeparateStocks)
{
    for (const QVariant &deger : {QVariant(), QVariant("tek"), QVariant("[]"), QVariant("{\"yontem\": ")})
        EXPECT_EQ(EtAyari::coz(deger), EtAyari()) << qPrintable(deger.toString());
    // Links of the wrong kind are dropped alone; the method beside them still counts.
    EXPECT_EQ(EtAyari::coz(R"({"yontem": "tek", "baglar": ["p"]})"), (EtAyari{.tek = true, .baglar = {}}));
    EXPECT_EQ(EtAyari::coz(R"({"yontem": "tek", "baglar": {"p": 12}})").kart("p"), "12");
}

TEST(EtAyari, linkedPartsAreSoldFromTheirMainCard)
{
    const Satir but{{"id", "but"}, {"kod", "K1"}};
    const Satir kol{{"id", "kol"}, {"kod", "K2"}};
    const Satir sucuk{{"id", "sucuk"}, {"kod", "K3"}};

    const EtAyari tek = EtAyari::coz(R"({"yontem": "tek", "baglar": {"but": "dana", "kol": "dana"}})");
    EXPECT_EQ(tek.kart("but"), "dana");
    EXPECT_EQ(tek.kart("dana"), "dana");
    EXPECT_TRUE(tek.bagliParca("but"));
    EXPECT_FALSE(tek.bagliParca("dana"));
    // Parts of one main card share its id, so the code on the line tells them apart.
    EXPECT_TRUE(tek.ayniSatir("K1", "dana", but));
    EXPECT_FALSE(tek.ayniSatir("K1", "dana", kol)) << "another part of the same main card";
    // A line still on the part's own card is not joined, since the part is now sold from "dana".
    EXPECT_FALSE(tek.ayniSatir("K1", "but", but));
    EXPECT_TRUE(tek.ayniSatir("elle", "sucuk", sucuk)) << "a card without parts joins whatever its code";

    const EtAyari ayri = EtAyari::coz(R"({"yontem": "ayri", "baglar": {"but": "dana"}})");
    EXPECT_EQ(ayri.kart("but"), "but");
    EXPECT_FALSE(ayri.bagliParca("but"));
    EXPECT_TRUE(ayri.ayniSatir("elle", "but", but));
    EXPECT_FALSE(ayri.ayniSatir("K1", "dana", {{"id", "dana"}, {"kod", "K0"}})) << "a part, sold when it was one stock";
}

TEST_F(Sirket, theMeatSettingFollowsTheServer)
{
    const auto &ayar = etAyariSaglayici(kap);
    // Before loading, the default would also say separate, and the next check would prove nothing.
    ASSERT_TRUE(olunca([&] { return ayar.yuklendi(); }));
    EXPECT_FALSE(ayar.deger().tek);
    ekle("ayarlar", {{"anahtar", "et_satis_yontemi"}, {"deger", R"({"yontem": "tek"})"}});
    EXPECT_TRUE(olunca([&] { return ayar.deger().tek; }));
}
