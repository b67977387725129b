/*
 * Drives the account screens by keys, fields and buttons, and checks what the window shows, what
 * the device's database holds and what the service has. A typical test opens a page or form, fills
 * it in, saves it and then waits with olunca(), because loading, saving and redrawing go on after
 * a key press has returned. Rows written directly through servis play the part of another device,
 * and cihaz.esitle() exchanges them with the local ones. While the service is stopped, work
 * continues on the local database. The reminder tests also replace the function that opens links,
 * so that nothing leaves the program.
 */
#include "moduller/isyeri.h"

#include "moduller/banka/ekran/yer_listeleri.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/uzun_tablo.h"
#include "ortak/bugun.h"
#include "temel/bicim.h"

namespace {

class CariEkranlari : public Isyeri {
protected:
    // bakiye() reads the account list as it is at that moment and does not wait for it. Before the
    // list is loaded it would miss every account.
    CariEkranlari()
    {
        EXPECT_TRUE(olunca([&] { return carilerSaglayici(cihaz.kap()).yuklendi(); }));
    }

    // An account that is not in the list gives "yok", which no balance looks like, so a missing
    // account and a wrong sum can be told apart in a failure. Of two accounts with the same name
    // the first one counts.
    QString bakiye(const QString &unvan) // as the account list has it
    {
        for (const Satir &c : carilerSaglayici(cihaz.kap()).deger())
            if (c.metin("unvan") == unvan)
                return bakiyeMetni(cariBakiye(c));
        return "yok";
    }
    // The result of the wait is dropped on purpose: the comparison after it fails with both texts,
    // which a bare timeout would not show. The return value lets a caller stop with ASSERT_TRUE.
    bool bakiyeOlur(const QString &unvan, const QString &beklenen)
    {
        olunca([&] { return bakiye(unvan) == beklenen; });
        EXPECT_EQ(bakiye(unvan), beklenen) << unvan.toStdString();
        return bakiye(unvan) == beklenen;
    }
    // What lies in each cash box and bank account, in kuruş.
    static constexpr char paraSorgusu[] =
        "SELECT k.ad AS yer, SUM(CAST(ROUND((h.giris - h.cikis) * 100) AS INTEGER)) AS k FROM kasa_hareketleri h"
        " JOIN kasalar k ON k.id = h.kasa_id WHERE h.silindi = 0 GROUP BY 1 UNION ALL"
        " SELECT b.tanim, SUM(CAST(ROUND((h.borc - h.alacak) * 100) AS INTEGER)) FROM banka_hareketleri h"
        " JOIN banka_hesaplari b ON b.id = h.hesap_id WHERE h.silindi = 0 GROUP BY 1 ORDER BY 1";
    // One text for each place, such as "Mağaza Kasası 150000". A place without live movements has
    // no row in the query and so is missing here, too.
    static QStringList paralar(const Satirlar &satirlar)
    {
        QStringList sonuc;
        for (const Satir &s : satirlar)
            sonuc << s.metin("yer") + ' ' + s.metin("k");
        return sonuc;
    }
};

} // namespace

// Each balance builds on the steps before it, so none can be moved or left out. The customer goes
// from 1.500,50 by a card payment of 200 to 1.700,50, by the transfer of 500 to 1.200,50, by the
// correction of the cash to 1.200,00 and by the deletion of the card payment to 1.000,00.
TEST_F(CariEkranlari, aMorningInTheShop)
{
    // A new customer, filled in from its tax number.
    ac("/cari");
    tusla(Qt::Key_F2);
    doldur("VKN / TCKN ile Sorgula", "0000000001");
    // The button appears only when the lookup has been answered.
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Bilgileri doldur"); }));
    pencere->bas("Bilgileri doldur");
    const QString yeni = "Örnek 0001 Ticaret Limited Şirketi";
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Ticari Unvan"))->text(), yeni);
    // The name is there at once, but the district has to be waited for.
    EXPECT_TRUE(olunca([&] { return static_cast<QComboBox *>(alan("İlçe"))->currentText() == "Kadıköy"; }));
    kaydet("Cari kaydedildi.");
    EXPECT_TRUE(bakiyeOlur(yeni, "0,00"));

    // Cash, found by the customer's name.
    formAc("/cari/tahsilat/yeni");
    sectir("Cari", "Örnek 0001");
    doldur("Tutar (TL)", "1.500,50");
    kaydet("Tahsilat kaydedildi.");
    EXPECT_TRUE(bakiyeOlur(yeni, "1.500,50 A"));

    // A card, whose money comes a day later; then a transfer in euro to a supplier.
    formAc("/cari/tahsilat/yeni");
    sectir("Cari", "Örnek 0001");
    sec("İşlem Türü", "Kredi");
    sec("POS", "Mağaza");
    doldur("Tutar (TL)", "200");
    kaydet("Tahsilat kaydedildi.");
    formAc("/cari/tediye/yeni");
    sectir("Cari", "Yakamoz Lokantası");
    sec("İşlem Türü", "Havale");
    sec("Döviz", "EUR");
    doldur("Kur (TCMB satış)", "50,1234");
    doldur("Tutar (EUR)", "10,01");
    // 10.01 times 50.1234 is 501.735234, which is rounded to the kuruş.
    EXPECT_TRUE(pencere->yaziyor("501,74 ₺"));
    // Saving without a bank account must be refused with a message and leave the form open, since
    // the next line goes on filling it in.
    tusla(Qt::Key_F9);
    EXPECT_TRUE(pencere->yaziyor("Banka Hesabı seçilmelidir."));
    sec("Banka Hesabı", "Mavi Yelken Bankası · Euro");
    kaydet("Tediye kaydedildi.");
    EXPECT_TRUE(bakiyeOlur("Yakamoz Lokantası", "501,74 B"));

    // Without a network: from one account to the other, a correction, a deletion.
    servis.dur();
    ac("/cari/hareket");
    rotaAc(kabukta(), "/cari/virman", "Virman");
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Yeni Virman"); }));
    pencere->bas("Yeni Virman");
    sectir("Borçlandırılacak Cari", "Örnek 0001");
    sectir("Alacaklandırılacak Cari", "Yakamoz Lokantası");
    doldur("Tutar (TL)", "500");
    kaydet("Virman kaydedildi.");
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Sil")->isEnabled(); })); // it is selected
    EXPECT_TRUE(bakiyeOlur(yeni, "1.200,50 A"));
    // The supplier stood at 501,74 B, and the 500 credited to it leave 1,74.
    EXPECT_TRUE(bakiyeOlur("Yakamoz Lokantası", "1,74 B"));
    pencere->bas("Yeni Virman"); // once more
    sectir("Borçlandırılacak Cari", "Örnek 0001");
    sectir("Alacaklandırılacak Cari", "Yakamoz Lokantası");
    doldur("Tutar (TL)", "500");
    sorulur("Bu transfer girilmiş olabilir");

    ac("/cari/hareket");
    // The cash, the card and the payment in euro; the transfer between accounts is not in this
    // list. The newest is on top, so the cash is in row 2 and the card in row 1.
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 3; }));
    satirda(2, Qt::Key_Return); // the cash, as the oldest
    EXPECT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    doldur("Tutar (TL)", "1.500");
    kaydet("Tahsilat kaydedildi.");
    EXPECT_TRUE(bakiyeOlur(yeni, "1.200,00 A"));
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 3; }));
    satirda(1, Qt::Key_Delete); // the card
    pencere->bas("Sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Hareket silindi."); }));
    EXPECT_TRUE(bakiyeOlur(yeni, "1.000,00 A"));

    // Both sides hold the same, to the kuruş.
    const QStringList beklenen{"Euro Hesabı -50174", "Mağaza Kasası 150000"};
    // The euro account is counted in lira, minus 501.74, and the box has the corrected 1,500.00.
    // The transfer between accounts moved no money, and the deleted card payment left none behind.
    // The device is compared while the service is still stopped, and the service only after the
    // sync.
    EXPECT_EQ(paralar(bekle(cihaz.vt().oku(paraSorgusu))), beklenen);
    servis.basla();
    EXPECT_TRUE(olunca([&] { return cihaz.esitle(); }));
    EXPECT_EQ(paralar(servis.oku(paraSorgusu)), beklenen);
    EXPECT_EQ(farklar(cihaz.vt(), servis), QStringList());
}

