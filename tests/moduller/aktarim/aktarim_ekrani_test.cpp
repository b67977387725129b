// A company moves in: from the spreadsheets of its old program, with keys and clicks.
#include "moduller/isyeri.h"

#include "aktarim_denemesi.h"
#include "moduller/tanimlar/tanim_servisi.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/disa_aktar/xlsx.h"

namespace {
// Stands in for the file dialogs: two hooks in disDunya are exchanged for coroutines that answer
// by themselves, one with yol, the other with a path in a temporary folder. A test therefore sets
// yol first and presses the button afterwards.
class AktarimDenemesi {
protected:
    AktarimDenemesi()
    {
        disDunya.dosyaSec = [this](QPointer<QWidget>, DosyaIstegi) -> Gorev<QString> { co_return yol; };
        // The file goes into the temporary folder under the name the program proposes, so a test
        // can work out the same name and read the file back in.
        disDunya.kayitYeriSec = [this](QPointer<QWidget>, DosyaIstegi istek) -> Gorev<QString> {
            co_return klasor.filePath(istek.dosyaAdi);
        };
    }
    // Without this the next test would call hooks whose captured object is gone.
    ~AktarimDenemesi() { disDunya = eski; }

    // Copied by its member initializer, which runs before the constructor body puts in the new
    // hooks. Otherwise the destructor would restore the wrong ones.
    const DisDunya eski = disDunya;
    const QTemporaryDir klasor;
    QString yol;
};

// Bases are destroyed in reverse order, so the original hooks are back before Isyeri itself is
// taken down. The tests start on the import page, in the mode for accounts.
class AktarimEkraniDeneme : public Isyeri, protected AktarimDenemesi {
protected:
    AktarimEkraniDeneme() { ekranAc(); }

    void ekranAc()
    {
        rotaAc(kabukta(), "/ayarlar/aktarim");
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Carileri Excel ile aktarın"); }));
    }
    // The modes used here are 0 for accounts, 1 for stock and 2 for the opening balances of cash
    // desks and banks. The arrow keys go one step at a time until the control reports the wanted
    // mode, from 0 to 2 by two presses to the right. A number the control does not have would keep
    // the loop running for ever.
    void mod(int hedef)
    {
        auto *secim = pencere->bul<AktarimEkraniModu>();
        // tusla is given no widget, so the control has to hold the focus before the keys are sent.
        secim->setFocus();
        while (secim->secilen() != hedef)
            tusla(secim->secilen() < hedef ? Qt::Key_Right : Qt::Key_Left);
    }
    // Writes the bytes, points yol at them and presses the button whose hook returns that path.
    // Callers then wait for what the page says about the file.
    void dosyaSectir(const QString &ad, const QByteArray &veri)
    {
        yol = AktarimDenemesi::klasor.filePath(ad);
        QFile d(yol);
        ASSERT_TRUE(d.open(QIODevice::WriteOnly));
        d.write(veri);
        // Closing writes out what QFile still buffers; the page could otherwise read a file that
        // is cut short.
        d.close();
        pencere->bas("Excel Seç");
    }
    // Takes two presses: the button on the page shows how many rows can go in, the one called just
    // "Aktar" confirms the question. Waiting for the number also proves that the file has been
    // read and judged. A failed ASSERT leaves this helper but not the test that called it.
    void aktar(int kac)
    {
        const QString dugme = QString("Aktar (%1)").arg(kac);
        ASSERT_TRUE(olunca([&] { return pencere->dugme(dugme); })) << kac;
        pencere->bas(dugme);
        ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar"); }));
        pencere->bas("Aktar");
    }
    void aktarildi(int kac)
    {
        const QString bildirim = QString("%1 kayıt aktarıldı. Sunucuya gönderim arka planda sürer (Senkron Durumu).");
        const auto bitti = [&] { return pencere->yaziyor(bildirim.arg(kac)); };
        ASSERT_TRUE(olunca(bitti) || olunca(bitti) || olunca(bitti)) << kac; // a busy machine takes its time
        // Another notice takes the place of this one. A later run with the same count would
        // otherwise find the old text and take itself for finished.
        bildir(kabukta(), "…");
    }
    static QString acilisNotu() // in the question
    {
        // The page proposes the first of January of the current year, so the year has to be worked
        // out and cannot be written into the text.
        return QString("Açılış bakiyeleri 01.01.%1 tarihiyle \"DEVIR\" evrak numarasıyla yazılır. Aynı dosyayı tekrar "
                       "aktarırsanız kayıtlar güncellenir, mükerrer açılmaz.")
            .arg(QDate::currentDate().year());
    }
    // Needs a query that gives at least one row. COUNT and SUM without GROUP BY do so on an empty
    // table too.
    QString tek(const QByteArray &sql) { return bekle(cihaz.vt().oku(sql))[0][0].toString(); }

