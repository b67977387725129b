/*
 * Tests the reading side of stock cards: the list with its sums and prices, the lookup by scanned
 * text and the choice of a warehouse. The fixture writes cards, barcodes and movements straight
 * into the tables, including deleted rows and ones of another company, and the queries must leave
 * the wrong ones out. Quantity and average cost are not stored on a card but worked out from its
 * movements at each read. The tests therefore change rows and read again.
 */
#include "moduller/stok/stoklar.h"

#include "sirket.h"

namespace {
class StoklarDeneme : public Sirket {
protected:
    void stok(const QString &id, const QString &ad, const Alanlar &diger = {})
    {
        Alanlar alanlar{{"id", id}, {"kod", "K-" + id}, {"ad", ad}, {"birim", "Adet"}};
        // koy sets a column by name, so a value from diger takes the place of a default such as
        // kod.
        for (const auto &[sutun, deger] : diger)
            alanlar.koy(sutun, deger);
        ekle("stoklar", alanlar);
    }
    void barkod(const QString &stokId, const QString &barkod, const Alanlar &diger = {})
    {
        // Card and barcode together make the id, so two cards can have the same barcode.
        Alanlar alanlar{{"id", stokId + barkod}, {"stok_id", stokId}, {"barkod", barkod}};
        alanlar << diger;
        ekle("stok_barkodlari", alanlar);
    }
    void hareket(const QString &stokId, const QString &depo, int yon, const QString &miktar, const QString &tutar,
                 int maliyete, int silindi = 0)
    {
        ekle("stok_hareketleri", {{"id", QString::number(++sayac)},
                                  {"stok_id", stokId},
                                  {"depo_id", depo},
                                  {"tarih", "2024-05-01 10:00:00"},
                                  {"yon", yon},
                                  {"islem_turu", "manuel"},
                                  {"miktar", miktar},
                                  {"tutar", tutar},
                                  {"maliyete_ekle", maliyete},
                                  {"silindi", silindi}});
    }
    // Each card as its id, quantity and average cost.
    QStringList ozet(const StokSuzgeci &suzgec = {})
    {
        QStringList sonuc;
        for (const Satir &s : bekle(v.okumaIsi([=](VtDosyasi &d) { return stokSorgusu(d, "s1", suzgec); })))
            sonuc << s.metin("id") + ' ' + stokMiktar(s).metin() + ' ' + ortalamaMaliyet(s).metin();
        // Sorted by text, so the expected lists don't depend on the order of the query.
        sonuc.sort();
        return sonuc;
    }
    QString bul(const QString &aranan) { return bekle(stokBul(kap, aranan)).metin("id"); }

    int sayac = 0;
};
} // namespace

TEST_F(StoklarDeneme, quantityAndCostAreSumsOfTheMovements)
{
    stok("a", "Ayran");
    stok("b", "Bal", {{"aktif", 0}});
    stok("c", "Ceviz");
    stok("d", "Silinen", {{"silindi", 1}});
    bekle(v.satirYaz("stoklar", {{"id", "x"}, {"sirket_id", "s2"}, {"kod", "x"}, {"ad", "x"}, {"birim", "Adet"}}));
    hareket("a", "merkez", 1, "0.1000", "4.00", 1);
    hareket("a", "merkez", 1, "2.9000", "6.00", 1);
    hareket("a", "merkez", 1, "5.0000", "900.00", 0); // a transfer or a count: no cost
    // What goes out never counts into the cost, even with the flag set, so the 80.00 has no
    // effect.
    hareket("a", "sube", -1, "1.2500", "80.00", 1);
    hareket("a", "sube", 1, "3.0000", "2.00", 1);
    hareket("a", "merkez", 1, "7.0000", "7.00", 1, 1);
    hareket("b", "sube", -1, "2.0000", "5.00", 0);
    // Quantity of a: 0.1 + 2.9 + 5 − 1.25 + 3 = 9.75, without the deleted 7. Cost: (4 + 6 + 2) /
    // (0.1 + 2.9 + 3) = 2. With no receipt that counts, the cost is 0 and nothing is divided by
    // zero.
    EXPECT_EQ(ozet(), (QStringList{"a 9.75 2", "b -2 0", "c 0 0"}));
    // A warehouse limits the movements and not the cards, so b and c stay with 0. For a the cost
    // is 10 / 3.
    EXPECT_EQ(ozet({.depoId = "merkez"}), (QStringList{"a 8 3.333333", "b 0 0", "c 0 0"}));
    // Naming an id doesn't bring back a deleted card or show one of another company.
    EXPECT_EQ(ozet({.depoId = "sube", .idler = QStringList{"a", "d", "x"}}), QStringList{"a 1.75 0.666667"});
}

TEST_F(StoklarDeneme, anAbsurdQuantityHidesNoCard)
{
    stok("a", "Ayran");
    stok("b", "Bal");
    hareket("a", "merkez", 1, "86900000000178690000000017.0000", "86900000000178690000000017.00", 1);
    hareket("a", "merkez", 1, "1.0000", "4.00", 1);
    hareket("b", "merkez", 1, "2.0000", "4.00", 1);
    // a comes first in the sorted list and is left out: only the other card's result is fixed
    // here.
    EXPECT_EQ(ozet().mid(1), QStringList{"b 2 2"});
    hareket("b", "merkez", 1, "998.0000", "996.00", 1);
    const Satir bal = bekle(v.okumaIsi([](VtDosyasi &d) { return stokOku(d, "s1", "b"); }));
    // The sums are whole numbers, in ten-thousandths for quantity and hundredths for money: 1000
    // pieces are 10000000 and 1000 lira are 100000. As text they must not turn into a form like
    // 1e+07.
    EXPECT_EQ(bal.metin("giris_m") + ' ' + bal.metin("mal_k"), "10000000 100000") << "whole numbers, as text too";
}

