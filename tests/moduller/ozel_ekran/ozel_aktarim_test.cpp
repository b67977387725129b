/*
 * Checks how OzelAktarim turns the rows of a table into values for a custom screen, with
 * everything held in memory. It is built from a screen definition, a table and a list of
 * customers; sutunBul then finds the column for each entry of alanlar, and cevir reads one row
 * through those columns. The result carries either the values by field name or a message in hata
 * that says why the row cannot be taken.
 */
#include "deneme.h"
#include "moduller/ozel_ekran/ozel_aktarim.h"
#include "ozel_denemesi.h"

// The name fields stay empty, so a customer can be matched here by kod or unvan alone.
static Satir cari(const char *id, const char *kod, const char *unvan)
{
    return {{"id", id}, {"kod", kod}, {"unvan", unvan}, {"ad", ""}, {"soyad", ""}, {"silindi", 0}};
}

TEST(OzelAktarim, eachCellIsReadByItsType)
{
    const OzelEkranTanim tanim = ozelTanim(
        {ozelAlan("t", "tutar"), ozelAlan("g", "tarih"), ozelAlan("e", "evet_hayir"), ozelAlan("c", "cari"),
         ozelAlan("s", "secim", {{"secenekler", QJsonArray{"Kırmızı", "1.1", "11", "-"}}}), ozelAlan("m", "metin")});
    // Chosen to collide: 120.11.1 and 120.1.11 both become 120111 without their dots, and two
    // customers are called Ada, where the first one wins. The last two have nothing but signs or
    // blanks to compare, so the cell "?" must not find the customer titled "?".
    const Satirlar cariler{cari("a", "120.11.1", "Poyraz Oto"), cari("b", "120.1.11", "Ada"),
                           cari("c", "120.01", "Ada"), cari("d", "-", "?"), cari("e", "", "")};
    // Each case is a field, a cell and the expected text. Where the cell's second member is true,
    // it is read as a number: 12,345 rounds to 12.35, and 45000 is a spreadsheet day count that
    // gives 2023-03-15. Options are compared without regard to case, yet "11" must not end up as
    // "1.1", nor "+" as "-".
    const struct {
        const char *alan;
        TabloHucresi hucre;
        QString sonuc; // the value, or why there is none
    } durumlar[] = {
        {"t", {"1.234,50"}, "1234.50"},
        {"t", {"12,345", true}, "12.35"},
        {"t", {.metin = "1.250", .belirsiz = true}, "T: \"1.250\" belirsiz (binlik mi, ondalık mı?)"},
        {"t", {"beş"}, "T: \"beş\" sayı değil"},
        {"g", {"45000", true}, "2023-03-15"},
        {"g", {"5.3.2024"}, "2024-03-05"},
        {"g", {"31.02.2024"}, "G: \"31.02.2024\" tarih değil"},
        {"e", {" Evet"}, "true"},
        {"e", {"X"}, "true"},
        {"e", {"DOĞRU"}, "true"},
        {"e", {"Hayır"}, "false"},
        {"e", {"YANLIŞ"}, "false"},
        {"e", {"✓"}, "E: \"✓\" evet ya da hayır değil"},
        {"s", {"KIRMIZI"}, "Kırmızı"},
        {"s", {"11"}, "11"},
        {"s", {"-"}, "-"},
        {"s", {"+"}, "S: \"+\" seçeneklerde yok"},
        {"c", {"120.1.11"}, "b"},
        {"c", {"120 11 1"}, "a"}, // without its signs, the first one of the two
        {"c", {"120,01", true}, "c"},
        {"c", {"ADA"}, "b"},
        {"c", {"POYRAZ OTO"}, "a"},
        {"c", {"?"}, "C: \"?\" carisi bulunamadı"},
        {"m", {" x\ny "}, "x y"},
        {"m", {" "}, "Eşlenen sütunlarda değer yok"},
        {"m", {"GENEL TOPLAM:"}, "Toplam satırı, aktarılmaz"},
        {"m", {"Toplamacı"}, "Toplamacı"},
        {"m", {"8,69E+12"}, "M: \"8,69E+12\" metin değil"},
        {"m", {"#N/A"}, "M: \"#N/A\" metin değil"},
    };
    for (const auto &d : durumlar) {
        // A table of one column, titled with the name of the field under test, and one data row.
        // The other fields find no column and must not cause an error.
        const OzelAktarim aktarim(tanim, {{{d.alan}}, {d.hucre}}, cariler, {});
        QList<int> sutunlar;
        // cevir takes the columns by position, so this list has to follow the order of alanlar.
        for (const OzelAlan &a : aktarim.alanlar)
            sutunlar << aktarim.sutunBul(a);
        const auto kayit = aktarim.cevir(0, sutunlar);
        // A null hata means the row was read; otherwise the message itself is compared.
        EXPECT_EQ(kayit.hata.isNull() ? ozelMetin(kayit.degerler[d.alan]) : kayit.hata, d.sonuc);
    }
}