// The form is filled before the other device changes the mobile number, and saved after that
// change has arrived. Only the edited address may be written: saving the whole row as it was
// opened would bring the old number back.
TEST_F(CariEkranlari, anOpenCardKeepsWhatAnotherDeviceChanges)
{
    ac("/cari");
    const Satir pusula = bekle(cihaz.vt().oku("SELECT * FROM cariler WHERE unvan = 'Pusula Kafe'"))[0];
    ara("pusula");
    EXPECT_EQ(tablo()->satirSayisi(), 1);
    tusla(Qt::Key_Down); // still in the search box
    tusla(Qt::Key_Return);
    EXPECT_TRUE(Katman::acikMi(kabukta()));
    tusla(Qt::Key_Escape); // nothing has been changed, so nothing is asked
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    tusla(Qt::Key_Return);
    doldur("Adres", "Yeni Mahalle 5");

    // Has to happen while the form is open, or the form would simply load the new number.
    servis.guncelle("cariler", pusula.metin("id"), {{"cep", "0555 111 22 33"}});
    EXPECT_TRUE(cihaz.esitle());
    kaydet("Cari güncellendi.");
    EXPECT_TRUE(cihaz.esitle());
    const Satir sonra = servis.oku("SELECT * FROM cariler WHERE unvan = 'Pusula Kafe'")[0];
    EXPECT_EQ(sonra.metin("cep"), "0555 111 22 33");
    EXPECT_EQ(sonra.metin("adres"), "Yeni Mahalle 5");
}

TEST_F(CariEkranlari, whoCallsIsFoundByTheNumberThatTheTelephoneShows)
{
    // Takes an account whose number is stored with a space, as the search without spaces would
    // prove nothing otherwise. SQLite allows the alias in the WHERE clause.
    const Satir musteri = bekle(cihaz.vt().oku("SELECT kod, COALESCE(NULLIF(cep, ''), tel1) AS telefon FROM cariler"
                                               " WHERE aktif = 1 AND telefon LIKE '% %' LIMIT 1"))[0];
    ac("/cari");
    ara(musteri.metin("telefon").remove(' '));
    listede({"Kod"}, {musteri.metin("kod")});
}

// The three stored and three typed forms differ in the leading 0 or +90, in brackets, hyphens and
// spaces. All nine pairs have to meet in the same ten digits, 5321110099.
TEST_F(CariEkranlari, aTelephoneNumberIsFoundHoweverItIsGrouped)
{
    const Satir musteri = bekle(cihaz.vt().oku("SELECT id, kod FROM cariler WHERE aktif = 1 LIMIT 1"))[0];
    ac("/cari");
    for (const QString &kayitli : {"05321110099", "(0532) 111-00 99", "+90 532 111 00 99"}) {
        servis.guncelle("cariler", musteri.metin("id"), {{"cep", kayitli}});
        ASSERT_TRUE(cihaz.esitle());
        for (const QString &yazilan : {"0532 111 00 99", "05321110099", "+90 532 1110099"}) {
            ara(yazilan);
            listede({"Kod"}, {musteri.metin("kod")});
            tusla(Qt::Key_Escape);
        }
    }
}