    using AktarimEkraniModu = DilimliSecim;
};

// What other programs in Turkey write.
QByteArray windows1254(QString metin)
{
    // The two strings run in parallel: a letter at one position becomes the byte at the same
    // position. They hold the Turkish letters for which this code page departs from Latin-1.
    const QString turkce = "ĞİŞğış";
    const QByteArray latin = "\xD0\xDD\xDE\xF0\xFD\xFE";
    QByteArray sonuc;
    for (const QChar c : metin) {
        // Other characters keep their low byte, which suits letters such as ç, ö and ü. A
        // character above U+00FF that is not in the table would be cut to a wrong byte, so the
        // test data has to do without such characters.
        const qsizetype yer = turkce.indexOf(c);
        sonuc += yer < 0 ? char(c.unicode()) : latin[yer];
    }
    return sonuc;
}

// Row i gets the code "y" and i. Where i is divisible by three the account has a credit of 50,05,
// otherwise a debit of 1.000,10 plus i kuruş, so row 4 owes 1.000,14. The test that adds up the
// balances repeats this rule, so the two have to change together.
QByteArray cariDosyasi(int kac)
{
    RaporVerisi veri{.baslik = "Cariler", .yalin = true};
    for (const char *baslik : {"CARİ ÜNVANI", "HESAP KODU", "İL", "BORÇ", "ALACAK"})
        veri.sutunlar << RaporSutunu{.baslik = baslik};
    for (int i = 0; i < kac; ++i)
        veri.satirlar << QList<RaporHucresi>{QString("Taşınan Cari %1").arg(i), QString("y%1").arg(i), QString("Muğla"),
                                             Ondalik::basamakli(i % 3 ? 100'010 + i : 0, 2),
                                             Ondalik::basamakli(i % 3 ? 0 : 5'005, 2)};
    return xlsxOlustur(veri);
}

// Written with semicolons, decimal commas and the Turkish code page. The barcode is "97" and the
// row number filled up to eleven digits, thirteen in all and different from row to row. The cost
// runs from 10,10 to 10,99 and begins again after ninety rows.
QByteArray stokDosyasi(int kac)
{
    QString csv = "Ürün Adı;Stok Kodu;Barkod;Satış Fiyatı;Mevcut;Birim Maliyet\r\n";
    for (int i = 0; i < kac; ++i)
        csv +=
            QString("Işık Şişe %1;YS%1;97%2;1.250,90;2,5;10,%3\r\n").arg(i).arg(i, 11, 10, QChar('0')).arg(i % 90 + 10);
    return windows1254(csv);
}
} // namespace

// The file is judged while the name is still new here. A second device then saves an account of
// that name and sends it to the service. The import refuses the row instead of making a second
// card, so the one account found at the end is the colleague's.
TEST_F(AktarimEkraniDeneme, whatAColleagueHasBroughtInMeanwhileStandsOnce)
{
    dosyaSectir("cariler.csv", "Ünvan;Borç\nAyşe Tekstil;100\n");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (1)"); }));
    Cihaz digeri(servis.adres());
    digeri.girisYap();
    bekle(cariServisiSaglayici(digeri.kap()).kartKaydet({{"unvan", "Ayşe Tekstil"}, {"aktif", 1}}));
    ASSERT_TRUE(digeri.esitle());
    aktar(1);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("0 kayıt aktarıldı, 1 satır aktarılamadı (kırmızı)."); }));
    EXPECT_EQ(tek("SELECT COUNT(*) FROM cariler WHERE unvan = 'Ayşe Tekstil'"), "1");
}

