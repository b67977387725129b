/*
 * Checks first-in-first-out costing of meat and the sharing of an operation's cost among its
 * outputs, without a database. The helpers hareket and stok turn days, kilos and lira into
 * movements and run them through fifoHesapla, which gives back the lots of each stock and the
 * pieces taken from them. The earlier tests use figures small enough to work out by hand. The last
 * one feeds random movements to a second, plain reckoning in decimals and compares the totals.
 */
#include "moduller/kesimhane/kesim_hesap.h"

#include <gtest/gtest.h>

#include <QRandomGenerator>

#include <deque>

static Ondalik o(const char *metin) { return *Ondalik::coz(QString(metin)); }

// Quantities are whole ten-thousandths of a kilo and amounts whole hundredths of a lira: 100 kg
// for 5000 lira become 1'000'000 and 500'000. The hour is fixed, so movements of one day have the
// same time.
static FifoHareketi hareket(int gun, bool giris, qint64 kg, qint64 lira, int parti = -1, int islem = -1)
{
    return {.an = fifoAni(QString("2024-05-%1 10:00:00").arg(gun, 2, 10, QChar('0'))),
            .miktar = kg * 10'000,
            .tutar = lira * 100,
            .parti = parti,
            .islem = islem,
            .giris = giris};
}
static StokLotlari stok(std::vector<FifoHareketi> hareketler) { return fifoHesapla(std::move(hareketler)).lotlar[0]; }

