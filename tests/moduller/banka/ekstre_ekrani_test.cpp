/*
 * Tests the import of a bank statement: a CSV file becomes a list of lines to review, each with a
 * state, and the ready ones are posted to the bank ledger after a confirmation. The fixture makes
 * the file dialog return a path in a temporary folder, so a test writes its statement there and
 * presses the button. Before that an account has to be chosen, as the screen takes no file without
 * one. Tests put into the books what a line might be mistaken for, then compare the states, the
 * number on the button "Aktar (n)" and the text of the confirmation.
 */
#include "moduller/isyeri.h"

#include "moduller/banka/banka_hesaplari.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "ortak/bilesenler/disari.h"

namespace {
class EkstreEkraniDeneme : public Isyeri {
protected:
    EkstreEkraniDeneme()
    {
        // The accounts are loaded before the screen opens, so that the selector has entries when a
        // test first presses a key in it.
        bekle(bankaHesaplariSaglayici(cihaz.kap()).ilk());
        disDunya.dosyaSec = [this](QPointer<QWidget>, DosyaIstegi) -> Gorev<QString> { co_return yol; };
        rotaAc(kabukta(), "/banka/ekstre");
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Banka ekstresini aktarın"); }));
    }
    // disDunya outlives the test and the function put into it holds this, so the former one has to
    // be put back before the fixture is gone.
    ~EkstreEkraniDeneme() override { disDunya.dosyaSec = eski; }

    // The selector is known by its first entry, the prompt. The other helpers use the result
    // without checking for null, so they may be called only while the import screen is shown.
    FiltreSecimi<> *hesap() const
    {
        for (auto *s : hepsi<FiltreSecimi<>>(*pencere))
            if (s->isVisible() && s->itemText(0) == "Banka hesabı seçin")
                return s;
        return nullptr;
    }
    // The prompt is entry 0, so one Down chooses the first account. A second call moves on from
    // there to the next one.
    void hesapSec() // the first one
    {
        hesap()->setFocus();
        tusla(Qt::Key_Down);
    }
    // Writes a movement past the services, so that a test can set its kind and its source freely.
    // The sum goes into borc, which is money coming in.
    void hesabaYaz(const QString &gun, const QString &tur, const QString &borc, const QString &kaynakTur,
                   Cihaz *digeri = nullptr)
    {
        // The account's id is read from the screen here and copied into the function, so the other
        // device writes to the same account without needing a screen.
        bekle((digeri ? *digeri : cihaz)
                  .yazici()
                  .islem("Elle", [=, hesapId = hesap()->deger()](IslemKurucu &k) -> Gorev<> {
                      co_await k.ekle("banka_hareketleri", {{"hesap_id", hesapId},
                                                            {"tarih", gun},
                                                            {"valor", gun},
                                                            {"islem_turu", tur},
                                                            {"borc", borc},
                                                            {"kaynak_tur", kaynakTur}});
                  }));
    }
    // A collection entered the ordinary way, through the customer's service: 1.200,00 on 4 January
    // 2027 to the chosen account. It chooses the account itself, so a test that calls it must not
    // do so again.
    void elleOdedi(const char *unvan = "Yakamoz Lokantası")
    {
        hesapSec();
        const Satir cari = bekle(cihaz.vt().oku("SELECT id FROM cariler WHERE unvan = ?", {unvan}))[0];
        bekle(cariServisiSaglayici(cihaz.kap())
                  .islemKaydet({.cariId = cari.metin("id"),
                                .yer = {"dekont", hesap()->deger()},
                                .tarih = {2027, 1, 4},
                                .tutar = 1200}));
    }
    // Return on the line opens the search for a customer, the name narrows it down and the second
    // Return takes the match.
    void yakamozSec(int satir) // for a line of the statement
    {
        satirda(satir, Qt::Key_Return);
        ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
        yazdir("Yakamoz Lokantası");
        tusla(Qt::Key_Return);
    }
    // Opening for writing empties the file, so each call replaces the statement before. It is
    // closed before the button is pressed, since the screen would otherwise read a file whose end
    // is still in the buffer.
    void dosya(const QByteArray &veri)
    {
        QFile d(yol);
        ASSERT_TRUE(d.open(QIODevice::WriteOnly));
        d.write(veri);
        d.close();
        pencere->bas("Ekstre Dosyası Seç");
    }
    int adet(const char *sql) { return bekle(cihaz.vt().oku(sql))[0][0].toInt(); }

