/*
 * Drives the pages for offers, orders, dispatch notes, invoices, receipts and expenses with keys,
 * typed text, scanned codes and button presses, and compares what the window says with the rows in
 * the device's database. A typical test opens a new document, fills in its fields, presses F9 and
 * waits for a button or a sentence that shows how the save ended. Saving, looking up codes and
 * redrawing take their time, so a state is awaited before the next step that depends on it. What
 * happens elsewhere meanwhile is played through the services, the database or servis.
 */
#include "moduller/isyeri.h"

#include "kabuk/sekme_yoneticisi.h"
#include "moduller/banka/banka_hesaplari.h"
#include "moduller/banka/ekran/yer_listeleri.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/fatura/ekran/belge_karti.h"
#include "moduller/fatura/ekran/durum_secimi.h"
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/stok/stok_hareket_servisi.h"
#include "moduller/stok/stoklar.h"
#include "moduller/taksit/taksit_servisi.h"
#include "ortak/bilesenler/alt_serit.h"
#include "ortak/bugun.h"

namespace {

// Common ground of the tests: it waits for the lists that the pages offer, and has the helpers
// that open a page, fill the last line and count what was saved. The helpers look widgets up by
// their visible or accessible names at the moment of use, because a line or a card may be built
// anew between two steps.
class FaturaEkranlari : public Isyeri {
protected:
    FaturaEkranlari()
    {
        // EXPECT and not ASSERT, since a constructor cannot be left with the return that
        // ASSERT_TRUE contains. Without the wait sectir could look for an account before there is
        // a list to find it in.
        EXPECT_TRUE(olunca([&] { return carilerSaglayici(cihaz.kap()).yuklendi(); }));
        for (auto *liste :
             {&kasalarSaglayici(cihaz.kap()), &poslarTumSaglayici(cihaz.kap()), &kartlarTumSaglayici(cihaz.kap())})
            bekle(liste->ilk()); // nobody is faster than the first lists
    }

    // Opens the route with "/yeni" at its end, so "/fatura/satis" becomes "/fatura/satis/yeni",
    // and comes back once the heading of the document card is there. What fills in fields may
    // follow directly.
    void yeniBelge(const QString &yol)
    {
        rotaAc(kabukta(), yol + "/yeni");
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Belge Bilgileri"); }));
    }
    // Leaves a converted invoice open whose one line comes from a saved dispatch note. The note
    // has to be saved first, as the button for the conversion is awaited after F9. ASSERT_TRUE
    // returns from the function that it stands in, so this one has to be void.
    void irsaliyedenFatura() // of ten pieces at 5, not saved yet
    {
        tekSatirliBelge("/irsaliye/satis");
        gir("Miktar", "10");
        gir("Birim Fiyat", "5");
        tusla(Qt::Key_F9);
        ASSERT_TRUE(gorunur("Faturaya Dönüştür"));
        pencere->bas("Faturaya Dönüştür");
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Yeni Satış Faturası"); }));
    }
    // The shortest document that can be saved: an account and one piece of the first stock. The
    // name of the account field differs by kind of document, which is why it can be given.
    // Quantity and price stay as the scan has set them until a test types others.
    void tekSatirliBelge(const QString &yol, const QString &cariAlani = "Cari (Müşteri)")
    {
        yeniBelge(yol);
        sectir(cariAlani, "Yakamoz Lokantası");
        okut(stoklar[0].metin("kod"));
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (1)"); }));
    }
    // Goes through the visible fields with this accessible name and keeps the last one, so with
    // several lines "Miktar" is that of the bottom line. If there is none it records a failure and
    // returns null, so callers have to wait for the line or the card before they ask for a field
    // in it.
    QLineEdit *kutu(const QString &ad) const // of the last line
    {
        QLineEdit *sonuncu = nullptr;
        for (auto *k : pencere->findChildren<QLineEdit *>())
            if (k->isVisible() && k->accessibleName() == ad)
                sonuncu = k;
        EXPECT_TRUE(sonuncu) << ad.toStdString();
        return sonuncu;
    }
    // Selecting the old text first makes the typed text replace it: "8" over "10" becomes "8" and
    // not "108" or "810". The field keeps the keyboard afterwards, so its text may not have its
    // final format yet.
    void gir(const QString &ad, const QString &metin)
    {
        kutu(ad)->setFocus();
        kutu(ad)->selectAll();
        yazdir(metin);
    }
    // Waits until the button is there and enabled. Most tests use it as the sign that a save is
    // through, with a button that a saved document has, or that a question has come up, with "Yine
    // de kaydet".
    bool gorunur(const QString &dugme)
    {
        return olunca([&] { return pencere->dugme(dugme) && pencere->dugme(dugme)->isEnabled(); });
    }
    // Counts in the device's own database, where a save is found before the service has heard of
    // it. Deleted documents don't count. Where a test cannot rely on starting from zero it takes
    // the count beforehand and compares with that.
    int adet(const char *tur)
    {
        return int(
            bekle(cihaz.vt().oku("SELECT COUNT(*) FROM belgeler WHERE silindi = 0 AND tur = ?", {tur}))[0][0].toInt());
    }

    // Read while the fixture is built, after the base class has set up the device and before the
    // constructor's body runs. The fixed order gives an index the same stock throughout a test,
    // and stocks that a test adds later are not in here.
    const Satirlar stoklar =
        bekle(cihaz.vt().oku("SELECT * FROM stoklar WHERE silindi = 0 AND aktif = 1 ORDER BY ad COLLATE TURKCE"));
};

} // namespace

// Walks one sale through offer, order, dispatch note and invoice, each made out of the one before
// by its button, then deletes the invoice and looks at what becomes of the note and the order.
TEST_F(FaturaEkranlari, aSaleFromTheQuotationToItsPayment)
{
    tekSatirliBelge("/teklif/verilen");
    gir("Miktar", "10");
    gir("Birim Fiyat", "125");
    gir("İsk %", "10");
    // The VAT is set by hand, so that the total doesn't depend on the rate of the stock: 10 x 125
    // = 1250, less 10 % is 1125, and 20 % on top makes 1350.
    for (auto *kdv : pencere->findChildren<QComboBox *>())
        if (kdv->isVisible() && kdv->accessibleName() == "KDV")
            secenegeGit(kdv, kdv->findText("%20"));
    EXPECT_TRUE(pencere->yaziyor("1.350,00 ₺"));
    okut("8690000099999");
    // F9 comes while the scanned code is still being looked up. A save must not overtake that, or
    // the document would be stored without a line that somebody believes to be in it; so no offer
    // may exist after the message.
    tusla(Qt::Key_F9); // before it is known that there is no such card
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("\"8690000099999\" barkodlu/kodlu stok bulunamadı."); }));
    EXPECT_EQ(adet("verilen_teklif"), 0);
    // The second F9 falls into the save that the first has started. It must not store a second
    // offer, hence the count of one below.
    tusla(Qt::Key_F9);
    tusla(Qt::Key_F9); // nobody waits for the first one
    ASSERT_TRUE(gorunur("Siparişe Aktar"));
    EXPECT_EQ(adet("verilen_teklif"), 1);

    pencere->bas("Siparişe Aktar");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Yeni Alınan Sipariş"); }));
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("İrsaliyeye Dönüştür"));
    pencere->bas("İrsaliyeye Dönüştür");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Yeni Satış İrsaliyesi"); }));
    // Eight of the ten ordered pieces leave two undelivered. The order would be closed all the
    // same, and that is what the question is about.
    gir("Miktar", "8");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Alınan Sipariş kapanıyor"); })); // of ten pieces
    pencere->bas("Yine de kaydet");
    ASSERT_TRUE(gorunur("Faturaya Dönüştür"));
    pencere->bas("Faturaya Dönüştür");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Yeni Satış Faturası"); }));

    // Part of it in cash, the rest by card.
    pencere->bul<DurumSecimi>()->setFocus();
    tusla(Qt::Key_Right);
    // 8 x 125 = 1000, less 10 % is 900, with 20 % VAT 1080: the whole sum is proposed. The
    // thousands separator is missing as long as the field is being edited.
    EXPECT_EQ(kutu("Tutar")->text(), "1080,00"); // while it has the keyboard
    yazdir("500");
    pencere->dugme("Bölerek Öde (ikinci tür ekle)")->setFocus();
    tusla(Qt::Key_Space);
    // The second payment is proposed with what the first leaves open: 1080 - 500 = 580.
    EXPECT_TRUE(olunca([&] { return kutu("Tutar")->text() == "580,00"; }));
    sec("Tahsilat Türü", "Kredi");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Tahsil edildi ✓"); }));
    EXPECT_EQ(adet("satis_faturasi"), 1);
    // Three postings on the account: the invoice, the 500 in cash and the 580 by card. Rows in
    // which both amounts are zero are left out of the count.
    EXPECT_EQ(bekle(cihaz.vt().oku("SELECT islem_turu, borc, alacak FROM cari_hareketleri WHERE silindi = 0 AND"
                                   " kaynak_tur = 'belge' AND (borc <> 0 OR alacak <> 0)"))
                  .size(),
              3);

    // Gone with everything that it posted, and the dispatch note can be invoiced again.
    ASSERT_TRUE(cihaz.esitle());
    ASSERT_TRUE(gorunur("WhatsApp"));
    pencere->bas("Sil");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Satış Faturası sil"); }));
    // The warning has to name the whole sum that goes with the document, 500 + 580 = 1080. It is
    // searched for with endsWith because other words stand before it in the same label.
    EXPECT_TRUE(std::ranges::any_of(pencere->findChildren<QLabel *>(), [](const QLabel *yazi) {
        return yazi->text().endsWith(" Belgeyle girilen 1.080,00 TL ödeme de silinir.");
    }));
    bekle(cihaz.vt().isle( // the service has something new of it, while somebody changes his mind
        [](VtDosyasi &d) { d.yaz("UPDATE belgeler SET senkron_sira = senkron_sira + 1", {}, "belgeler"); }));
    // The button going grey shows that the page has reacted to the update. Without this wait
    // Escape could close the question before the change has arrived, and the case of a change
    // under an open question would not be tried.
    ASSERT_TRUE(olunca([&] { return !pencere->dugme("WhatsApp")->isEnabled(); }));
    tusla(Qt::Key_Escape);
    ASSERT_TRUE(gorunur("WhatsApp"));
    pencere->bas("Sil");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Satış Faturası sil"); }));
    pencere->bas("Sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Satış Faturası silindi."); }));
    ac("/irsaliye/satis");
    // With the invoice gone its dispatch note is listed as not invoiced, at the 1080 for its eight
    // pieces.
    listede({"Genel Toplam", "Durum"}, {"1.080,00|Faturalanmadı"});

    // The order is still open in its tab, and knows that it was delivered.
    const Satirlar siparis = bekle(cihaz.vt().oku("SELECT id FROM belgeler WHERE tur = 'alinan_siparis'"));
    // The order's page was opened before the dispatch note existed. Coming back by its route has
    // to show it as closed and read-only, and not as it was when it was left.
    rotaAc(kabukta(), "/fatura/belge?tur=alinan_siparis&id=" + siparis[0].metin("id"));
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Sipariş › Alınan Sipariş · kapalı (salt okunur)"); }));
}