// Runs the whole move twice, accounts, stock and money, and keeps the totals of the first round.
// The second round brings the same contents and must leave those totals as they are, since cards
// are recognised and openings replaced.
TEST_F(AktarimEkraniDeneme, aCompanyMovesInOnce)
{
    constexpr int cari = 120;
    constexpr int stok = 250;
    // Amounts are rounded to whole kuruş or ten-thousandths before they are added, so the totals
    // do not gather the errors of decimal fractions. The order of the queries matters: the checks
    // at the end pick their results by index.
    const auto hepsi = [&] {
        QStringList sonuc;
        for (const char *sql :
             {"SELECT COUNT(*) FROM cariler WHERE silindi = 0",
              "SELECT COUNT(*) || ' ' || SUM(ROUND(borc * 100) - ROUND(alacak * 100)) FROM cari_hareketleri"
              " WHERE silindi = 0 AND cari_id IN (SELECT id FROM cariler WHERE kod GLOB 'Y[0-9]*')",
              "SELECT COUNT(*) FROM stoklar WHERE silindi = 0",
              "SELECT COUNT(*) FROM stok_barkodlari WHERE silindi = 0",
              "SELECT COUNT(*) FROM stok_fiyatlari WHERE silindi = 0",
              "SELECT SUM(ROUND(miktar * 10000)) || ' ' || SUM(ROUND(tutar * 100)) FROM stok_hareketleri"
              " WHERE silindi = 0 AND stok_id IN (SELECT id FROM stoklar WHERE kod LIKE 'YS%')",
              "SELECT SUM(ROUND(giris * 100) - ROUND(cikis * 100)) FROM kasa_hareketleri"
              " WHERE silindi = 0 AND islem_turu = 'acilis'",
              "SELECT SUM(ROUND(borc * 100) - ROUND(alacak * 100)) FROM banka_hareketleri"
              " WHERE silindi = 0 AND islem_turu = 'acilis'"})
            sonuc << tek(sql);
        return sonuc;
    };
    QStringList ilk;
    for (int i = 0; i < 2; ++i) {
        mod(0);
        dosyaSectir("cariler.xlsx", cariDosyasi(cari));
        aktar(cari);
        aktarildi(cari);
        mod(1);
        dosyaSectir("stoklar.csv", stokDosyasi(stok));
        aktar(stok);
        aktarildi(stok);
        mod(2);
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Banka hesapları"); }));
        doldur("Merkez Kasa: Açılış bakiyesi (TL)", "1.500,25");
        doldur("Mavi Yelken Bankası Ticari Hesap: Açılış bakiyesi (TL)", "-250");
        // 1.000 EUR at 40,5 are the 40.500,00 TL that the page must show after saving.
        doldur("Mavi Yelken Bankası Euro Hesabı: Açılış bakiyesi (EUR)", "1.000");
        doldur("Mavi Yelken Bankası Euro Hesabı: Kur (EUR → TL)", "40,5");
        pencere->bas("Kaydet");
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Açılış bakiyeleri kaydedildi."); }));
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("EUR · mevcut açılış: 40.500,00 TL"); }));
        // Takes the notice away before the second round waits for the same words.
        bildir(kabukta(), "…");
        if (!i)
            ilk = hepsi();
    }
    EXPECT_EQ(hepsi(), ilk);

    // Follows the rule of cariDosyasi. Of the 120 accounts 80 have a debit, 8.005.600 kuruş
    // together, and 40 have a credit, 200.200 together, which leaves 7.805.400.
    qint64 bakiye = 0;
    for (int i = 0; i < cari; ++i)
        bakiye += i % 3 ? 100'010 + i : -5'005;
    // The ".0" is how SQLite writes a real number that is joined to text with ||. The two money
    // totals further down are not joined in their queries and come without it.
    EXPECT_EQ(ilk[1], QString("%1 %2.0").arg(cari).arg(bakiye));
    qint64 deger = 0; // 2.5 times the cost, in kuruş, halves up
    // Row 1 costs 10,11. 2,5 times that is 25,275, and (25 * 1011 + 5) / 10 gives 2528 kuruş;
    // without the 5 the integer division would cut it to 2527.
    for (int i = 0; i < stok; ++i)
        deger += (25 * (1000 + i % 90 + 10) + 5) / 10;
    EXPECT_EQ(ilk[5], QString("%1.0 %2.0").arg(stok * 25'000).arg(deger));
    EXPECT_EQ(ilk[6], "150025");
    // -250 TL and 40.500 TL together, in kuruş.
    EXPECT_EQ(ilk[7], "4025000");
    EXPECT_TRUE(cihaz.esitle());
    EXPECT_EQ(farklar(cihaz.vt(), servis), QStringList());
}

// Of five rows three are good: a negative balance and an empty one are allowed, a malformed e-mail
// address and an empty name are not. The faulty rows are named in the list, counted in the
// question and left out of the number on the button.
TEST_F(AktarimEkraniDeneme, faultyRowsAreNamedAndLeftOut)
{
    dosyaSectir("liste.csv", "Kod;Ünvan;E-posta;Bakiye\nz1;Ali;;5\nz2;Veli;veli;\nz3;;;\nz4;Ece;;-2,5\nz5;Can;;\n");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (3)"); }));
    EXPECT_TRUE(pencere->yaziyor("liste.csv · 5 satır"));
    // The header counts as row 1, so z2 stands in row 3, as a spreadsheet would show it.
    listede({"Satır", "Durum", "Ünvan", "Açılış bakiyesi"}, {"3|E-posta geçersiz|Veli|", "4|Ünvan boş||"});
    pencere->bas("Aktar (3)");
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("3 cari aktarılacak (3 yeni, 0 güncelleme); 2 hatalı satır atlanacak.\n" +
                                acilisNotu());
    }));
    tusla(Qt::Key_Escape);

    dosyaSectir("bos.csv", "");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Dosya boş."); }));
    // The name promises a workbook but the bytes are none. The page has to say so and go on
    // showing its heading.
    dosyaSectir("bozuk.xlsx", "resim");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Dosya bozuk ya da bir Excel (.xlsx) dosyası değil."); }));
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Carileri Excel ile aktarın"); }));
}

