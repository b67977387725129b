/*
 * Runs the query layer against a new SQLite file in a temporary directory and checks how bound
 * values reach SQL, how stored numbers come back as decimals and when a watched query runs again.
 * The fixture's members are declared in the order they need each other: directory, database,
 * query.
 */
#include "cekirdek/veritabani/yerel_veritabani.h"
#include "deneme.h"
#include "ortak/sorgu.h"

#include <QTemporaryDir>

using namespace Qt::StringLiterals;

namespace {
class SorguDeneme : public testing::Test {
protected:
    QTemporaryDir klasor;
    YerelVeritabani vt{klasor.filePath("deneme.sqlite")};
    Sorgu sorgu{vt};
};
} // namespace

TEST_F(SorguDeneme, bindsValuesByTheirTypes)
{
    // Joining typeof() to the value shows both in one text: true arrives as integer 1, a decimal
    // as text without its trailing zero. A null QString is bound as empty text; only the invalid
    // QVariant becomes NULL.
    const auto satir = bekle(sorgu.tek("SELECT ?1 IS NULL AS bos, typeof(?2) || ?2 AS dogru, typeof(?3) || ?3 AS sayi,"
                                       " typeof(?4) || ?4 AS ondalik, typeof(?5) || ?5 AS bosMetin",
                                       {QVariant(), true, 7, Ondalik::basamakli(1250, 2), QString()}));
    ASSERT_TRUE(satir);
    EXPECT_EQ(satir->hepsi(), (QVariantList{1, u"integer1"_s, u"integer7"_s, u"text12.5"_s, u"text"_s}));
    EXPECT_FALSE(bekle(sorgu.tek("SELECT 1 WHERE 0")));
    EXPECT_THROW(bekle(sorgu.oku("SELECT yok FROM kasalar")), VeritabaniHatasi);
}

TEST_F(SorguDeneme, givesSumsAsDecimals)
{
    // Cells count the smallest unit, two places for tl and four for adet. Fractions round away
    // from zero at the half, so 99.5 becomes 100 and -0.5 becomes -1.
    const std::tuple<QVariant, const char *, const char *> durumlar[] = {
        {123456, "1234.56", "12.3456"}, {u" -250 "_s, "-2.5", "-0.025"}, {99.5, "1", "0.01"},
        {-0.5, "-0.01", "-0.0001"},     {QVariant(), "0", "0"},          {u"12.5"_s, "0", "0"},
        {u"abc"_s, "0", "0"},
    };
    for (const auto &[hucre, tl, adet] : durumlar) {
        EXPECT_EQ(Sorgu::tl(hucre).metin(), QLatin1String(tl));
        EXPECT_EQ(Sorgu::adet(hucre).metin(), QLatin1String(adet));
    }
}

TEST_F(SorguDeneme, aWatchedQueryFollowsItsOwnTablesAlone)
{
    const auto say = [](const char *tablo) { return QByteArray("SELECT COUNT(*) AS n FROM ") + tablo; };
    const auto izlenen = sorgu.izle(say("yerel_ayarlar"), {"yerel_ayarlar", "boyle_tablo_yok"});
    const auto sagir = sorgu.izle(say("yerel_ayarlar"), {"kasalar"});
    ASSERT_TRUE(olunca([&] { return izlenen->yuklendi() && sagir->yuklendi(); }));
    bekle(vt.ayarYaz("deneme", "1"));
    ASSERT_TRUE(olunca([&] { return izlenen->deger().first().sayi("n") == 1; }));
    EXPECT_EQ(sagir->deger().first().sayi("n"), 0);
}
