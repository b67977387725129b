/*
 * Checks Turkish matching, sorting and balance texts. Matching and sorting are tried in C++ and in
 * SQL, so that both give the same answers.
 */
#include "deneme.h"

#include "cekirdek/veritabani/vt_dosyasi.h"
#include "temel/bicim.h"
#include "temel/metin.h"

using namespace Qt::StringLiterals;

TEST(Eslesme, foldsTurkishLetters)
{
    EXPECT_TRUE(eslesir(u"İSTANBUL"_s, u"ist"_s));
    EXPECT_TRUE(eslesir(u"IŞIK"_s, u"ışık"_s));
    EXPECT_TRUE(eslesir(u"Çağlar Ltd"_s, u"ÇAĞ"_s));
    EXPECT_TRUE(eslesir(u"Çağlar"_s, {}));
    EXPECT_TRUE(eslesir(u"HDMI KABLO"_s, u"hdmi"_s));
    EXPECT_TRUE(eslesir(u"hdmi kablo"_s, u"HDMI"_s));
    EXPECT_TRUE(eslesir(u"Rüzgâr"_s, u"rüzgar"_s));
    EXPECT_FALSE(eslesir(u"Işık"_s, u"is"_s));

    VtDosyasi d(":memory:", false);
    // The search text comes first, and one matching field among the rest is enough.
    EXPECT_TRUE(d.tek("SELECT 1 WHERE eslesir('hdmi', '8690', 'HDMI KABLO')"));
}

TEST(SiraBicimi, followsTheTurkishAlphabet)
{
    const QStringList sirali{"",     "1001 Çeşit", "Ak Un", "akar", "Akar Gıda", "Bora", "Cem",  "Çağlar", "Irmak",
                             "İnci", "Jale",       "ocak",  "Ömer", "Şahin",     "Tan",  "Uğur", "ÜNLÜ",   "Zara"};
    // Starts in reverse, so a comparison that does nothing can't pass.
    QStringList karisik(sirali.rbegin(), sirali.rend());
    std::sort(karisik.begin(), karisik.end(), [](auto &a, auto &b) { return siraBicimi(a) < siraBicimi(b); });
    EXPECT_EQ(karisik, sirali);

    VtDosyasi d(":memory:", false);
    d.komut("CREATE TABLE t(ad TEXT)");
    for (const QString &ad : QStringList(sirali.rbegin(), sirali.rend()))
        d.yaz("INSERT INTO t VALUES(?)", {ad});
    QStringList veritabaninda;
    for (const Satir &s : d.oku("SELECT ad FROM t ORDER BY ad COLLATE TURKCE"))
        veritabaninda << s[0].toString();
    EXPECT_EQ(veritabaninda, sirali);
}

TEST(BakiyeMetni, saysWhoOwes)
{
    // The letter stands in for the sign and follows the exact amount: 0.001 rounds to 0,00 but
    // still gets its B.
    EXPECT_EQ(bakiyeMetni(Ondalik::basamakli(12345, 1)), "1.234,50 B");
    EXPECT_EQ(bakiyeMetni(-12), "12,00 A");
    EXPECT_EQ(bakiyeMetni(0), "0,00");
    EXPECT_EQ(bakiyeMetni(Ondalik::basamakli(1, 3)), "0,00 B");
}