    // Filled in before the constructor's body replaces the function, so it holds the former one.
    // Likewise klasor has to stand above yol, which is built from it: members are set up in the
    // order in which they are declared.
    const decltype(disDunya.dosyaSec) eski = disDunya.dosyaSec;
    const QTemporaryDir klasor;
    const QString yol = klasor.filePath("ekstre.csv");
};
} // namespace

TEST_F(EkstreEkraniDeneme, aStatementGoesIntoTheBooksOnce)
{
    pencere->bas("Ekstre Dosyası Seç");
    EXPECT_TRUE(pencere->yaziyor("Önce ekstrenin ait olduğu banka hesabını seçin."));

    hesapSec();
    // The account may have movements already, so the test compares with this number instead of
    // expecting a fixed one.
    const int once = adet("SELECT COUNT(*) FROM banka_hareketleri WHERE silindi = 0");
    // Three lines with a date and a total without one, which is left out. The payment finds its
    // customer by name and the deduction needs none, so two are ready; the 5,00 of unknown origin
    // waits for somebody to choose.
    const QByteArray ekstre = "Tarih;Açıklama;Tutar\n04.01.2027;GELEN EFT YAKAMOZ LOKANTASI;1.200,00\n"
                              "04.01.2027;kesinti;-12,50\n04.01.2027;kimden belli değil;5,00\n;Toplam;1.192,50\n";
    dosya(ekstre);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (2)"); }));
    EXPECT_TRUE(pencere->yaziyor("ekstre.csv · 3 hareket · 1 satır okunmadı (toplam/devir)"));
    pencere->bas("Aktar (2)");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar"); }));
    tusla(Qt::Key_Return);
    // The list goes away while the lines are being posted, so the Return that follows has no row
    // to open a menu on.
    ASSERT_TRUE(olunca([&] { return !tablo(); }));
    tusla(Qt::Key_Return); // once more, while it works
    EXPECT_FALSE(QApplication::activePopupWidget());
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("2 satır aktarıldı."); }));
    EXPECT_EQ(adet("SELECT COUNT(*) FROM banka_hareketleri WHERE silindi = 0"), once + 2);

    // The same file again: both posted lines are found in the ledger and the third still has no
    // customer, which leaves 0.
    dosya(ekstre);
    // Waits for the file button too, as the next file can be chosen only when the reading is over.
    ASSERT_TRUE(
        olunca([&] { return pencere->dugme("Aktar (0)") && pencere->dugme("Ekstre Dosyası Seç")->isEnabled(); }));
    EXPECT_FALSE(pencere->dugme("Aktar (0)")->isEnabled());
    // No heading can be found in this, so it is refused as a whole.
    dosya("resim");
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor(
            "Ekstrede \"Tarih\" ve \"Tutar\" (ya da \"Borç\" / \"Alacak\") sütunları bulunamadı. Bankanızın "
            "internet şubesinden hesap hareketlerini Excel olarak indirin.");
    }));
    // What stood there still stands.
    EXPECT_TRUE(pencere->yaziyor("ekstre.csv · 3 hareket · 1 satır okunmadı (toplam/devir)"));
}