// Looks for a horizontal scroll bar with room to move, and for labels in the strip at the bottom
// that got less width than their text asks for. Both are tried at four widths and with two kinds
// of invoice, of which the one with withholding has another field in its line.
TEST_F(FaturaEkranlari, aLineFitsIntoANarrowWindow)
{
    tekSatirliBelge("/fatura/satis");
    // A long price makes the line and the totals wide, so that a layout that is too tight shows.
    gir("Birim Fiyat", "12345678,90");
    for (const QString &tip : {"Satış", "Tevkifat"}) {
        sec("Fatura Tipi", tip);
        // From the widest straight to the narrowest and then up again, so the layout has to find
        // its way in both directions. The conditions are awaited because a resize is laid out
        // later.
        for (const int en : {1440, 720, 860, 980}) { // a desk's from 720 on
            pencere->resize(en, 900);
            EXPECT_TRUE(olunca([&] {
                return std::ranges::none_of(pencere->findChildren<QScrollArea *>(), [](QScrollArea *a) {
                    return a->isVisible() && a->horizontalScrollBar()->maximum() > 0;
                });
            })) << tip.toStdString()
                << ' ' << en;
            EXPECT_TRUE(olunca([&] {
                return std::ranges::none_of(pencere->bul<AltSerit>()->findChildren<QLabel *>(), [](QLabel *yazi) {
                    return yazi->isVisible() && yazi->width() < yazi->sizeHint().width();
                });
            })) << en;
        }
    }
}

// A draft that was saved without the service has a provisional number. The title of its tab must
// change together with the document when the real number comes.
TEST_F(FaturaEkranlari, aDraftGetsItsNumberInTheTabToo)
{
    const auto sekmedeYazar = [&](const QString &ad) {
        return olunca([&] { return sekmeSaglayici(cihaz.kap()).deger().aktifSekme().ad.startsWith(ad); });
    };
    // Stopped before the document is saved, so that nobody can give it a number. The tab can then
    // be seen with "TASLAK-" before the service runs again.
    servis.dur();
    tekSatirliBelge("/fatura/satis");
    gir("Birim Fiyat", "10");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(sekmedeYazar("Satış Faturası TASLAK-"));
    servis.basla();
    EXPECT_TRUE(cihaz.esitle());
    EXPECT_TRUE(sekmedeYazar("Satış Faturası SF"));

    // The row with the highest counter is what the service has stored last, here the invoice that
    // was just sent up.
    const QString id = servis.oku("SELECT id FROM belgeler ORDER BY senkron_sira DESC").first().metin("id");
    servis.sil("belgeler", id); // somebody else does
    EXPECT_TRUE(cihaz.esitle());
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Bu belge silinmiş."); }));
    // A document that was deleted elsewhere is still on the screen, but it may not be saved back
    // into existence, so the button has to be gone.
    EXPECT_FALSE(pencere->dugme("Kaydet"));
}

// The number arrives while the stock search is open over the draft. What is picked afterwards has
// to land in the same document, and the later save has to keep both the number and the new line.
TEST_F(FaturaEkranlari, whatIsPickedForADraftStaysWhenItGetsItsNumber)
{
    servis.dur();
    tekSatirliBelge("/siparis/alinan");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("Faturaya Dönüştür"));
    // The search is opened before the service runs, so the synchronisation changes the document
    // underneath an open window.
    tusla(Qt::Key_F3);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Stok Bul"); }));
    servis.basla();
    EXPECT_TRUE(cihaz.esitle());
    yazdir(stoklar[1].metin("kod"));
    tusla(Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (2)"); }));
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("Faturaya Dönüştür"));
    // COUNT without GROUP BY gives one row even when nothing matches, so the index is valid in
    // either case. The join counts lines that are not deleted: the scanned one and the picked one
    // make two.
    const Satir belge =
        bekle(cihaz.vt().oku("SELECT b.belge_no, COUNT(*) AS satir FROM belgeler b JOIN belge_satirlari"
                             " s ON s.belge_id = b.id AND s.silindi = 0 WHERE b.tur = 'alinan_siparis'"))[0];
    EXPECT_TRUE(belge.metin("belge_no").startsWith("AS"));
    EXPECT_EQ(belge.sayi("satir"), 2);
}

// An account brings its term and its currency into the document. When it is replaced, what it
// brought has to go with it, while what somebody typed stays.
TEST_F(FaturaEkranlari, aWrongAccountLeavesNothingToTheRightOne)
{
    CariServisi &cariler = cariServisiSaglayici(cihaz.kap());
    // 30 days of term and euros: both leave a visible trace, a due date and the field for the
    // rate. The account that follows has neither, so a leftover can be told from a value of its
    // own.
    bekle(cariler.kartKaydet(
        {{"unvan", "Yanlış"}, {"kod", "Y"}, {"vade_gun", 30}, {"doviz_kullan", 1}, {"doviz_kod", "EUR"}}));
    bekle(cariler.kartKaydet({{"unvan", "Doğru"}, {"kod", "D"}}));
    bekle(cariler.kartKaydet({{"unvan", "Öteki"}}));
    yeniBelge("/fatura/alis");
    sectir("Cari (Tedarikçi)", "Yanlış");
    EXPECT_FALSE(static_cast<QLineEdit *>(alan("Vade Tarihi"))->text().isEmpty());
    EXPECT_TRUE(pencere->yaziyor("Kur (satış)"));
    // Once an account is chosen its code and title are part of the field's name, so the field has
    // to be called by the longer name from here on.
    sectir("Cari (Tedarikçi): Y · Yanlış", "Doğru");
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Vade Tarihi"))->text(), "");
    EXPECT_FALSE(pencere->yaziyor("Kur (satış)"));

    const QString bugun = Bicim::tarih(QDate::currentDate());
    doldur("Vade Tarihi", bugun); // which no account has brought
    // Tab leaves the field, which makes the typed date count before the account is changed.
    tusla(Qt::Key_Tab);
    sectir("Cari (Tedarikçi): D · Doğru", "Öteki");
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Vade Tarihi"))->text(), bugun);
}

// Prices follow the price list of the account, whichever comes first, the goods or the account. A
// price that was typed is left alone, and so are the prices of an invoice that has been saved and
// paid.
TEST_F(FaturaEkranlari, goodsHaveThePricesOfTheirAccountAlsoWhenItIsChosenLate)
{
    CariServisi &cariler = cariServisiSaglayici(cihaz.kap());
    bekle(cariler.kartKaydet({{"unvan", "Toptancı"}, {"kod", "T"}, {"fiyat_no", 2}}));
    bekle(cariler.kartKaydet({{"unvan", "Komşu"}, {"kod", "K"}}));
    // Takes two stocks whose first and second sales price differ, both in lira. With equal prices
    // a line that was not repriced would go unnoticed.
    const Satirlar mallar = bekle(cihaz.vt().oku(
        "SELECT s.kod, a.fiyat AS bir, b.fiyat AS iki FROM stoklar s JOIN stok_fiyatlari a ON a.stok_id = s.id AND"
        " a.fiyat_no = 1 JOIN stok_fiyatlari b ON b.stok_id = s.id AND b.fiyat_no = 2 WHERE s.aktif = 1 AND"
        " a.tur = 'satis' AND b.tur = 'satis' AND a.doviz_kod = 'TRY' AND b.doviz_kod = 'TRY' AND a.fiyat <> b.fiyat"
        " LIMIT 2"));
    yeniBelge("/fatura/satis");
    for (const Satir &mal : mallar)
        okut(mal.metin("kod"));
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (2)"); }));
    gir("Birim Fiyat", "1234"); // somebody has agreed on it
    // Expects one line at the price of the given list and the other at the agreed 1234. Both sides
    // are sorted, so it doesn't matter in which order the fields are found.
    const auto fiyatlarOlur = [&](const char *liste) {
        QStringList beklenen{Bicim::tutar(ond(mallar[0][liste])), "1.234,00"};
        beklenen.sort();
        QStringList yazan;
        // The result of the wait is not needed: the last prices that were read stay in the list,
        // and the comparison after it prints both sides when they differ. Reading and formatting
        // again makes "1234" and "1.234,00" the same, as a field with the keyboard shows no
        // separator.
        olunca([&] {
            yazan.clear();
            for (auto *k : pencere->findChildren<QLineEdit *>())
                if (k->isVisible() && k->accessibleName() == "Birim Fiyat")
                    yazan << Bicim::tutar(*Bicim::ondalikCoz(k->text()));
            yazan.sort();
            return yazan == beklenen;
        });
        EXPECT_EQ(yazan, beklenen);
    };
    fiyatlarOlur("bir");
    sectir("Cari (Müşteri)", "Toptancı");
    fiyatlarOlur("iki");
    sectir("Cari (Müşteri): T · Toptancı", "Komşu");
    fiyatlarOlur("bir");

    pencere->bul<DurumSecimi>()->setFocus();
    tusla(Qt::Key_Right);
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Tahsil edildi ✓"); }));
    // The new account has price list 2, but the goods were sold and paid at list 1. The final
    // check expects the old prices, after the invoice was saved under the new account.
    sectir("Cari (Müşteri): K · Komşu", "Toptancı"); // who paid that, and wants the invoice for his company
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] {
        return !bekle(cihaz.vt().oku("SELECT 1 FROM belgeler b JOIN cariler c ON c.id = b.cari_id"
                                     " WHERE b.tur = 'satis_faturasi' AND b.silindi = 0 AND c.kod = 'T'"))
                    .isEmpty();
    }));
    fiyatlarOlur("bir");
}

// The limit is 100 lines. The hundredth is added without a word and the next one brings the
// message, at once and not when the document is saved.
TEST_F(FaturaEkranlari, aLineTooManyIsSaidBeforeTheOthersAreTyped)
{
    yeniBelge("/fatura/alis");
    const QString fazla = "Faturada en çok 100 satır olabilir. Bunu kaydedin, kalanını yeni bir faturaya girin.";
    for (int i = 0; i < 100; ++i)
        pencere->bas("Serbest Satır");
    EXPECT_FALSE(pencere->yaziyor(fazla));
    pencere->bas("Serbest Satır");
    EXPECT_TRUE(pencere->yaziyor(fazla));
}

// When a paid receipt becomes dearer, the payment recorded with it no longer covers it. The save
// stops with a question, and goes through once the amount paid is right.
TEST_F(FaturaEkranlari, whatIsAddedToAPaidReceiptIsPaidOrAskedAbout)
{
    tekSatirliBelge("/fatura/fis");
    gir("Birim Fiyat", "100");
    pencere->bul<DurumSecimi>()->setFocus();
    tusla(Qt::Key_Right);
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Tahsil edildi ✓"); }));
    gir("Miktar", "2");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Ödeme eski tutarda kaldı"); }));
    // Return takes the button that goes back to the document. Nothing is stored, and the page can
    // be edited and saved again when the question is gone and the save button is enabled.
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }) && gorunur("Kaydet"));
    // The stored receipt still has one piece, so twice its amount is the price of two: 120 in the
    // row would give 240. The database writes a decimal point and the field wants a comma.
    gir("Tutar", bekle(cihaz.vt().oku("SELECT 2 * odenecek FROM belgeler WHERE tur = 'satis_fisi' AND silindi = 0"
                                      " ORDER BY olusturma DESC LIMIT 1"))[0][0]
                     .toString()
                     .replace('.', ','));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Tahsil edildi ✓"); }));
}

