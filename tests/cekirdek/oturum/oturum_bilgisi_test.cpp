/*
 * Feeds OturumBilgisi hand-made JSON and checks the rights, initials and faults it reads from it.
 */
#include "cekirdek/oturum/oturum_bilgisi.h"
#include "deneme.h"

#include <QJsonDocument>

// ek lands at the top level and kullanici inside the user's object; both must begin with a comma.
static OturumBilgisi bilgi(const QByteArray &ek = {}, const QByteArray &kullanici = {})
{
    return OturumBilgisi(QJsonDocument::fromJson(R"({"kullanici":{"id":"k","ad_soyad":"Su Ak","eposta":"e")" +
                                                 kullanici + R"(},"musteri":{"musteri_no":"1","unvan":"U"})" + ek + "}")
                             .object());
}

TEST(OturumBilgisi, aRightCountsOnlyWhenItIsGiven)
{
    const auto sinirli = bilgi(R"(,"yetkiler":["cari.goruntule"])");
    EXPECT_TRUE(sinirli.yetkiVar("cari.goruntule"));
    EXPECT_FALSE(sinirli.yetkiVar("cari.sil"));
    // The star passes even for a user with a single right.
    EXPECT_TRUE(sinirli.yetkiVar("*"));
    EXPECT_TRUE(bilgi({}, R"(,"ana_kullanici":true)").yetkiVar("cari.sil"));
    // Only a real JSON true counts; the text "true" here and the number 1 below grant nothing.
    EXPECT_FALSE(bilgi({}, R"(,"ana_kullanici":"true")").yetkiVar("cari.sil"));
    EXPECT_FALSE(bilgi(R"(,"salt_okunur":1)").saltOkunur());
}

TEST(OturumBilgisi, tellsAWaitersDevice)
{
    EXPECT_TRUE(bilgi(R"(,"yetkiler":["restoran.siparis"])").garsonCihazi());
    // One right beyond taking orders is enough to end it.
    EXPECT_FALSE(bilgi(R"(,"yetkiler":["restoran.siparis","cari.goruntule"])").garsonCihazi());
    EXPECT_FALSE(bilgi().garsonCihazi());
}

TEST(OturumBilgisi, takesInitialsTheTurkishWay)
{
    // Outer and repeated spaces do not count, and a middle word is left out.
    const std::pair<QString, QString> adlar[] = {
        {"kara", "K"}, {"  su ve   toprak ", "ST"}, {"ilk öz", "IÖ"}, {" ", ""}};
    for (const auto &[ad, beklenen] : adlar)
        EXPECT_EQ(OturumBilgisi(QJsonObject{{"kullanici", QJsonObject{{"ad_soyad", ad}}}}).basHarfler(), beklenen);
}

TEST(OturumBilgisi, findsWhatIsMissingOnArrival)
{
    EXPECT_EQ(bilgi().kusur(), "");
    // A list that is null is accepted like one that is absent; one of the wrong type is named.
    EXPECT_EQ(bilgi(R"(,"sirketler":null,"yetkiler":null,"menu":null,"duyurular":null)").kusur(), "");
    EXPECT_EQ(bilgi(R"(,"menu":[{"grup":"Cari","ogeler":[{"ad":"Liste"}]}])").kusur(), "menu");
    EXPECT_EQ(bilgi(R"(,"yetkiler":[1])").kusur(), "yetkiler");
    EXPECT_EQ(bilgi(R"(,"sirketler":{})").kusur(), "sirketler");
    EXPECT_EQ(OturumBilgisi().kusur(), "kullanici");
}
