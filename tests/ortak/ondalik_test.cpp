/*
 * Checks decimal numbers from reading and rounding to division and stored values. coz() reports a
 * text it can't read by returning nothing, while ond() turns such a value into zero.
 */
#include "deneme.h"
#include "temel/ondalik.h"

using namespace Qt::StringLiterals;

TEST(Ondalik, readsTexts)
{
    // metin() gives the shortest plain form: no exponent, no trailing zeros and no sign on zero.
    const std::pair<QStringView, const char *> okunan[] = {
        {u"1234.56", "1234.56"},
        {u"-0.50", "-0.5"},
        {u"+7", "7"},
        {u".5", "0.5"},
        {u"5.", "5"},
        {u"2e3", "2000"},
        {u"1E-3", "0.001"},
        {u"007", "7"},
        {u"0.000", "0"},
        {u"-0", "0"},
        {u"1e60", "1000000000000000000000000000000000000000000000000000000000000"},
    };
    for (const auto &[metin, sonuc] : okunan) {
        const auto sayi = Ondalik::coz(metin);
        ASSERT_TRUE(sayi) << metin.toString().toStdString();
        EXPECT_EQ(sayi->metin(), QLatin1String(sonuc));
    }
    // Only plain digits and the ASCII minus count. 1e61 is just past the largest exponent read
    // above, and the huge one must be refused without building the number.
    for (QStringView metin : {u"", u"-", u".", u"1,5", u"1.2.3", u"1 2", u"₺5", u"−5", u"1e", u"1e61", u"1e999999999",
                              u"٣", u"0x10", u"nan"})
        EXPECT_FALSE(Ondalik::coz(metin)) << metin.toString().toStdString();
    EXPECT_FALSE(Ondalik::coz("0." + QString(100'000, '1')));
}

TEST(Ondalik, roundsHalvesAwayFromZero)
{
    // m() also fills up with zeros, 12.3 to 12.3000, and a result that rounds to zero loses its
    // minus.
    const std::tuple<QStringView, int, const char *> durumlar[] = {
        {u"2.345", 2, "2.35"}, {u"-2.345", 2, "-2.35"},    {u"2.3449", 2, "2.34"}, {u"0.5", 0, "1"},
        {u"-0.5", 0, "-1"},    {u"12.3", 4, "12.3000"},    {u"-0.001", 2, "0.00"}, {u"5", 4, "5.0000"},
        {u"-7.1", 0, "-7"},    {u"999.995", 2, "1000.00"},
    };
    for (const auto &[metin, basamak, sonuc] : durumlar)
        EXPECT_EQ(ond(metin).m(basamak), QLatin1String(sonuc));
}

TEST(Ondalik, dividesExactlyWhereItCanAndCutsOtherwise)
{
    // A quotient that ends is given in full, even with 13 places as for 1 / 8192. One that doesn't
    // is cut after 12 places towards zero, so 2 / 3 ends in 6 with either sign.
    const std::tuple<int, int, const char *> durumlar[] = {
        {10, 4, "2.5"},
        {1, 3, "0.333333333333"},
        {2, 3, "0.666666666666"},
        {-2, 3, "-0.666666666666"},
        {2, -3, "-0.666666666666"},
        {1, 1024, "0.0009765625"},
        {1, 8192, "0.0001220703125"},
        {0, 7, "0"},
    };
    for (const auto &[a, b, sonuc] : durumlar)
        EXPECT_EQ(Ondalik(a).bol(b).metin(), QLatin1String(sonuc));
    EXPECT_THROW(Ondalik(1).bol(0), std::domain_error);
}

TEST(Ondalik, takesUnreadableStoredValuesForZero)
{
    // A text with a comma is not read up to the comma: "1.234,56" gives 0 and not 1.234. A boolean
    // is no number either.
    const std::pair<QVariant, const char *> durumlar[] = {
        {u"1234.56"_s, "1234.56"},
        {u" 12 "_s, "12"},
        {7, "7"},
        {qint64(-9'000'000'000), "-9000000000"},
        {1.5, "1.5"},
        {Ondalik::basamakli(1250, 2), "12.5"},
        {u"1.234,56"_s, "0"},
        {u"1,5"_s, "0"},
        {u""_s, "0"},
        {true, "0"},
        {QVariant(), "0"},
    };
    for (const auto &[deger, sonuc] : durumlar)
        EXPECT_EQ(ond(deger).metin(), QLatin1String(sonuc));
}