TEST_F(EkstreEkraniDeneme, whatIsInTheOpeningBalanceIsNotProposedAgain)
{
    hesapSec();
    // An opening balance on 1 January. Its 5.00 equals neither line, so the dates alone decide:
    // what lies before that day is contained in the balance, what falls on it is not.
    hesabaYaz("2027-01-01", "acilis", "5.00", "manuel");
    dosya("Tarih;Açıklama;Tutar\n31.12.2026;GELEN EFT YAKAMOZ LOKANTASI;1.200,00\n"
          "01.01.2027;GELEN EFT YAKAMOZ LOKANTASI;50,00\n");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (1)"); }));
    EXPECT_TRUE(pencere->yaziyor("ekstre.csv · 2 hareket · 1 satır hesabın açılışından (01.01.2027) önce"));
    listede({"Giriş", "Durum"}, {"1.200,00|Aktarılmayacak", "50,00|Hazır"});
}

TEST_F(EkstreEkraniDeneme, whatWasCollectedByHandIsNotCollectedAgain)
{
    hesapSec();
    // One collection accounts for one line. The payment of the same day takes it, and the equal
    // sum a day later remains a payment of its own.
    hesabaYaz("2027-01-04", "dekont", "1200.00", "tahsilat");
    dosya("Tarih;Açıklama;Tutar\n04.01.2027;GELEN EFT YAKAMOZ LOKANTASI;1.200,00\n"
          "05.01.2027;GELEN EFT YAKAMOZ LOKANTASI;1.200,00\n");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (1)"); }));
    listede({"Tarih", "Durum"}, {"04.01.2027|Girilmiş olabilir", "05.01.2027|Hazır"});
    pencere->bas("Aktar (1)");
    // The sums cover only what will be posted, 1.200,00 and not 2.400,00, and the line that is
    // left out is counted apart.
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("1 satır aktarılacak (giriş 1.200,00, çıkış 0,00).\nGirilmiş olabilecek 1 satır "
                                "aktarılmaz.\nCari satırları dekont tahsilatı / ödemesi olarak carinin hesabına da "
                                "işlenir.");
    }));
}

// Many pay the same sum within some days, and a bank names persons where the books have firms.
TEST_F(EkstreEkraniDeneme, whatWasCollectedByHandIsKnownOnceItsCustomerIsChosen)
{
    elleOdedi();
    dosya("Tarih;Açıklama;Tutar\n05.01.2027;FAST NUR BILGIN;1.200,00\n05.01.2027;faiz;5,00\n");
    // Only the interest is ready. The collection by hand has the same sum a day earlier, but with
    // no customer on the line it is not taken for the same payment.
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (1)"); }));
    listede({"Açıklama", "Durum"}, {"FAST NUR BILGIN|Cari seçin", "faiz|Hazır"});
    yakamozSec(0);
    // Choosing the customer makes the line ready at first. The books are compared again when the
    // button is pressed, and there it turns into one that may have been entered.
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (2)"); }));
    pencere->bas("Aktar (2)");
    listede({"Açıklama", "Durum"}, {"FAST NUR BILGIN|Girilmiş olabilir", "faiz|Hazır"});
}

TEST_F(EkstreEkraniDeneme, onePaymentByHandIsOneLine)
{
    elleOdedi();
    dosya("Tarih;Açıklama;Tutar\n04.01.2027;FAST NUR BILGIN;1.200,00\n04.01.2027;YAKAMOZ LOKANTASI;1.200,00\n");
    // The line that names the customer takes the single collection for itself, though it stands
    // second in the file.
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (0)") && tablo()->satirSayisi() == 2; }));
    listede({"Açıklama", "Durum"}, {"FAST NUR BILGIN|Cari seçin", "YAKAMOZ LOKANTASI|Girilmiş olabilir"});
    yakamozSec(0);
    // The collection is used up by the other line, so this one counts as a second payment of the
    // same customer and stays ready even after the button is pressed.
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (1)"); }));
    pencere->bas("Aktar (1)");
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Aktar"); }));
    listede({"Açıklama", "Durum"}, {"FAST NUR BILGIN|Hazır", "YAKAMOZ LOKANTASI|Girilmiş olabilir"});
}