// Where to define it stands beside the row.
TEST_F(AktarimEkraniDeneme, aUnitThatIsDefinedMeanwhileIsKnown)
{
    // The unit is unknown when the file is read, so no row can go in. Once it is defined the count
    // rises to 1 without the file being chosen again: the page has to judge the rows anew.
    mod(1);
    dosyaSectir("hortum.csv", "Stok Kodu;Stok Adı;Birim\nh1;Hortum;Makara\n");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (0)"); }));
    bekle(tanimServisiSaglayici(cihaz.kap()).birimKaydet({{"ad", "Makara"}, {"unece_kod", "RO"}}));
    aktar(1);
    aktarildi(1);
}

// One hook saves the template and the other hands it back. Its headings must be recognised with
// none reported as absent, and its sample row must not count as data.
TEST_F(AktarimEkraniDeneme, theTemplateComesBackWhole)
{
    for (const int m : {0, 1}) {
        mod(m);
        const QString ad = m ? "Zelmora_Stok_Aktarim_Sablonu_" : "Zelmora_Cari_Aktarim_Sablonu_";
        pencere->bas("Şablon İndir");
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Excel dosyası kaydedildi."); }));
        bildir(kabukta(), "…");
        yol = AktarimDenemesi::klasor.filePath(ad + QDate::currentDate().toString("yyyyMMdd") + ".xlsx");
        pencere->bas("Excel Seç");
        EXPECT_TRUE(olunca([&] { return pencere->dugme("Aktar (0)"); }));
        EXPECT_FALSE(pencere->yaziyor("Dosyada olmayan sütunlar: "));
        listede({"Durum"}, {"Şablonun örnek satırı, aktarılmaz"});
    }
}

// Exports the accounts and the stock from their own pages and imports both lists unchanged.
// Balances, quantities and prices must add up to the same sums afterwards.
TEST_F(AktarimEkraniDeneme, theListsOfTheProgramComeBackAndChangeNothing)
{
    const auto defter = [&] {
        QStringList sonuc;
        // Quantities are signed by their direction. Prices are multiplied by 2 or 3 depending on
        // kdv_dahil, so a price that keeps its amount but changes its VAT flag shows up as well:
        // 100 weighs 200 without the flag and 300 with it.
        for (const char *sql : {"SELECT SUM(ROUND(borc * 100) - ROUND(alacak * 100)) FROM cari_hareketleri",
                                "SELECT SUM(yon * ROUND(miktar * 10000)) FROM stok_hareketleri",
                                "SELECT SUM(ROUND(fiyat * 1000000) * (2 + kdv_dahil)) FROM stok_fiyatlari"})
            sonuc << tek(QByteArray(sql) + " WHERE silindi = 0");
        return sonuc;
    };
    const QStringList once = defter();
    for (const int m : {0, 1}) {
        rotaAc(kabukta(), m ? "/stok" : "/cari");
        ASSERT_TRUE(olunca([&] { return pencere->dugme("Excel"); }));
        pencere->bas("Excel");
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Excel dosyası kaydedildi."); }));
        bildir(kabukta(), "…");
        yol = AktarimDenemesi::klasor.filePath((m ? "Stok_Listesi_" : "Cari_Listesi_") +
                                               QDate::currentDate().toString("yyyyMMdd") + ".xlsx");
        // The button must offer as many rows as there are active cards, or the exported list did
        // not hold them all.
        const QString kartlar = tek(m ? "SELECT COUNT(*) FROM stoklar WHERE silindi = 0 AND aktif = 1"
                                      : "SELECT COUNT(*) FROM cariler WHERE silindi = 0 AND aktif = 1");
        rotaAc(kabukta(), "/ayarlar/aktarim");
        mod(m);
        pencere->bas("Excel Seç");
        aktar(kartlar.toInt());
        aktarildi(kartlar.toInt());
    }
    EXPECT_EQ(defter(), once);
}