// A deduction rate is remembered for the next document of this kind, so a slip would spread. 20 in
// place of 2,0 is asked about before it is saved.
TEST_F(FaturaEkranlari, aDeductionWithoutItsCommaIsAskedAboutBeforeTheNextFarmerHasItToo)
{
    tekSatirliBelge("/fatura/mustahsil", "Üretici (Çiftçi)");
    gir("Birim Fiyat", "10000");
    doldur("Gelir vergisi stopajı %", "20");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Kesinti oranı yanlış yazılmış olabilir"); }));
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }) && gorunur("Kaydet"));
    doldur("Gelir vergisi stopajı %", "2,0");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("Sil"));
    // The next document proposes the rate of the one that was saved, 2,00, and not the 20 that was
    // taken back after the question.
    yeniBelge("/fatura/mustahsil");
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Gelir vergisi stopajı %"))->text(), "2,00");
}

// Switching a paid invoice back to unpaid would delete its payment when it is saved. That needs an
// answer, and going back has to leave the cash posting where it is.
TEST_F(FaturaEkranlari, aPaymentIsNotTakenBackWithoutAWord)
{
    tekSatirliBelge("/fatura/satis");
    gir("Birim Fiyat", "100");
    // Right chooses the paid side of the switch and Left the unpaid one, then F9 saves.
    auto odendi = [&](Qt::Key yon) {
        pencere->bul<DurumSecimi>()->setFocus();
        tusla(yon);
        tusla(Qt::Key_F9);
    };
    odendi(Qt::Key_Right);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Tahsil edildi ✓"); }));
    odendi(Qt::Key_Left);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Belgenin ödemesi silinecek"); }));
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }) && gorunur("Kaydet"));
    // Still the one posting of the first save: the question was left with Return, so the document
    // in the database is as paid as before.
    EXPECT_EQ(bekle(cihaz.vt().oku("SELECT 1 FROM kasa_hareketleri WHERE silindi = 0 AND kaynak_tur = 'belge'")).size(),
              1);
}

// A receipt is saved with the note "Hızlı Satış", and then only its note is changed. The question
// shows that this text decides whether the sale is in the report at the end of the day.
TEST_F(FaturaEkranlari, aNoteThatTakesASaleOffTheDaysReportIsAskedAbout)
{
    tekSatirliBelge("/fatura/fis");
    gir("Birim Fiyat", "100");
    doldur("Açıklama", "Hızlı Satış");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("WhatsApp"));
    doldur("Açıklama", "Biri iade");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Satış gün sonu raporundan çıkar"); }));
}

// The due date is the date of the invoice plus the days of the account, and is worked out again
// when the date changes. As soon as it is typed by hand it no longer moves.
TEST_F(FaturaEkranlari, theDueDateFollowsTheDateUntilSomebodyChangesIt)
{
    // An account without a foreign currency, so that nothing but the term is at work, and with a
    // title to choose it by.
    const Satir cari = bekle(cihaz.vt().oku("SELECT * FROM cariler WHERE silindi = 0 AND aktif = 1 AND vade_gun > 0"
                                            " AND doviz_kullan = 0 AND unvan <> '' LIMIT 1"))[0];
    yeniBelge("/fatura/satis");
    sectir("Cari (Müşteri)", cari.metin("unvan"));
    const auto vade = [&] { return static_cast<QLineEdit *>(alan("Vade Tarihi"))->text(); };
    doldur("Fatura Tarihi", "01.02.2026");
    tusla(Qt::Key_Tab);
    // An account with 30 days would get 03.03.2026 for 01.02.2026, since February has 28 days in
    // that year.
    EXPECT_EQ(vade(), Bicim::tarih(QDate(2026, 2, 1).addDays(cari.sayi("vade_gun"))));
    // Typed by hand. The date of the invoice moves on by one day after this, and the due date must
    // not follow.
    doldur("Vade Tarihi", "03.03.2026");
    doldur("Fatura Tarihi", "02.02.2026");
    tusla(Qt::Key_Tab);
    EXPECT_EQ(vade(), "03.03.2026");
}

// The rate of a document in euros is that of its date, and it also turns lira prices into euros. A
// rate typed by hand outlives a change of the date.
TEST_F(FaturaEkranlari, aForeignDocumentHasTheRateOfItsDayUntilSomebodyChangesIt)
{
    const QDate bugun = QDate::currentDate();
    // The newest rate on or before the day counts, so a day without one of its own takes that of
    // the last day before it. At least one such row has to exist, as the first is taken unseen.
    const auto gununKuru = [&](QDate gun) {
        return ond(bekle(cihaz.vt().oku("SELECT satis FROM doviz_kurlari WHERE kod = 'EUR' AND tarih <= ?"
                                        " ORDER BY tarih DESC LIMIT 1",
                                        {Bicim::sunucuTarih(gun)}))[0][0]);
    };
    const auto yazan = [&] { return static_cast<QLineEdit *>(alan("Kur (satış)"))->text(); };
    const auto gunVer = [&](QDate gun) {
        doldur("Fatura Tarihi", Bicim::tarih(gun));
        tusla(Qt::Key_Tab);
    };
    yeniBelge("/fatura/satis");
    sec("Para Birimi", "EUR");
    EXPECT_EQ(yazan(), Bicim::tutar(gununKuru(bugun), 4));
    // If the rates of the two days were equal, the check after the change of date would pass
    // without anything having changed.
    ASSERT_NE(gununKuru(bugun), gununKuru(bugun.addDays(-60)));
    gunVer(bugun.addDays(-60));
    EXPECT_TRUE(olunca([&] { return yazan() == Bicim::tutar(gununKuru(bugun.addDays(-60)), 4); }));

    // A service has its price in lira, as goods do.
    tusla(Qt::Key_F4);
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    yazdir("Nakliye");
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (1)"); }));
    const Ondalik lira = ond(bekle(cihaz.vt().oku("SELECT fiyat FROM hizmetler WHERE ad = 'Nakliye'"))[0][0]);
    // The service costs lira, the document is in euros: at 500 lira and a rate of 50 the line
    // would say 10. The rate is that of the invoice's day, 60 days ago, and not today's.
    EXPECT_EQ(kutu("Birim Fiyat")->text(), Bicim::tutar(lira.bol(gununKuru(bugun.addDays(-60))), 4));

    doldur("Kur (satış)", "49,5");
    // The date moves again, but the rate that was typed stays and is merely written out with four
    // decimals.
    gunVer(bugun.addDays(-30));
    EXPECT_EQ(yazan(), "49,5000");
}

// An exemption code and a VAT rate on the same line contradict each other. The save asks, names
// the line, the code and the rate, and goes through without a question when the rate is set to
// zero.
TEST_F(FaturaEkranlari, vatOnAnExemptLineIsAskedAbout)
{
    tekSatirliBelge("/fatura/satis");
    const int once = adet("satis_faturasi");
    // Chooses an option in a cell of the line and reports whether the cell was there. Inside a
    // wait this makes a second try possible when the choice before it has replaced the fields. The
    // list needs a name of its own, because the iterator that is found points into it.
    const auto hucrede = [&](const QString &ad, const QString &secenek) {
        const QList<QComboBox *> hepsi = pencere->findChildren<QComboBox *>();
        const auto kutu = std::ranges::find_if(
            hepsi, [&](const QComboBox *k) { return k->isVisible() && k->accessibleName() == ad; });
        if (kutu == hepsi.end())
            return false; // the line is being built anew
        secenegeGit(*kutu, (*kutu)->findText(secenek, Qt::MatchStartsWith));
        return true;
    };
    sec("Fatura Tipi", "İstisna");
    // Both choices are made in one condition, the exemption first. If the VAT cell is missing at
    // that moment, the pair is tried again from the start until both are set in one pass.
    EXPECT_TRUE(olunca([&] { return hucrede("İstisna", "301") && hucrede("KDV", "%20"); }));
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("İstisnalı satırda KDV var"); }));
    EXPECT_TRUE(pencere->yaziyor("1. satırda istisna kodu 301 seçili, ama KDV'si %20: müşteriden KDV istenir."));
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }) && gorunur("Kaydet"));
    EXPECT_EQ(adet("satis_faturasi"), once);
    EXPECT_TRUE(hucrede("KDV", "%0"));
    tusla(Qt::Key_F9);
    // Compared with the count from the beginning: the attempt that was called off stored nothing,
    // so the corrected one is the first to add an invoice.
    EXPECT_TRUE(olunca([&] { return adet("satis_faturasi") == once + 1; }));
}

// Prices keep up to four decimals where they need them and show at least two: 0,0825 stays whole
// and 12,5 becomes 12,50.
TEST_F(FaturaEkranlari, aPriceStaysInViewHoweverSmallOrLarge)
{
    tekSatirliBelge("/fatura/satis");
    for (const auto &[yazilan, gorunen] :
         {std::pair("0,0825", "0,0825"), {"128500000", "128.500.000,00"}, {"12,5", "12,50"}}) {
        gir("Birim Fiyat", yazilan);
        tusla(Qt::Key_Tab);
        EXPECT_EQ(kutu("Birim Fiyat")->text(), gorunen);
        // The measured width of the text has to leave 16 pixels of the field free, so that margins
        // and frame don't cut off a digit of the largest price.
        EXPECT_LT(kutu("Birim Fiyat")->fontMetrics().horizontalAdvance(gorunen), kutu("Birim Fiyat")->width() - 16);
    }
}

// A stock without any price can be scanned like others, and the message says in which line the
// price is missing. The stock is added at the service and synchronised first, or the device
// wouldn't know its code.
TEST_F(FaturaEkranlari, goodsWithoutAPriceDontGoOutForNothingUnseen)
{
    servis.ekle("stoklar", {{"kod", "YENI"}, {"ad", "Yeni Ürün"}, {"birim", "Adet"}, {"aktif", 1}});
    ASSERT_TRUE(cihaz.esitle());
    tekSatirliBelge("/fatura/satis");
    okut("YENI");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Yeni Ürün fiyatsız eklendi. Fiyatını 2. satıra girin."); }));
}

// A date that is a year off is asked about, in both directions for the invoice and backwards for
// the due date. A due date of a month ago is ordinary and passes.
TEST_F(FaturaEkranlari, theWrongYearIsAskedAbout)
{
    tekSatirliBelge("/fatura/satis");
    const int once = adet("satis_faturasi");
    const QDate bugun = QDate::currentDate();
    const auto gunVer = [&](const char *alan, QDate gun) {
        doldur(alan, Bicim::tarih(gun));
        tusla(Qt::Key_Tab);
    };
    for (const auto &[alan, yil] : {std::pair("Fatura Tarihi", -1), {"Fatura Tarihi", 1}, {"Vade Tarihi", -1}}) {
        gunVer(alan, bugun.addYears(yil));
        tusla(Qt::Key_F9);
        ASSERT_TRUE(gorunur("Yine de kaydet")) << alan << yil;
        tusla(Qt::Key_Return);
        ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }) && gorunur("Kaydet"));
        // Put back to today, so that the next round has a single wrong date and its question can't
        // come from the one before.
        gunVer(alan, bugun);
    }
    EXPECT_EQ(adet("satis_faturasi"), once);
    // 30 days in the past, against the year that was questioned in the loop. Here F9 has to save
    // at once.
    gunVer("Vade Tarihi", bugun.addDays(-30));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return adet("satis_faturasi") == once + 1; }));
}

// An untouched new document takes the date of the current day, even when the day changes under it.
// With the first entry the date is settled.
TEST_F(FaturaEkranlari, aDocumentThatWasLeftOpenOvernightIsOneOfTheNewDay)
{
    // Sets the day that the program goes by, counted from the real one, and reads what the page
    // makes of it.
    const auto gunOlsun = [&](int gun) {
        bugunSaglayici(cihaz.kap()).koy(QDate::currentDate().addDays(gun));
        return static_cast<QLineEdit *>(alan("Fatura Tarihi"))->text();
    };
    yeniBelge("/fatura/satis");
    EXPECT_EQ(gunOlsun(1), Bicim::tarih(QDate::currentDate().addDays(1)));
    sectir("Cari (Müşteri)", "Yakamoz Lokantası"); // from now on it belongs to the day on which it was begun
    // The program's day is now two ahead, but the date stays at one ahead, the day on which the
    // account was chosen.
    EXPECT_EQ(gunOlsun(2), Bicim::tarih(QDate::currentDate().addDays(1)));
}

