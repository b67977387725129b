/*
 * Reads account statements and checks their running balance, their order and the document lines
 * set in below the movements. The tests write rows for the account "ali", ask with a question
 * based on May 2024 and boil the answer down to short texts or ids. Amounts go in as decimal text
 * and come back as whole hundredths, so 100.10 is expected as 10010.
 */
#include "moduller/cari/ekstre.h"

#include "sirket.h"

namespace {
class EkstreDeneme : public Sirket {
protected:
    void hareket(const QString &id, const QString &tarih, const QString &borc, const QString &alacak,
                 const QString &tur = "nakit")
    {
        // The id also serves as olusturma, so among movements of one day the lower id counts as
        // written earlier.
        ekle("cari_hareketleri", {{"id", id},
                                  {"cari_id", "ali"},
                                  {"tarih", tarih},
                                  {"vade", tarih},
                                  {"islem_turu", tur},
                                  {"borc", borc},
                                  {"alacak", alacak},
                                  {"olusturma", id},
                                  {"kaynak_tur", tur == "fatura" ? "belge" : "tahsilat"},
                                  {"kaynak_id", id}});
    }
    Ekstre oku(const EkstreSorusu &soru)
    {
        // The question is captured by value, so the job does not depend on the caller's reference
        // staying alive.
        return bekle(v.okumaIsi([soru](VtDosyasi &d) { return ekstreOku(d, soru); }));
    }
    const EkstreSorusu mayis{.cariId = "ali", .ilk = {2024, 5, 1}, .son = {2024, 5, 31}};
};

// A movement becomes its id and the balance after it; a document line becomes its text alone,
// since it moves no balance.
QStringList ozet(const Ekstre &e)
{
    QStringList sonuc;
    for (const EkstreSatiri &s : e.satirlar)
        sonuc << (s.belgeSatiri.isEmpty() ? QString("%1 %2").arg(s.id).arg(s.bakiye) : s.belgeSatiri);
    return sonuc;
}
} // namespace

TEST_F(EkstreDeneme, theBalanceRunsOnFromWhatWasCarriedOver)
{
    // One day before the range, so it shows up in the carried-over amount and not as a line.
    // Movement 5, one day after the range, must leave no trace at all.
    hareket("1", "2024-04-30", "100.10", "0.00");
    hareket("3", "2024-05-01", "0.00", "30.05");
    hareket("2", "2024-05-01", "0.20", "0.00", "fatura"); // written first, so it stands first
    hareket("4", "2024-05-31", "0.00", "100.00", "dekont");
    hareket("5", "2024-06-01", "999.00", "0.00");

    const Ekstre e = oku(mayis);
    EXPECT_EQ(e.devir, 10010);
    // 10010 + 20 = 10030, then 10030 - 3005 = 7025, then 7025 - 10000 = -2975. The last movement
    // falls on the closing day, which still belongs to the range.
    EXPECT_EQ(ozet(e), (QStringList{"2 10030", "3 7025", "4 -2975"}));
    EXPECT_EQ(e.sonBakiye(), -2975);

    EkstreSorusu nakit = mayis;
    nakit.islemTuru = "nakit";
    // The invoice and the "dekont" drop out of the balance as well as out of the lines: 10010 -
    // 3005 = 7005.
    EXPECT_EQ(ozet(oku(nakit)), QStringList{"3 7005"});
}

TEST_F(EkstreDeneme, theLinesOfADocumentStandBelowItsMovement)
{
    constexpr int belge = 501; // more than one statement takes
    bekle(v.yazimda([this]() -> Gorev<> {
        for (int i = 0; i < belge; ++i) {
            // Padded to three digits because the id is also the sort text: without it "b10" would
            // stand before "b2", and b500 would not be last.
            const QString id = QString("b%1").arg(i, 3, 10, QChar('0'));
            co_await v.satirYaz("cari_hareketleri", {{"id", id},
                                                     {"sirket_id", "s1"},
                                                     {"cari_id", "ali"},
                                                     {"tarih", "2024-05-02"},
                                                     {"vade", "2024-05-02"},
                                                     {"islem_turu", "fatura"},
                                                     {"kaynak_tur", "belge"},
                                                     {"kaynak_id", id},
                                                     {"borc", "1.00"},
                                                     {"olusturma", id}});
            for (int sira : {2, 1})
                co_await v.satirYaz("belge_satirlari", {{"id", id + QString::number(sira)},
                                                        {"belge_id", id},
                                                        {"sira", sira},
                                                        {"satir_tipi", "stok"},
                                                        {"girilen_fiyat", "1"},
                                                        {"kdv_orani", "20"},
                                                        {"kdv_tutar", "1"},
                                                        {"ara_tutar", "1"},
                                                        {"ad", QString("Ürün %1").arg(sira)},
                                                        {"miktar", "2.5000"},
                                                        {"birim", "Kg"},
                                                        {"net_fiyat", "1234.500000"},
                                                        {"toplam", "3086.25"}});
        }
    }));
    EkstreSorusu soru = mayis;
    soru.belgeSatirlari = true;
    const Ekstre e = oku(soru);
    // The 1002 document lines do not count as movements.
    EXPECT_EQ(e.hareketSayisi, belge);
    EXPECT_EQ(e.borc, belge * 100);
    // The last movement has its two lines right below it, and its balance is the sum of all 501
    // movements of 1.00. Quantity and prices appear in Turkish notation without needless zeros in
    // the quantity: 2.5000 becomes 2,5 and 1234.500000 becomes 1.234,50.
    EXPECT_EQ(ozet(e).last(3), (QStringList{"b500 50100", "   ↳ Ürün 1 · 2,5 Kg × 1.234,50 = 3.086,25",
                                            "   ↳ Ürün 2 · 2,5 Kg × 1.234,50 = 3.086,25"}));
}

TEST_F(EkstreDeneme, aPaymentStandsBelowTheInvoiceThatItCameWith)
{
    // Date and olusturma are equal, and the ids run the wrong way round ("a" is the payment, "z"
    // the invoice), so sorting by time and id would put the payment first.
    for (const auto &[id, tur, borc, alacak] :
         {std::tuple("z", "fatura", "100.00", "0.00"), {"a", "nakit", "0.00", "100.00"}})
        ekle("cari_hareketleri", {{"id", id},
                                  {"cari_id", "ali"},
                                  {"tarih", "2024-05-02"},
                                  {"vade", "2024-05-02"},
                                  {"islem_turu", tur},
                                  {"borc", borc},
                                  {"alacak", alacak},
                                  {"olusturma", "2024-05-02T10:00:00"}, // in the same second
                                  {"kaynak_tur", "belge"},
                                  {"kaynak_id", "b"}});
    Alanlar satir{{"id", "s"}, {"belge_id", "b"}, {"sira", 1}, {"satir_tipi", "stok"}, {"ad", "Bal"}, {"birim", "Kg"}};
    for (const char *alan : {"miktar", "girilen_fiyat", "net_fiyat", "kdv_orani", "kdv_tutar", "ara_tutar", "toplam"})
        satir.koy(alan, "1");
    ekle("belge_satirlari", satir);
    EkstreSorusu soru = mayis;
    soru.belgeSatirlari = true;
    QStringList idler;
    for (const EkstreSatiri &s : oku(soru).satirlar)
        idler << s.id;
    // Both movements name document b as their source, yet its line appears once, below the invoice
    // and above the payment.
    EXPECT_EQ(idler, (QStringList{"z", "satir-s", "a"}));
}
