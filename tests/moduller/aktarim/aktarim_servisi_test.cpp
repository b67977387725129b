/*
 * Drives the import service without a page, on a small set of master data. Rows written as text
 * become a table, the service prepares a summary that judges the rows and tells new cards from
 * known ones, and a run then writes that summary for an opening date. A summary can be run again,
 * because its rows remember what is in. The tests read the tables back as text and compare whole
 * lists, so that what must stay untouched is checked along with what must change. Several of them
 * import the same data twice or change the books between preparing and writing.
 */
#include "aktarim_denemesi.h"
#include "sirket.h"

#include "moduller/kasa/kasa_servisi.h"
#include "moduller/stok/stok_hareket_servisi.h"

using namespace Qt::StringLiterals;

namespace {
// Provides what the rows refer to: two number series, two units and two warehouses. Cards without
// a code draw one such as CR001 or ST001, and quantities go to "depo" unless a test names "sube".
class AktarimServisiDeneme : public Sirket {
protected:
    AktarimServisiDeneme()
    {
        numaraBlogu("cari_kod", "CR");
        numaraBlogu("stok_kod", "ST");
        // The id equals the name, so the expected rows can be read without looking up ids.
        for (const char *b : {"Adet", "Kg"})
            ekle("birimler", {{"id", b}, {"ad", b}});
        ekle("depolar", {{"id", "depo"}, {"ad", "Merkez"}});
        ekle("depolar", {{"id", "sube"}, {"ad", "Şube"}});
    }

    using Ozet = std::shared_ptr<AktarimOzeti>;
    // Prepares without importing: no card is written until the summary is handed to cariAktar. It
    // is shared because the run notes in it what is in and what was refused, and the tests look
    // that up afterwards.
    Ozet cariOzeti(const QStringList &satirlar)
    {
        return std::make_shared<AktarimOzeti>(bekle(servis.cariHazirla(aktarimTablosu(satirlar))));
    }
    Ozet stokOzeti(const QStringList &satirlar, const QString &depo = "depo")
    {
        return std::make_shared<AktarimOzeti>(bekle(servis.stokHazirla(aktarimTablosu(satirlar), depo)));
    }
    // Gives the number of rows that went in, known cards included, so the same file counts the
    // same a second time.
    int cari(const QStringList &satirlar) { return bekle(servis.cariAktar(cariOzeti(satirlar), gun)); }
    int stok(const QStringList &satirlar, const QString &depo = "depo")
    {
        return bekle(servis.stokAktar(stokOzeti(satirlar, depo), gun, depo));
    }
    // One entry for a row of the summary, empty if the row is in order. Lines that the service
    // passes over have no entry.
    static QStringList hatalar(const Ozet &ozet)
    {
        QStringList sonuc;
        for (const AktarimSatiri &s : ozet->satirlar)
            sonuc << s.hatalar.join("; ");
        return sonuc;
    }
    // Counts the records that wait for the service, so a test can show that an import has written
    // nothing.
    qint64 yazilan() { return bekle(v.oku("SELECT COUNT(*) FROM bekleyen_kayitlar"))[0][0].toLongLong(); }
    QStringList cariler() { return defter("cariler", "kod, unvan, vergi_no, tc_kimlik_no, tel1"); }
    // Lists movements and not balances: an opening and a payment of one account stand as two
    // entries, with the account's name in place of its id.
    QStringList bakiyeler()
    {
        return defter("cari_hareketleri", "(SELECT unvan FROM cariler c WHERE c.id = cari_id), borc, alacak");
    }

    AktarimServisi &servis = aktarimServisiSaglayici(kap);
    const QDate gun{2026, 1, 1};
};
} // namespace

// ---------------------------------------------------------------- accounts
TEST_F(AktarimServisiDeneme, namesWhatIsWrongWithAnAccount)
{
    // The first line below the header is empty. It gets no entry but counts in the file, so the
    // first account stands in row 3. Veli passes although the balance reads "abc", because a debit
    // is given beside it. 46068 in the column for the term is taken for a date and refused.
    const Ozet ozet = cariOzeti({"Ünvan|VKN|E-posta|Vade|Risk Limiti|Borç|Alacak|Bakiye", "||||||",
                                 "|123 456 789 1|x@y|30|1.000|1|2|", "Ali|10000000146|a@b.co|otuz|x|12,450,00||",
                                 "Veli|||||10||abc", "Can|||||||\u2212250,50", "Ece|||46068||||"});
    EXPECT_EQ(hatalar(ozet), (QStringList{"Ünvan boş; Vergi/TC no geçersiz: 1234567891; E-posta geçersiz",
                                          "Risk limiti sayı değil; Vade sayı değil; Borç sayı değil: \"12,450,00\"", "",
                                          "", "Vade gün sayısı olmalı, dosyada tarih var"}));
    EXPECT_EQ(ozet->satirlar[0].satirNo, 3);
    // The cell has the typographic minus sign U+2212, which must be read like a hyphen.
    EXPECT_EQ(AktarimServisi::cariBakiye(ozet->satirlar[3]).m(2), "-250.50");
    EXPECT_EQ(red(servis.cariHazirla({})), "Dosya boş.");
    // Without a column for the name no account could be recognised, so the file is refused as a
    // whole and not row by row.
    EXPECT_EQ(red(servis.cariHazirla(aktarimTablosu({"Kod|Telefon", "1|2"}))),
              "\"Ünvan\" sütunu bulunamadı. Şablonu indirip başlıkları ona göre düzenleyin.");
}