TEST_F(EkstreEkraniDeneme, aPaymentThatMayStandOnTheWrongCustomerIsNamed)
{
    // The same sum on the same day, but entered for somebody else. The line is still offered, as
    // two customers may well pay alike.
    elleOdedi("Pusula Kafe");
    dosya("Tarih;Açıklama;Tutar\n04.01.2027;GELEN EFT YAKAMOZ LOKANTASI;1.200,00\n");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (1)"); }));
    pencere->bas("Aktar (1)");
    // The confirmation names the line's customer first and then the day and the customer under
    // which the equal sum stands, so that the user can stop and put the other entry right.
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("1 satır aktarılacak (giriş 1.200,00, çıkış 0,00).\nCari satırları dekont tahsilatı / "
                                "ödemesi olarak carinin hesabına da işlenir.\n\nAynı gün aynı tutar başka carilerde "
                                "var:\n•  1.200,00 Yakamoz Lokantası: 04.01.2027 · Pusula Kafe\nAynı ödemeyse vazgeçin "
                                "ve önce oradaki kaydı silin.");
    }));
}

TEST_F(EkstreEkraniDeneme, whatSomebodyElseEntersWhileTheListIsReviewedIsNotPostedAgain)
{
    // A second device on the same server. What it enters reaches this one only by way of a sync.
    Cihaz digeri(servis.adres());
    digeri.girisYap();
    hesapSec();
    dosya("Tarih;Açıklama;Tutar\n04.01.2027;GELEN EFT YAKAMOZ LOKANTASI;1.200,00\n"
          "05.01.2027;GELEN EFT YAKAMOZ LOKANTASI;900,00\n");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (2)"); }));
    // Entered after the list was built and sent to the server only. The button still says 2, so
    // pressing it has to fetch the news before anything is counted.
    hesabaYaz("2027-01-04", "dekont", "1200.00", "tahsilat", &digeri);
    ASSERT_TRUE(digeri.esitle());
    pencere->bas("Aktar (2)");
    // 900,00 remain; without that fetch it would be 2.100,00 for two lines.
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor(
            "1 satır aktarılacak (giriş 900,00, çıkış 0,00).\nGirilmiş olabilecek 1 satır aktarılmaz.\nCari satırları "
            "dekont tahsilatı / ödemesi olarak carinin hesabına da işlenir.");
    }));
    // For a line that is left out, the customer's column shows the day of the entry it is taken
    // for.
    listede({"Tarih", "Cari", "Durum"},
            {"04.01.2027|04.01.2027|Girilmiş olabilir", "05.01.2027|CR00002 · Yakamoz Lokantası|Hazır"});
}

TEST_F(EkstreEkraniDeneme, whatIsAsLargeAsAnotherMovementOfThatDayIsPostedAllTheSame)
{
    hesapSec();
    // A card payment is no transfer, so the equal sum does not hold the line back.
    hesabaYaz("2027-01-04", "pos", "1200.00", "tahsilat");
    // One entry of 5.00 stands against two lines of 5,00. It covers the first, and the second is
    // posted.
    hesabaYaz("2027-01-04", "faiz", "5.00", "manuel");
    dosya("Tarih;Açıklama;Tutar\n04.01.2027;GELEN EFT YAKAMOZ LOKANTASI;1.200,00\n"
          "04.01.2027;gecelik faiz;5,00\n04.01.2027;gecelik faiz;5,00\n");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (2)"); }));
    listede({"Giriş", "Durum"}, {"1.200,00|Hazır", "5,00|Girilmiş olabilir", "5,00|Hazır"});
}