// The same file means something else for another warehouse. After a first run has opened KES with
// 3, a file with 4 is asked about three times and not imported: for that warehouse it is a change
// from 3 to 4, for "Şube" the opening is left alone, and on request the 4 come on top of the 3.
TEST_F(AktarimEkraniDeneme, theQuestionIsOfTheWarehouseThatIsOpened)
{
    bekle(cihaz.yazici().islem(
        "Depo", [](IslemKurucu &k) -> Gorev<> { co_await k.ekle("depolar", {{"ad", "Şube"}, {"aktif", 1}}); }));
    mod(1);
    // The callers give the part of the question that differs; the counts before it and the note
    // after it stay the same.
    const auto sorar = [&](const QString &degisen) {
        ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (1)"); }));
        pencere->bas("Aktar (1)");
        EXPECT_TRUE(olunca(
            [&] { return pencere->yaziyor("1 stok aktarılacak (0 yeni, 1 güncelleme).\n" + degisen + acilisNotu()); }));
    };
    dosyaSectir("stok.csv", "Kod;Ad;Miktar\nKES;Kestane;3\n");
    aktar(1);
    aktarildi(1);
    dosyaSectir("stok.csv", "Kod;Ad;Miktar\nKES;Kestane;4\n");
    sorar("\nKayıtlı kartlarda değişecekler:\nKES Kestane açılışı: 3 → 4\n\n");
    tusla(Qt::Key_Escape);
    // The overlay must be gone before the page below it is used again.
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    for (auto *depo : hepsi<FiltreSecimi<>>(*pencere))
        if (depo->isVisible() && depo->accessibleName() == "Açılış miktarlarının deposu") {
            // The index can be looked up once the list holds the warehouse that was added above.
            ASSERT_TRUE(olunca([&] { return depo->findText("Şube") >= 0; }));
            secenegeGit(depo, depo->findText("Şube"));
        }
    sorar("\nKayıtlı 1 kartın açılışı değişmez (miktar ve maliyet).\n\n");
    tusla(Qt::Key_Escape);
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    // With this the opening is written after all: 3 in the first warehouse and 4 here make the 7
    // that the question has to name.
    pencere->bas("Kayıtlı 1 kartın açılışını da yaz (miktar ve maliyet)");
    sorar("\nKayıtlı kartlarda değişecekler:\nKES Kestane açılışla birlikte: 3 → 7\n\n");
}

// KES has a quantity and no cost, so it is counted. CEV has both, and FIN brings no quantity, so
// there is nothing to value. That makes 1 of 3.
TEST_F(AktarimEkraniDeneme, goodsThatAreOpenedWithoutWhatTheyCostAreCounted)
{
    mod(1);
    dosyaSectir("stok.csv", "Kod;Ad;Miktar;Birim Maliyet\nKES;Kestane;3;\nCEV;Ceviz;2;50\nFIN;Fındık;;\n");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (3)"); }));
    pencere->bas("Aktar (3)");
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("3 stok aktarılacak (3 yeni, 0 güncelleme).\n\n1 yeni stokun maliyeti yok: bedelsiz "
                                "sayılır, kârı olduğundan yüksek görünür. Dosyaya \"Birim Maliyet\" ya da \"Alış "
                                "Fiyatı\" sütunu ekleyin.\n\n" +
                                acilisNotu());
    }));
}

