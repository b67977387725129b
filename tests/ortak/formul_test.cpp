/*
 * Runs Formul::hesapla over two tables, one of formulas with their results and one of formulas
 * with the message they must fail with. Both use the same values, which mix texts, numbers and a
 * boolean.
 */
#include "deneme.h"
#include "ortak/formul.h"

using namespace Qt::StringLiterals;

// Texts with a comma, a plus sign or an exponent are here to count as zero in a formula, while
// blanks around a number do no harm.
static const QVariantMap degerler{
    {u"fiyat"_s, u"12.50"_s}, {u"adet"_s, Ondalik(3)}, {u"tutar"_s, u"1500"_s},
    {u"onay"_s, true},        {u"Buyuk"_s, 9},         {u"virgullu"_s, u"1,5"_s},
    {u"arti"_s, u"+5"_s},     {u"uslu"_s, u"1e3"_s},   {u"bosluklu"_s, u" 7 "_s},
};

TEST(Formul, computes)
{
    // A quotient is rounded to ten places at once, so 1 / 3 * 3 stays at 0.9999999999. Names are
    // looked up in lower case, which finds fiyat for Fiyat but never the key Buyuk. The sum with
    // virgullu would be positive if one of its texts were read. yuvarla cuts its places to a whole
    // number, 1.9 to 1, and takes -1 as 0. A true comparison counts as 1, so the last line is 1 +
    // 0 + 1 + 1.
    const std::pair<QString, const char *> durumlar[] = {
        {u"2 + 3 * 4"_s, "14"},
        {u"(2 + 3) * 4"_s, "20"},
        {u"10 - 4 - 3"_s, "3"},
        {u"10 / 4"_s, "2.5"},
        {u"2 - -3"_s, "5"},
        {u"--5"_s, "5"},
        {u"-2 * -3"_s, "6"},
        {u"1 / 3"_s, "0.3333333333"},
        {u"2 / 3"_s, "0.6666666667"},
        {u"1 / 3 * 3"_s, "0.9999999999"},
        {u"5 / 0"_s, "0"},
        {u".5 + 1"_s, "1.5"},
        {u"Fiyat * ADET"_s, "37.5"},
        {u"buyuk"_s, "0"}, // stored under a key with a capital
        {u"virgullu + arti + uslu + yok"_s, "0"},
        {u"bosluklu"_s, "7"},
        {u"eger(tutar > 1000, tutar * 0.1, 0)"_s, "150"},
        {u"eger(onay, 10, 20)"_s, "10"},
        {u"eger(-1, 5, 7) + eger(0, 5, 7)"_s, "12"},
        {u"yuvarla(10 / 3, 2)"_s, "3.33"},
        {u"yuvarla(2.675, 2)"_s, "2.68"},
        {u"yuvarla(-2.5, 0)"_s, "-3"},
        {u"yuvarla(1.25, 1.9)"_s, "1.3"},
        {u"yuvarla(1.25, -1)"_s, "1"},
        {u"yuvarla(1.25, 99999999999999999999)"_s, "1.25"},
        {u"min(3, 1, 2) + max(2) + abs(-4.5)"_s, "7.5"},
        {u"(1 <= 1) + (1 != 1) + (2 > 1) + (fiyat = 12.5)"_s, "3"},
    };
    for (const auto &[formul, sonuc] : durumlar)
        EXPECT_EQ(Formul::hesapla(formul, degerler).metin(), QLatin1String(sonuc)) << formul.toStdString();
}

TEST(Formul, saysWhatItCannotRead)
{
    // Comparisons don't chain, so the second < is left over, and so is the second = of ==. The
    // last two formulas nest thousands deep and must end in a message instead of using up the
    // stack.
    const std::pair<QString, QString> durumlar[] = {
        {u""_s, u"Formül eksik bitiyor."_s},
        {u"1 +"_s, u"Formül eksik bitiyor."_s},
        {u"1.2.3"_s, u"Geçersiz sayı: 1.2.3"_s},
        {u"2x"_s, u"Formülde beklenmeyen ifade: x"_s},
        {u"1 < 2 < 3"_s, u"Formülde beklenmeyen ifade: <"_s},
        {u"a == b"_s, u"Formülde beklenmeyen ifade: ="_s},
        {u"3 % 2"_s, u"Formülde geçersiz karakter: %"_s},
        {u"fiyat * ürün"_s, u"Formülde geçersiz karakter: ü"_s},
        {u"(1 + 2"_s, u"Formülde ')' bekleniyor."_s},
        {u"min(1 2)"_s, u"Formülde ')' bekleniyor."_s},
        {u"topla(1, 2)"_s, u"Bilinmeyen işlev: topla"_s},
        {u"min()"_s, u"min() işlevinin bağımsız değişken sayısı yanlış."_s},
        {u"eger(1, 2)"_s, u"eger() işlevinin bağımsız değişken sayısı yanlış."_s},
        {QString(10'000, u'('), u"Formülde beklenmeyen ifade: ("_s},
        {u"abs("_s.repeated(100'000), u"Formülde beklenmeyen ifade: ("_s},
    };
    for (const auto &[formul, mesaj] : durumlar) {
        try {
            Formul::hesapla(formul, degerler);
            // Reached only when nothing was thrown; the cut keeps the huge formulas out of the
            // log.
            ADD_FAILURE() << formul.left(50).toStdString();
        } catch (const FormulHatasi &hata) {
            EXPECT_EQ(hata.mesaj, mesaj);
        }
    }
}