TEST_F(CariEkranlari, anAccountIsPutAsideAndTakenBack)
{
    ac("/cari");
    const int aktifler = tablo()->satirSayisi();
    tablo()->satirSec(0);
    pencere->bas("Pasife Al");
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == aktifler - 1; })); // the filter hides it

    // The filter is recognised by the text it shows at the moment. Hidden pages may have boxes
    // with the same text, so only visible ones count.
    for (auto *suzgec : pencere->findChildren<QComboBox *>())
        if (suzgec->isVisible() && suzgec->currentText() == "Aktif")
            secenegeGit(suzgec, suzgec->findText("Pasif"));
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 1; }));
    tablo()->satirSec(0);
    pencere->bas("Aktife Al");
    // The only inactive account leaves this list as soon as it is active again, so the table ends
    // up empty.
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Cari aktife alındı.") && !tablo()->satirSayisi(); }));
    EXPECT_FALSE(pencere->dugme("Pasife Al")->isEnabled()); // its first label, as long as no row is selected
}

// Another device has deleted the card, which it knew as new.
TEST_F(CariEkranlari, theBalanceOfADeletedAccountStandsAmongTheActiveOnes)
{
    CariServisi &cariler = cariServisiSaglayici(cihaz.kap());
    const QString id = bekle(cariler.kartKaydet({{"unvan", "Çam Pansiyon"}}, {}));
    const QString kasa = bekle(kasalarSaglayici(cihaz.kap()).ilk()).first().metin("id");
    bekle(cariler.islemKaydet({.cariId = id, .yer = {"nakit", kasa}, .tarih = QDate::currentDate(), .tutar = 404}));
    // The first sync makes the account and its 404 known to the service, which can delete only
    // what it has. The second one brings the deletion back to the device.
    ASSERT_TRUE(cihaz.esitle());
    servis.sil("cariler", id);
    ASSERT_TRUE(cihaz.esitle());
    // Both lists have to keep the account, marked as deleted, or their totals would lack its 404.
    for (const char *liste : {"/cari", "/cari/rapor"}) {
        ac(liste);
        ara("Çam");
        listede({"Unvan / Ad Soyad", "Bakiye"}, {"Çam Pansiyon (silindi)|404,00 A"});
    }
}

// Goes from an empty statement through new rows and a change of day to a range without rows, all
// on the same open page.
TEST_F(CariEkranlari, theStatementOpensFromTheListAndFollowsNewMovements)
{
    ac("/cari");
    ara("pusula");
    tablo()->satirSec(0);
    pencere->bas("Ekstre"); // of an account without movements
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Devir") && pencere->yaziyor("Son Bakiye"); }));
    EXPECT_EQ(tablo()->satirSayisi(), 0);
    EXPECT_TRUE(tablo()->hasFocus());

    const Satir pusula = bekle(cihaz.vt().oku("SELECT * FROM cariler WHERE unvan = 'Pusula Kafe'"))[0];
    const QDate yarin = QDate::currentDate().addDays(1);
    // One movement for today and one for tomorrow, 12.34 each. Both arrive with one sync, but the
    // statement ends today and so shows only the first.
    for (const QDate &gun : {QDate::currentDate(), yarin})
        servis.ekle("cari_hareketleri", {{"cari_id", pusula.metin("id")},
                                         {"tarih", Bicim::sunucuTarih(gun)},
                                         {"vade", Bicim::sunucuTarih(gun)},
                                         {"islem_turu", "acilis"},
                                         {"evrak_no", "A1"},
                                         {"borc", "12.34"}});
    EXPECT_TRUE(cihaz.esitle());
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("12,34 B") && tablo()->satirSayisi() == 1; }));
    // Moves the program's day on without waiting for midnight. The end of the period has to
    // follow, which lets the second movement in: 2 times 12.34 is 24.68.
    bugunSaglayici(cihaz.kap()).koy(yarin); // it was left open overnight
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("24,68 B") && tablo()->satirSayisi() == 2; }));

    doldur("Bitiş", Bicim::tarih(QDate::currentDate().addDays(-1)));
    tusla(Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 0; }));
    // Eight digits without dots are not taken as a date; the message names the expected form.
    doldur("Bitiş", "31122026");
    tusla(Qt::Key_Return);
    EXPECT_TRUE(pencere->yaziyor("Tarih gg.aa.yyyy biçiminde olmalı."));
}

// A slip that lies in the pile twice.
TEST_F(CariEkranlari, theSameCollectionIsEnteredASecondTimeOnlyWhenSomebodyMeansIt)
{
    QString cari = "Pusula Kafe";
    // Enters a collection and tells whether it was saved at once. True means that the form has
    // closed, false that it is still open with the question whether to save all the same. The wait
    // has to accept either end, as each is right for some of the calls.
    const auto gir = [&](const QString &tutar, const QString &evrakNo = {}, const QString &tur = "Nakit") {
        formAc("/cari/tahsilat/yeni");
        sectir("Cari", cari);
        sec("İşlem Türü", tur);
        if (tur != "Nakit")
            sec("POS", "");
        doldur("Tutar (TL)", tutar);
        doldur("Evrak No", evrakNo);
        // A cash collection goes into a box, so the list of boxes is waited for before saving.
        bekle(kasalarSaglayici(cihaz.kap()).ilk());
        tusla(Qt::Key_F9);
        EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()) || pencere->dugme("Yine de kaydet"); }));
        return !Katman::acikMi(kabukta());
    };
    // Another sum is no repetition, nor is the same sum with another document number. Only the
    // second plain 75 is questioned.
    EXPECT_TRUE(gir("75"));
    EXPECT_TRUE(gir("76"));
    EXPECT_TRUE(gir("76", "Makbuz 12"));
    EXPECT_FALSE(gir("75"));
    tusla(Qt::Key_Escape);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaydet")->isEnabled(); }));
    // 75 + 76 + 76: the questioned one has not been booked. Once confirmed below it makes 302.
    EXPECT_TRUE(bakiyeOlur("Pusula Kafe", "227,00 A"));
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Yine de kaydet"); }));
    pencere->bas("Yine de kaydet");
    EXPECT_TRUE(bakiyeOlur("Pusula Kafe", "302,00 A"));
    EXPECT_TRUE(gir("75")); // a list of them: nobody is asked at every one
    // On this account two equal sums in a row are taken without a question.
    cari = "Perakende Müşteri";
    for (int turist = 1; turist <= 2; ++turist)
        EXPECT_TRUE(gir("50"));

    cari = "Pusula Kafe";
    const QString pusula = bekle(cihaz.vt().oku("SELECT id FROM cariler WHERE unvan = 'Pusula Kafe'"))[0].metin("id");
    // The balance was 302 + 75 = 377 in credit, so a debt of 1,977 leaves 1.600,00 B, where the
    // next loop starts.
    bekle(cariServisiSaglayici(cihaz.kap())
              .islemKaydet(
                  {.tahsilat = false, .cariId = pusula, .yer = {"evrak"}, .tarih = {2026, 1, 5}, .tutar = 1977}));
    for (const auto &[borc, tutar] : // a sum may come half from each of two cards
         {std::pair("1.600,00 B", "300"), {"1.300,00 B", "300"}, {"1.000,00 B", "1000"}, {"0,00", "1000"}}) {
        EXPECT_TRUE(bakiyeOlur("Pusula Kafe", borc));
        // The second 300 repeats the first, but the customer still owes at least that much, so
        // nobody is asked. The second 1,000 comes when nothing is owed any more and is questioned.
        EXPECT_EQ(gir(tutar, {}, "Kredi Kartı"), QString(borc) != "0,00");
    }
}