// The database is made to fail after the first batch of accounts is in. Those 100 rows remain and
// are marked, the button offers the other 50, and a second press brings in these without doubling
// the first.
TEST_F(AktarimEkraniDeneme, afterAFailureASecondPressBringsInTheRest)
{
    dosyaSectir("cariler.xlsx", cariDosyasi(150));
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (150)"); }));
    // Arms the failure when a change to the accounts is announced, so it cannot strike before the
    // first batch is in.
    const auto baglanti = QObject::connect(&cihaz.vt(), &Baglanti::degisti, &cihaz.vt(), [&](const Degisenler &d) {
        if (d.tablolar.contains("cariler"))
            cihaz.vt().bozulacakIs = 50;
    });
    aktar(150);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (50)"); }));
    // The second run changes the accounts too and would arm the failure again if this were still
    // connected. -1 switches it off.
    QObject::disconnect(baglanti);
    cihaz.vt().bozulacakIs = -1;
    listede({"Satır", "Durum"}, satirlar({"Satır", "Durum"}));
    EXPECT_EQ(satirlar({"Satır", "Durum"}).filter("Aktarıldı").size(), 100);
    aktar(50);
    aktarildi(50);
    EXPECT_EQ(tek("SELECT COUNT(*) FROM cariler WHERE kod GLOB 'Y[0-9]*'"), "150");
}

// The program ends in the middle of a run; after its next start the same file brings in the rest.
TEST_F(AktarimEkraniDeneme, aRunThatNobodyWaitedForIsFinishedWithTheSameFile)
{
    const Tablo tablo = tabloOku(cariDosyasi(250), "x.xlsx");
    // Judges the table against the books as they stand at the call and asks cihaz for the service
    // anew, so it serves before the restart and after it.
    const auto hazirla = [&] {
        return std::make_shared<AktarimOzeti>(bekle(aktarimServisiSaglayici(cihaz.kap()).cariHazirla(tablo)));
    };
    pencere.reset();
    int biten = 0;
    (void)aktarimServisiSaglayici(cihaz.kap()).cariAktar(hazirla(), {2026, 1, 1}, [&](int n) { biten = n; });
    ASSERT_TRUE(olunca([&] { return biten == 100; }));
    cihaz.yenidenBaslat();
    const auto ozet = hazirla();
    EXPECT_EQ(ozet->yeni() + ozet->guncelle(), 250);
    // More than 100 rows may be in before the restart takes hold. The split between known and new
    // ones is therefore not fixed, but their sum is.
    EXPECT_GE(ozet->guncelle(), 100);
    EXPECT_GT(ozet->yeni(), 0);
    EXPECT_EQ(bekle(aktarimServisiSaglayici(cihaz.kap()).cariAktar(ozet, {2026, 1, 1})), 250);
    EXPECT_EQ(tek("SELECT COUNT(*) FROM cariler WHERE kod GLOB 'Y[0-9]*'"), "250");
    // One movement for an account: those that the second run updates must not get another opening.
    EXPECT_EQ(tek("SELECT COUNT(*) FROM cari_hareketleri WHERE silindi = 0 AND cari_id IN"
                  " (SELECT id FROM cariler WHERE kod GLOB 'Y[0-9]*')"),
              "250");
}

// What was typed survives a change of mode and comes back formatted. Saving is refused three
// times: with nothing typed, with a euro balance that has no rate, and with an amount that has two
// decimal commas. The last refusal holds back the euro balance too, although that is complete by
// then.
TEST_F(AktarimEkraniDeneme, balancesThatWereTypedStayInView)
{
    mod(2);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Banka hesapları"); }));
    pencere->bas("Kaydet");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Değiştirilecek bakiye yok."); }));
    const QString euro = "Mavi Yelken Bankası Euro Hesabı: ";
    doldur(euro + "Açılış bakiyesi (EUR)", "10.000");
    mod(0);
    mod(2);
    EXPECT_EQ(qobject_cast<QLineEdit *>(alan(euro + "Açılış bakiyesi (EUR)"))->text(), "10.000,00");
    pencere->bas("Kaydet");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Kur girilmelidir."); }));
    doldur("Merkez Kasa: Açılış bakiyesi (TL)", "12,450,00");
    doldur(euro + "Kur (EUR → TL)", "40");
    pencere->bas("Kaydet");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Geçerli bir tutar girin."); }));
    // 10.000 EUR at 40 would stand here as 400000.00.
    EXPECT_EQ(tek("SELECT COUNT(*) FROM banka_hareketleri WHERE silindi = 0 AND borc = '400000.00'"), "0");
}