// Goods leave the stock with the dispatch note, so the invoice made from it must not move them
// again. A line for them can't exceed what was delivered, and a line that was deleted finds its
// way back to the note when it is scanned.
TEST_F(FaturaEkranlari, theGoodsOfADispatchNoteMoveOnce)
{
    irsaliyedenFatura();
    // Two more than the note has. The save is refused, since a surplus would have moved with
    // neither paper; it belongs into a line of its own.
    gir("Miktar", "12");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("1. satır: irsaliyedeki miktar 10. Fazlasını ayrı bir satır olarak ekleyin.");
    }));
    gir("Miktar", "10");
    pencere->bas("Satırı sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (0)"); }));
    okut(stoklar[0].metin("kod"));
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (1)"); }));
    // A fresh line would start with one piece. The 10 shows that the scan has taken up the line of
    // the dispatch note again.
    EXPECT_EQ(kutu("Miktar")->text(), "10");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("Cari Ekstre"));
    // One movement for this stock from all documents together: that of the note. A second row
    // would mean that the invoice had taken the goods out again.
    EXPECT_EQ(bekle(cihaz.vt().oku("SELECT miktar FROM stok_hareketleri WHERE silindi = 0 AND kaynak_tur = 'belge' AND"
                                   " stok_id = ?",
                                   {stoklar[0]["id"]}))
                  .size(),
              1);
}

// The question says to correct the dispatch note first; the invoice beside it keeps the prices that were typed.
TEST_F(FaturaEkranlari, anInvoiceIsSavedWithoutAQuestionOnceItsDispatchNoteSaysTheSame)
{
    // Three states are played against one open invoice of 8 pieces: a note of 10 brings the
    // question, a note of 7 gets the save refused because the source has changed, and a note of 8
    // lets it through.
    irsaliyedenFatura();
    gir("Miktar", "8");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("Yine de kaydet"));
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }) && gorunur("Kaydet"));
    FaturaServisi &faturalar = faturaServisiSaglayici(cihaz.kap());
    const Satirlar notlar =
        bekle(cihaz.vt().oku("SELECT id FROM belgeler WHERE tur = 'satis_irsaliyesi' AND silindi = 0"
                             " ORDER BY olusturma DESC LIMIT 1"));
    // The note is changed through the service and not on its page, so the invoice stays open with
    // what was typed into it.
    FaturaTaslagi irsaliye = bekle(faturalar.yukle(notlar[0].metin("id")));
    irsaliye.satirlar[0].miktar = 7;
    bekle(faturalar.kaydet(irsaliye));
    tusla(Qt::Key_F9);
    reddedilir("Kaynak belge bu arada değiştirildi. Bu sayfayı kapatıp belgeyi yeniden dönüştürün.");
    // Loaded again before the second change, because the save in between has changed the stored
    // note and the draft in hand is older than that.
    irsaliye = bekle(faturalar.yukle(irsaliye.id));
    irsaliye.satirlar[0].miktar = 8;
    bekle(faturalar.kaydet(irsaliye));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(gorunur("Cari Ekstre"));
}

// An account that is out of use can't get an invoice. The conversion still opens and the save is
// refused; once the account is active again the same page can be saved without being opened anew.
TEST_F(FaturaEkranlari, anAccountThatIsTakenIntoUseAgainGetsItsInvoice)
{
    tekSatirliBelge("/siparis/alinan");
    gir("Birim Fiyat", "5");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("Faturaya Dönüştür"));
    CariServisi &cariler = cariServisiSaglayici(cihaz.kap());
    const Satir cari = bekle(cihaz.vt().oku("SELECT * FROM cariler WHERE unvan = 'Yakamoz Lokantası'"))[0];
    bekle(cariler.durumDegistir(cari, false));
    pencere->bas("Faturaya Dönüştür");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Yeni Satış Faturası"); }));
    tusla(Qt::Key_F9);
    reddedilir("Pasif cariye belge kesilemez. Önce cariyi aktife alın.");
    bekle(cariler.durumDegistir(cari, true));
    // The list of accounts learns of the change after it was written. F9 waits for that, or it
    // could meet the account as still passive.
    ASSERT_TRUE(olunca([&] { return cariBul(cihaz.kap(), cari.metin("id")).bayrak("aktif"); }));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(gorunur("WhatsApp"));
}

// A deleted account disappears from the choice, but an invoice that names it has to go on showing
// its title.
TEST_F(FaturaEkranlari, anInvoiceNamesADeletedAccountAsItWas)
{
    tekSatirliBelge("/fatura/satis");
    gir("Birim Fiyat", "5");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("WhatsApp"));
    // The first field of the document card is the one for the account. Its id is needed to delete
    // just that account, and its value is what the check reads afterwards.
    const auto *alan = dynamic_cast<SeciciAlan *>(pencere->findChild<BelgeKarti *>()->ilkAlan());
    const QString cari = alan->id();
    bekle(cihaz.vt().satirGuncelle("cariler", cari, {{"silindi", 1}})); // by another device
    ASSERT_TRUE(olunca([&] { return cariBul(cihaz.kap(), cari).bayrak("silindi"); }));
    EXPECT_EQ(alan->deger().metin("unvan"), "Yakamoz Lokantası");
}

TEST_F(FaturaEkranlari, aSecondPieceWithoutAPriceIsSaidToo)
{
    tekSatirliBelge("/fatura/satis");
    gir("Birim Fiyat", "0");
    okut(stoklar[0].metin("kod"));
    reddedilir(stoklar[0].metin("ad") + " fiyatsız eklendi. Fiyatını 1. satıra girin.");
}

// An invoice written by hand for goods that a dispatch note has already taken out would move them
// twice. The question comes when goods and quantity agree with an open note, and not again for a
// document for which it has been answered.
TEST_F(FaturaEkranlari, whoInvoicesTheGoodsOfADispatchNoteByHandIsAsked)
{
    const int once = adet("satis_faturasi");
    tekSatirliBelge("/irsaliye/satis");
    gir("Birim Fiyat", "5");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("Faturaya Dönüştür"));
    tekSatirliBelge("/fatura/satis");
    gir("Birim Fiyat", "5");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("Yine de kaydet"));
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }) && gorunur("Kaydet"));
    // Return went back to the page, so nothing was added. Without this check a save behind the
    // question would go unnoticed.
    EXPECT_EQ(adet("satis_faturasi"), once);
    gir("Miktar", "2"); // others
    tusla(Qt::Key_F9);
    // The order matters: the button is waited for first, and the count is taken when the save is
    // through.
    EXPECT_TRUE(gorunur("WhatsApp") && adet("satis_faturasi") == once + 1);

    // The saved invoice now agrees with the note again, one piece each. Changing a document is
    // asked about as much as writing a new one.
    gir("Miktar", "1");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("Yine de kaydet"));
    pencere->bas("Yine de kaydet");
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }) && gorunur("WhatsApp"));
    gir("Birim Fiyat", "6"); // of the same goods, which have been answered for
    tusla(Qt::Key_F9);
    EXPECT_TRUE(gorunur("WhatsApp"));
}

// Lines from a dispatch note have already moved, out of that note's warehouse. While the invoice
// has no others the choice is locked, and the first line that moves with the invoice itself opens
// it.
TEST_F(FaturaEkranlari, theWarehouseIsChosenForWhatMovesWithTheInvoice)
{
    irsaliyedenFatura();
    EXPECT_FALSE(alan("Depo")->isEnabled()); // saved with another one, it would have moved nothing
    okut(stoklar[1].metin("kod"));
    EXPECT_TRUE(olunca([&] { return alan("Depo")->isEnabled(); }));
}

// Also when they go onto a document that no dispatch note can become, or several notes onto one.
TEST_F(FaturaEkranlari, theGoodsOfDispatchNotesAreNotBookedByHandASecondTimeUnseen)
{
    int fiyat = 5; // no two papers are the same
    // Fills in and saves a document, and says whether that went without a question. It waits for
    // either end, the button of a saved document or an open question, so a question is a result
    // here and not a timeout. The first price is 6, as it is raised before it is used.
    const auto kaydet = [&](const QString &yol, const QString &cariAlani, const QString &miktar) {
        tekSatirliBelge(yol, cariAlani);
        gir("Miktar", miktar);
        gir("Birim Fiyat", QString::number(++fiyat));
        tusla(Qt::Key_F9);
        return olunca([&] { return pencere->dugme("Sil") || Katman::acikMi(kabukta()); }) && !Katman::acikMi(kabukta());
    };
    // Called while the question stands. It looks for the advice that fits the case and then saves
    // in spite of it, so that the document counts for those that follow.
    const auto sorar = [&](const QString &yol) { // and somebody means it
        const auto yazilar = pencere->findChildren<QLabel *>();
        EXPECT_TRUE(std::ranges::any_of(yazilar, [&](auto *y) { return y->text().contains(yol); }))
            << yol.toStdString();
        pencere->bas("Yine de kaydet");
        ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }) && gorunur("Sil"));
    };
    const QString musteri = "Cari (Müşteri)";
    const QString ciftci = "Üretici (Çiftçi)";
    ASSERT_TRUE(kaydet("/irsaliye/alis", "Cari (Tedarikçi)", "500"));
    EXPECT_FALSE(kaydet("/fatura/mustahsil", ciftci, "500"));
    sorar("önce irsaliyeyi silin");
    // The same quantity once more, and no question: the note of 500 has been answered for by the
    // document before, so this is taken for another load.
    EXPECT_TRUE(kaydet("/fatura/mustahsil", ciftci, "500")); // load after load

    ASSERT_TRUE(kaydet("/irsaliye/satis", musteri, "200"));
    ASSERT_TRUE(kaydet("/irsaliye/satis", musteri, "210"));
    // 20 pieces are far from 200 and from 210, so neither note is meant.
    EXPECT_TRUE(kaydet("/fatura/fis", musteri, "20"));
    // The two notes have 200 + 210 = 410 pieces together, and 400 is taken for an invoice of both.
    // The advice is in the plural for that reason, and in the singular for the receipt of 210
    // below, which fits one note.
    EXPECT_FALSE(kaydet("/fatura/satis", musteri, "400")); // some has come back
    sorar("irsaliyeleri tek tek \"Faturaya Dönüştür\" ile faturalayın ya da önce silin");
    EXPECT_FALSE(kaydet("/fatura/fis", musteri, "210"));
    sorar("önce irsaliyeyi silin");
}