// As other programs write their lists of balances.
TEST_F(AktarimServisiDeneme, aBalanceHasTheSideThatStandsBesideIt)
{
    // The side beside the amount decides: 300 with A and -40 with "Alacak" are both credits. Zero
    // needs no side. A lone 75 could be either and -5 beside B contradicts itself, so both rows
    // are refused. Totals are recognised in the name column as well as in the code column.
    const QStringList dosya{"Hesap Kodu|Cari Adı|Bakiye|B/A",
                            "1|Ali|1.250,50|B",
                            "2|Veli|300|(A)",
                            "3|Ece|-40|Alacak",
                            "4|Can|0|",
                            "5|Nur|75|",
                            "6|Su|-5|B",
                            "|ARA TOPLAM|985,50|B",
                            "GENEL TOPLAM||985,50|B"};
    const QString yonsuz = "Bakiye borç mu alacak mı, belli değil";
    const QString toplam = "Toplam satırı, aktarılmaz";
    EXPECT_EQ(hatalar(cariOzeti(dosya)),
              (QStringList{"", "", "", "", yonsuz, yonsuz + ": \"B\"", toplam, toplam + "; Ünvan boş"}));
    // Four rows go in but three get a movement, since a balance of 0 leaves none.
    EXPECT_EQ(cari(dosya), 4);
    EXPECT_EQ(bakiyeler(), (QStringList{"Ali 1250.50 0.00", "Veli 0.00 300.00", "Ece 0.00 40.00"}));
    // The letter may also stand in the cell of the amount, even behind the currency. A credit
    // comes out negative whether the figure had a minus or not.
    const Ozet harfli = cariOzeti({"Ünvan|Bakiye", "Ali|1.250,50 (A)", "Veli|3,00 TL B", "Ece|0,00 (B)", "Can|-5 (A)"});
    // Columns that mean the same field are joined in the order of the file, with a space between
    // them.
    const auto ikiSutunlu = cariOzeti({"Adı|Soyadı|Adres 1|Adres 2", "Ali|Kaya|Çay Sok. 5|Urla"})->satirlar[0];
    EXPECT_EQ(ikiSutunlu.deger("unvan") + ", " + ikiSutunlu.deger("adres"), "Ali Kaya, Çay Sok. 5 Urla");
    QStringList okunan;
    for (AktarimSatiri &s : harfli->satirlar)
        okunan << AktarimServisi::cariBakiye(s).m(2) + s.hatalar.join("; ");
    EXPECT_EQ(okunan, (QStringList{"-1250.50", "3.00", "0.00", "-5.00"}));
    // With a code beside it "Toplam" is an account, and so is a longer name that begins with the
    // word. The "?" does no harm where debit and credit are given.
    EXPECT_EQ(hatalar(cariOzeti({"Kod|Ünvan|Borç|Alacak|Bakiye|B/A", "7|Toplam|10|4|6|?", "|Toplam Gıda|||5|B"})),
              (QStringList{"", ""}));
    // A header that is repeated among the rows is left out like a total.
    EXPECT_EQ(hatalar(stokOzeti({"Kod|Ad|Barkod", "1|Süt|", "Kod|Ad|Barkod", "|Toplam|"})),
              (QStringList{"", "Başlık satırı, aktarılmaz", toplam}));

    // Lines above the column titles are passed over, but the row number still counts from the top
    // of the file: Ali is in row 5.
    const auto ustYazili = cariOzeti({"Zelmora Ltd.", "Cari Bakiye Listesi|01.01.2027", "", "Kod|Ünvan|Bakiye", "1|Ali|5"});
    ASSERT_EQ(hatalar(ustYazili), (QStringList{""}));
    EXPECT_EQ(ustYazili->satirlar[0].satirNo, 5);

    // A foreign currency is refused where an amount depends on it: a balance of 0 passes, and so
    // does a column whose title says TL. Purchase and sale price can have a currency column of
    // their own, and USD in one of them is enough to refuse the row.
    const QString dolar = "Tutarlar TL olmalı, dosyada USD yazıyor";
    EXPECT_EQ(hatalar(cariOzeti({"Ünvan|Döviz Cinsi|Bakiye", "Ali|USD|10", "Veli|USD|0", "Ece|TL|10", "Can||10"})),
              (QStringList{dolar, "", "", ""}));
    EXPECT_EQ(hatalar(cariOzeti({"Ünvan|Döviz Cinsi|Bakiye TL", "Ali|USD|400"})), (QStringList{""}));
    EXPECT_EQ(hatalar(stokOzeti({"Ad|Fiyat|Para Birimi", "Süt|10|USD", "Un|10|₺"})), (QStringList{dolar, ""}));
    EXPECT_EQ(hatalar(stokOzeti({"Ad|Alış|Alış Dövizi|Satış|Satış Dövizi", "Süt|10|TL|20|USD", "Un|10|TL|20|TL"})),
              (QStringList{dolar, ""}));
}

