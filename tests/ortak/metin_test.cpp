#include "deneme.h"

#include "ortak/bicim.h"
#include "ortak/metin.h"

using namespace Qt::StringLiterals;

TEST(Eslesme, foldsTurkishLetters)
{
    EXPECT_TRUE(eslesir(u"İSTANBUL"_s, u"ist"_s));
    EXPECT_TRUE(eslesir(u"IŞIK"_s, u"ışık"_s));
    EXPECT_TRUE(eslesir(u"Çağlar Ltd"_s, u"ÇAĞ"_s));
    EXPECT_TRUE(eslesir(u"Çağlar"_s, {}));
    EXPECT_FALSE(eslesir(u"Işık"_s, u"is"_s));
}

TEST(BakiyeMetni, saysWhoOwes)
{
    EXPECT_EQ(bakiyeMetni(Ondalik::basamakli(12345, 1)), "1.234,50 B");
    EXPECT_EQ(bakiyeMetni(-12), "12,00 A");
    EXPECT_EQ(bakiyeMetni(0), "0,00");
    EXPECT_EQ(bakiyeMetni(Ondalik::basamakli(1, 3)), "0,00 B");
}