// An instalment plan hangs on the invoice but is not changed with it. A changed price or another
// account is therefore asked about, and a changed note is not.
TEST_F(FaturaEkranlari, whoCorrectsAnInvoiceWithInstalmentsIsToldThatTheyStay)
{
    tekSatirliBelge("/fatura/satis");
    gir("Birim Fiyat", "5");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("WhatsApp"));
    const Satir belge = bekle(cihaz.vt().oku("SELECT b.id, b.cari_id, c.kod FROM belgeler b JOIN cariler c ON"
                                             " c.id = b.cari_id ORDER BY b.rowid DESC LIMIT 1"))
                            .first();
    // Two instalments, the first due in a month, tied to the invoice by its id. The plan is made
    // through its service while the invoice's page stays open.
    bekle(taksitServisiSaglayici(cihaz.kap())
              .planOlustur({.cariId = belge.metin("cari_id"),
                            .belgeId = belge.metin("id"),
                            .tarih = QDate::currentDate(),
                            .toplam = 6,
                            .taksitSayisi = 2,
                            .ilkVade = QDate::currentDate().addMonths(1)}));
    doldur("Açıklama", "kapıda");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("WhatsApp"));
    gir("Birim Fiyat", "4");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(gorunur("Yine de kaydet"));
    EXPECT_TRUE(pencere->yaziyor("Faturanın taksit planı var"));
    // Escape leaves the price of 4 on the page unsaved, so the next save has a new price and a new
    // account at the same time.
    tusla(Qt::Key_Escape);

    CariServisi &cariler = cariServisiSaglayici(cihaz.kap());
    bekle(cariler.kartKaydet({{"kod", "K1"}, {"unvan", "Kardeşi"}}));
    // A payment of 2 that belongs to the invoice by its id but was not entered on its page. It
    // stays with the old account when the invoice moves, so the question has to list it beside the
    // plan.
    bekle(cariler.islemKaydet({.cariId = belge.metin("cari_id"),
                               .yer = {"evrak"},
                               .tarih = QDate::currentDate(),
                               .faturaId = belge.metin("id"),
                               .tutar = 2}));
    sectir("Cari (Müşteri): " + belge.metin("kod") + " · Yakamoz Lokantası", "Kardeşi");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor(
            "Belge K1 · Kardeşi carisine geçiyor, " + belge.metin("kod") +
            " · Yakamoz Lokantası carisinde şunlar "
            "kalıyor:\n"
            "•  Belge için girilen 2,00 TL ödeme: o da Kardeşi carisine aitse \"Tahsilat / "
            "Tediye\" ekranından silip yeniden girin.\n•  Taksit planı: tahsilat yapılmadıysa silip "
            "yeniden oluşturun.\n\nBöyle kaydedilsin mi?");
    }));
}

// Without the supplier's number an invoice is recognised by its account, goods and quantity. Three
// pieces, then four, then three again: the third is like the first and is asked about, so two are
// stored.
TEST_F(FaturaEkranlari, aSuppliersInvoiceWithoutItsNumberThatLiesInThePileTwiceIsEnteredOnce)
{
    // Has the name of the fixture's helper and hides it, therefore the calls through this. Each
    // call writes a complete invoice and leaves its outcome open, as the last one ends in a
    // question.
    const auto gir = [this](const QString &miktar) {
        yeniBelge("/fatura/alis");
        sectir("Cari (Tedarikçi)", "Yakamoz Tarım");
        okut(stoklar[0].metin("kod"));
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (1)"); }));
        this->gir("Miktar", miktar);
        this->gir("Birim Fiyat", "5");
        tusla(Qt::Key_F9);
    };
    gir("3");
    ASSERT_TRUE(gorunur("Ödendi"));
    gir("4");
    ASSERT_TRUE(gorunur("Ödendi"));
    gir("3");
    ASSERT_TRUE(gorunur("Yine de kaydet"));
    EXPECT_TRUE(pencere->yaziyor("Bu fatura daha önce girilmiş olabilir"));
    EXPECT_EQ(adet("alis_faturasi"), 2);
}

// A receipt has already taken the goods out, so an invoice for the same account and goods may be
// the same sale on a second paper. Nothing is stored until it is confirmed.
TEST_F(FaturaEkranlari, whoInvoicesWhatWasSoldOnAReceiptIsAsked)
{
    tekSatirliBelge("/fatura/fis");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("WhatsApp"));
    tekSatirliBelge("/fatura/satis");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Bu satışın fişi var"); }));
    EXPECT_EQ(adet("satis_faturasi"), 0);
    pencere->bas("Yine de kaydet");
    ASSERT_TRUE(gorunur("WhatsApp"));
    // The receipt has its invoice now. A further one for the same goods is a new sale and is
    // stored without a question, which makes two.
    tekSatirliBelge("/fatura/satis"); // he buys the same again
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return adet("satis_faturasi") == 2; }));
}

// Three equal dispatch notes in a row are ordinary deliveries. The search for duplicates that
// invoices go through must not hold them up.
TEST_F(FaturaEkranlari, whoSendsLoadAfterLoadToOneCustomerIsAskedNothing)
{
    for (int yuk = 1; yuk <= 3; ++yuk) {
        tekSatirliBelge("/irsaliye/satis");
        gir("Birim Fiyat", "5");
        tusla(Qt::Key_F9);
        ASSERT_TRUE(gorunur("Faturaya Dönüştür"));
    }
    EXPECT_EQ(adet("satis_irsaliyesi"), 3);
}

// The question depends on how much of the note the invoice covers: one of its two goods is a
// purchase of its own, both of them look like the delivery.
TEST_F(FaturaEkranlari, whoBuysOneOfTheGoodsOfADispatchNoteAgainIsNotAskedAboutIt)
{
    const auto ikinciMal = [&] {
        okut(stoklar[1].metin("kod"));
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (2)"); }));
        tusla(Qt::Key_F9);
    };
    tekSatirliBelge("/irsaliye/satis");
    ikinciMal();
    ASSERT_TRUE(gorunur("Faturaya Dönüştür"));
    tekSatirliBelge("/fatura/satis");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("WhatsApp"));
    // Added to the invoice that was just saved, which now has both goods of the note in the same
    // quantities. F9 on the changed document has to ask.
    ikinciMal(); // now it's all of them
    EXPECT_TRUE(gorunur("Yine de kaydet"));
}

// Also when the invoice was saved without them, or with fewer.
TEST_F(FaturaEkranlari, whatAnInvoiceLacksOfItsDispatchNoteHasMovedAlready)
{
    const Satir &mal = stoklar[1];
    // The quantities of the documents' movements of this stock, in the order in which they were
    // written. They come as the database keeps them, with four decimals, so ten reads "10.0000".
    const auto hareketler = [&] {
        QStringList sonuc;
        for (const Satir &h : bekle(cihaz.vt().oku("SELECT miktar FROM stok_hareketleri WHERE silindi = 0 AND"
                                                   " kaynak_tur = 'belge' AND stok_id = ? ORDER BY rowid",
                                                   {mal["id"]})))
            sonuc << h.metin("miktar");
        return sonuc;
    };
    const auto satirOlur = [&](int sayi) {
        return olunca([&] { return pencere->yaziyor(QString("Satırlar (%1)").arg(sayi)); });
    };
    // With a text it expects a question that names the missing goods, and confirms it; without one
    // the save has to go straight through. Either way it returns whether the document is saved in
    // the end.
    const auto kaydet = [&](const QString &eksik = {}) {
        tusla(Qt::Key_F9);
        if (!eksik.isEmpty()) {
            EXPECT_TRUE(gorunur("Yine de kaydet"));
            const auto yazilar = pencere->findChildren<QLabel *>();
            EXPECT_TRUE(std::ranges::any_of(yazilar, [&](auto *y) { return y->text().contains(eksik); }));
            pencere->bas("Yine de kaydet");
        }
        return gorunur("WhatsApp"); // as long as nothing on the page is unsaved
    };
    tekSatirliBelge("/irsaliye/satis");
    gir("Birim Fiyat", "5");
    okut(mal.metin("kod"));
    ASSERT_TRUE(satirOlur(2));
    // The last line is the second stock, ten pieces at 7. The first line stays at one piece at 5,
    // so the invoice still has something to invoice when the second is deleted.
    gir("Miktar", "10");
    gir("Birim Fiyat", "7");
    ASSERT_TRUE(kaydet());
    pencere->bas("Faturaya Dönüştür");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Yeni Satış Faturası"); }));
    pencere->bas("Satırı sil");
    const QString birimi = ' ' + mal.metin("birim") + ' ' + mal.metin("ad");
    ASSERT_TRUE(kaydet("10" + birimi));

    okut(mal.metin("kod"));
    ASSERT_TRUE(satirOlur(2));
    // Quantity and price come back from the dispatch note, although the invoice has been saved
    // without the line in the meantime.
    EXPECT_EQ(kutu("Miktar")->text(), "10");
    EXPECT_EQ(kutu("Birim Fiyat")->text(), "7,00");
    gir("Miktar", "9");
    // Nine of ten leave one piece. The line break before the figure ties it to the start of a row
    // in the list, so that 11 or 21 pieces wouldn't fit.
    ASSERT_TRUE(kaydet("\n1" + birimi));
    okut(mal.metin("kod"));
    EXPECT_TRUE(olunca([&] { return kutu("Miktar")->text() == "10"; }));
    // After deleting, scanning again, lowering to 9 and raising to 10, the ten of the dispatch
    // note are still the one movement.
    EXPECT_EQ(hareketler(), QStringList{"10.0000"});

    // The ten delivered ones are all in the invoice, so this piece was not on the note. It gets a
    // line of its own, and moves with the invoice: 10 and then 1.
    okut(mal.metin("kod")); // one more than the dispatch note had
    ASSERT_TRUE(satirOlur(3));
    ASSERT_TRUE(kaydet());
    EXPECT_EQ(hareketler(), (QStringList{"10.0000", "1.0000"}));
}

// A line that doesn't come from the dispatch note is not taken for its goods. Another stock
// instead of them is asked about; a free line with a sum in their place is accepted, and a later
// scan opens a second line beside it.
TEST_F(FaturaEkranlari, aSumInPlaceOfDeliveredGoodsIsNoneOfThem)
{
    irsaliyedenFatura();
    pencere->bas("Satırı sil");
    okut(stoklar[2].metin("kod")); // takes the place of nothing
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (1)"); }));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("İrsaliyedeki mal faturada yok"); }));
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }) && gorunur("Kaydet"));
    pencere->bas("Satırı sil");
    pencere->bas("Serbest Satır");
    gir("Ürün / hizmet adı", "Muhtelif");
    gir("Birim Fiyat", "50");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("WhatsApp"));
    okut(stoklar[0].metin("kod"));
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (2)"); }));
}

// The stock shown beside a line has to follow changes made on other pages, while what somebody is
// typing into the line stays as it is.
TEST_F(FaturaEkranlari, whatHasComeOnAnotherScreenIsOnTheShelf)
{
    const auto yazar = [&] {
        return olunca([&] {
            // The stock is read anew at each try and compared with the text on the page, so the
            // check holds whatever the figure is. The job gets its own copy of the row.
            const Satir stok = bekle(cihaz.vt().okumaIsi(
                [s = stoklar[0]](VtDosyasi &d) { return stokOku(d, s.metin("sirket_id"), s.metin("id")); }));
            return pencere->yaziyor(stok.metin("kod") + " · Stok: " + Bicim::miktar(stokMiktar(stok)));
        });
    };
    tekSatirliBelge("/teklif/verilen");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("Siparişe Aktar"));
    ASSERT_TRUE(yazar());
    // A sum that is not worked out while the field has the keyboard. It has to be there unchanged
    // after another tab was open and the stock has changed.
    gir("Birim Fiyat", "41,5+2"); // to be corrected later
    ASSERT_TRUE(olunca([&] { return kutu("Birim Fiyat")->text() == "41,5+2"; }));
    const QString editor = sekmeSaglayici(cihaz.kap()).deger().aktifSekme().rota;
    ac("/cari");
    // Seven more pieces in the default warehouse, entered through the service while the page of
    // accounts is in front.
    bekle(stokHareketServisiSaglayici(cihaz.kap())
              .kaydet({.stokId = stoklar[0].metin("id"),
                       .depoId = bekle(cihaz.vt().oku("SELECT id FROM depolar WHERE varsayilan = 1"))[0].metin("id"),
                       .tarih = QDate::currentDate(),
                       .miktar = 7}));
    rotaAc(kabukta(), editor);
    EXPECT_TRUE(yazar());
    EXPECT_EQ(kutu("Birim Fiyat")->text(), "41,5+2");
}

