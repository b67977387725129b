/*
 * Checks how an imported table becomes rows that can be saved as cards. Titles are matched to
 * fields first, then each line is read into values and errors, and for customers the rows are
 * matched to the cards that exist. Most tables are written as lines with a bar between the cells,
 * while the CSV cases go through tabloOku, since separators and quotes matter there. What a row
 * can't be trusted with has to come out as an error in its own hatalar.
 */
#include "aktarim_denemesi.h"
#include "deneme.h"

using namespace Qt::StringLiterals;

TEST(AktarimTablosu, knowsColumnsByWhatPeopleCallThem)
{
    // Gives each matched field with its column number, so "unvan0" means that the first column
    // holds the title.
    const auto sutunlar = [](const char *basliklar, const QList<AktarimAlani> &alanlar) {
        const auto esleme = sutunEsle(aktarimTablosu({basliklar})[0], alanlar);
        QStringList sonuc;
        for (auto e = esleme.begin(); e != esleme.end(); ++e)
            sonuc << e.key() + QString::number(e.value());
        return sonuc.join(' ');
    };
    const auto &cari = cariAktarimAlanlari();
    const auto &stok = stokAktarimAlanlari();
    EXPECT_EQ(sutunlar("TICARI UNVAN|VERGİ NO.|CARİ KODU", cari), "kod2 unvan0 vergi_no1");
    EXPECT_EQ(sutunlar("Firma Adı|Ünvan|Ad Soyad", cari), "unvan0");
    // Two titles fit the name here, and the first keeps it: Açıklama in column 0 wins over Stok
    // Adı in column 3.
    EXPECT_EQ(sutunlar("Açıklama|Fiyat|Bakiye|Stok Adı", stok), "ad0 miktar2 satis1");
    QStringList basliklar; // of the template
    for (const AktarimAlani &a : cari)
        basliklar << a.baslik;
    // Equal sizes prove that every field is found by its own title and that no two fields compete
    // for one.
    EXPECT_EQ(sutunEsle(aktarimTablosu({basliklar.join('|')})[0], cari).size(), cari.size());
}

// An error hides a match: a row gives its errors if it has some, else the id of its card, else
// "yeni".
static QStringList eslenenler(const QStringList &satirlar, const QList<KayitliKart> &kartlar)
{
    AktarimOzeti ozet = satirlariOku(aktarimTablosu(QStringList{"Kod|Ünvan|VKN"} + satirlar), cariAktarimAlanlari());
    kartlariEsle(ozet.satirlar, kartlar, "unvan", "vergi_no");
    QStringList sonuc;
    for (const AktarimSatiri &s : ozet.satirlar)
        sonuc << (s.hatalar.isEmpty() ? s.mevcutId.isNull() ? "yeni" : s.mevcutId : s.hatalar.join("; "));
    return sonuc;
}

TEST(AktarimTablosu, eachCardBelongsToOneRow)
{
    // Cards a and b share the number 1, and c and d share a name, so neither is enough alone. In
    // the second case the name decides between a and b, and the third row becomes new because it
    // has a code of its own.
    const QList<KayitliKart> kartlar{
        {"a", "C1", "Ali", {"1"}}, {"b", "c2", "Şube", {"1"}}, {"c", "C3", "Can", {}},
        {"d", "C4", "Can", {}},    {"e", "C5", "Ece", {"5"}},
    };
    const struct {
        QStringList satirlar;
        QStringList beklenen;
    } durumlar[] = {
        {{"c1|Veli|", "|Ali|1", "C2|x|"}, {"a", "Kodu yok ve numarası başka bir satırda da var: 1", "b"}},
        {{"X1|Şube|1", "X2|Ali|1", "X3|Yeni|1"}, {"b", "a", "yeni"}},
        {{"|Şube|1", "|Ece|"}, {"b", "e"}},
        {{"|Can|", "|ali|", "|Ali|9"}, {"Kodu yok ve bu adda birden çok kart var", "yeni", "yeni"}},
        {{"|Nur|", "|Nur|", "N1|Nur|"},
         {"Kodu yok ve aynı ad başka bir satırda da var", "Kodu yok ve aynı ad başka bir satırda da var", "yeni"}},
        {{"|Nur|7", "|Nur|8", "|Nil|8"}, {"yeni", "yeni", "Kodu yok ve numarası başka bir satırda da var: 8"}},
        {{"y|Nur|", "Y|Nil|"}, {"yeni", "Kod dosyada tekrar ediyor: Y"}},
    };
    for (const auto &d : durumlar)
        EXPECT_EQ(eslenenler(d.satirlar, kartlar), d.beklenen);
}

