/*
 * Checks the plain functions beneath the variants, without a database or a window: listing and
 * counting combinations, turning attributes and combinations into JSON and back, and shortening a
 * value for a code. Most cases are tables of input and expected result.
 */
#include "moduller/stok/varyant/varyant.h"

#include "deneme.h"

TEST(Varyant, theFirstAttributeChangesLast)
{
    const std::pair<QList<Ozellik>, QStringList> durumlar[] = {
        {{{"Beden", {"S", "M"}}, {"Renk", {"Siyah", "Beyaz"}}}, {"S/Siyah", "S/Beyaz", "M/Siyah", "M/Beyaz"}},
        {{{"Beden", {"S", "M"}}}, {"S", "M"}},
        {{{"Beden", {"S", "M"}}, {"Renk", {}}}, {}},
        {{}, {}},
    };
    // List and count must agree. An attribute without values gives no combination, and no
    // attributes give none either, not a single empty one.
    for (const auto &[ozellikler, beklenen] : durumlar) {
        QStringList bulunan;
        for (const QStringList &degerler : kombinasyonlar(ozellikler))
            bulunan << degerler.join('/');
        EXPECT_EQ(bulunan, beklenen);
        EXPECT_EQ(kombinasyonSayisi(ozellikler), beklenen.size());
    }
}

TEST(Varyant, whatAModelStoresIsReadBack)
{
    const QList<Ozellik> ozellikler{{"Renk \"ana\"", {"Kırmızı", "a\\b"}}, {"Beden", {"38,5"}}};
    EXPECT_EQ(ozellikleriCoz(ozelliklerJson(ozellikler)), ozellikler);
    // A number among the values is read as its text.
    EXPECT_EQ(ozellikleriCoz(R"([{"ad":"Beden","degerler":[38,"M"]}])"), (QList<Ozellik>{{"Beden", {"38", "M"}}}));
    // Anything that is not a list of attributes gives an empty list and no error.
    for (const char *bozuk : {"", "{}", "[1]", "[{\"ad\":\"Beden\",\"degerler\":\"M\"}]", "[{\"ad\":"})
        EXPECT_TRUE(ozellikleriCoz(bozuk).isEmpty()) << bozuk;
}

// Its card tells a combination by the very text, and shows it in the order of the attributes.
TEST(Varyant, aCombinationKeepsItsOrder)
{
    // Renk comes before Beden; a QJsonObject would sort the keys and turn them round.
    const QList<Ozellik> ozellikler{{" Renk ", {}}, {"Beden", {}}};
    EXPECT_EQ(varyantJson(ozellikler, {"Kırmızı", "M"}), R"({"Renk":"Kırmızı","Beden":"M"})");
    // Quotes, commas, braces and backslashes inside a value must not be taken for the end of it.
    for (const QStringList &degerler :
         {QStringList{"Kırmızı", "M"}, QStringList{"a,b", "}\"{"}, QStringList{"\\", "\","}, QStringList{"", "x"}})
        EXPECT_EQ(varyantMetni(varyantJson(ozellikler, degerler)), degerler.join(" / "));
    // A nested object leaves its place empty, hence the two slashes in a row. Text that is no
    // object gives nothing.
    const std::pair<const char *, const char *> durumlar[] = {
        {R"( { "Renk" : "Mavi" , "Beden" : 38 } )", "Mavi / 38"},
        {R"({"b":"1","c":{"x":[1,2]},"a":"2"})", "1 /  / 2"},
        {"{}", ""},
        {R"(["M"])", ""},
        {"M", ""},
        {"", ""},
    };
    for (const auto &[json, beklenen] : durumlar)
        EXPECT_EQ(varyantMetni(json), beklenen) << json;
}

TEST(Varyant, aValueGivesSixLettersOfTheCode)
{
    // Letters become plain capitals, anything but letters and digits falls out, and then six are
    // kept: "Çok Büyük" is COKBUYUK and ends as COKBUY.
    const std::pair<QString, QString> durumlar[] = {
        {"Kırmızı", "KIRMIZ"},   {"xl", "XL"},
        {"38/40", "3840"},       {"Lacivert", "LACIVE"},
        {"Çok Büyük", "COKBUY"}, {"%100 Pamuk", "100PAM"},
        {"ığüşöçİ", "IGUSOC"},   {"–/–", ""},
    };
    for (const auto &[deger, beklenen] : durumlar)
        EXPECT_EQ(kodParca(deger), beklenen);
}