TEST_F(EkstreEkraniDeneme, whoeverPaysByInstalmentsIsNamed)
{
    const QString yakamoz =
        bekle(cihaz.vt().oku("SELECT id FROM cariler WHERE unvan = 'Yakamoz Lokantası'"))[0].metin("id");
    // The plan has to be added first, as the instalment needs its id. It is due on the day of the
    // payment and has the same sum, which makes it likely that the line pays it.
    bekle(cihaz.yazici().islem("Plan", [=](IslemKurucu &k) -> Gorev<> {
        const QString plan = co_await k.ekle(
            "taksit_planlari",
            {{"cari_id", yakamoz}, {"tarih", "2026-12-04"}, {"toplam", "1200.00"}, {"taksit_sayisi", 1}});
        co_await k.ekle("taksitler", {{"plan_id", plan}, {"sira", 1}, {"vade", "2027-01-04"}, {"tutar", "1200.00"}});
    }));
    hesapSec();
    dosya("Tarih;Açıklama;Tutar\n04.01.2027;GELEN EFT YAKAMOZ LOKANTASI;1.200,00\n");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (1)"); }));
    pencere->bas("Aktar (1)");
    // The line stays ready, but posting it would leave the instalment open. Hence the customer is
    // named and told to be entered elsewhere.
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("1 satır aktarılacak (giriş 1.200,00, çıkış 0,00).\nCari satırları dekont tahsilatı / "
                                "ödemesi olarak carinin hesabına da işlenir.\n\nAçık taksiti olanlar: Yakamoz "
                                "Lokantası\nAktarılan tahsilat taksiti kapatmaz. Taksit ödemesiyse vazgeçip satırı "
                                "\"Aktarma\" yapın ve ödemeyi \"Vadesi Gelen Taksitler\" ekranından girin.");
    }));
}

TEST_F(EkstreEkraniDeneme, aSumThatTheLedgerHasByItsPartsIsLeftOutUnlessSomebodyIsNamed)
{
    hesapSec();
    // Neither movement equals the line, but together they do: 1200 + 800 = 2000. This counts only
    // for a line without a customer; the other one has the same sum and is ready.
    for (const QString &tutar : {"1200.00", "800.00"})
        hesabaYaz("2027-01-04", "personel", tutar, "personel");
    dosya("Tarih;Açıklama;Tutar\n04.01.2027;TOPLU ODEME IADESI;2.000,00\n"
          "04.01.2027;GELEN EFT YAKAMOZ LOKANTASI;2.000,00\n");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (1)"); }));
    listede({"Açıklama", "Durum"}, {"TOPLU ODEME IADESI|Girilmiş olabilir", "GELEN EFT YAKAMOZ LOKANTASI|Hazır"});
}

TEST_F(EkstreEkraniDeneme, aCollectedChequeIsNoSecondPaymentOfItsCustomer)
{
    // A cheque that is still in the portfolio, with the sum and the due date of the line below.
    // The line also names the customer, so without the cheque's own state it could pass for an
    // ordinary payment.
    bekle(cihaz.yazici().islem("Çek", [](IslemKurucu &k) -> Gorev<> {
        const Satir cari = (co_await k.veritabani.oku("SELECT id FROM cariler WHERE unvan = 'Yakamoz Lokantası'"))[0];
        co_await k.ekle("cek_senetler", {{"tur", "musteri_cek"},
                                         {"durum", "portfoy"},
                                         {"evrak_no", "7"},
                                         {"islem_kodu", "CS7"},
                                         {"cari_id", cari["id"]},
                                         {"tarih", "2027-01-02"},
                                         {"vade", "2027-01-04"},
                                         {"tutar", "1234.56"}});
    }));
    hesapSec();
    dosya("Tarih;Açıklama;Tutar\n04.01.2027;ÇEK TAHSİLİ YAKAMOZ LOKANTASI;1.234,56\n");
    // Such a line is never counted for posting here, as the cheque's state is changed on its own
    // screen.
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (0)") && tablo(); }));
    listede({"Açıklama", "Durum"}, {"ÇEK TAHSİLİ YAKAMOZ LOKANTASI|Çek / senet"});
    EXPECT_TRUE(
        pencere->yaziyor("ekstre.csv · 1 hareket · çek ve senetlerin durumu Çek / Senet ekranından değiştirilir"));
}