TEST_F(CariEkranlari, whoEntersAnAccountASecondTimeIsToldOfTheFirst)
{
    // Fills one field with a value that an existing card has, and expects the question with that
    // card's name. The first Escape closes the question and the second asks about the unsaved
    // form. It has to be discarded, so that the next call starts without one.
    const auto sorar = [this](const QString &alanAdi, const QString &deger) {
        formAc("/cari/yeni");
        doldur("Ticari Unvan", "Başka Bir Firma");
        doldur(alanAdi, deger);
        tusla(Qt::Key_F9);
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Bu kart zaten var"); })) << deger.toStdString();
        EXPECT_TRUE(std::ranges::any_of(pencere->findChildren<QLabel *>(), [](const QLabel *yazi) {
            return yazi->text().contains(" · Pusula Kafe (pasif) kayıtlı.");
        }));
        tusla(Qt::Key_Escape);
        EXPECT_TRUE(olunca([&] { return pencere->dugme("Kaydet")->isEnabled(); }));
        tusla(Qt::Key_Escape);
        EXPECT_TRUE(olunca([&] { return pencere->dugme("Kaydetmeden kapat"); }));
        pencere->bas("Kaydetmeden kapat");
    };
    const Satir pusula = bekle(cihaz.vt().oku("SELECT * FROM cariler WHERE unvan = 'Pusula Kafe'"))[0];
    // Makes every account inactive in the local database, to show that the search for duplicates
    // covers those as well; hence "(pasif)" in the expected text.
    bekle(cihaz.vt().isle([](VtDosyasi &d) { d.yaz("UPDATE cariler SET aktif = 0"); }));
    // The case of the letters makes no difference.
    sorar("Ticari Unvan", "PUSULA KAFE");
    sorar("Vergi No", pusula.metin("vergi_no"));

    formAc("/cari/yeni"); // a namesake
    // The same name with a different tax number is another customer, so the card is saved without
    // a question.
    doldur("Ticari Unvan", "Pusula Kafe");
    doldur("Vergi No", "1234567890");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
}

// After a bank account in euro has been chosen, the same amount can be taken in cash.
TEST_F(CariEkranlari, aFormerChoiceLeavesNoTraceInACashPayment)
{
    formAc("/cari/tahsilat/yeni");
    sectir("Cari", "Pusula Kafe");
    sec("Döviz", "EUR");
    sec("İşlem Türü", "Havale");
    sec("Banka Hesabı", "Mavi Yelken Bankası · Euro");
    sec("Döviz", "TL");
    sec("İşlem Türü", "Nakit");
    doldur("Tutar (TL)", "75");
    // Saving is pressed twice in a row, yet only one movement may come of it, as the count at the
    // end checks.
    tusla(Qt::Key_F9);
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    EXPECT_TRUE(bakiyeOlur("Pusula Kafe", "75,00 A"));
    EXPECT_EQ(bekle(cihaz.vt().oku("SELECT id FROM cari_hareketleri")).size(), 1);
}

// A document payment lies in no cash box. When the saved movement is changed to cash, the form has
// to propose a box by itself, for the test chooses none and the 75.00 must still end up in one.
TEST_F(CariEkranlari, aMovementThatBecomesCashIsOfferedACashBox)
{
    formAc("/cari/tahsilat/yeni");
    sectir("Cari", "Pusula Kafe");
    EXPECT_FALSE(pencere->yaziyor(evrakNotu));
    sec("İşlem Türü", "Evrak");
    EXPECT_TRUE(pencere->yaziyor(evrakNotu)); // a cheque is entered elsewhere
    doldur("Tutar (TL)", "75");
    kaydet("Tahsilat kaydedildi.");
    ac("/cari/hareket");
    satirda(0, Qt::Key_Return);
    sec("İşlem Türü", "Nakit");
    kaydet("Tahsilat kaydedildi.");
    EXPECT_EQ(paralar(bekle(cihaz.vt().oku(paraSorgusu))), QStringList{"Mağaza Kasası 7500"});
}

