/*
 * Follows the unsent lines of one ticket through adding, changing and reducing, then checks the
 * JSON and the total they give. The lambda reads the lines back as "amount id note", so one
 * comparison covers order, quantity and note together.
 */
#include "moduller/restoran/adisyon_defteri.h"

#include "deneme.h"

namespace {
Satir urun(const char *id, const char *fiyat, const char *kdv, int dahil)
{
    return {{"id", id},         {"kod", QVariant()}, {"ad", "Pide"},         {"birim", QVariant()},
            {"kdv_orani", kdv}, {"satis1", fiyat},   {"satis1_dahil", dahil}};
}
} // namespace

TEST(AdisyonDefteri, whatIsTappedAgainIsOneMoreOfIt)
{
    Kap kap;
    const auto defter = std::make_shared<AdisyonDefteri>(kap, "masa", "");
    const auto yeniler = [&] {
        QStringList sonuc;
        for (const YeniKalem &k : defter->yeniler())
            sonuc << Bicim::miktar(k.miktar) + ' ' + k.stok.metin("id") + ' ' + k.not_;
        return sonuc;
    };
    const Satir pide = urun("pide", "100", "20", 0);
    const QString ilk = defter->ekle(pide);
    defter->ekle(urun("ayran", "0.333", "8.5", 0));
    defter->ekle(pide);
    EXPECT_EQ(yeniler(), (QStringList{"2 pide ", "1 ayran "}));
    defter->degistir(ilk, ond(QString("2.5")), "Acısız");
    defter->ekle(pide); // no longer the same
    defter->azalt(ilk);
    EXPECT_EQ(yeniler(), (QStringList{"1,5 pide Acısız", "1 ayran ", "1 pide "}));
    // The line goes from 1.5 to 0.5 here, and the next reduction removes it instead of going below
    // zero.
    defter->azalt(ilk);
    defter->azalt(ilk); // less than one is left
    EXPECT_EQ(yeniler(), (QStringList{"1 ayran ", "1 pide "}));

    const QJsonObject ayran = defter->yeniler()[0].json();
    // Tax is added with the exact rate: 0.333 * 1.085 = 0.361305, sent as 0.3613, although the
    // rate itself goes out as 8.
    EXPECT_EQ(ayran["fiyat"], "0.3613");
    EXPECT_EQ(ayran["kdv_orani"], 8);
    EXPECT_EQ(ayran["miktar"], "1.0000");
    EXPECT_EQ(ayran["kod"], "");
    EXPECT_EQ(defter->yeniler()[1].json()["fiyat"], "120.0000");
    EXPECT_EQ(defter->yeniToplam(), ond(QString("120.36")));
}