TEST(KesimHesap, GoodsThatCameFirstGoFirst)
{
    // The sale stands first in the list but is dated last, so the order has to come from the time.
    // Its 150 kg take 100 at 50.00 and 50 at 60.00.
    const FifoSonucu s =
        fifoHesapla({hareket(3, false, 150, 0), hareket(1, true, 100, 5000), hareket(2, true, 100, 6000)});
    ASSERT_EQ(s.parcalar.size(), 2u);
    EXPECT_EQ(s.parcalar[0].kg, 1'000'000);
    EXPECT_EQ(s.parcalar[0].maliyet, 500'000);
    EXPECT_EQ(s.parcalar[1].kg, 500'000);
    EXPECT_EQ(s.parcalar[1].maliyet, 300'000);
    EXPECT_EQ(s.lotlar[0].kalanKg(), Ondalik(50));
    EXPECT_EQ(s.lotlar[0].kalanDeger(), Ondalik(3000));
    EXPECT_EQ(s.lotlar[0].lotlar[1].tarih(), QDate(2024, 5, 2));
}

TEST(KesimHesap, WhatGoesInIsPricedFromWhatIsThere)
{
    const StokLotlari s = stok({hareket(1, true, 100, 5000), hareket(2, true, 100, 6000)});
    // 100 kg at 50.00, 100 at 60.00 and the missing 50 at 60.00 again: 5000 + 6000 + 3000.
    EXPECT_EQ(s.onizleme(250), Ondalik(14000)) << "what isn't there costs what the newest did";
    EXPECT_EQ(s.onizleme(o("0.333")), o("16.65"));
    EXPECT_EQ(s.onizleme(0), Ondalik());
    EXPECT_EQ(StokLotlari().onizleme(5), Ondalik());
    EXPECT_EQ(stok({hareket(1, true, 10, 400), hareket(2, true, 10, 0)}).kalanDeger(), Ondalik(800))
        << "without an amount it costs what it did before";
}

TEST(KesimHesap, MeatSoldBeforeItIsCutIsTakenOffOnce)
{
    const FifoSonucu s =
        fifoHesapla({hareket(1, false, 10, 0), hareket(2, true, 4, 40, 7), hareket(3, true, 8, 80, 8)});
    // The first 4 kg go whole to the 10 kg owed and 6 of the next 8 follow, so 2 kg stay.
    EXPECT_EQ(s.lotlar[0].kalanKg(), Ondalik(2));
    ASSERT_EQ(s.parcalar.size(), 2u) << "all of it has come in";
    EXPECT_EQ(s.lotlar[0].lotlar[size_t(s.parcalar[0].lot)].parti, 7);
    EXPECT_EQ(s.lotlar[0].lotlar[size_t(s.parcalar[1].lot)].parti, 8);
}

TEST(KesimHesap, MeatKeepsItsBatchThroughChillingAndCutting)
{
    // Card 0 is the carcass, 1 the leg, 2 the steak. Batch 4 comes in last: its invoice was late.
    std::vector<FifoHareketi> h{hareket(1, true, 60, 6000, 3),    hareket(2, true, 95, 6000, -1, 0),
                                hareket(2, false, 100, 0, -1, 0), hareket(3, true, 50, 6000, -1, 1),
                                hareket(3, false, 95, 0, -1, 1),  hareket(4, true, 20, 3000, -1, 2),
                                hareket(4, false, 25, 0, -1, 2),  hareket(9, true, 5, 500, 4)};
    h[3].stok = h[6].stok = 1;
    h[5].stok = 2;
    const FifoSonucu s = fifoHesapla(h);
    EXPECT_EQ(s.lotlar[0].lotlar[1].parti, 3) << "chilled";
    EXPECT_EQ(s.lotlar[1].lotlar[0].parti, 3) << "cut";
    EXPECT_EQ(s.lotlar[2].lotlar[0].parti, 3) << "and cut again";

    h[0].parti = -1;
    // 150 kg cover the 40 that were missing when 100 were chilled from 60, and the batch has to
    // travel from there through both cuts to the steak.
    h[7].miktar = 1'500'000;
    EXPECT_EQ(fifoHesapla(h).lotlar[2].lotlar[0].parti, 4) << "known as soon as what was missing has come in";
}

TEST(KesimHesap, ACarcassIsNotChilledFromItsOwnColdWeight)
{
    std::vector<FifoHareketi> h{hareket(1, true, 95, 9500, -1, 0), hareket(1, false, 100, 0, -1, 0)};
    EXPECT_EQ(stok(h).kalanKg(), Ondalik()) << "as long as it never came in";
    h.push_back(hareket(2, true, 110, 8800)); // entered after it was chilled
    // Of the 110 kg at 80.00, 100 go to the chilling and 10 stay, worth 800; the 95 chilled kilos
    // keep their 9500.
    EXPECT_EQ(stok(h).kalanDeger(), Ondalik(9500 + 800));
}

TEST(KesimHesap, CostIsSharedByWeightAndValue)
{
    const MaliyetSatiri fire{.fire = true, .katsayi = 1, .kg = 10};
    const auto satir = [](int kg, const char *katsayi) { return MaliyetSatiri{.katsayi = o(katsayi), .kg = kg}; };
    // Shares follow kg times katsayi: 30 x 2 against 20 x 1 gives 750 and 250. Waste and a zero
    // coefficient get nothing, and the last row takes the odd 0.01 of three equal thirds.
    const struct {
        QList<MaliyetSatiri> satirlar;
        QList<Ondalik> paylar;
    } durumlar[] = {
        {{satir(30, "1"), satir(20, "1"), fire}, {600, 400, 0}},
        {{satir(30, "2"), satir(20, "1"), fire}, {750, 250, 0}},
        {{satir(1, "1"), satir(1, "1"), satir(1, "1")}, {o("333.33"), o("333.33"), o("333.34")}},
        {{satir(10, "1"), satir(5, "0")}, {1000, 0}},
        {{satir(10, "0"), fire}, {0, 0}},
        {{}, {}},
    };
    for (const auto &d : durumlar)
        EXPECT_EQ(maliyetDagit(1000, d.satirlar), d.paylar);
}

// The same with decimals of any length, lot by lot, as one would do it on paper.
TEST(KesimHesap, WholeNumbersGiveWhatDecimalsWould)
{
    QRandomGenerator rastgele(20240305);
    for (int tur = 0; tur < 60; ++tur) {
        struct KagitLotu {
            Ondalik kalan;
            Ondalik birim;
        };
        std::deque<KagitLotu> lotlar;
        Ondalik eksik;
        Ondalik sonBirim;
        Ondalik enYeni;
        std::vector<FifoHareketi> hareketler;
        for (int i = 0; i < 300; ++i) {
            // Slightly more comes in than goes out, so a run can meet both shortages and
            // leftovers.
            const bool giris = rastgele.bounded(100) < 52;
            const qint64 miktar = rastgele.bounded(1, 4'000'000);
            // About one movement in nine has no amount, which puts the rule of the previous price
            // to work.
            const qint64 tutar = rastgele.bounded(9) ? rastgele.bounded(100'000'000) : 0;
            hareketler.push_back({.an = i + 1, .miktar = miktar, .tutar = tutar, .giris = giris});
            Ondalik kg = Ondalik::basamakli(miktar, 4);
            if (giris) {
                Ondalik birim = Ondalik::basamakli(tutar, 2).bol(kg, 12);
                birim = birim.sifir() ? sonBirim : birim;
                sonBirim = enYeni = birim;
                // A shortage is settled before the new lot counts as stock; a lot used up this way
                // is still kept, with nothing in it.
                const Ondalik al = std::min(kg, eksik);
                eksik -= al;
                lotlar.push_back({kg - al, birim});
                continue;
            }
            for (KagitLotu &lot : lotlar) {
                const Ondalik al = std::min(lot.kalan, kg);
                lot.kalan -= al;
                kg -= al;
            }
            eksik += kg;
        }
        Ondalik kalan;
        Ondalik deger;
        const Ondalik istenen = Ondalik::basamakli(rastgele.bounded(30'000'000), 3);
        Ondalik sira = istenen;
        Ondalik onizleme;
        for (const KagitLotu &lot : lotlar) {
            kalan += lot.kalan;
            // The value is finished lot by lot before it is added, the preview only once after the
            // sum. The exact comparisons below depend on both orders.
            deger += (lot.kalan * lot.birim).y(2);
            const Ondalik al = std::min(lot.kalan, sira);
            onizleme += al * lot.birim;
            sira -= al;
        }
        onizleme += sira * enYeni;

        const StokLotlari s = stok(hareketler);
        ASSERT_EQ(s.kalanKg(), kalan) << tur;
        ASSERT_EQ(s.kalanDeger(), deger) << tur;
        ASSERT_EQ(s.onizleme(istenen), onizleme.y(2)) << tur;
    }
}