// Only here a collection can be corrected, however old it is and however many came after it.
TEST_F(CariEkranlari, theOldestOfThousandsOfCollectionsIsFoundAndCorrected)
{
    servis.dur();
    const Satir pusula = bekle(cihaz.vt().oku("SELECT * FROM cariler WHERE unvan = 'Pusula Kafe'"))[0];
    // Every fourth row is a payment of 5.00, the others are collections of 10.01. That makes 3,000
    // times 1001 less 1,000 times 500, or 2,503,000 kuruş in all, and 3,003,000 for the
    // collections alone. Row 1 is dated 2 January 2020 and is the oldest.
    bekle(cihaz.vt().isle([&](VtDosyasi &d) {
        d.yaz("WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 4000)"
              " INSERT INTO cari_hareketleri (id, sirket_id, cari_id, tarih, vade, islem_turu, evrak_no, borc, alacak,"
              " kaynak_tur, bag_id) SELECT 'h' || i, ?1, ?2, date('2020-01-01', i || ' days'), '', 'evrak',"
              " printf('E%04d', i), IIF(i % 4, '0.00', '5.00'), IIF(i % 4, '10.01', '0.00'), 'tahsilat', i FROM n",
              {pusula["sirket_id"], pusula["id"]});
    }));
    ac("/cari/hareket");
    // Waits until both the number of rows and the total are right. While the table has no totals
    // the text is empty, which matches no expected sum. What was found last is printed on failure.
    const auto gorunen = [&](int sayi, const QString &net) { // what came in, less what went out
        const auto *liste = static_cast<UzunTablo *>(tablo());
        const auto toplam = [&] { return liste->toplamlar().bos() ? "" : liste->toplamlar().metin("net"); };
        EXPECT_TRUE(olunca([&] { return liste->satirSayisi() == sayi && toplam() == net; }))
            << liste->satirSayisi() << ' ' << toplam().toStdString();
    };
    gorunen(4000, "2503000");
    for (auto *suzgec : pencere->findChildren<QComboBox *>())
        if (suzgec->isVisible() && suzgec->currentText() == "Tümü")
            secenegeGit(suzgec, suzgec->findText("Tahsilatlar"));
    gorunen(3000, "3003000");

    // Typed in small letters, although the number is stored as E0001.
    ara("e0001");
    gorunen(1, "1001");
    satirda(0, Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    doldur("Tutar (TL)", "20");
    kaydet("Tahsilat kaydedildi.");
    listede({"Tarih", "Evrak No", "Tür", "Tutar"}, {"02.01.2020|E0001|Tahsilat · Evrak|20,00"});
}

// The books are in lira, but the form has to show the currency, rate and amount that were typed,
// and must not work them out again from the lira.
TEST_F(CariEkranlari, aForeignMovementOpensAsItWasEntered)
{
    formAc("/cari/tahsilat/yeni");
    sectir("Cari", "Pusula Kafe");
    sec("Döviz", "EUR");
    doldur("Kur (TCMB satış)", "50,1234");
    doldur("Tutar (EUR)", "10,01");
    kaydet("Tahsilat kaydedildi.");
    ac("/cari/hareket");
    satirda(0, Qt::Key_Return);
    EXPECT_EQ(static_cast<QComboBox *>(alan("Döviz"))->currentText(), "EUR");
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Kur (TCMB satış)"))->text(), "50,1234");
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Tutar (EUR)"))->text(), "10,01");
    // 10.01 euro at 50.1234, rounded to 501.74 lira.
    EXPECT_EQ(paralar(bekle(cihaz.vt().oku(paraSorgusu))), QStringList{"Euro Kasası 50174"});
    // The typed figure stays and only its currency changes, so 10,01 euro become 10.01 lira. The
    // euro box is left with nothing and drops out of the result.
    sec("Döviz", "TL"); // so it lies in another box
    kaydet("Tahsilat kaydedildi.");
    EXPECT_EQ(paralar(bekle(cihaz.vt().oku(paraSorgusu))), QStringList{"Mağaza Kasası 1001"});

    listede({"Kasa"}, {"Mağaza Kasası"});
    satirda(0, Qt::Key_Return);
    sec("Kasa", "Merkez Kasa");
    kaydet("Tahsilat kaydedildi.");
    listede({"Kasa"}, {"Merkez Kasa"});
    satirda(0, Qt::Key_Return);
    // Without a box in that currency the present choice stays, instead of jumping to some other
    // box.
    sec("Döviz", "USD"); // which no box is kept in
    EXPECT_EQ(static_cast<QComboBox *>(alan("Kasa"))->currentText(), "Merkez Kasa");
}

// Currency, rate and amount are entered before the account is chosen. Choosing it may format the
// amount as 585,00, but must not put another currency or rate in their place.
TEST_F(CariEkranlari, whatWasCountedInEurosStaysInEurosWhoeverPaidIt)
{
    formAc("/cari/tahsilat/yeni");
    sec("Döviz", "EUR");
    doldur("Kur (TCMB satış)", "50,1234");
    doldur("Tutar (EUR)", "585");
    sectir("Cari", "Yakamoz Lokantası");
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Tutar (EUR)"))->text(), "585,00");
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Kur (TCMB satış)"))->text(), "50,1234");
}

// The customer's own currency proposes the euro box, but the box has the last word: choosing one
// for lira turns the currency to TL, and going back to the euro box turns it to EUR again.
TEST_F(CariEkranlari, whatGoesIntoABoxForLiraIsLiraWhoeverPaysIt)
{
    bekle(cariServisiSaglayici(cihaz.kap())
              .kartKaydet({{"unvan", "Hans Weber"}, {"aktif", 1}, {"doviz_kullan", 1}, {"doviz_kod", "EUR"}}));
    formAc("/cari/tahsilat/yeni");
    sectir("Cari", "Hans Weber");
    EXPECT_EQ(static_cast<QComboBox *>(alan("Kasa"))->currentText(), "Euro Kasası");
    sec("Kasa", "Mağaza Kasası");
    EXPECT_EQ(static_cast<QComboBox *>(alan("Döviz"))->currentText(), "TL");
    sec("Kasa", "Euro Kasası");
    EXPECT_EQ(static_cast<QComboBox *>(alan("Döviz"))->currentText(), "EUR");
}

TEST_F(CariEkranlari, aBoxThatAnotherDeviceDefinesTakesNoMoneyFromAnOpenForm)
{
    formAc("/cari/tahsilat/yeni");
    auto *kasa = static_cast<QComboBox *>(alan("Kasa"));
    EXPECT_TRUE(olunca([&] { return kasa->currentText() == "Mağaza Kasası"; }));
    const int sayi = kasa->count();
    servis.ekle("kasalar", {{"ad", "Ayşe Kasası"}, {"aktif", 1}, {"doviz_kod", "TRY"}});
    EXPECT_TRUE(cihaz.esitle());
    // The form has to have received the new box first, or the unchanged choice would prove
    // nothing.
    EXPECT_TRUE(olunca([&] { return kasa->count() > sayi; }));
    EXPECT_EQ(kasa->currentText(), "Mağaza Kasası");
}

TEST_F(CariEkranlari, anEarlierForeignMovementHasTheRateOfItsDay)
{
    const QDate gun = QDate::currentDate().addDays(-60);
    // The latest rate on or before that day, since not every day needs to have one.
    const Ondalik satis = ond(bekle(cihaz.vt().oku("SELECT satis FROM doviz_kurlari WHERE kod = 'EUR' AND tarih <= ?"
                                                   " ORDER BY tarih DESC LIMIT 1",
                                                   {Bicim::sunucuTarih(gun)}))[0][0]);
    const auto yazan = [&] { return static_cast<QLineEdit *>(alan("Kur (TCMB satış)"))->text(); };
    formAc("/cari/tahsilat/yeni");
    sec("Döviz", "EUR");
    // The rate shown first must be a different one, or the check after the change of date would
    // pass without anything having happened.
    EXPECT_NE(yazan(), Bicim::tutar(satis, 4));
    doldur("Tarih", Bicim::tarih(gun));
    tusla(Qt::Key_Tab);
    EXPECT_TRUE(olunca([&] { return yazan() == Bicim::tutar(satis, 4); }));
    // A rate typed by hand outlasts a further change of date. It is only brought to four decimals.
    doldur("Kur (TCMB satış)", "49,5"); // what the bank gave
    doldur("Tarih", Bicim::tarih(gun.addDays(1)));
    tusla(Qt::Key_Tab);
    EXPECT_EQ(yazan(), "49,5000");
}

TEST_F(CariEkranlari, aCardThatWasGivenUpKeepsSilentAboutItsLookup)
{
    formAc("/cari/yeni");
    // The fault is set before the number is typed, so that the lookup cannot be answered before
    // the form is closed.
    servis.kusurVer("cariler/vergi-sorgu/1234567890", Kusur::bekletir);
    doldur("VKN / TCKN ile Sorgula", "1234567890");
    tusla(Qt::Key_Return);
    // The form is closed while the lookup is still pending. Nothing may be reported about it
    // afterwards, as nobody waits for the answer any more.
    const QStringList duyulan = sonradanDuyulan([this] {
        tusla(Qt::Key_Escape);
        pencere->bas("Kaydetmeden kapat");
        EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    });
    EXPECT_EQ(duyulan, QStringList());
}

// The first lookup is slowed down, so the second number is entered while it runs. The form has to
// end with the answer to the second one, whichever comes first.
TEST_F(CariEkranlari, aNumberTypedDuringALookupIsLookedUpToo)
{
    formAc("/cari/yeni");
    servis.kusurVer("cariler/vergi-sorgu/1234567890", Kusur::yavas);
    doldur("VKN / TCKN ile Sorgula", "1234567890");
    tusla(Qt::Key_Return);
    doldur("VKN / TCKN ile Sorgula", "0000000001");
    tusla(Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Örnek 0001 Ticaret Limited Şirketi"); }));
    EXPECT_TRUE(pencere->yaziyor("e-Fatura mükellefi"));
    // With the answer already there, Return does not ask again but moves on to the name.
    tusla(Qt::Key_Return); // there is nothing more to ask
    EXPECT_EQ(QApplication::focusWidget()->accessibleName(), "Ticari Unvan");

    servis.dur();
    doldur("VKN / TCKN ile Sorgula", "1234567890");
    tusla(Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Sorgu için internet bağlantısı gerekli."); }));
    // Eleven digits are the right length for an identity number, so it is refused for the digits
    // themselves. The message appears although the service is stopped.
    doldur("VKN / TCKN ile Sorgula", "12345678901");
    EXPECT_TRUE(pencere->yaziyor("Numara geçersiz (VKN 10, TC kimlik no 11 hane)."));
}

// Saves three cards: one whose number was only typed for the lookup, one whose number was removed
// again, and one whose number was changed several times. The tax number on each must be what the
// form showed last.
TEST_F(CariEkranlari, aNumberThatWasOnlyLookedUpStandsOnTheCard)
{
    formAc("/cari/yeni");
    doldur("VKN / TCKN ile Sorgula", "1234567890");
    tusla(Qt::Key_Tab); // to the name
    yazdir("Örnek Yazılan");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Cari kaydedildi."); }));

    formAc("/cari/yeni"); // here the number turns out to be somebody else's
    doldur("VKN / TCKN ile Sorgula", "9876543217");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Bilgileri doldur"); }));
    pencere->bas("Bilgileri doldur");
    // Once emptied by hand, the field must not be filled again from the lookup when the card is
    // saved.
    doldur("Vergi No", "");
    tusla(Qt::Key_Delete);
    doldur("Ticari Unvan", "Numarasız");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(bakiyeOlur("Numarasız", "0,00"));

    formAc("/cari/yeni"); // a shop has another name over its door
    const auto vergiNo = [&] { return static_cast<QLineEdit *>(alan("Vergi No"))->text(); };
    doldur("VKN / TCKN ile Sorgula", "1234567890");
    EXPECT_EQ(vergiNo(), "1234567890");
    // With eight digits the number is unfinished, so the tax number taken over from the lookup
    // field before is cleared instead of keeping the old one.
    doldur("VKN / TCKN ile Sorgula", "98765432");
    EXPECT_EQ(vergiNo(), "");
    doldur("VKN / TCKN ile Sorgula", "9876543217");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Bilgileri doldur"); }));
    tusla(Qt::Key_Tab);
    yazdir("Köşe Market");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(bakiyeOlur("Köşe Market", "0,00"));
    // The codes rise with every new card, so the last one saved comes first and the first one is
    // at index 2.
    const Satirlar nolar = bekle(cihaz.vt().oku("SELECT vergi_no FROM cariler ORDER BY kod DESC LIMIT 3"));
    EXPECT_EQ(nolar[2].metin("vergi_no"), "1234567890");
    EXPECT_EQ(nolar[1].metin("vergi_no"), "");
    EXPECT_EQ(nolar[0].metin("vergi_no"), "9876543217");
}

// However an action is reached, the right is asked for.
TEST_F(Izleyen, changesNoAccount)
{
    // Key, row, button and route are separate ways in, and each has to refuse by itself with the
    // message for its own right.
    ac("/cari");
    tusla(Qt::Key_F2);
    reddedilir("Cari ekleme yetkiniz yok.");
    satirda(0, Qt::Key_Return);
    reddedilir("Cari düzenleme yetkiniz yok.");
    tusla(Qt::Key_Delete);
    reddedilir("Cari silme yetkiniz yok.");
    pencere->bas("Pasife Al");
    reddedilir("Cari düzenleme yetkiniz yok.");
    pencere->bas("Tahsilat");
    reddedilir("Bu işlem için yetkiniz yok.");
    // Opens the form by its route, without any button that could have refused first.
    rotaAc(kabukta(), "/cari/tediye/yeni");
    reddedilir("Bu işlem için yetkiniz yok.");
}

namespace {
class Sinirli : public Isyeri { // may do some things
protected:
    Sinirli() : Isyeri(DenemeServisi::sinirli) {}
};
} // namespace

// The one who gives it says so at once, and a customer is waiting.
TEST_F(Sinirli, hasANewRightAfterARefusal)
{
    const OturumBilgisi bilgi = *cihaz.durum().bilgi;
    // Tries to open the first account and tells whether the form came up. It can be repeated,
    // because a refusal leaves the list as it was.
    const auto dene = [this] {
        satirda(0, Qt::Key_Return);
        return Katman::acikMi(kabukta());
    };
    ac("/cari");
    EXPECT_FALSE(dene());
    // The rights are replaced at the service by another device. Name and companies are sent along
    // with them.
    servis.baskaCihaz("PUT", "kullanicilar/" + bilgi.kullaniciId(),
                      {{"ad_soyad", bilgi.adSoyad()},
                       {"yetkiler", QJsonArray{"cari.duzenle"}},
                       {"sirketler", QJsonArray{servis.sirketId()}}});
    // No sync is called here: the attempt itself is repeated until the form opens.
    EXPECT_TRUE(olunca(dene));
}

// ---------------------------------------------------------------- reminders
namespace {
// Every test starts with one customer who owes 100.00 since 2024, and with the reminder page open
// on that single row. Links are caught in acilan instead of being opened, and acilir says whether
// opening them succeeds.
class Hatirlatma : public CariEkranlari {
protected:
    Hatirlatma()
    {
        pusula = servis.oku("SELECT id FROM cariler WHERE unvan = 'Pusula Kafe'")[0].metin("id");
        servis.ekle("cari_hareketleri", {{"cari_id", pusula},
                                         {"tarih", "2024-01-01"},
                                         {"vade", "2024-02-01"},
                                         {"islem_turu", "tahakkuk"},
                                         {"evrak_no", "T1"},
                                         {"borc", "100.00"}});
        EXPECT_TRUE(cihaz.esitle());
        // The debt has to be on the device before the page opens, because forms opened from a row
        // also look at the local balance.
        bakiyeOlur(100);
        ac("/cari/hatirlatma");
        disDunya.ac = [this](const QUrl &adres) {
            acilan = adres;
            return acilir;
        };
    }
    // The replaced function holds a pointer to this fixture, so the former one must be back before
    // the fixture is gone.
    ~Hatirlatma() override { disDunya = onceki; }

    // Takes lira as a number, with debts positive: 100 is owed and 0 is settled. It hides the
    // function of the same name in the base class, so these tests cannot call that one directly.
    void bakiyeOlur(int tutar)
    {
        EXPECT_TRUE(olunca([&] {
            const Satir cari = cariBul(cihaz.kap(), pusula);
            return !cari.bos() && cariBakiye(cari) == tutar;
        }));
    }
    void hucreyeBas(const QString &baslik) // the button in the only row
    {
        // The column is found by its heading through the accessibility interface, so the tests do
        // not depend on the order of the columns. A heading that does not exist clicks nothing.
        auto *t = QAccessible::queryAccessibleInterface(tablo())->tableInterface();
        for (int s = 0; s < t->columnCount(); ++s)
            if (t->columnDescription(s) == baslik) {
                // The rectangle is in screen coordinates and has to be mapped into the table. The
                // offset from its corner lands on the button.
                const QRect yer = t->cellAt(0, s)->rect();
                QTest::mouseClick(tablo(), Qt::LeftButton, {}, tablo()->mapFromGlobal(yer.topLeft() + QPoint(30, 19)));
            }
    }

    // Copied before the constructor's body replaces the function, so it holds the original.
    const DisDunya onceki = disDunya;
    QString pusula; // who is late
    QUrl acilan;
    bool acilir = true;
};
} // namespace

TEST_F(Hatirlatma, aReminderWithoutAnAnswerIsNotSentAgain)
{
    QTest::mouseClick(tablo(), Qt::LeftButton, {}, {19, 18}); // all
    EXPECT_TRUE(pencere->dugme("E-posta Gönder (1)"));
    // The connection closes without an answer, so the page cannot know whether the message went
    // out. It must not ask a second time, and the customer is no longer selected for sending.
    servis.kusurVer("hatirlatma/gonder", Kusur::yanitsizKapat);
    pencere->bas("E-posta Gönder (1)");
    pencere->bas("Gönder");
    EXPECT_TRUE(olunca([&] { return pencere->dugme("E-posta Gönder (0)"); }));
    EXPECT_EQ(servis.istekSayisi("hatirlatma/gonder"), 1);
    // The first request was made when the page opened, so two mean one new reading.
    EXPECT_TRUE(olunca([&] { return servis.istekSayisi("hatirlatma") == 2; })); // the list is read again
}

// The service is told of a reminder only after the link has really opened. The first click reaches
// the link but reports a failure and leaves no request; the second succeeds and leaves one.
TEST_F(Hatirlatma, aMessageThatDidNotOpenDoesNotCountAsSent)
{
    acilir = false;
    hucreyeBas("WhatsApp");
    // The number starts with the country code 90, whatever way it is stored.
    EXPECT_TRUE(acilan.toString().startsWith("https://wa.me/905"));
    EXPECT_EQ(servis.istekSayisi("hatirlatma/gonder"), 0);
    acilir = true;
    hucreyeBas("WhatsApp");
    EXPECT_TRUE(olunca([&] { return servis.istekSayisi("hatirlatma/gonder") == 1; }));
}

TEST_F(Hatirlatma, aCustomerWhoPaidLeavesTheList)
{
    hucreyeBas("Tahsilat");
    EXPECT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    // The amount owed is filled in already, so saving settles the whole debt.
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Tutar (TL)"))->text(), "100,00");
    kaydet("Tahsilat kaydedildi.");
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 0; }));
}