TEST_F(AktarimServisiDeneme, theSameAccountsComeInOnce)
{
    // This account is found by its identity number and not by its name. It becomes "Ece Yeni" but
    // keeps the code E1, and the telephone number stays because the cell in the file is empty.
    ekle("cariler", {{"id", "eski"}, {"kod", "E1"}, {"unvan", "Eski"}, {"tc_kimlik_no", "10000000146"}, {"tel1", "1"}});
    // Debit and credit are netted to one opening, 1.500 less 200,50 being 1299.50. Veli and Can
    // have no code and draw CR002 and CR003, as CR001 is in the file. 0,004 rounds to nothing and
    // leaves no movement.
    const QStringList dosya{"Kod|Ünvan|VKN|Telefon|Borç|Alacak", "cr001|Ali||5|1.500|200,50", "|Veli||||",
                            "|Ece Yeni|100 000 001 46||0|10", "|Can|||0,004|"};
    EXPECT_EQ(cari(dosya), 4);
    const QStringList kartlar{"E1 Ece Yeni  10000000146 1", "CR001 Ali   5", "CR002 Veli   ", "CR003 Can   "};
    EXPECT_EQ(cariler(), kartlar);
    EXPECT_EQ(bakiyeler(), (QStringList{"Ali 1299.50 0.00", "Ece Yeni 0.00 10.00"}));
    EXPECT_EQ(defter("cari_hareketleri", "tarih, vade, islem_turu, evrak_no, kaynak_tur").first(),
              "2026-01-01 2026-01-01 acilis DEVIR manuel");

    // The second time the cards are recognised: no new codes are drawn and no second opening is
    // written.
    EXPECT_EQ(cari(dosya), 4);
    EXPECT_EQ(cariler(), kartlar);
    EXPECT_EQ(bakiyeler(), (QStringList{"Ali 1299.50 0.00", "Ece Yeni 0.00 10.00"}));

    EXPECT_EQ(cari({"Ünvan|Telefon", "Ali|77"}), 1); // says nothing of balances
    EXPECT_EQ(bakiyeler().size(), 2);
    // A balance column that is there but empty does say something: Ali's opening is removed. The
    // telephone number of the run before stays, because this file has no column for it.
    EXPECT_EQ(cari({"Ünvan|Bakiye", "Ali|"}), 1);
    EXPECT_EQ(bakiyeler(), (QStringList{"Ece Yeni 0.00 10.00"}));
    EXPECT_EQ(cariler()[1], "CR001 Ali   77");
}

// Whoever corrects telephone numbers in the program's own list brings along what the accounts owe today.
TEST_F(AktarimServisiDeneme, accountsThatHaveMovedGetTheirOpeningFromTheTemplateOnly)
{
    EXPECT_EQ(cari({"Kod|Ünvan|VKN|Bakiye", "A|Ali|10000000146|100", "B|Veli||50", "C|Can||"}), 3);
    const QString ali = bekle(v.oku("SELECT id FROM cariler WHERE kod = 'A'"))[0][0].toString();
    // A payment of 30 after the opening, so Ali owes 70 today and not the 100 of the opening.
    ekle("cari_hareketleri", {{"id", "h"},
                              {"cari_id", ali},
                              {"tarih", "2026-02-01"},
                              {"vade", "2026-02-01"},
                              {"islem_turu", "nakit"},
                              {"borc", "0.00"},
                              {"alacak", "30.00"}});
    // The list shows today's balances. Writing 70 as the opening would count the payment twice and
    // leave 40, so for an account that has moved the difference is reported in acilislar and not
    // written. Veli's 50 agrees with the opening, and the new account gets its 9 at once.
    const Ozet liste = cariOzeti(
        {"Cari Listesi", "Kod|Unvan / Ad Soyad|Telefon|Borç|Alacak", "A|Ali|5|70|", "B|Veli|6|50|", "D|Yeni||9|"});
    EXPECT_FALSE(liste->acilislarDa);
    EXPECT_EQ(liste->acilislar, (QStringList{"A Ali açılışı: 100,00 B → 70,00 B"}));
    EXPECT_EQ(liste->degisenler, QStringList());
    EXPECT_EQ(bekle(servis.cariAktar(liste, gun)), 3);
    EXPECT_EQ(bakiyeler(), (QStringList{"Ali 100.00 0.00", "Veli 50.00 0.00", "Ali 0.00 30.00", "Yeni 9.00 0.00"}));
    EXPECT_EQ(cariler()[0], "A Ali  10000000146 5");

    // "Borç Bakiyesi" is taken to mean an opening, so here Ali's is replaced although the account
    // has moved. The payment remains as the second entry.
    EXPECT_EQ(cari({"Kod|Ünvan|Borç Bakiyesi", "A|Ali|90", "C|Can|8"}), 2);
    EXPECT_EQ(bakiyeler().filter("Ali").size(), 2); // with what was paid
    EXPECT_TRUE(bakiyeler().contains("Ali 90.00 0.00"));
    EXPECT_TRUE(bakiyeler().contains("Can 8.00 0.00"));

    // One of these accounts is the supplier's side of a customer.
    EXPECT_EQ(cariOzeti({"Kod|Ünvan|VKN|Bakiye", "320|Ali|10000000146|-20", "B|Veli||50"})->acilislar,
              (QStringList{"A Ali açılışı: 90,00 B → 20,00 A"}));
    // Codes are matched without regard to case. A name that differs in case alone is not reported
    // as a change, a different name is.
    EXPECT_EQ(cariOzeti({"Kod|Ünvan", "A|ALİ", "b|Başka Biri"})->degisenler, (QStringList{"B Veli → Başka Biri"}));
}