// What is left of an invoice can be collected from several places. The page for the collection has
// to notice that it was paid in the meantime, and the invoice has to follow in both directions,
// when the payment comes and when it is deleted.
TEST_F(FaturaEkranlari, whatWasCollectedElsewhereIsNotCollectedAgain)
{
    tekSatirliBelge("/fatura/satis");
    gir("Birim Fiyat", "10");
    pencere->bul<DurumSecimi>()->setFocus();
    tusla(Qt::Key_Right);
    gir("Tutar", "4");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("Tahsilat Ekle"));

    const Satir borc =
        bekle(cihaz.vt().oku("SELECT cari_id, borc FROM cari_hareketleri WHERE islem_turu = 'fatura'"))[0];
    const QString editor = sekmeSaglayici(cihaz.kap()).deger().aktifSekme().rota;
    pencere->bas("Tahsilat Ekle"); // and goes to ask for the money
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Yeni Tahsilat"); }));
    sec("Kasa", "Euro Kasası"); // the same value in its currency, and not the same figure
    // The lira that are left are turned into euros when the cash desk is a euro one: 8 lira at a
    // rate of 50 would be 0,16. The bare figure would be above 1.
    EXPECT_LT(Bicim::ondalikCoz(kutu("Tutar (EUR)")->text()), Ondalik(1));
    sec("Kasa", "Mağaza Kasası");
    EXPECT_EQ(kutu("Tutar (TL)")->text(), Bicim::tutar(ond(borc["borc"]) - 4));
    // Exactly what was left, paid through the service behind the open page. The page still
    // proposes the old sum, so F9 has to be refused with a remainder of 0,00.
    bekle(cariServisiSaglayici(cihaz.kap())
              .islemKaydet({.cariId = borc.metin("cari_id"),
                            .yer = {"nakit", kasalarSaglayici(cihaz.kap()).deger()[0].metin("id")},
                            .tarih = QDate::currentDate(),
                            .tutar = ond(borc["borc"]) - 4}));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("Bu faturanın kalanı bu arada değişti (kalan 0,00 TL); faturadan yeniden açın.");
    }));
    tusla(Qt::Key_Escape);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Tahsil edildi ✓"); }));
    EXPECT_FALSE(pencere->dugme("Tahsilat Ekle"));
    EXPECT_TRUE(pencere->yaziyor("Kalan 0,00 ₺")); // beside what was paid with the document

    rotaAc(kabukta(), "/cari");
    // Deletes the collection that was made separately; the 4 paid with the document stay. The
    // invoice has an open remainder again, so its button has to come back.
    bekle(cariServisiSaglayici(cihaz.kap())
              .islemSil(bekle(cihaz.vt().oku("SELECT * FROM cari_hareketleri WHERE kaynak_tur = 'tahsilat'"))[0]));
    rotaAc(kabukta(), editor);
    EXPECT_TRUE(gorunur("Tahsilat Ekle"));
}

// A customer with open instalments who pays an invoice in full may have meant the instalments. The
// question comes for a sum that fits them and not for a small other one.
TEST_F(FaturaEkranlari, whatIsPaidWithAnInvoiceInsteadOfItsInstalmentsIsAskedAbout)
{
    const Satir cari = bekle(cihaz.vt().oku("SELECT id FROM cariler WHERE unvan = 'Yakamoz Lokantası'"))[0];
    // 2000 in two instalments, 1000 each, both due today and tied to no invoice.
    bekle(taksitServisiSaglayici(cihaz.kap())
              .planOlustur({.cariId = cari.metin("id"),
                            .tarih = QDate::currentDate(),
                            .toplam = 2000,
                            .taksitSayisi = 2,
                            .ilkVade = QDate::currentDate()}));
    for (const char *tutar : {"100", "2000"}) { // the first is something else
        tekSatirliBelge("/fatura/satis");
        gir("Birim Fiyat", tutar);
        pencere->bul<DurumSecimi>()->setFocus();
        tusla(Qt::Key_Right);
        tusla(Qt::Key_F9);
        // Either end is accepted in the loop, since the two rounds end differently. Which was
        // which follows from the checks after it: the question is open and one invoice is stored,
        // so the 100 went through and the 2000 were stopped.
        EXPECT_TRUE(olunca(
            [&] { return pencere->yaziyor("Tahsil edildi ✓") || pencere->yaziyor("Müşterinin açık taksiti var"); }));
    }
    EXPECT_TRUE(pencere->yaziyor("Müşterinin açık taksiti var"));
    EXPECT_EQ(adet("satis_faturasi"), 1);
}

// An invoice with a plan is collected through its instalments. Taking its whole amount beside them
// is asked about, while a sum as large as the down payment is not.
TEST_F(FaturaEkranlari, whoCollectsAnInvoiceBesideItsInstalmentsIsAsked)
{
    tekSatirliBelge("/fatura/satis");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("Tahsilat Ekle"));
    const Satir belge = bekle(cihaz.vt().oku("SELECT * FROM belgeler ORDER BY rowid DESC LIMIT 1"))[0];
    // The plan covers the whole amount of the invoice: 10 down and the rest in two parts that are
    // due today.
    bekle(taksitServisiSaglayici(cihaz.kap())
              .planOlustur({.cariId = belge.metin("cari_id"),
                            .belgeId = belge.metin("id"),
                            .tarih = QDate::currentDate(),
                            .toplam = ond(belge["odenecek"]),
                            .pesinat = 10,
                            .taksitSayisi = 2,
                            .ilkVade = QDate::currentDate()}));
    pencere->bas("Tahsilat Ekle");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Yeni Tahsilat"); }));
    tusla(Qt::Key_F9); // the whole invoice
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Faturanın açık taksiti var"); }));
    tusla(Qt::Key_Escape);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaydet")->isEnabled(); }));
    // The down payment of the plan. It is no part of the instalments, so it may be collected here.
    doldur("Tutar (TL)", "10");
    kaydet("Tahsilat kaydedildi.");
}

// An account in credit may have paid a deposit, and an invoice marked as fully paid would take
// that money a second time. Four customers show what counts: a real deposit and goods taken in are
// asked about, a rounded payment and money owed to a farmer are not.
TEST_F(FaturaEkranlari, aDepositIsNotCollectedASecondTime)
{
    CariServisi &cariler = cariServisiSaglayici(cihaz.kap());
    const QString id = bekle(cariler.kartKaydet({{"unvan", "Kaporalı Alıcı"}, {"aktif", 1}}));
    bekle(cariler.islemKaydet({.cariId = id,
                               .yer = {"nakit", kasalarSaglayici(cihaz.kap()).deger()[0].metin("id")},
                               .tarih = QDate::currentDate(),
                               .tutar = 700}));
    bekle(cariler.islemKaydet({.tahsilat = false, // he had ordered more
                               .cariId = id,
                               .yer = {"nakit", kasalarSaglayici(cihaz.kap()).deger()[0].metin("id")},
                               .tarih = QDate::currentDate(),
                               .tutar = 200}));
    // 700 paid in less 200 paid back leave 500 in his favour, which is a negative balance.
    ASSERT_TRUE(olunca([&] { return cariBakiye(cariBul(cihaz.kap(), id)) == Ondalik(-500); }));
    const int once = adet("satis_faturasi");
    // A sale at 10000 that is marked as paid in full. How the save ends is left to the caller,
    // since a question comes for some of the customers and not for others.
    const auto arabaSat = [&](const QString &alici) {
        yeniBelge("/fatura/satis");
        sectir("Cari (Müşteri)", alici);
        okut(stoklar[0].metin("kod"));
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (1)"); }));
        gir("Birim Fiyat", "10000");
        pencere->bul<DurumSecimi>()->setFocus();
        tusla(Qt::Key_Right);
        tusla(Qt::Key_F9);
    };
    bekle(cariler.islemKaydet({.tahsilat = false, // a drink that goes on the bill
                               .cariId = id,
                               .yer = {"tahakkuk"},
                               .tarih = QDate::currentDate(),
                               .tutar = 1}));
    arabaSat("Kaporalı Alıcı");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Müşterinin avansı var"); }));
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }) && gorunur("Kaydet"));
    EXPECT_EQ(adet("satis_faturasi"), once);
    // With the drink the credit is 499. The invoice is at least 10000, which leaves at least 9501
    // to pay, so 9000 can't contain the deposit and is accepted.
    gir("Tutar", "9000"); // less than what is left without the deposit
    tusla(Qt::Key_F9);
    EXPECT_TRUE(gorunur("WhatsApp") && adet("satis_faturasi") == once + 1);

    const QString yuvarlayan = bekle(cariler.kartKaydet({{"unvan", "Yuvarlak Ödeyen"}, {"aktif", 1}}));
    // A debt of 49500 and then a payment of 50000: the same credit of 500 as for the first
    // customer, but from rounding up a bill. The balance alone would not tell them apart.
    for (const auto &[tahsilat, tutar] : {std::pair(false, 49500), {true, 50000}}) // owed a little less
        bekle(cariler.islemKaydet({.tahsilat = tahsilat,
                                   .cariId = yuvarlayan,
                                   .yer = {"nakit", kasalarSaglayici(cihaz.kap()).deger()[0].metin("id")},
                                   .tarih = QDate::currentDate(),
                                   .tutar = tutar}));
    ASSERT_TRUE(olunca([&] { return cariBakiye(cariBul(cihaz.kap(), yuvarlayan)) == Ondalik(-500); }));
    arabaSat("Yuvarlak Ödeyen");
    EXPECT_TRUE(gorunur("WhatsApp") && adet("satis_faturasi") == once + 2);

    const QString takasci = bekle(cariler.kartKaydet({{"unvan", "Eskisini Veren"}, {"aktif", 1}}));
    yeniBelge("/fatura/alis");
    sectir("Cari (Tedarikçi)", "Eskisini Veren");
    okut(stoklar[0].metin("kod"));
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (1)"); }));
    gir("Birim Fiyat", "600");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("WhatsApp"));
    // The goods bought from him for 600 put him in credit without any payment. They can be set off
    // against the sale, so the question comes here too.
    ASSERT_TRUE(olunca([&] { return cariBakiye(cariBul(cihaz.kap(), takasci)).negatif(); }));
    arabaSat("Eskisini Veren");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Müşterinin avansı var"); }));
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }) && gorunur("Kaydet"));
    gir("Tutar", "9000");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("WhatsApp"));

    // What a farmer is owed for milk was never paid by him.
    const QString ciftci = bekle(cariler.kartKaydet({{"unvan", "Süt Getiren"}, {"aktif", 1}}));
    yeniBelge("/fatura/mustahsil");
    sectir("Üretici (Çiftçi)", "Süt Getiren");
    okut(stoklar[0].metin("kod"));
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (1)"); }));
    gir("Birim Fiyat", "1000");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("WhatsApp"));
    bekle(cariler.islemKaydet({.cariId = ciftci,
                               .yer = {"nakit", kasalarSaglayici(cihaz.kap()).deger()[0].metin("id")},
                               .tarih = QDate::currentDate(),
                               .tutar = 500}));
    // Of the 1000 for the goods 20 are deducted, which leaves 980 owed to him; with the 500 that
    // he paid the balance is -1480.
    ASSERT_TRUE(olunca([&] { return cariBakiye(cariBul(cihaz.kap(), ciftci)) == Ondalik(-1480); }));
    arabaSat("Süt Getiren");
    // The fourth sale, and no question in spite of the credit. The count includes the three sales
    // before, each of which was stored once.
    EXPECT_TRUE(gorunur("WhatsApp") && adet("satis_faturasi") == once + 4);
}