// Leaves the page with an amount typed in, opens a bank account elsewhere and comes back. The new
// account must be listed and the typed amount still be there.
TEST_F(AktarimEkraniDeneme, anAccountThatIsOpenedMeanwhileIsThereAfterwards)
{
    const QString tl = "Merkez Kasa: Açılış bakiyesi (TL)";
    mod(2);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Banka hesapları"); }));
    doldur(tl, "1.250,75");
    rotaAc(kabukta(), "/banka");
    bekle(cihaz.yazici().islem("Dolar hesabı", [](IslemKurucu &k) -> Gorev<> {
        co_await k.ekle("banka_hesaplari",
                        {{"banka_adi", "Ayışığı Bank"}, {"tanim", "Dolar"}, {"doviz_kod", "USD"}, {"aktif", 1}}, "usd");
    }));
    rotaAc(kabukta(), "/ayarlar/aktarim");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Ayışığı Bank Dolar"); }));
    EXPECT_EQ(qobject_cast<QLineEdit *>(alan(tl))->text(), "1.250,75");

    alan(tl)->setFocus();
    pencere->bas("Kaydet");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaydet")->isEnabled(); }));
    EXPECT_TRUE(pencere->bul<AktarimEkraniModu>()->hasFocus()); // the keyboard has not left the page
}