TEST_F(AktarimServisiDeneme, aRunThatFailedGoesOnBehindWhatIsIn)
{
    QStringList dosya{"Ünvan|Bakiye"};
    for (int i = 0; i < 250; ++i)
        dosya << QString("Cari %1|%2").arg(i).arg(i + 1);
    const Ozet ozet = cariOzeti(dosya);
    QList<int> ilerleme;
    const auto aktar = [&] {
        return servis.cariAktar(ozet, gun, [&](int n) {
            ilerleme << n;
            // The failure is armed at the first progress report, when 100 rows are in, so it
            // strikes in the rest of the run. The size is checked so that the reports of the
            // second run do not arm it again.
            if (ilerleme.size() == 1)
                v.bozulacakIs = 300;
        });
    };
    EXPECT_THROW(bekle(aktar()), std::exception);
    // The batch that failed has left nothing behind, and the summary knows how many rows are in.
    ASSERT_EQ(ozet->aktarilan(), 100);
    EXPECT_EQ(bakiyeler().size(), 100);
    const Ozet yeniden = cariOzeti(dosya); // after a new start
    EXPECT_EQ(yeniden->guncelle(), 100);
    EXPECT_EQ(yeniden->yeni(), 150);

    EXPECT_EQ(bekle(aktar()), 150);
    // The first 100 belongs to the run that failed. The second run counts from its own beginning,
    // 100 and then 150, and not from the rows that were in before.
    EXPECT_EQ(ilerleme, (QList<int>{100, 100, 150}));
    EXPECT_EQ(cariler().size(), 250);
    EXPECT_EQ(bakiyeler().size(), 250);
    EXPECT_EQ(bekle(aktar()), 0);

    // What was read before that knows nothing of the new cards, and makes none twice.
    EXPECT_EQ(bekle(servis.cariAktar(yeniden, gun)), 100);
    // This summary took 150 rows for new before the other one brought them in. They are refused
    // with a reason, while its 100 known accounts are updated again.
    EXPECT_EQ(yeniden->satirlar.last().hatalar, (QStringList{"Bu arada aynı adda bir kart eklendi"}));
    EXPECT_EQ(cariler().size(), 250);
    EXPECT_EQ(bakiyeler().size(), 250);
}

TEST_F(AktarimServisiDeneme, aLockedPeriodKeepsEverythingOut)
{
    const Ozet ozet = cariOzeti({"Ünvan|Bakiye", "Ali|", "Veli|5"});
    // The lock includes its own day. The run is refused as a whole, so Ali, who has no balance,
    // stays out as well. The summary is not used up by this and goes through with the following
    // day.
    ekle("ayarlar", {{"anahtar", "donem_kilit_tarihi"}, {"deger", "2026-01-01"}});
    EXPECT_TRUE(red(servis.cariAktar(ozet, gun)).startsWith("01.01.2026 ve öncesi kilitli"));
    EXPECT_EQ(cariler().size(), 0);
    EXPECT_EQ(ozet->aktarilacak(), 2);
    EXPECT_EQ(bekle(servis.cariAktar(ozet, gun.addDays(1))), 2);
}

