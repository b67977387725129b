/*
 * Checks the price screen, where a barcode, a code or a name is typed and ended with Enter. The
 * fixture makes three cards that differ in what could go wrong: a price with VAT, one without, and
 * a card with no price whose code is another's barcode. The tests type as a scanner would and wait
 * for the texts to appear.
 */
#include "moduller/isyeri.h"

namespace {

class FiyatGor : public Isyeri {
protected:
    FiyatGor()
    {
        const auto kart = [&](const char *kod, const char *ad, const char *kdv, const char *barkod) {
            const QString id =
                servis.ekle("stoklar", {{"kod", kod}, {"ad", ad}, {"birim", "Kg"}, {"kdv_orani", kdv}, {"aktif", 1}});
            servis.ekle("stok_barkodlari", {{"stok_id", id}, {"barkod", barkod}, {"birim", "Kg"}, {"carpan", "1"}});
            return id;
        };
        const auto fiyat = [&](const QString &stok, const char *tutar, int dahil) {
            servis.ekle("stok_fiyatlari", {{"stok_id", stok},
                                           {"tur", "satis"},
                                           {"fiyat_no", 1},
                                           {"doviz_kod", "TRY"},
                                           {"fiyat", tutar},
                                           {"kdv_dahil", dahil}});
        };
        const QString incir = kart("INCIR", "Kurutulmuş İncir", "20.00", "8690000000017");
        fiyat(incir, "120.000000", 1);
        servis.ekle("stok_hareketleri", {{"stok_id", incir},
                                         {"depo_id", servis.oku("SELECT id FROM depolar")[0].metin("id")},
                                         {"tarih", "2024-05-30 10:00:00"},
                                         {"islem_turu", "manuel"},
                                         {"yon", 1},
                                         {"miktar", "2.5"},
                                         {"tutar", "0"}});
        fiyat(kart("UZUM", "Kurutulmuş Üzüm", "10.00", "8690000000024"), "100.000000", 0);
        // Scanning that number must therefore find İncir, as a barcode goes before a code.
        kart("8690000000017", "Zencefil", "1.00", "8690000000031"); // its code is the barcode of another
        EXPECT_TRUE(cihaz.esitle());
        rotaAc(kabukta(), "/stok/fiyat-gor", "Fiyat Gör");
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Ürün bekleniyor…"); }));
    }
    void okut(const QString &metin)
    {
        yazdir(metin);
        tusla(Qt::Key_Return);
    }
    // All the texts must be there at the same moment, so parts of two different products do not
    // pass.
    bool gorunur(const QStringList &yazilar)
    {
        return olunca(
            [&] { return std::all_of(yazilar.begin(), yazilar.end(), [&](auto &y) { return pencere->yaziyor(y); }); });
    }
};

} // namespace

TEST_F(FiyatGor, thePriceOfWhatIsScannedOrNamed)
{
    okut("8690000000017");
    // 120 with 20 % VAT in it is 100 without.
    EXPECT_TRUE(gorunur({"Kurutulmuş İncir", "INCIR  ·  8690000000017", "120,00 ₺", "KDV hariç 100,00 ₺ · KDV %20"}));
    okut("UZUM");
    // Here the price was entered without VAT, so 10 % is added to show 110.
    EXPECT_TRUE(gorunur({"Kurutulmuş Üzüm", "110,00 ₺", "KDV hariç 100,00 ₺ · KDV %10"}));
    // The spaces and the case do not matter. Both dried fruits match, and İncir comes before Üzüm.
    okut(" KURUTULMUŞ "); // the first by name
    EXPECT_TRUE(gorunur({"Kurutulmuş İncir"}));
    // An empty scan leaves the last product where it is.
    okut("");
    EXPECT_TRUE(gorunur({"Kurutulmuş İncir"}));
    okut("ZENCEFİL");
    EXPECT_TRUE(gorunur({"Zencefil", "Fiyat tanımlı değil"}));
    // Names may be found by a part, but barcodes only whole; otherwise a bad scan could show the
    // wrong price.
    okut("869000000001"); // a part of a barcode
    EXPECT_TRUE(gorunur({"\"869000000001\" bulunamadı"}));
}

TEST_F(FiyatGor, ofTwoQuickScansTheLastOneIsShown)
{
    okut("kurutulmuş i"); // by name, which takes longer
    okut("8690000000024");
    EXPECT_TRUE(gorunur({"Kurutulmuş Üzüm"}));
    // The third scan also gives the first one more time to answer, before it is checked that İncir
    // is not there.
    okut("8690000000031");
    EXPECT_TRUE(gorunur({"Zencefil"}));
    EXPECT_FALSE(pencere->yaziyor("Kurutulmuş İncir"));
}