// A dispatch note already puts its value on the account, and it can be paid before there is an
// invoice. When the invoice made from it is marked as paid too, the question has to say how much
// was paid for the note and what is left.
TEST_F(FaturaEkranlari, whatTheDriverWasPaidForADispatchNoteIsNotTakenAgainWithItsInvoiceUnseen)
{
    const QString id = bekle(cariServisiSaglayici(cihaz.kap()).kartKaydet({{"unvan", "Şoföre Ödeyen"}, {"aktif", 1}}));
    yeniBelge("/irsaliye/satis");
    sectir("Cari (Müşteri)", "Şoföre Ödeyen");
    okut(stoklar[0].metin("kod"));
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (1)"); }));
    gir("Birim Fiyat", "500");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("Faturaya Dönüştür"));
    ASSERT_TRUE(olunca([&] { return cariBakiye(cariBul(cihaz.kap(), id)).pozitif(); }));
    // Pays exactly the balance, which is the value of the note. The zero is awaited afterwards, so
    // that the invoice is written with the payment already known.
    bekle(cariServisiSaglayici(cihaz.kap())
              .islemKaydet({.cariId = id,
                            .yer = {"nakit", kasalarSaglayici(cihaz.kap()).deger()[0].metin("id")},
                            .tarih = QDate::currentDate(),
                            .tutar = cariBakiye(cariBul(cihaz.kap(), id))}));
    ASSERT_TRUE(olunca([&] { return cariBakiye(cariBul(cihaz.kap(), id)).sifir(); }));
    pencere->bas("Faturaya Dönüştür");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Yeni Satış Faturası"); }));
    pencere->bul<DurumSecimi>()->setFocus();
    tusla(Qt::Key_Right);
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Müşterinin avansı var"); }));
    // The amount is taken from the stored note, so the sentence holds for whatever VAT the stock
    // has. Paid and to be paid are equal here, and 0,00 is left.
    const QString tutar = Bicim::tutar(ond(bekle(
        cihaz.vt().oku("SELECT odenecek FROM belgeler WHERE tur = 'satis_irsaliyesi' AND cari_id = ?", {id}))[0][0]));
    EXPECT_TRUE(pencere->yaziyor("İrsaliye için " + tutar +
                                 " TL ödenmiş görünüyor. Bu faturadan 0,00 TL kalıyor, ama " + tutar +
                                 " TL tahsil edildi yazılıyor.\n\nYeni bir ödeme değilse vazgeçip tutarını "
                                 "düzeltin. Böyle kaydedilsin mi?"));
}

// One page goes through its errors one after the other, with what was entered before still in
// place. Each is corrected before the next is made, and nothing is stored until all is right.
TEST_F(FaturaEkranlari, whatIsWrongIsSaidAndTheInputStays)
{
    yeniBelge("/fatura/satis");
    okut("8690000099999");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("\"8690000099999\" barkodlu/kodlu stok bulunamadı."); }));
    for (int i = 0; i < 2; ++i)
        okut(stoklar[0].metin("kod"));
    // The line count is asked first: before there is a line, kutu would find no quantity field and
    // record a failure. Two scans of one stock make one line with 2.
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (1)") && kutu("Miktar")->text() == "2"; }));
    tusla(Qt::Key_F3); // the weight of another piece would replace what stands there
    yazdir(stoklar[0].metin("kod"));
    tusla(Qt::Key_Return);
    // Choosing the same stock in the search adds a piece as a scan does: 2 become 3, and the
    // message says where.
    const QString zaten = '"' + stoklar[0].metin("ad") + "\" zaten 1. satırda; miktarı 3 oldu.";
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor(zaten); }));
    pencere->bul<DurumSecimi>()->setFocus();
    tusla(Qt::Key_Right);
    gir("Tutar", "1"); // far below
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Cari (Müşteri) seçilmelidir."); }));
    pencere->bul<DurumSecimi>()->setFocus();
    tusla(Qt::Key_Left);
    sectir("Cari (Müşteri)", "Yakamoz Lokantası");
    gir("Miktar", "1,2,3");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Geçerli bir tutar girin."); }));
    gir("Miktar", "0");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca(
        [&] { return pencere->yaziyor("1. satır: miktar sıfırdan büyük olmalı ve en çok 4 ondalık içermelidir."); }));
    // Four attempts have failed by now, for the missing account, the quantity that is no number
    // and the quantity of zero among others. None may have left an invoice behind.
    EXPECT_EQ(adet("satis_faturasi"), 0);
    gir("Miktar", "3");
    gir("Birim Fiyat", "10");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Tahsilat Ekle"); }));
    EXPECT_EQ(adet("satis_faturasi"), 1);
}

// The code stands in the scan field without Enter when F9 is pressed. It has to be looked up and
// added before the save, so the one invoice has two lines.
TEST_F(FaturaEkranlari, aCodeTypedWithoutEnterIsSavedToo)
{
    tekSatirliBelge("/fatura/satis");
    yazdir(stoklar[1].metin("kod"));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return adet("satis_faturasi") == 1; }));
    EXPECT_TRUE(pencere->yaziyor("Satırlar (2)"));
}

// On a service form the scanner serves two purposes. With the keyboard in the serial number a scan
// is that number, and the next one is a stock for the lines, without anybody moving the cursor
// between them.
TEST_F(FaturaEkranlari, aDevicesNumberIsScannedAndThenItsParts)
{
    yeniBelge("/servis");
    kutu("Seri No")->setFocus();
    okut("356938035643809");
    EXPECT_EQ(kutu("Seri No")->text(), "356938035643809");
    okut(stoklar[0].metin("kod"));
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (1)"); }));
    sectir("Cari (Müşteri)", "Yakamoz Lokantası");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(gorunur("Faturaya Dönüştür"));
    EXPECT_EQ(kutu("Seri No")->text(), "356938035643809");
}

// Where the keyboard goes decides where the next scan lands. A click on empty space leaves it,
// marking as paid or adding a payment moves it to the amount, and deleting the line moves it to
// the scan field.
TEST_F(FaturaEkranlari, aClickLeavesTheKeyboardWhereItIsNeeded)
{
    tekSatirliBelge("/fatura/satis");
    const auto klavye = [] { return QApplication::focusWidget()->accessibleName(); };
    kutu("Miktar")->setFocus();
    auto *durum = pencere->bul<DurumSecimi>();
    QTest::mouseClick(durum->parentWidget(), Qt::LeftButton, {}, {2, 2}); // beside the fields
    EXPECT_EQ(klavye(), "Miktar");
    // Nine pixels from the right edge, which is on the paid side of the switch.
    QTest::mouseClick(durum, Qt::LeftButton, {}, {durum->width() - 9, 9});
    EXPECT_EQ(klavye(), "Tutar"); // of what was collected
    kutu("Miktar")->setFocus();
    pencere->bas("Bölerek Öde (ikinci tür ekle)");
    EXPECT_EQ(klavye(), "Tutar");
    pencere->bas("Satırı sil");
    EXPECT_EQ(klavye(), "Barkod okut + Enter");
    okut(stoklar[1].metin("kod"));
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor(stoklar[1].metin("ad")); }));
}

// Payments can be added to an expense after it was saved. They carry the date of the document,
// which is why a note with that date appears when it isn't today.
TEST_F(FaturaEkranlari, anExpenseIsPaidWhenItHasBeenSaved)
{
    yeniBelge("/fatura/masraf");
    sectir("Cari (Tedarikçi)", "Yakamoz Lokantası");
    pencere->bas("Serbest Satır");
    gir("Ürün / hizmet adı", "Kira");
    gir("Birim Fiyat", "100");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("Sil"));
    const auto gunuYazar = [&](QDate gun) { // of the payments, when it isn't this one
        return pencere->yaziyor("Buradaki ödemeler belgenin tarihiyle (" + Bicim::tarih(gun) +
                                ") yazılır. Başka gün ödendiyse \"Tahsilat / Tediye\" ekranından girin.");
    };
    const QDate bugun = QDate::currentDate();
    EXPECT_FALSE(gunuYazar(bugun));
    doldur("Fatura Tarihi", Bicim::tarih(bugun.addDays(-9)));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return gunuYazar(bugun.addDays(-9)); }));
    pencere->bas("Ödeme Ekle");
    // The field is looked up for each key, because a change of kind has replaced it. End and then
    // Up leads to the last kind but one, Home to the first.
    const auto tuse = [&](Qt::Key tus) { // each kind comes with a field of its own
        alan("Tür")->setFocus();
        tusla(tus);
    };
    EXPECT_FALSE(pencere->yaziyor(evrakNotu));
    tuse(Qt::Key_End);
    tuse(Qt::Key_Up);
    EXPECT_TRUE(pencere->yaziyor(evrakNotu));
    tuse(Qt::Key_Home);
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] {
        const Satirlar odenen =
            bekle(cihaz.vt().oku("SELECT cikis FROM kasa_hareketleri WHERE islem_turu = 'masraf_odeme' AND cikis > 0"));
        // 100 and 20 % VAT: the cash desk is out 120.00, in one posting.
        return odenen.size() == 1 && odenen[0].metin("cikis") == "120.00";
    }));
}

// Payments on the page are possible in lira and vanish when the currency is a foreign one. Saving
// like that would delete the stored payment, hence the question; going back and choosing lira
// again brings the payment back to the page.
TEST_F(FaturaEkranlari, thePaymentOfAnExpenseComesBackWithTheLira)
{
    yeniBelge("/fatura/masraf");
    sectir("Cari (Tedarikçi)", "Yakamoz Lokantası");
    pencere->bas("Serbest Satır");
    gir("Ürün / hizmet adı", "Gümrük");
    gir("Birim Fiyat", "100");
    pencere->bas("Ödeme Ekle");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("Sil"));
    sec("Para Birimi", "EUR");
    EXPECT_TRUE(pencere->yaziyor("Ödemeler (0/20)"));
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Belgenin ödemesi silinecek"); }));
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }) && gorunur("Kaydet"));
    sec("Para Birimi", "TL");
    EXPECT_TRUE(pencere->yaziyor("Ödemeler (1/20)"));
}

// The same sum has already been paid to this account outside the document. A payment added on the
// page would be a second one, and is asked about.
TEST_F(FaturaEkranlari, anExpenseThatWasPaidByItselfIsNotPaidAgainWithoutAWord)
{
    yeniBelge("/fatura/masraf");
    sectir("Cari (Tedarikçi)", "Yakamoz Lokantası");
    pencere->bas("Serbest Satır");
    gir("Ürün / hizmet adı", "Gümrük");
    gir("Birim Fiyat", "1234");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("Sil"));
    // Found by its total: 1234 and 20 % VAT make 1480.80. The whole figure has to be written as
    // the database keeps it.
    const Satir fatura =
        bekle(cihaz.vt().oku("SELECT cari_id FROM belgeler WHERE genel_toplam = '1480.80' AND silindi = 0"))[0];
    bekle(cariServisiSaglayici(cihaz.kap())
              .islemKaydet({.tahsilat = false,
                            .cariId = fatura.metin("cari_id"),
                            .yer = {"nakit", kasalarSaglayici(cihaz.kap()).deger()[0].metin("id")},
                            .tarih = QDate::currentDate(),
                            .tutar = Ondalik::basamakli(148080, 2)}));
    pencere->bas("Ödeme Ekle");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Bu ödeme girilmiş olabilir"); }));
}