// Who corrects telephone numbers or prices a year later, in a list that has today's amounts.
TEST_F(AktarimServisiDeneme, anOpeningOfTheSameAmountKeepsItsDay)
{
    EXPECT_EQ(cari({"Kod|Ünvan|Bakiye", "A|Ali|100"}), 1);
    EXPECT_EQ(stok({"Kod|Ad|Miktar|Maliyet", "K|Kek|10|5", "C|Çay|10|5"}), 2);
    const QVariant kek = bekle(v.oku("SELECT id FROM stoklar WHERE kod = 'K'"))[0][0];
    // 3 out and 3 in: the card has moved, yet its stock is 10 as at the opening.
    for (const int yon : {-1, 1})
        ekle("stok_hareketleri", {{"id", yon},
                                  {"stok_id", kek},
                                  {"depo_id", "depo"},
                                  {"tarih", "2026-06-01"},
                                  {"yon", yon},
                                  {"islem_turu", "fatura"},
                                  {"miktar", "3.0000"}});
    // The day is listed with the amounts, so an opening that was merely moved to another date
    // would show as well.
    const auto acilislar = [&] {
        return defter("cari_hareketleri", "tarih, borc") + defter("stok_hareketleri", "tarih, miktar, birim_fiyat");
    };
    const QStringList once = acilislar();
    // Locks the days on which the openings stand. The two imports that follow get through because
    // they leave those openings alone.
    ekle("ayarlar", {{"anahtar", "donem_kilit_tarihi"}, {"deger", "2026-12-31"}});

    const QDate yeniYil{2027, 1, 1};
    const Ozet liste = cariOzeti({"Kod|Ünvan|Telefon|Bakiye", "A|Ali|5|100"});
    EXPECT_EQ(bekle(servis.cariAktar(liste, yeniYil)), 1);
    EXPECT_EQ(cariler(), QStringList{"A Ali   5"});
    // The file gives a cost of 7 where the openings have 5, and still neither is rewritten: the
    // quantities agree, so both count as openings that stay. The sale price goes in regardless.
    const Ozet fiyatlar = stokOzeti({"Kod|Ad|Miktar|Maliyet|Satış", "K|Kek|10|7|20", "C|Çay|10|7|20"});
    EXPECT_EQ(fiyatlar->acilisiKalan(), 2);
    EXPECT_EQ(bekle(servis.stokAktar(fiyatlar, yeniYil, "depo")), 2);
    EXPECT_EQ(acilislar(), once);

    // Once the openings are asked for expressly the lock applies: Ali's opening would have to
    // leave the locked year, although the new day lies outside it.
    const Ozet istenen = cariOzeti({"Kod|Ünvan|Bakiye", "A|Ali|100"});
    istenen->acilislarDa = true;
    EXPECT_TRUE(red(servis.cariAktar(istenen, yeniYil)).startsWith("31.12.2026 ve öncesi kilitli"));
}

TEST_F(AktarimServisiDeneme, aRowThatIsRefusedMeanwhileSaysWhyAndHoldsNobodyUp)
{
    // Another account takes the code A after the rows have been judged. Ali's row is refused when
    // it is written and keeps the reason, and Veli's goes in all the same.
    const Ozet ozet = cariOzeti({"Kod|Ünvan|Bakiye", "A|Ali|1", "B|Veli|2"});
    ekle("cariler", {{"id", "a"}, {"kod", "A"}, {"unvan", "Başkası"}});
    EXPECT_EQ(bekle(servis.cariAktar(ozet, gun)), 1);
    EXPECT_EQ(hatalar(ozet), (QStringList{"Bu cari kodu başka bir caride kullanılıyor.", ""}));
    EXPECT_EQ(bakiyeler(), (QStringList{"Veli 2.00 0.00"}));
}

// ---------------------------------------------------------------- cards
TEST_F(AktarimServisiDeneme, namesWhatIsWrongWithACard)
{
    ekle("stoklar", {{"id", "s"}, {"kod", "S"}, {"ad", "Süt"}, {"birim", "Adet"}});
    ekle("stok_barkodlari", {{"id", "b"}, {"stok_id", "s"}, {"barkod", "111"}});
    // A unit is found by a code such as KGM and without regard to case, and one cell may hold
    // several barcodes. Süt owns 111, but the row above has it too, so it is refused as a
    // repetition. Quantities may have three decimals: 1,250 passes, 0,0005 does not.
    const Ozet ozet = stokOzeti({"Kod|Stok Adı|Birim|KDV|Barkod|Satış|Miktar", "||KGM|%18|222; 333|1,5|1,250",
                                 "K1|Kek|Koli|25|333|-1|", "K2|Çay||0,5|111||0,0005", "s|Süt|ADET|20,00|111||1.250", "K4|Tuz||0,2|||"});
    EXPECT_EQ(hatalar(ozet),
              (QStringList{"Stok adı boş",
                           "Birim tanımlı değil: \"Koli\" (Ayarlar › Tanımlar › Birimler); KDV oranı geçersiz: \"25\"; "
                           "Barkod dosyada tekrar ediyor: 333; Satış fiyatı geçersiz: \"-1\"",
                           "KDV oranı geçersiz: \"0,5\"; Barkod başka stokta kullanılıyor: 111; Miktar en çok 3 "
                           "ondalık olmalı",
                           "Barkod dosyada tekrar ediyor: 111", ""}));
    // The row holds the values as the program uses them, Kg for KGM and 18 for "%18", even though
    // the row itself is refused for its empty name.
    EXPECT_EQ(ozet->satirlar[0].deger("birim") + ozet->satirlar[0].deger("kdv_orani"), "Kg18");
    EXPECT_EQ(ozet->satirlar[4].deger("kdv_orani"), "20"); // the cell shows "%20"
}

