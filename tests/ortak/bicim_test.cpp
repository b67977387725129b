/*
 * Checks the texts that Bicim makes of amounts, quantities, whole numbers and dates. Tables pair
 * an input with its expected text, and a failing row does not stop the rows behind it. The number
 * table sits in a plain function because two tests run it: once under the locale the process has,
 * and once under a locale with decimal commas, where the results must not change. Input that
 * cannot be read is expected to give an empty text.
 */
#include "deneme.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

static void tutarlar()
{
    // A lone dot is a decimal point even before three digits, so "1.234" gives 1,23, while in
    // "1.234,5" the comma makes it a thousands mark. Rounding carries through (999.995 becomes
    // 1.000,00), and what rounds to zero loses its sign.
    const std::tuple<QVariant, int, QString> durumlar[] = {
        {u"1234.5"_s, 2, u"1.234,50"_s},
        {1234.5, 2, u"1.234,50"_s},
        {u"-1234.567"_s, 2, u"−1.234,57"_s},
        {u"0.005"_s, 2, u"0,01"_s},
        {u"-0.004"_s, 2, u"0,00"_s},
        {u"999.995"_s, 2, u"1.000,00"_s},
        {u"1234567.891"_s, 0, u"1.234.568"_s},
        {u"2.5"_s, 4, u"2,5000"_s},
        {u"0.0005"_s, 3, u"0,001"_s},
        {u"1.234,5"_s, 2, u"1.234,50"_s},
        {u"1.234"_s, 2, u"1,23"_s},
        {u"−12,5"_s, 2, u"−12,50"_s},
        {QVariant(), 2, {}},
        {u""_s, 2, {}},
        {u"abc"_s, 2, {}},
        {u"12,34,56"_s, 2, {}},
        {u"₺5"_s, 2, {}},
        {u" 7 "_s, 2, u"7,00"_s},
    };
    for (const auto &[deger, ondalik, metin] : durumlar)
        EXPECT_EQ(Bicim::tutar(deger, ondalik), metin);

    // Quantities have at most four places and no zeros at their end. Only zeros behind the comma
    // go: 10 stays 10.
    const std::pair<QVariant, QString> miktarlar[] = {
        {u"1000.5"_s, u"1.000,5"_s},
        {12, u"12"_s},
        {0, u"0"_s},
        {10, u"10"_s},
        {u"0.12345"_s, u"0,1235"_s},
        {-2.5, u"−2,5"_s},
        {u"1234.56789"_s, u"1.234,5679"_s},
        {u"x"_s, {}},
    };
    for (const auto &[deger, metin] : miktarlar)
        EXPECT_EQ(Bicim::miktar(deger), metin);

    // Whole numbers keep the plain hyphen as their sign, while tutar and miktar write the longer
    // minus.
    EXPECT_EQ(Bicim::sayi(1234567), u"1.234.567");
    EXPECT_EQ(Bicim::sayi(999), u"999");
    EXPECT_EQ(Bicim::sayi(-123456), u"-123.456");
}

TEST(Bicim, writesAmountsAndQuantities) { tutarlar(); }

TEST(Bicim, staysTheSameUnderALocaleWithDecimalCommas)
{
    // Copied into a string, because a later setlocale may overwrite the text behind the returned
    // pointer.
    const std::string onceki = setlocale(LC_ALL, nullptr);
    ASSERT_TRUE(setlocale(LC_ALL, "tr_TR.UTF-8")) << "the locale tr_TR.UTF-8 is missing";
    QLocale::setDefault(QLocale(QLocale::Turkish, QLocale::Turkey));
    // Without this the second run of the table could pass without ever meeting a decimal comma.
    ASSERT_STREQ(localeconv()->decimal_point, ",");
    tutarlar();
    EXPECT_EQ(ond(QVariant(1234.5)).m(2), u"1234.50");
    EXPECT_EQ(Bicim::tarih(u"2024-03-05"_s), u"05.03.2024");
    // Both locales belong to the whole process, so tests that run later would feel them.
    setlocale(LC_ALL, onceki.c_str());
    QLocale::setDefault(QLocale::c());
}

TEST(Bicim, readsAndWritesDates)
{
    // Dates with dots roll over: 31.02.2024 is two days past the 29th and becomes 02.03.2024. ISO
    // dates do not, so 2024-02-30 gives nothing. Seconds are cut off and not rounded.
    const std::pair<QString, QString> durumlar[] = {
        {u"5.3.2024"_s, u"05.03.2024 00:00"_s},
        {u" 05.03.2024 "_s, u"05.03.2024 00:00"_s},
        {u"31.02.2024"_s, u"02.03.2024 00:00"_s},
        {u"1.13.2024"_s, u"01.01.2025 00:00"_s},
        {u"2024-03-05"_s, u"05.03.2024 00:00"_s},
        {u"20240305"_s, u"05.03.2024 00:00"_s},
        {u"2024-03-05 14:07:00"_s, u"05.03.2024 14:07"_s},
        {u"2024-03-05T14:07:59.123456"_s, u"05.03.2024 14:07"_s},
        {u"2024-03-05T23:30:00Z"_s, u"06.03.2024 02:30"_s}, // three hours east of UTC
        {u"2024-03-05T23:30+03:00"_s, u"05.03.2024 23:30"_s},
        {u"5.3.24"_s, {}},
        {u"05/03/2024"_s, {}},
        {u"05032024"_s, {}},
        {u"2024-02-30"_s, {}},
        {u"2024-13-01"_s, {}},
        {u"2024-03-05T25:00"_s, {}},
        {u""_s, {}},
    };
    for (const auto &[metin, sonuc] : durumlar)
        EXPECT_EQ(Bicim::tarihSaat(metin), sonuc) << metin.toStdString();

    // tarih keeps the day as it is written, while tarihSaat turns the same text into local time
    // and lands on 06.03.2024.
    EXPECT_EQ(Bicim::tarih(u"2024-03-05T23:30:00Z"_s), u"05.03.2024"); // its own day
    // A birthday on which the clocks skipped midnight.
    EXPECT_EQ(Bicim::tarih(u"1964-05-15"_s), u"15.05.1964");
    EXPECT_EQ(Bicim::tarih(u"15.05.1964"_s), u"15.05.1964");
    EXPECT_EQ(Bicim::tarih(QDate(2024, 3, 5)), u"05.03.2024");
    EXPECT_EQ(Bicim::tarih(QVariant()), QString());
    // The two differ in years below 1000: sunucuTarih pads the year to four digits, isoGun leaves
    // it at three.
    EXPECT_EQ(Bicim::sunucuTarih(QDate(987, 3, 5)), u"0987-03-05");
    EXPECT_EQ(Bicim::isoGun(QDate(987, 3, 5)), u"987-03-05");
    EXPECT_EQ(Bicim::isoAn(QDateTime(QDate(2024, 3, 5), QTime(14, 7, 0, 12))), u"2024-03-05T14:07:00.012");
}