// A card that is out of use is no longer offered, but a payment already made with it belongs to
// it. Changing the note and saving again must not lose the card.
TEST_F(FaturaEkranlari, aPaymentStaysWithTheCardThatHasExpiredSince)
{
    yeniBelge("/fatura/masraf");
    sectir("Cari (Tedarikçi)", "Yakamoz Lokantası");
    pencere->bas("Serbest Satır");
    gir("Ürün / hizmet adı", "Sigorta");
    gir("Birim Fiyat", "100");
    pencere->bas("Ödeme Ekle");
    sec("Tür", "Dekont");
    sec("Tür", "Kredi Kartı"); // a step at a time: each builds the card anew
    sec("Kredi Kartı", "Şirket Kartı");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("Sil"));
    // Takes all cards out of use through the writer, as one operation. The page with the expense
    // stays open meanwhile.
    bekle(cihaz.yazici().islem("Kart", [](IslemKurucu &k) -> Gorev<> {
        for (const Satir &kart :
             co_await k.veritabani.isle([](VtDosyasi &d) { return d.oku("SELECT id FROM kredi_kartlari"); }))
            co_await k.guncelle("kredi_kartlari", kart.metin("id"), {{"aktif", 0}});
    }));
    doldur("Açıklama", "iş yeri");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] {
        // The new note finds the document, so the row proves that the second save is through, and
        // the card's id in it that the payment has kept its card.
        return bekle(cihaz.vt().oku("SELECT h.alacak FROM banka_hareketleri h JOIN belgeler b ON b.id = h.kaynak_id"
                                    " WHERE b.aciklama = 'iş yeri' AND h.silindi = 0 AND h.kredi_karti_id <> ''"))
                   .size() == 1;
    }));
}

// Withholding without a code would charge the customer the full VAT. The question comes for the
// line that lacks it, is not repeated for changes that have nothing to do with it, and comes again
// for a new line.
TEST_F(FaturaEkranlari, aWithholdingInvoiceWithoutItsCodeIsAskedAbout)
{
    tekSatirliBelge("/fatura/satis");
    const int once = adet("satis_faturasi");
    sec("Fatura Tipi", "Tevkifat");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(gorunur("Yine de kaydet"));
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }) && gorunur("Kaydet"));
    EXPECT_EQ(adet("satis_faturasi"), once);
    // Sets the code in all visible lines and saves. While it is called there is just one line; the
    // second is added afterwards, without a code.
    const auto kodVer = [&](const QString &secenek) {
        for (auto *kod : pencere->findChildren<QComboBox *>())
            if (kod->isVisible() && kod->accessibleName() == "Tevkifat")
                secenegeGit(kod, kod->findText(secenek));
        tusla(Qt::Key_F9);
    };
    kodVer("612 9/10");
    EXPECT_TRUE(gorunur("WhatsApp") && adet("satis_faturasi") == once + 1);

    // The dash is the choice without a code. Taking the code away from a saved invoice is asked
    // about, and this time it is confirmed.
    kodVer("—");
    ASSERT_TRUE(gorunur("Yine de kaydet"));
    pencere->bas("Yine de kaydet");
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }) && gorunur("WhatsApp"));
    doldur("Açıklama", "ocak"); // has nothing to do with it
    tusla(Qt::Key_F9);
    EXPECT_TRUE(gorunur("WhatsApp"));

    kodVer("612 9/10");
    EXPECT_TRUE(gorunur("WhatsApp"));
    okut(stoklar[1].metin("kod")); // another size of it, whose code is forgotten
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (2)"); }));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca(
        [&] { return pencere->yaziyor("2. satırda tevkifat kodu yok: KDV'si varsa müşteriden tamamı istenir."); }));
}

// After a save the cursor has to be in the payment that was being edited, with its text ready to
// be overwritten. The same is tried with the collections of a sale and the payments of an expense,
// which start differently.
TEST_F(FaturaEkranlari, thePaymentThatSomebodyWorksOnKeepsTheCursor)
{
    for (const bool masraf : {false, true}) {
        yeniBelge(masraf ? "/fatura/masraf" : "/fatura/satis");
        sectir(masraf ? "Cari (Tedarikçi)" : "Cari (Müşteri)", "Yakamoz Lokantası");
        pencere->bas("Serbest Satır");
        gir("Ürün / hizmet adı", "Kira");
        gir("Birim Fiyat", "1400");
        const QString ekle = masraf ? "Ödeme Ekle" : "Bölerek Öde (ikinci tür ekle)";
        if (auto *durum = pencere->bul<DurumSecimi>(); !masraf)
            QTest::mouseClick(durum, Qt::LeftButton, {}, {durum->width() - 9, 9});
        else
            pencere->bas(ekle);
        yazdir("1000");
        pencere->bas(ekle);
        yazdir("600");
        // Saves and compares the two newest cash postings. They are read newest first and put in
        // front one by one, which restores the order of entry. MAX with two arguments takes the
        // larger column of a row, so money in and money out are read alike.
        const auto kaydedildi = [&](const QStringList &odenenler) {
            tusla(Qt::Key_F9);
            EXPECT_TRUE(olunca([&] {
                QStringList yazilan;
                for (const Satir &h : bekle(cihaz.vt().oku("SELECT MAX(giris, cikis) AS tutar FROM kasa_hareketleri"
                                                           " WHERE silindi = 0 ORDER BY rowid DESC LIMIT 2")))
                    yazilan.prepend(h.metin("tutar"));
                return yazilan == odenenler && QApplication::focusWidget()->accessibleName() == "Tutar";
            })) << odenenler.join(' ').toStdString();
        };
        kaydedildi({"1000.00", "600.00"});
        // Typed without touching a field first. It must replace the 600 of the second payment;
        // with the cursor in the first one the result would be 500 and 600.
        yazdir("500"); // it was less
        kaydedildi({"1000.00", "500.00"});
    }
}

// Between F9 and the end of the save no key may reach a field, as it would be on the page but not
// in the stored document. Afterwards the cursor returns to where it was.
TEST_F(FaturaEkranlari, nothingIsTypedIntoADocumentThatIsBeingSaved)
{
    tekSatirliBelge("/teklif/verilen");
    gir("Miktar", "10");
    tusla(Qt::Key_F9);
    yazdir("9");
    tusla(Qt::Key_Tab);
    EXPECT_FALSE(qobject_cast<QLineEdit *>(QApplication::focusWidget()));
    // The quantity may have been reformatted by the save, so a text with decimals is accepted as
    // well. With the 9 in it the text would be "109" or "9".
    EXPECT_TRUE(kutu("Miktar")->text().startsWith("10,") || kutu("Miktar")->text() == "10");
    ASSERT_TRUE(gorunur("Siparişe Aktar"));
    EXPECT_TRUE(olunca([&] { return kutu("Miktar")->hasFocus(); }));
}

// A save must not scroll, move the cursor or make the buttons jump. Twenty lines make the document
// longer than the window, so that a lost position shows.
TEST_F(FaturaEkranlari, savingLeavesEverybodyWhereTheyAre)
{
    yeniBelge("/fatura/satis");
    sectir("Cari (Müşteri)", "Yakamoz Lokantası");
    for (int i = 0; i < 20; ++i)
        okut(stoklar[i].metin("kod"));
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (20)"); }));
    // Completely in view: the part that is not covered or scrolled away has to be as large as the
    // widget itself.
    const auto gorunuyor = [&](const QWidget *w) { return w && w->visibleRegion().boundingRect() == w->rect(); };
    EXPECT_TRUE(olunca([&] { return gorunuyor(kutu("Miktar")); })); // of what was scanned last
    EXPECT_TRUE(gorunuyor(QApplication::focusWidget()));            // and where the next code is typed

    kutu("Birim Fiyat")->setFocus();
    // Up goes to the price in the line above, so the cursor is not in the last line and a page
    // that simply jumps to the end would be noticed.
    tusla(Qt::Key_Up);
    const auto yer = [&] { return QApplication::focusWidget()->mapTo(pencere.get(), QPoint()); };
    const QPoint once = yer();
    yazdir("75");
    tusla(Qt::Key_F9);
    // Collects the position of the button at each look while the page is waited for. One entry in
    // the end means that it was never seen in two places, for instance before and after the button
    // beside it appeared.
    QSet<int> yeniYerleri; // where the button stands that comes after the one for the collection
    ASSERT_TRUE(olunca([&] {
        if (const QAbstractButton *yeni = pencere->dugme("Yeni"))
            yeniYerleri << yeni->x();
        return pencere->dugme("Tahsilat Ekle");
    }));
    EXPECT_EQ(yeniYerleri.size(), 1);
    ASSERT_TRUE(gorunur("Tahsilat Ekle"));
    EXPECT_TRUE(yeniYerleri.contains(pencere->dugme("Yeni")->x()));
    EXPECT_EQ(QApplication::focusWidget()->accessibleName(), "Birim Fiyat");
    EXPECT_EQ(qobject_cast<QLineEdit *>(QApplication::focusWidget())->text(), "75,00");
    EXPECT_TRUE(olunca([&] { return gorunuyor(QApplication::focusWidget()); }));
    // Sideways nothing may move. In height less than 46 pixels are allowed.
    EXPECT_EQ(yer().x(), once.x());
    EXPECT_LT(std::abs(yer().y() - once.y()), 46); // more buttons above it, which may take a second row

    pencere->resize(1024, 768); // where a line stands in two rows
    // The changed position shows that the new layout is in place. Only then do name and text prove
    // that the cursor has come along to the rebuilt line.
    EXPECT_TRUE(
        olunca([&] { return QApplication::focusWidget()->accessibleName() == "Birim Fiyat" && yer() != once; }));
    EXPECT_EQ(qobject_cast<QLineEdit *>(QApplication::focusWidget())->text(), "75,00");
}

// The supplier's number is compared without regard to capitals and to blanks at its ends. The
// second copy is the same invoice and is asked about, so one is stored.
TEST_F(FaturaEkranlari, aSuppliersInvoiceIsRecognisedHoweverItsNumberWasCopied)
{
    for (const char *no : {"ABC2027000000123", "  abc2027000000123 "}) {
        yeniBelge("/fatura/alis");
        sectir("Cari (Tedarikçi)", "Yakamoz Tarım");
        // Pasted and not typed, since blanks and small letters come in by copying.
        QGuiApplication::clipboard()->setText(no);
        alan("Tedarikçinin Fatura No")->setFocus();
        tusla(Qt::Key_V, Qt::ControlModifier);
        okut(stoklar[0].metin("kod"));
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (1)"); }));
        gir("Birim Fiyat", "10");
        tusla(Qt::Key_F9);
        // The first round ends with a saved invoice and the second with an open question, so
        // either is accepted here. The checks after the loop tell whether the question came at the
        // second.
        ASSERT_TRUE(olunca([&] { return pencere->dugme("Ödendi") || Katman::acikMi(kabukta()); }));
    }
    EXPECT_TRUE(pencere->yaziyor("Bu fatura daha önce girilmiş olabilir"));
    EXPECT_EQ(adet("alis_faturasi"), 1);
}