TEST(OzelAktarim, columnsAreFoundByTheirTitles)
{
    const OzelEkranTanim tanim =
        ozelTanim({ozelAlan("x", "metin", {{"etiket", "ÜRÜN ADI"}}), ozelAlan("urunAdi", "metin", {{"etiket", "%"}}),
                   ozelAlan("y", "metin"), ozelAlan("f", "formul", {{"formul", "1"}}),
                   ozelAlan("gizli", "metin", {{"gizli", true}})});
    const OzelAktarim aktarim(tanim, {{{"—"}, {"Ürün Adı"}, {"urun_adi"}, {"gizli"}}, {{"a"}}}, {}, {});
    QList<int> sutunlar;
    for (const OzelAlan &a : aktarim.alanlar)
        sutunlar << aktarim.sutunBul(a);
    // Three entries for five fields, as the formula and the hidden field take no column. "ÜRÜN
    // ADI" matches its title despite the case. The label "%" has no letters to match, so that
    // field is found by its name, urunAdi against "urun_adi". Nothing fits y.
    EXPECT_EQ(sutunlar, QList<int>({1, 2, OzelAktarim::bos}));
}

TEST(OzelAktarim, theTitlesMayStandBelowTheNameOfACompany)
{
    const Tablo tablo = tabloOku("AKAR GIDA\nA,B\n1,x\n", "a.csv");
    const OzelAktarim aktarim(ozelTanim({ozelAlan("a", "metin"), ozelAlan("b", "metin")}), tablo, {}, {});
    ASSERT_EQ(aktarim.satirSayisi(), 1);
    EXPECT_EQ(aktarim.satirNo(0), 3);
    EXPECT_EQ(aktarim.sutunBul(aktarim.alanlar[1]), 1);
    const auto kayit = aktarim.cevir(0, {0, 1});
    EXPECT_EQ(kayit.hata, "");
    EXPECT_EQ(kayit.degerler["b"], "x");
}

TEST(OzelAktarim, aRowThatIsNotCompleteSaysWhy)
{
    // The second row is empty under A but filled under B, so it still counts as a row.
    const Tablo tablo{{{"A"}, {"B"}}, {{"x"}}, {{}, {"y"}}};
    const OzelAktarim eksik(ozelTanim({ozelAlan("a", "metin", {{"zorunlu", true}})}), tablo, {}, {});
    EXPECT_EQ(eksik.cevir(0, {0}).hata, "");
    EXPECT_EQ(eksik.cevir(1, {0}).hata, "A zorunludur.");
    // A required field without a column gives the same message as an empty cell.
    EXPECT_EQ(eksik.cevir(0, {OzelAktarim::bos}).hata, "A zorunludur.");
    const OzelAktarim bozuk(ozelTanim({ozelAlan("f", "formul", {{"formul", "(1"}})}), tablo, {}, {});
    // A formula field needs no column, so the list is empty; the broken "(1" still shows up as the
    // error of the row.
    EXPECT_EQ(bozuk.cevir(0, {}).hata, "Formülde ')' bekleniyor.");
}