TEST_F(StoklarDeneme, onlyTheFirstPricesInLiraAreShown)
{
    stok("a", "Ayran");
    int id = 0;
    const auto fiyat = [&](const char *tur, int no, const char *doviz, const char *fiyat, int silindi) {
        ekle("stok_fiyatlari", {{"id", QString::number(++id)},
                                {"stok_id", "a"},
                                {"tur", tur},
                                {"fiyat_no", no},
                                {"doviz_kod", doviz},
                                {"fiyat", fiyat},
                                {"kdv_dahil", 1},
                                {"silindi", silindi}});
    };
    const auto fiyatlar = [&] {
        const Satir s = bekle(v.okumaIsi([](VtDosyasi &d) { return stokSorgusu(d, "s1")[0]; }));
        return QVariantList{s["satis1"], s["satis1_dahil"], s["alis1"], s["barkodlar"]};
    };
    fiyat("satis", 2, "TRY", "1.000000", 0);
    fiyat("satis", 1, "USD", "2.000000", 0);
    fiyat("alis", 1, "TRY", "3.000000", 1);
    // A second price, a dollar price and a deleted one don't stand in for the first lira price.
    // All four values stay null.
    EXPECT_EQ(fiyatlar(), QVariantList(4));
    fiyat("satis", 1, "TRY", "4.500000", 0);
    fiyat("alis", 1, "TRY", "5.000000", 0);
    barkod("a", "869");
    barkod("a", "870");
    barkod("a", "871", {{"silindi", 1}});
    EXPECT_EQ(fiyatlar(), (QVariantList{"4.500000", 1, "5.000000", "869 870"}));
}

TEST_F(StoklarDeneme, aScannerFindsTheCardWithExactlyThisText)
{
    stok("c", "Çay", {{"kod", "869"}});
    stok("d", "Dut");
    stok("s", "Ceviz", {{"silindi", 1}});
    barkod("c", "555");
    barkod("d", "869");
    barkod("d", "777", {{"silindi", 1}});
    barkod("s", "888");
    EXPECT_EQ(bul(" 555 "), "c");
    EXPECT_EQ(bul("K-d"), "d");
    // Code and barcode have equal rank, so Çay comes before Dut by name.
    EXPECT_EQ(bul("869"), "c") << "one card's barcode is the other's code: the first by name";
    stok("p", "Acı Biber", {{"aktif", 0}});
    barkod("p", "555");
    barkod("p", "556");
    // By name Acı Biber would come first, but active cards go before passive ones. 556 belongs to
    // no active card, so there the passive one is found.
    EXPECT_EQ(bul("555"), "c") << "a card out of use gives way";
    EXPECT_EQ(bul("556"), "p");
    // No part of a barcode, no deleted barcode or card, no other case of a code and no empty text
    // finds anything.
    for (const char *aranan : {"55", "777", "888", "k-d", ""})
        EXPECT_EQ(bul(aranan), "") << aranan;
    hareket("c", "merkez", 1, "3.0000", "1.00", 1);
    EXPECT_EQ(stokMiktar(bekle(stokBul(kap, "555"))), Ondalik(3));
}

TEST_F(StoklarDeneme, aCardsOwnWarehouseIsProposedWhileItIsInUse)
{
    const Satir sube{{"varsayilan_depo_id", "sube"}};
    ekle("depolar", {{"id", "eski"}, {"ad", "Ana"}, {"aktif", 0}});
    ekle("depolar", {{"id", "merkez"}, {"ad", "Merkez"}});
    ekle("depolar", {{"id", "sube"}, {"ad", "Şube"}});
    // Asks both forms of varsayilanDepo, the one inside a database read and the one on kap. The
    // second may follow a change with a delay, so it is waited for.
    const auto onerilen = [&](const Satir &stok, const QString &beklenen) {
        const QString yazimda = bekle(v.okumaIsi([=](VtDosyasi &d) { return varsayilanDepo(d, "s1", stok); }));
        return yazimda == beklenen && olunca([&] { return varsayilanDepo(kap, stok) == beklenen; });
    };
    EXPECT_TRUE(onerilen(sube, "sube"));
    // Without a warehouse of its own the card gets one in use: Ana is passive, so it is Merkez.
    EXPECT_TRUE(onerilen({}, "merkez"));
    bekle(v.satirGuncelle("depolar", "sube", {{"aktif", 0}}));
    EXPECT_TRUE(onerilen(sube, "merkez"));
    // The warehouse is made active again here, so that its deletion alone rules it out.
    bekle(v.satirGuncelle("depolar", "sube", {{"aktif", 1}, {"silindi", 1}}));
    bekle(v.satirGuncelle("depolar", "merkez", {{"aktif", 0}}));
    // With no warehouse left in use the answer is an empty id, which callers must expect.
    EXPECT_TRUE(onerilen(sube, ""));
}