// Between saving the payment and the service learning of it, the row is still in the list but must
// do nothing: it cannot be selected for a reminder, nor does it open a second payment.
TEST_F(Hatirlatma, aRowWaitsUntilTheServerKnowsOfThePayment)
{
    hucreyeBas("Tahsilat");
    hucreyeBas("Tahsilat");
    EXPECT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    QTest::qWait(50); // whatever the second click has begun
    servis.dur();
    kaydet("Tahsilat kaydedildi."); // and no second form lies under the first

    QTest::mouseClick(tablo(), Qt::LeftButton, {}, {19, 18}); // all
    EXPECT_TRUE(olunca([&] { return pencere->dugme("E-posta Gönder (0)"); }));
    hucreyeBas("Tahsilat");
    // Something that must not happen can only be given time. The query lets earlier database work
    // finish, and the pause covers what follows in the window.
    bekle(cihaz.vt().oku("SELECT 1"));
    QTest::qWait(50);
    EXPECT_FALSE(Katman::acikMi(kabukta()));

    servis.basla();
    cihaz.esitle();
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 0; }));
}

// The page was read before the payment and still shows a debt. Its buttons therefore have to go by
// the present balance: the payment form opens without an amount, and the reminder reads the list
// again instead of opening a link.
TEST_F(Hatirlatma, aPaymentEnteredElsewhereReachesTheServerFirst)
{
    const QString kasa = bekle(cihaz.vt().oku("SELECT id FROM kasalar WHERE silindi = 0")).first().metin("id");
    bekle(cariServisiSaglayici(cihaz.kap())
              .islemKaydet({.cariId = pusula, .yer = {"nakit", kasa}, .tarih = QDate::currentDate(), .tutar = 100}));
    bakiyeOlur(0);
    hucreyeBas("Tahsilat"); // the list still says 100
    EXPECT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Tutar (TL)"))->text(), "");
    tusla(Qt::Key_Escape);

    hucreyeBas("WhatsApp"); // nor is he reminded: the list is read again
    // The button is enabled again when the reading has ended; the number of requests alone would
    // only show that it has begun.
    EXPECT_TRUE(olunca([&] { return servis.istekSayisi("hatirlatma") == 2 && pencere->dugme("Yenile")->isEnabled(); }));
    EXPECT_TRUE(acilan.isEmpty());
    EXPECT_EQ(tablo()->satirSayisi(), 0);
}

