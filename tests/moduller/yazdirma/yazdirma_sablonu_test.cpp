/*
 * Checks how a template merges the stored JSON with the defaults of its document type. A usable
 * setting replaces its default one by one, and the rest stay.
 */
#include "moduller/yazdirma/yazdirma_sablonu.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

static Satir satir(const QString &tur, const QString &ayarlar)
{
    return {{"id", "y1"}, {"belge_tur", tur}, {"kagit", "A5"}, {"ayarlar", ayarlar}};
}

TEST(YazdirmaSablonu, storedSettingsLieOverTheDefaultsOfTheirType)
{
    const auto s = YazdirmaSablonu::satirdan(satir("satis_faturasi", R"({"qr":true,"sutunlar":["ad","tutar"]})"));
    EXPECT_EQ(s.kagit, "A5");
    // qr comes from the stored text, while iban and imza are the defaults of an invoice.
    EXPECT_TRUE(s.ac("qr") && s.ac("iban") && !s.ac("imza"));
    EXPECT_EQ(s.sutunlar(), (QStringList{"ad", "tutar"}));
    EXPECT_EQ(s.kenar(), 12);
    EXPECT_EQ(s.baslik(), "");

    const YazdirmaSablonu irsaliye(u"satis_irsaliyesi"_s);
    EXPECT_TRUE(irsaliye.ac("iban") && irsaliye.ac("imza"));
    EXPECT_EQ(irsaliye.sutunlar(), (QStringList{"sira", "kod", "ad", "miktar", "birim"}));
    EXPECT_EQ(YazdirmaSablonu(u"satis_fisi"_s).kagit, "80mm");
}

TEST(YazdirmaSablonu, whatCantBeUsedLeavesTheDefaultStanding)
{
    // No text, no object, broken JSON, wrong types and values out of range: a margin of "12" as
    // text is ignored like one of 500, and none of them throws.
    for (const char *ayarlar : {"", "[1]", "{", R"({"kenar_mm":"12","yazi_boyu":null,"sutunlar":"ad"})",
                                R"({"kenar_mm":500,"yazi_boyu":0})"}) {
        const auto s = YazdirmaSablonu::satirdan(satir("satis_faturasi", ayarlar));
        EXPECT_EQ(s.kenar(), 12) << ayarlar;
        EXPECT_EQ(s.yaziBoyu(), 9) << ayarlar;
        EXPECT_EQ(s.sutunlar().size(), 7) << ayarlar;
    }
}