TEST_F(AktarimServisiDeneme, theSameCardsComeInOnce)
{
    // Kek has no cost, so its opening is valued at the purchase price: 2,5 times 80 is 200. Çay
    // has one, and 10 times 7,5 is 75. Where cells are empty a new card gets Adet and 20 percent
    // VAT. Kuş has no quantity and therefore no movement.
    const QStringList dosya{"Kod|Ad|Birim|KDV|Barkod|Alış|Satış|Kritik|Miktar|Maliyet",
                            "k1|Kek|kg|10|222 333|80|120|5|2,5|", "|Çay|||444||12,5||10|7,5", "K3|Kuş||||||||"};
    EXPECT_EQ(stok(dosya), 3);
    const auto hepsi = [&] {
        return defter("stoklar", "kod, ad, birim, kdv_orani, kritik_seviye") +
               defter("stok_barkodlari", "barkod, birim") +
               defter("stok_fiyatlari", "tur, fiyat_no, doviz_kod, fiyat, kdv_dahil") +
               defter("stok_hareketleri",
                      "depo_id, tarih, yon, islem_turu, miktar, birim_fiyat, tutar, maliyete_ekle, evrak_no");
    };
    const QStringList beklenen{"K1 Kek Kg 10.00 5.000",
                               "ST001 Çay Adet 20.00 -",
                               "K3 Kuş Adet 20.00 -",
                               "222 Kg",
                               "333 Kg",
                               "444 Adet",
                               "alis 1 TRY 80.000000 0",
                               "satis 1 TRY 120.000000 1",
                               "satis 1 TRY 12.500000 1",
                               "depo 2026-01-01 00:00:00 1 devir 2.5000 80.000000 200.00 1 DEVIR",
                               "depo 2026-01-01 00:00:00 1 devir 10.0000 7.500000 75.00 1 DEVIR"};
    EXPECT_EQ(hepsi(), beklenen);
    const qint64 once = yazilan();
    EXPECT_EQ(stok(dosya), 3);
    EXPECT_EQ(hepsi(), beklenen);
    EXPECT_EQ(yazilan(), once); // not even a change for the service

    // A price list leaves alone what it has no columns for.
    EXPECT_EQ(stok({"Ad|Satış", "Kek|130"}), 1);
    EXPECT_EQ(defter("stoklar", "kod, birim, kdv_orani").first(), "K1 Kg 10.00");
    EXPECT_EQ(defter("stok_fiyatlari", "fiyat")[1], "130.000000");
    // An empty VAT cell falls back to 20, and a quantity of 0 removes Kek's opening. Çay's is
    // replaced by 3 and keeps its cost of 7,5, hence 22.50. A barcode is added to those the card
    // has, and an empty cell takes none away.
    EXPECT_EQ(stok({"Ad|KDV|Miktar|Barkod", "Kek||0|555", "Çay|1|3|"}), 2);
    EXPECT_EQ(defter("stoklar", "kod, birim, kdv_orani").mid(0, 2), (QStringList{"K1 Kg 20.00", "ST001 Adet 1.00"}));
    EXPECT_EQ(defter("stok_hareketleri", "miktar, birim_fiyat, tutar"), (QStringList{"3.0000 7.500000 22.50"}));
    EXPECT_EQ(defter("stok_barkodlari", "barkod"), (QStringList{"222", "333", "444", "555"}));
    EXPECT_EQ(stok({"Ad|Açılış Miktarı", "Çay|4"}, "sube"), 1); // comes on top
    EXPECT_EQ(defter("stok_hareketleri", "depo_id, miktar"), (QStringList{"depo 3.0000", "sube 4.0000"}));
}

TEST_F(AktarimServisiDeneme, aBookIsKnownByItsNumberAndNotByItsTitle)
{
    const auto kitaplar = [&] { return defter("stoklar", "kod, ad") + defter("stok_barkodlari", "barkod"); };
    EXPECT_EQ(stok({"Ad|ISBN", "Masal|978-605-000-902-6"}), 1);                      // as its publisher writes it
    EXPECT_EQ(stok({"Ad|Barkod", "Masal|9789751000019", "Masal|9789751000026"}), 2); // others have that title too
    // The barcode picks the first card out of three with that title, whether it was written with
    // hyphens or not, and the new spelling of the title goes to that card alone.
    EXPECT_EQ(stok({"Ad|Barkod", "MASAL|9786050009026"}), 1);
    EXPECT_EQ(kitaplar(), (QStringList{"ST001 MASAL", "ST002 Masal", "ST003 Masal", "9786050009026", "9789751000019",
                                       "9789751000026"}));
}