TEST_F(EkstreEkraniDeneme, theStatementOfAnotherAccountIsAskedAbout)
{
    bekle(cihaz.yazici().islem("Hesap", [](IslemKurucu &k) -> Gorev<> {
        co_await k.ekle("banka_hesaplari", {{"banka_adi", "Ada Bankası"}, {"tanim", "Vadesiz"}});
    }));
    // The new account sorts ahead of the old one, so hesapSec now chooses it and the statement
    // below belongs to the other.
    ASSERT_TRUE(olunca([&] { return hesap()->itemText(1) == "Ada Bankası · Vadesiz"; }));
    const int once = adet("SELECT COUNT(*) FROM banka_hareketleri WHERE silindi = 0");
    const QByteArray iban =
        bekle(cihaz.vt().oku("SELECT iban FROM banka_hesaplari WHERE tanim = 'Ticari Hesap'"))[0][0].toByteArray();
    // Written with a space after the fourth character, so the comparison has to look past spaces.
    const QByteArray ekstre =
        "IBAN: " + iban.left(4) + ' ' + iban.mid(4) + "\nTarih;Açıklama;Tutar\n04.01.2027;kesinti;-12,50\n";
    hesapSec();
    dosya(ekstre);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (1)"); }));
    pencere->bas("Aktar (1)");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar"); }));
    // Return turns the posting down here, whereas it confirms it when the statement fits the
    // account. A key pressed out of habit must not write to the wrong account.
    tusla(Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    EXPECT_EQ(adet("SELECT COUNT(*) FROM banka_hareketleri WHERE silindi = 0"), once);

    // Moves on from the account chosen above to the one that the statement belongs to.
    hesapSec();
    dosya(ekstre);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (1)"); }));
    pencere->bas("Aktar (1)");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar"); }));
    tusla(Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("1 satır aktarıldı."); }));

    // That of another company, whose account stands nowhere here.
    dosya("IBAN: TR330006100519786457841326\nTarih;Açıklama;Tutar\n05.01.2027;kesinti;-3,50\n");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (1)"); }));
    pencere->bas("Aktar (1)");
    // No account has this number, so the message can give only the number itself, next to the name
    // of the account that would be written to.
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("Bu dosya \"TR330006100519786457841326\" hesabının ekstresi, \"Mavi Yelken Bankası · "
                                "Ticari Hesap\" hesabına yazılacak.\n\n1 satır aktarılacak (giriş 0,00, çıkış 3,50)."
                                "\nCari satırları dekont tahsilatı / ödemesi olarak carinin hesabına da işlenir.");
    }));
}

TEST_F(EkstreEkraniDeneme, everythingOfALineFitsIntoANarrowWindow)
{
    hesapSec();
    // Two lines drop out for different reasons: the total has no date and is merely counted, while
    // "12.34.5" stands beside a date and is shown with it, since a real movement may be missing.
    dosya("Tarih;Açıklama;Tutar\n04.01.2027;kesinti;-12,50\n05.01.2027;kimden belli değil;12.34.5\n;Toplam;5,00\n");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (1)"); }));
    EXPECT_TRUE(pencere->yaziyor("ekstre.csv · 1 hareket · 1 satır okunmadı (toplam/devir)"));
    EXPECT_TRUE(pencere->yaziyor("Okunamadığı için aktarılamayan: 05.01.2027 12.34.5"));
    // Columns that are not shown are passed over by listede. The wide window has one for each
    // direction, so the empty first field means that nothing came in.
    listede({"Giriş", "Çıkış", "Tutar", "Durum"}, {"|12,50|Hazır"});
    pencere->resize(1000, 800);
    // In the narrow window both directions share one column and a minus sign marks money going
    // out.
    listede({"Giriş", "Çıkış", "Tutar", "Durum"}, {"−12,50|Hazır"});
    EXPECT_TRUE(olunca([&] {
        return std::ranges::none_of(tablo()->findChildren<QScrollBar *>(), [](auto *c) { return c->isVisible(); });
    }));
}

