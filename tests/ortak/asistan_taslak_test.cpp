/*
 * Checks that al() hands out a draft by its key, in whatever order they were put, and gives
 * nothing the second time.
 */
#include "deneme.h"
#include "ortak/asistan_taslak.h"

using namespace Qt::StringLiterals;

TEST(AsistanTaslaklari, aDraftIsTakenOnce)
{
    AsistanTaslaklari taslaklar;
    const QString ilk = taslaklar.koy({{u"no"_s, 1}});
    const QString ikinci = taslaklar.koy({{u"no"_s, 2}});
    EXPECT_TRUE(ilk.startsWith(u"ai"));
    EXPECT_EQ(taslaklar.al(ikinci), (QJsonObject{{u"no"_s, 2}}));
    EXPECT_EQ(taslaklar.al(ilk), (QJsonObject{{u"no"_s, 1}}));
    EXPECT_FALSE(taslaklar.al(ilk));
}