TEST_F(AktarimServisiDeneme, goodsThatHaveMovedGetTheirOpeningOnDemandAndPricesKeepTheirVat)
{
    EXPECT_EQ(stok({"Kod|Ad|Satış|KDV Dahil|Miktar", "A|Çay|10|Evet|12", "B|Un|20|Hayır|5", "C|Tuz|5|Evet|1"}), 3);
    EXPECT_EQ(defter("stok_fiyatlari", "fiyat, kdv_dahil"), (QStringList{"10.000000 1", "20.000000 0", "5.000000 1"}));
    const auto sat = [&](const QString &kod, const char *miktar) {
        const QString id = bekle(v.oku("SELECT id FROM stoklar WHERE kod = ?", {kod}))[0][0].toString();
        ekle("stok_hareketleri", {{"id", kod},
                                  {"stok_id", id},
                                  {"depo_id", "depo"},
                                  {"tarih", "2026-02-01"},
                                  {"yon", -1},
                                  {"islem_turu", "fatura"},
                                  {"miktar", miktar}});
    };
    // A now has 10 of its 12 and B, sold beyond its stock, has -3. C has not moved.
    sat("A", "2.0000");
    sat("B", "8.0000");
    const auto miktarlar = [&] { return defter("stok_hareketleri", "depo_id, miktar"); };
    const QStringList once = miktarlar();
    // The list has today's quantities. C has not moved, so its 2 replaces the opening of 1. A has
    // moved, so its difference is reported and the opening stays at 12. B's -3 is passed over
    // without an error.
    const Ozet liste = stokOzeti(
        {"Kod|Ürün Adı|Miktar|Satış Fiyatı|KDV Dahil", "A|Çay|10|11|Evet", "B|Un|-3|22|Hayır", "C|Tuz|2|5|Evet"});
    EXPECT_EQ(liste->degisenler, (QStringList{"C Tuz açılışı: 1 → 2"}));
    EXPECT_EQ(liste->acilislar, (QStringList{"A Çay açılışı: 12 → 10"}));
    EXPECT_EQ(bekle(servis.stokAktar(liste, gun, "depo")), 3);
    EXPECT_EQ(miktarlar().mid(0, 2), once.mid(0, 2));
    EXPECT_EQ(miktarlar()[2], "depo 2.0000");
    EXPECT_EQ(defter("stok_fiyatlari", "fiyat, kdv_dahil"), (QStringList{"11.000000 1", "22.000000 0", "5.000000 1"}));
    // Without a VAT column the file's prices count as including it, so the price of Un would
    // change its meaning, and the first note counts that. The fall of Çay from 11,00 to 1,20 is
    // named; the step of Un from 22 to 25 is not.
    EXPECT_EQ(stokOzeti({"Kod|Ad|Satış", "A|Çay|1,2", "B|Un|25"})->degisenler,
              (QStringList{"1 stokun KDV hariç fiyatı KDV dahil olur. Dosyadaki fiyatlar da KDV hariçse \"KDV Dahil\" "
                           "sütunu ekleyip Hayır yazın.",
                           "Çay fiyatı: 11,00 → 1,20"}));

    // Another warehouse is opened: what the first one holds is no opening there.
    const Ozet sube = stokOzeti({"Kod|Ad|Miktar", "A|Çay|10", "D|Su|7"}, "sube");
    // 10 already lie in the first warehouse, and opening another 10 here would make 20. That is
    // reported and waits until acilislarDa asks for it.
    EXPECT_EQ(sube->acilislar, (QStringList{"A Çay açılışla birlikte: 10 → 20"}));
    sube->acilislarDa = true;
    EXPECT_EQ(bekle(servis.stokAktar(sube, gun, "sube")), 2);
    EXPECT_EQ(miktarlar().filter("sube"), (QStringList{"sube 10.0000", "sube 7.0000"}));
    EXPECT_TRUE(stokOzeti({"Kod|Ad|Açılış Miktarı", "A|Çay|9"})->acilislarDa); // says what it means
    // Under this heading a negative figure is an error, whereas the -3 in the list above was let
    // pass.
    EXPECT_EQ(stokOzeti({"Kod|Ad|Açılış Miktarı", "A|Çay|-9"})->hatali(), 1);
}

// A code of the series that stands further down in the file belongs to that row.
TEST_F(AktarimServisiDeneme, aDrawnCodeIsNoneOfTheFile)
{
    // Codes are drawn past those of the whole file and not just of the rows above: Kek comes
    // first, but ST001 belongs to Çay, so it gets ST002.
    EXPECT_EQ(stok({"Kod|Ad", "|Kek", "ST001|Çay", "|Süt"}), 3);
    EXPECT_EQ(defter("stoklar", "kod, ad"), (QStringList{"ST002 Kek", "ST001 Çay", "ST003 Süt"}));
}