TEST_F(Hatirlatma, whoPaidOnAnotherScreenIsNotLateWhenTheListComesBack)
{
    ac("/cari");
    const QString kasa = bekle(cihaz.vt().oku("SELECT id FROM kasalar WHERE silindi = 0")).first().metin("id");
    bekle(cariServisiSaglayici(cihaz.kap())
              .islemKaydet({.cariId = pusula, .yer = {"nakit", kasa}, .tarih = QDate::currentDate(), .tutar = 100}));
    // The page is opened again without an explicit sync, and it must still not name the customer
    // as late.
    rotaAc(kabukta(), "/cari/hatirlatma");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Vadesi geçmiş alacak yok"); }));
}

// Saved as the page had them, they would send text messages again that a colleague has stopped.
TEST_F(Hatirlatma, theSettingsOpenAsTheyStandNow)
{
    // Changed after the page was opened, so only a form that reads the settings afresh can show
    // the 9.
    servis.baskaCihaz("POST", "hatirlatma/ayarlar", {{"ilk_gun", 9}});
    pencere->bas("Ayarlar");
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Vadeden kaç gün sonra"))->text(), "9");
}

TEST_F(Hatirlatma, theListStaysWhenItCannotBeReadAgain)
{
    servis.dur();
    pencere->bas("Yenile");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Tekrar dene"); }));
    // A failed reading offers another try but must not empty the list.
    EXPECT_EQ(tablo()->satirSayisi(), 1);
    servis.basla();
    pencere->bas("Tekrar dene");
    EXPECT_TRUE(olunca([&] { return !pencere->dugme("Tekrar dene") && pencere->dugme("Yenile")->isEnabled(); }));
}

TEST_F(Hatirlatma, countsOnlyWhomItCanReach)
{
    // Only the mail address is removed and the telephone number stays. After the list has been
    // read again, the same selected row counts for a text message but not for a mail.
    servis.guncelle("cariler", pusula, {{"eposta", ""}});
    pencere->bas("Yenile");
    EXPECT_TRUE(olunca([&] { return servis.istekSayisi("hatirlatma") == 2 && pencere->dugme("Yenile")->isEnabled(); }));
    QTest::mouseClick(tablo(), Qt::LeftButton, {}, {19, 18}); // all
    EXPECT_TRUE(pencere->dugme("E-posta Gönder (0)"));
    EXPECT_TRUE(pencere->dugme("SMS Gönder (1)"));
}