// The opening stands on a day in 2020 while the page proposes the first of January of this year.
// Saving a corrected amount would move it, so the page asks first. Cancelling changes nothing;
// with the old day typed in, the new amount is saved without that question.
TEST_F(AktarimEkraniDeneme, anOpeningThatWasWrongIsNotMovedIntoAnotherYearUnasked)
{
    const QString kasa = tek("SELECT id FROM kasalar WHERE ad = 'Merkez Kasa'");
    bekle(aktarimServisiSaglayici(cihaz.kap()).kasaBankaAcilis({{{"nakit", kasa}, 25'000}}, {2020, 1, 3}));
    const auto acilis = [&] {
        return tek("SELECT tarih || ' ' || giris FROM kasa_hareketleri WHERE islem_turu = 'acilis' AND silindi = 0");
    };
    mod(2);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("TRY · mevcut açılış: 25.000,00 TL"); }));
    doldur("Merkez Kasa: Açılış bakiyesi (TL)", "26.500");
    pencere->bas("Kaydet");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Yine de kaydet"); }));
    EXPECT_TRUE(pencere->yaziyor(
        "Şu hesapların açılışı " + Bicim::tarih(QDate(QDate::currentDate().year(), 1, 1)) +
        " gününe taşınır, ondan önceki günler açılışsız kalır:\n•  Merkez Kasa: 03.01.2020\n\nYalnız tutar yanlışsa "
        "vazgeçip açılış tarihine eski günü yazın."));
    pencere->bas("Vazgeç");
    EXPECT_EQ(acilis(), "2020-01-03 25000.00");

    doldur("Açılış (devir) tarihi", "03.01.2020");
    pencere->bas("Kaydet");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Açılış bakiyeleri kaydedildi."); }));
    EXPECT_EQ(acilis(), "2020-01-03 26500.00");
}

// With one more card below, when the page proposes the first of January again.
TEST_F(AktarimEkraniDeneme, aTemplateThatIsImportedAgainDoesNotMoveTheOpeningsUnasked)
{
    // Once for accounts and once for stock; the bool doubles as the number of the mode.
    for (const bool stok : {false, true}) {
        mod(stok);
        QByteArray sablon = stok ? "Stok Kodu;Stok Adı;Açılış Miktarı;Birim Maliyet\nKES;Kestane;3;5\n"
                                 : "Cari Kodu;Ünvan;Borç Bakiyesi\nKES;Kestane Ltd.;1500\n";
        doldur("Açılış (devir) tarihi", "03.01.2020");
        dosyaSectir("sablon.csv", sablon);
        aktar(1);
        aktarildi(1);
        // Appends to the text and hands it over in one step: the first card is known by now, the
        // second is new.
        dosyaSectir("sablon.csv", sablon += stok ? "CEV;Ceviz;2;50\n" : "CEV;Ceviz Ltd.;50\n");
        const QString yilBasi = "01.01." + QString::number(QDate::currentDate().year());
        // On the old day nothing moves and the question says nothing of it; for the first of
        // January it has to name both days. Escape imports nothing, so both dates meet the same
        // books.
        for (const QString &gun : {QString("03.01.2020"), yilBasi}) {
            ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (2)"); }));
            doldur("Açılış (devir) tarihi", gun);
            pencere->bas("Aktar (2)");
            const QString tasinir = "\nKayıtlı 1 kartın açılışı " + yilBasi +
                                    " gününe taşınır (şimdi 03.01.2020). Taşınmasın isterseniz vazgeçip açılış "
                                    "tarihine eski günü yazın.\n\n";
            EXPECT_TRUE(olunca([&] {
                return pencere->yaziyor("2 " + QString(stok ? "stok" : "cari") +
                                        " aktarılacak (1 yeni, 1 güncelleme).\n" + (gun == yilBasi ? tasinir : "") +
                                        acilisNotu().replace(yilBasi, gun));
            })) << gun.toStdString();
            tusla(Qt::Key_Escape);
            ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
        }
    }
}

// Saved by hand while the disk fails at every step in turn: the money is the old or the new one, never a part of it.
TEST_F(AktarimEkraniDeneme, theMoneyThatACompanyBringsAlongCountsOnce)
{
    bekle(cihaz.yazici().islem("Dolar hesabı", [](IslemKurucu &k) -> Gorev<> {
        co_await k.ekle("banka_hesaplari",
                        {{"banka_adi", "Ayışığı Bank"}, {"tanim", "Dolar"}, {"doviz_kod", "USD"}, {"aktif", 1}}, "usd");
    }));
    const auto para = [&] { // what stands in the books, in kuruş
        return tek("SELECT (SELECT COALESCE(SUM(ROUND(giris * 100) - ROUND(cikis * 100)), 0) FROM kasa_hareketleri"
                   " WHERE silindi = 0 AND islem_turu = 'acilis') || ' ' ||"
                   " (SELECT COALESCE(SUM(ROUND(borc * 100) - ROUND(alacak * 100)), 0) FROM banka_hareketleri"
                   " WHERE silindi = 0 AND islem_turu = 'acilis')");
    };
    const auto gir = [&](const QString &kasa, const QString &hesap, const QString &dolar, const QString &kur) {
        doldur("Merkez Kasa: Açılış bakiyesi (TL)", kasa);
        doldur("Mavi Yelken Bankası Ticari Hesap: Açılış bakiyesi (TL)", hesap);
        doldur("Ayışığı Bank Dolar: Kur (USD → TL)", kur);
        doldur("Ayışığı Bank Dolar: Açılış bakiyesi (USD)", dolar);
    };
    mod(2);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Ayışığı Bank Dolar"); }));
    QString once = "0 0";
    ASSERT_EQ(para(), once);
    // In the first case 1.000,01 USD at 41,2345 are 41.234,91 TL; less 300,10 that makes 4093481
    // kuruş in the banks. The second has 98.765,43 and 100.000,00, thus 19876543, and these
    // replace the earlier sums instead of adding to them.
    for (const auto &[kasa, hesap, dolar, kur, beklenen, dolarin] :
         {std::tuple("1.250,75", "-300,10", "1.000,01", "41,2345", "125075.0 4093481.0", "41.234,91"),
          {"0,05", "98.765,43", "2.500", "40", "5.0 19876543.0", "100.000,00"}}) {
        gir(kasa, hesap, dolar, kur);
        int adim = 0;
        // Fails step 0, then step 1 and so on until a save gets through. Until then both sums must
        // be exactly the earlier ones, which shows that cash and bank openings are written
        // together or not at all.
        for (bool bitti = false; !bitti; ++adim) {
            cihaz.vt().bozulacakIs = adim;
            pencere->bas("Kaydet");
            ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaydet")->isEnabled(); }));
            // Switched off before the books are read, so that the failure cannot strike the check
            // itself.
            cihaz.vt().bozulacakIs = -1;
            bitti = pencere->yaziyor("Açılış bakiyeleri kaydedildi.");
            ASSERT_EQ(para(), bitti ? beklenen : once) << adim;
            bildir(kabukta(), "…");
        }
        // The counter also rises after the save that succeeds, so 1 would mean that no step had
        // failed.
        EXPECT_GT(adim, 1);
        EXPECT_TRUE(pencere->yaziyor("USD · mevcut açılış: " + QString(dolarin) + " TL"));

        // Straight after a save there is nothing left to change, and another one is refused.
        // Typing the same amounts again is accepted and must leave the sums alone.
        pencere->bas("Kaydet");
        reddedilir("Değiştirilecek bakiye yok.");
        gir(kasa, hesap, dolar, kur);
        pencere->bas("Kaydet");
        ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaydet")->isEnabled(); }));
        EXPECT_TRUE(pencere->yaziyor("Açılış bakiyeleri kaydedildi."));
        bildir(kabukta(), "…");
        EXPECT_EQ(para(), beklenen);
        // In the second case a failed save has to leave the amounts of the first.
        once = beklenen;
    }
    EXPECT_TRUE(cihaz.esitle());
    EXPECT_EQ(farklar(cihaz.vt(), servis), QStringList());
}