// ---------------------------------------------------------------- money
TEST_F(AktarimServisiDeneme, openingBalancesReplaceEachOther)
{
    ekle("kasalar", {{"id", "kasa"}, {"ad", "Merkez"}});
    ekle("banka_hesaplari", {{"id", "tl"}, {"banka_adi", "Ziraat"}, {"tanim", "TL"}});
    ekle("banka_hesaplari", {{"id", "usd"}, {"banka_adi", "Ziraat"}, {"tanim", "Dolar"}, {"doviz_kod", "USD"}});
    for (const char *id : {"1", "2"}) // two that came from elsewhere
        ekle("kasa_hareketleri",
             {{"id", id}, {"kasa_id", "kasa"}, {"tarih", "2025-01-01"}, {"islem_turu", "acilis"}, {"giris", "500.00"}});
    const ParaYeri kasa{"nakit", "kasa"};
    const ParaYeri tl{"dekont", "tl"};
    const ParaYeri usd{"dekont", "usd"};
    const auto hareketler = [&] {
        return defter("kasa_hareketleri", "kasa_id, tarih, islem_turu, evrak_no, giris, cikis") +
               defter("banka_hareketleri",
                      "hesap_id, valor, islem_turu, evrak_no, borc, alacak, doviz_kod, doviz_kuru");
    };
    const QStringList beklenen{"kasa 2026-01-01 acilis DEVIR 750.00 0.00",
                               "tl 2026-01-01 acilis DEVIR 0.00 1250.00 - -",
                               "usd 2026-01-01 acilis DEVIR 350000.00 0.00 USD 35.000000"};
    for (int i = 0; i < 2; ++i) {
        // A negative balance is booked as a credit, and the dollar account is booked in lira with
        // its rate beside it: 10.000 at 35 are 350000.00. The one opening of 750 takes the place
        // of both older ones of 500, and the second round must not add another.
        bekle(servis.kasaBankaAcilis({{kasa, 750}, {tl, -1250}, {usd, 10'000, 35}}, gun));
        EXPECT_EQ(hareketler(), beklenen);
    }
    const auto yerler = bekle(servis.acilisYerleri());
    ASSERT_EQ(yerler.size(), 3);
    EXPECT_EQ(yerler[0].ad + ' ' + yerler[0].acilis.m(2), "Merkez 750.00");
    EXPECT_EQ(yerler[1].ad + ' ' + yerler[1].acilis.m(2), "Ziraat Dolar 350000.00");

    // The 0 for the cash desk would be in order by itself, but the dollar balance has no rate, so
    // the desk keeps its opening too.
    EXPECT_EQ(red(servis.kasaBankaAcilis({{kasa, 0}, {usd, 5}}, gun)), "Dövizli hesapta kur girilmelidir.");
    EXPECT_EQ(hareketler(), beklenen); // all or nothing
    // Zero takes an opening away and needs no rate, even on the dollar account.
    bekle(servis.kasaBankaAcilis({{kasa, 0}, {usd, 0}}, gun));
    EXPECT_EQ(hareketler(), (QStringList{beklenen[1]}));
}

// Somebody has entered them for the wrong one, and corrects that where he sees them.
TEST_F(AktarimServisiDeneme, anOpeningThatWasCorrectedIsInNobodysWay)
{
    numaraBlogu("kasa", "KS");
    for (const char *id : {"a", "b"}) {
        ekle("kasalar", {{"id", id}, {"ad", id}});
        ekle("banka_hesaplari", {{"id", id}, {"banka_adi", "Ziraat"}, {"tanim", id}});
    }
    // Opens the same amount in cash desk "a", bank account "a" and warehouse "depo", so the three
    // kinds of opening can be checked side by side.
    const auto acilis = [this](int tutar) {
        bekle(servis.kasaBankaAcilis({{{"nakit", "a"}, tutar}, {{"dekont", "a"}, tutar}}, gun));
        stok({"Kod|Ad|Açılış Miktarı", "K1|Kek|" + QString::number(tutar)});
    };
    acilis(50);
    const auto ilk = [this](const char *tablo) {
        return bekle(v.oku("SELECT * FROM " + QByteArray(tablo) + " WHERE silindi = 0")).first();
    };
    const Satir kasada = ilk("kasa_hareketleri");
    // The three openings are now moved to another place through the services of their own modules,
    // with the stored row handed over beside the changed one.
    KasaHareketi k = kasaHareketiOku(kasada);
    k.kasaId = "b";
    bekle(kasaServisiSaglayici(kap).gelirGider(k, kasada));
    const Satir bankada = ilk("banka_hareketleri");
    BankaHareketi b = bankaHareketiOku(bankada);
    b.hesapId = "b";
    bekle(bankaServisiSaglayici(kap).hareket(b, bankada));
    const Satir rafta = ilk("stok_hareketleri");
    StokHareketi s = hareketOku(rafta);
    s.depoId = "sube";
    bekle(stokHareketServisiSaglayici(kap).kaydet(s, rafta));

    // The openings that were moved stay where they are with their 50. The import puts 7 into the
    // place that has become empty, and in the second round 8 replaces that 7 and nothing else.
    for (const int tutar : {7, 8}) {
        acilis(tutar);
        const QString yeni = QString::number(tutar);
        EXPECT_EQ(defter("kasa_hareketleri", "kasa_id, giris"), (QStringList{"b 50.00", "a " + yeni + ".00"}));
        EXPECT_EQ(defter("banka_hareketleri", "hesap_id, borc"), (QStringList{"b 50.00", "a " + yeni + ".00"}));
        EXPECT_EQ(defter("stok_hareketleri", "depo_id, miktar"),
                  (QStringList{"sube 50.0000", "depo " + yeni + ".0000"}));
    }
}
