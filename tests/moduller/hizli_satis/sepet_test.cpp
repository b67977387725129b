/*
 * Tests the basket by itself, without a window or a database: how a scanned text splits into code
 * and quantity, how the keypad acts on the selected line or the next product, and what VAT and
 * discount make of the total.
 */
#include "moduller/hizli_satis/sepet.h"

#include "deneme.h"

// The name serves as id and code too, so adding the same name again meets the same line. VAT is 20
// per cent; dahil says whether the price includes it.
static Satir urun(const QString &ad, const char *fiyat, bool dahil = true)
{
    return Satir({{"id", ad},
                  {"kod", ad},
                  {"ad", ad},
                  {"birim", "Adet"},
                  {"kdv_orani", 20},
                  {"satis1", fiyat},
                  {"satis1_dahil", int(dahil)}});
}

TEST(Sepet, aCodeMayBringItsQuantity)
{
    // Comma and dot both serve as the decimal sign. Five digits before the star, or none, make no
    // quantity, and the whole text stays the code.
    const std::tuple<const char *, const char *, const char *> okunanlar[] = {{"8690000000001", "8690000000001", ""},
                                                                              {"3*8690000000001", "8690000000001", "3"},
                                                                              {"2,5*ABC", "ABC", "2.5"},
                                                                              {"2.125* ABC", "ABC", "2.125"},
                                                                              {"12345*X", "12345*X", ""},
                                                                              {"*X", "*X", ""}};
    for (const auto &[metin, kod, miktar] : okunanlar) {
        const OkunanUrun o = barkodAyir(metin);
        EXPECT_EQ(o.kod, kod);
        EXPECT_EQ(o.miktar("kg"), Ondalik::coz(QString(miktar))) << metin;
    }
    // The unit decides what the dot means: 1 for kg, a thousand for pieces.
    EXPECT_EQ(barkodAyir("1.000*ABC").miktar("kg"), 1);
    EXPECT_EQ(barkodAyir("1.000*ABC").miktar("Adet"), 1000);
}

TEST(Sepet, theKeypadSetsTheSelectedLineOrTheNextProduct)
{
    Sepet s;
    const auto tusla = [&](const QStringList &tuslar) {
        for (const QString &t : tuslar)
            s.tus(t);
    };
    // Zero is refused as a quantity and stays an entry, until "C" clears it. The second comma
    // below is ignored.
    tusla({"0", "×"});
    EXPECT_EQ(s.giris(), "Giriş: 0");
    tusla({"C", ",", "5", ",", "×"});
    EXPECT_EQ(s.giris(), "Sonraki ürün: 0,5 ×");
    s.ekle(urun("Elma", "10"), {});
    EXPECT_EQ(s.adet(), ond(QString("0.5")));
    EXPECT_EQ(s.giris(), "");
    tusla({"3", "×"}); // right after a scan that line is the selected one
    EXPECT_EQ(s.adet(), 3);
    s.ekle(urun("Elma", "10"), {});
    EXPECT_EQ(s.hepsi().size(), 1);
    EXPECT_EQ(s.adet(), 4);
    tusla({"1", "2"});
    EXPECT_EQ(s.tus("↵"), "12");
    s.satildi();
    EXPECT_TRUE(s.bos());
}

TEST(Sepet, discountAndPricesComeToTheKurus)
{
    Sepet s;
    s.ekle(urun("Haric", "100", false), {});
    s.ekle(urun("Dahil", "54.90"), {}, 3);
    // 100 plus 20 per cent is 120, and 3 × 54.90 is 164.70.
    EXPECT_EQ(s.taslak("satis_fisi", {}).toplam().odenecek, ond(QString("284.70")));
    const QString id = s.taslak("satis_fisi", {}).id;
    EXPECT_EQ(s.taslak("satis_fisi", {}).id, id); // the same sale
    for (int beklenen : {5, 10, 15, 20, 0, 5}) {
        s.iskontoDegistir();
        EXPECT_EQ(s.iskonto(), beklenen);
    }
    // The changed discount makes it another sale.
    EXPECT_NE(s.taslak("satis_fisi", {}).id, id);
    // 284.70 less 5 per cent is 270.465, rounded up.
    EXPECT_EQ(s.taslak("satis_fisi", {}).toplam().odenecek, ond(QString("270.47")));
    // The line held one piece, so it goes.
    s.azalt(s.hepsi()[0].anahtar);
    EXPECT_EQ(s.hepsi().size(), 1);
}
