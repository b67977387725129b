/*
 * Checks the arithmetic of an invoice without a database, from one line through its conversion
 * into lira to the totals of a document. The expected figures fix where rounding happens, so a
 * change in the order of the steps shows up as a kuruş of difference.
 */
#include "moduller/fatura/fatura_hesap.h"

#include <gtest/gtest.h>

// For literals that surely parse, as the result is dereferenced without a check.
static Ondalik o(const char *metin) { return *Ondalik::coz(QString(metin)); }

static std::string sonuc(const SatirSonucu &s)
{
    return QStringList{s.netFiyat.metin(), s.brut.m(2),     s.iskontoTutar.m(2),
                       s.matrah.m(2),      s.kdvTutar.m(2), s.toplam.m(2)}
        .join(' ')
        .toStdString();
}

TEST(FaturaHesap, roundsALineInItsOrder)
{
    // A line without a rate has 20 % VAT. First case: 10 / 1.2 gives 8.3333, times 3 is 25.00, and
    // VAT is taken from that rounded amount.
    const std::tuple<SatirGirdisi, const char *> durumlar[] = {
        {{.miktar = 3, .fiyat = 10, .kdvDahil = true}, "8.3333 25.00 0.00 25.00 5.00 30.00"},
        {{.miktar = 3, .fiyat = 10, .kdvDahil = true, .iskonto = 10}, "8.3333 25.00 2.50 22.50 4.50 27.00"},
        {{.miktar = 2, .fiyat = o("1.2345678"), .kdvDahil = true, .kdv = 0}, "1.234568 2.47 0.00 2.47 0.00 2.47"},
        {{.miktar = 10, .fiyat = 125, .iskonto = 10}, "125 1250.00 125.00 1125.00 225.00 1350.00"},
        {{.miktar = 1, .fiyat = o("1.25"), .kdv = 10}, "1.25 1.25 0.00 1.25 0.13 1.38"}, // half away from zero
        {{.miktar = 1, .fiyat = 100, .iskonto = 100}, "100 100.00 100.00 0.00 0.00 0.00"},
    };
    for (const auto &[girdi, beklenen] : durumlar)
        EXPECT_EQ(sonuc(FaturaHesap::cekirdek(girdi)), beklenen);
}

TEST(FaturaHesap, aForeignLineAddsUpInBothCurrencies)
{
    // VAT in lira is the foreign VAT converted, 5.99 × 36.515 = 218.72, not 20 % of 1094.35, which
    // would be 218.87. The total is the sum of the rounded parts.
    const SatirHesabi h = FaturaHesap::satir({.miktar = 3, .fiyat = o("9.99"), .tevkifatOrani = 50}, o("36.515"));
    EXPECT_EQ(sonuc(*h.doviz), "9.99 29.97 0.00 29.97 5.99 35.96");
    EXPECT_EQ(sonuc(h.tl), "364.7849 1094.35 0.00 1094.35 218.72 1313.07");
    EXPECT_EQ(h.tevkifatTutar.m(2), "109.36");
    EXPECT_EQ(h.dovizTevkifat.m(2), "3.00");
}

TEST(FaturaHesap, totalsAreGroupedByVatAndLessWhatIsWithheld)
{
    // A quantity that isn't given is 1. The sum is 27.06 + 150.00 + 11.00 = 188.06.
    const BelgeToplami t = FaturaHesap::toplam({{.fiyat = o("22.55"), .tevkifatOrani = 50},
                                                {.miktar = o("1.5"), .fiyat = 100, .kdv = 0},
                                                {.fiyat = 10, .kdv = 10}});
    EXPECT_EQ(t.genelToplam.m(2), "188.06");
    EXPECT_EQ(t.tevkifatToplam.m(2), "2.26"); // half of 4.51
    EXPECT_EQ(t.odenecek.m(2), "185.80");
    EXPECT_EQ(t.miktarToplam.m(4), "3.5000");
    QList<int> oranlar;
    for (const KdvSatiri &k : t.kdvSatirlari)
        oranlar << k.oran;
    // Ascending, whatever the order of the lines.
    EXPECT_EQ(oranlar, (QList{0, 10, 20}));
    EXPECT_FALSE(t.dovizOdenecek);

    // A producer's receipt in euro: what is kept back counts in both currencies.
    const BelgeToplami m = FaturaHesap::toplam({{.miktar = 10, .fiyat = 10, .kdv = 0}}, Ondalik(40), {2, 1});
    EXPECT_EQ(m.stopajTutar.m(2), "80.00");
    EXPECT_EQ(m.sgkTutar.m(2), "40.00");
    EXPECT_EQ(m.odenecek.m(2), "3880.00");
    EXPECT_EQ(m.dovizOdenecek->m(2), "97.00");
    EXPECT_EQ(m.dovizGenelToplam->m(2), "100.00");

    EXPECT_EQ(FaturaHesap::toplam({}).odenecek, 0);
}