TEST(AktarimTablosu, aCodeThatWasTakenForANumberGetsItsPointBack)
{
    Tablo tablo =
        aktarimTablosu({"Kod|Stok Adı|Barkod|Miktar", "120,01|Bal|8690000000001|1,5", "1,2E+10|Çay|8,69E+12|"});
    // Marks cells of the first data row as numbers, as a spreadsheet would store them. The code
    // 120,01 then comes back as 120.01.
    for (const int i : {0, 2, 3})
        tablo[1][i].sayi = true;
    const AktarimOzeti ozet = satirlariOku(tablo, stokAktarimAlanlari());
    EXPECT_EQ(ozet.satirlar[0].kod(), "120.01");
    EXPECT_EQ(aktarilanSayi(ozet.satirlar[0].deger("miktar")), Ondalik::coz(u"1.5"));
    // This row isn't marked as numeric, yet the exponent alone shows that digits are lost.
    EXPECT_EQ(ozet.satirlar[1].hatalar,
              (QStringList{"Stok Kodu kısaltılmış bir sayı: 1,2E+10 (sütunu metin olarak biçimlendirip kaydedin)",
                           "Barkod kısaltılmış bir sayı: 8,69E+12 (sütunu metin olarak biçimlendirip kaydedin)"}));
    EXPECT_FALSE(aktarilanSayi("8690000000001"));
}

TEST(AktarimTablosu, twoLinesOfTitlesAreOne)
{
    const Tablo tablo = basliktanItibaren(
        aktarimTablosu({"AKAR GIDA", "Kod|Ünvan|Bakiye|", "||Borç|Alacak", "1|Ali|5|", "2|Ve\nli||7,5"}),
        cariAktarimAlanlari());
    const QList<AktarimSatiri> satirlar = satirlariOku(tablo, cariAktarimAlanlari()).satirlar;
    ASSERT_EQ(satirlar.size(), 2);
    EXPECT_EQ(satirlar[0].deger("borc"), "5");
    EXPECT_EQ(satirlar[1].deger("alacak"), "7,5");
    EXPECT_EQ(satirlar[1].deger("unvan"), "Ve li"); // a line break within a cell
    // Counted from the top of the table: the company line and both title lines are 1 to 3.
    EXPECT_EQ(satirlar[1].satirNo, 5);
}

TEST(AktarimTablosu, whatIsNoTextAnyMoreIsNamed)
{
    const auto hatalar = [](const Tablo &tablo) {
        QStringList sonuc;
        for (const AktarimSatiri &s : satirlariOku(tablo, cariAktarimAlanlari()).satirlar)
            sonuc << s.hatalar.join("; ");
        return sonuc;
    };
    Tablo tablo = aktarimTablosu(
        {"Kod|Ünvan|Telefon|Bakiye", "#N/A|#1 Kebap|#BAŞV!|#N/A", "1|Ali|2123456789012350000|", "2|LTD. \uFFFD||"});
    // Only the mark makes these digits suspect, as a number cell can't hold 19 of them exactly.
    tablo[2][2].sayi = true;
    EXPECT_EQ(hatalar(tablo), (QStringList{"Cari Kodu bir formülün hatası: #N/A; Telefon bir formülün hatası: #BAŞV!",
                                           "Telefon kısaltılmış bir sayı: 2123456789012350000 (sütunu metin olarak "
                                           "biçimlendirip kaydedin)",
                                           "Ünvan okunamayan bir harf içeriyor: LTD. \uFFFD"}));

    const QString fazla = "Başlıklardan çok değer var (virgüllü değerler tırnak içinde olmalı)";
    // Unquoted, 1.250,50 falls apart into two cells, and the 50 lands under an empty title. A
    // short line is fine.
    EXPECT_EQ(hatalar(tabloOku("Ünvan,Bakiye,\nAli,1.250,50\nVeli,\"1.250,50\",\nCan,5", "a.csv")),
              (QStringList{fazla, "", ""}));
    EXPECT_EQ(hatalar(tabloOku("Ünvan;Bakiye\nAli;5;iyi ödüyor", "a.csv")), QStringList{""});

    const QString belirsiz = "Bakiye belirsiz: \"%1\" (binlik mi, ondalık mı?)";
    // Each of these values can only be read with the point as decimal sign, which leaves 1.250
    // open: 1250 or 1.25.
    for (const char *diger : {"0.500", "12.5", "1250.000", "1,250.50"})
        for (const char *sayi : {"1.250", "1,250"})
            EXPECT_EQ(hatalar(tabloOku(QString("Ünvan;Bakiye\nAli;%1\nCan;%2").arg(diger, sayi).toUtf8(), "a.csv")),
                      (QStringList{"", belirsiz.arg(sayi)}));
    // The 1.5 stands in another column, so it casts no doubt on the balances.
    EXPECT_EQ(hatalar(tabloOku("Ünvan;Bakiye;Vade\nAli;1.250;1.5\nCan;1,250;\nEce;1.250,5;", "a.csv")),
              (QStringList{"", "", ""}));
}