TEST_F(EkstreEkraniDeneme, theKeyboardReviewsAllLines)
{
    hesapSec();
    dosya("Tarih;Açıklama;Tutar\n04.01.2027;FAİZ;3,75\n04.01.2027;KASADAN YATAN;600,00\n");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (0)") && tablo()->satirSayisi() == 2; }));
    satirda(0, Qt::Key_Space);
    // The popup is asked for anew at each key, since it and not the window has to receive them.
    // Two Downs and Return set the first line to interest, which needs no customer.
    for (const auto tus : {Qt::Key_Down, Qt::Key_Down, Qt::Key_Return})
        QTest::keyClick(QApplication::activePopupWidget(), tus);
    listede({"Açıklama", "İşlem", "Durum"}, {"FAİZ|Faiz|Hazır", "KASADAN YATAN|Cari (tahsilat / ödeme)|Cari seçin"});
    // Climbs from the table to the screen that holds it. The screen is looked up now, while there
    // is a table, and the pointer is used again after the posting.
    const QWidget *ekran = tablo();
    while (!dynamic_cast<const Ekran *>(ekran))
        ekran = ekran->parentWidget();
    // A choice made by hand is unsaved work until it is posted, though the second line still waits
    // for a customer.
    EXPECT_TRUE(dynamic_cast<const Ekran *>(ekran)->kaydedilmemis());
    pencere->bas("Aktar (1)");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar"); }));
    pencere->bas("Aktar");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("1 satır aktarıldı."); }));
    EXPECT_FALSE(dynamic_cast<const Ekran *>(ekran)->kaydedilmemis());
}

TEST_F(EkstreEkraniDeneme, whatWasReviewedStaysWhenTheAccountIsNoLongerInUse)
{
    hesapSec();
    dosya("Tarih;Açıklama;Tutar\n04.01.2027;kesinti;-12,50\n");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar (1)"); }));
    EXPECT_TRUE(tablo()->hasFocus());
    // Deleted movements are counted as well, so nothing that was written and taken back goes
    // unnoticed.
    const int once = adet("SELECT COUNT(*) FROM banka_hareketleri");
    // Switches all accounts at once, directly in the database, and names the table so that those
    // who read it hear of the change. It then waits until the list of accounts is empty for "0" or
    // filled again for "1".
    const auto aktif = [&](const char *deger) {
        bekle(cihaz.vt().isle([deger](VtDosyasi &d) {
            d.yaz(QByteArray("UPDATE banka_hesaplari SET aktif = ") + deger, {}, "banka_hesaplari");
        }));
        EXPECT_TRUE(olunca([&] { return bankaHesaplariSaglayici(cihaz.kap()).deger().isEmpty() == (*deger == '0'); }));
    };
    aktif("0");
    // The account is checked again on pressing the button, not only when the file is read, and
    // nothing is written.
    pencere->bas("Aktar (1)");
    EXPECT_TRUE(pencere->yaziyor("Banka hesabı bu arada silinmiş veya pasife alınmış."));
    EXPECT_EQ(adet("SELECT COUNT(*) FROM banka_hareketleri"), once);
    aktif("1");
    // The lines are still there, so no file has to be chosen again after the account has come
    // back.
    pencere->bas("Aktar (1)");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar"); }));
    pencere->bas("Aktar");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("1 satır aktarıldı."); }));
    EXPECT_TRUE(tablo()->hasFocus());

    // Reads the file that still lies in the folder. The focus moves away while that goes on, and
    // the new list, which otherwise takes the focus, must leave it where the user is typing.
    pencere->bas("Ekstre Dosyası Seç");
    auto *baskaYer = new QLineEdit(pencere.get()); // such as the assistant's
    baskaYer->show();
    baskaYer->setFocus();
    EXPECT_TRUE(olunca([&] { return tablo(); })); // it has been read
    EXPECT_TRUE(baskaYer->hasFocus());
}
