/*
 * Drives the quick-sale page through its window: keys, scans and clicks go in, and texts on the
 * screen and rows of the device's database are checked. HizliSatis opens the page with a customer
 * set and an input field focused, YazarKasaliKasa sets up a register and opens the page anew, and
 * YazarKasaliSatis goes on to the open payment form. The page answers asynchronously, so the tests
 * wait with olunca() before they rely on a result. Between two sales a notice is overwritten with
 * bildir(), or the old "Satış tamamlandı" would satisfy the next wait.
 */
#include "kagit.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/hizli_satis/ekran/hizli_satis_ekrani.h"
#include "moduller/hizli_satis/yazar_kasalar.h"
#include "moduller/isyeri.h"
#include "moduller/stok/stoklar.h"
#include "moduller/yazar_kasa/yazar_kasa_denemesi.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/urun_izgarasi.h"
#include "ortak/bugun.h"

namespace {
class HizliSatis : public Isyeri {
protected:
    HizliSatis()
    {
        // Only active products with a barcode and a first sale price above zero are taken, so a
        // scan finds its product and sells it for money. GROUP BY leaves one row for a product
        // with several barcodes. The tests use indices up to 4, so all five rows have to be there.
        urunler = bekle(cihaz.vt().oku(
            "SELECT s.ad, b.barkod FROM stoklar s JOIN stok_barkodlari b ON b.stok_id = s.id AND b.silindi = 0"
            " JOIN stok_fiyatlari f ON f.stok_id = s.id AND f.tur = 'satis' AND f.fiyat_no = 1 AND f.fiyat > 0"
            " WHERE s.silindi = 0 AND s.aktif = 1 GROUP BY s.id ORDER BY s.ad LIMIT 5"));
        rotaAc(kabukta(), "/hizli-satis");
        EXPECT_TRUE(olunca([&] { return musteriVar(); }));
        EXPECT_TRUE(olunca([&] { return qobject_cast<QLineEdit *>(QApplication::focusWidget()); })); // ready to scan
    }
    // The customer button carries its customer in the accessible name; while nobody is chosen,
    // that name ends in "seçin".
    bool musteriVar() const
    {
        for (auto *d : pencere->findChildren<QAbstractButton *>())
            if (d->isVisible() && d->accessibleName().startsWith("Müşteri: ") && !d->accessibleName().endsWith("seçin"))
                return true;
        return false;
    }
    void musteriSec(const QString &ad)
    {
        for (auto *d : pencere->findChildren<QAbstractButton *>())
            if (d->isVisible() && d->accessibleName().startsWith("Müşteri: "))
                d->click();
        ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
        // setText() changes the field without any key events, so there is no typing speed by which
        // the name could pass for a scan.
        qobject_cast<QLineEdit *>(QApplication::focusWidget())->setText(ad); // slower than a scanner
        tusla(Qt::Key_F9);
        EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    }
    QString barkod(int i) const { return urunler[i].metin("barkod"); }
    // A line of the basket is named after its product, followed by a comma. With the comma in the
    // comparison, "Elma" isn't found in a line of "Elma Suyu".
    bool sepette(int i) const
    {
        const auto hepsi = pencere->findChildren<QWidget *>();
        return std::ranges::any_of(hepsi, [&](const QWidget *w) {
            return w->isVisible() && w->accessibleName().startsWith(urunler[i].metin("ad") + ", ");
        });
    }
    // A product that already has a line meets this wait at once, so it proves the arrival of the
    // first scan only. Tests that scan a product twice look at the piece count instead.
    void okutVeBekle(int i)
    {
        okut(barkod(i));
        EXPECT_TRUE(olunca([&] { return sepette(i); }));
    }
    qint64 satisSayisi() const
    {
        return bekle(const_cast<Cihaz &>(cihaz).vt().oku(
            "SELECT COUNT(*) FROM belgeler WHERE aciklama = 'Hızlı Satış' AND silindi = 0"))[0][0]
            .toLongLong();
    }
    // Compares the beginning only, so a test can wait for "Satış tamamlandı · " without knowing
    // what follows it.
    bool bildirildi(const QString &bas) const
    {
        const auto yazilar = pencere->findChildren<QLabel *>();
        return std::ranges::any_of(yazilar, [&](auto *y) { return y->isVisible() && y->text().startsWith(bas); });
    }
    // Returns as soon as Enter is pressed, while the saving may still be going on. The caller has
    // to wait for the notice, the empty basket or the row in the database.
    void nakitTamamla()
    {
        tusla(Qt::Key_F8);
        // A failed ASSERT leaves this helper but not the test that called it, which goes on with
        // its next line.
        ASSERT_TRUE(olunca([&] { return pencere->dugme("Satışı Tamamla (Enter)"); }));
        if (pencere->yaziyor("Yazar kasa")) // no receipt from a register
            sec("Yazar kasa", "Gönderme");
        tusla(Qt::Key_Return);
    }

    Satirlar urunler;
};

class YazarKasaliKasa : public HizliSatis {
protected:
    YazarKasaliKasa()
    {
        aceleEt();
        servis.yazarKasaAyarla(std::chrono::milliseconds(1));
        yazarKasaKur(cihaz);
        // The base constructor has opened the page before there was a register. It is closed
        // first, and its "NAKİT" button has to be gone before the route is opened again, or the
        // test would go on with the old page.
        ekranKapat(QApplication::focusWidget());
        EXPECT_TRUE(olunca([&] { return !pencere->dugme("NAKİT"); }));
        rotaAc(kabukta(), "/hizli-satis");
        EXPECT_TRUE(olunca([&] { return musteriVar() && qobject_cast<QLineEdit *>(QApplication::focusWidget()); }));
    }
    // Needs a page that is open, and a register: the wait for "Yazar kasa" is also the check that
    // the payment form offers one.
    void odemeyeGec()
    {
        EXPECT_TRUE(olunca([&] { return pencere->dugme("NAKİT")->isEnabled(); }));
        tusla(Qt::Key_F8);
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Yazar kasa"); }));
    }
    void yazarKasadaOde()
    {
        // The condition acts as well as asks: in each round it presses "Ödeme Alındı" if the
        // button is there and enabled, until the sale is reported. So it doesn't matter how late
        // the button comes or whether it has to be pressed again.
        EXPECT_TRUE(olunca([&] {
            if (auto *odendi = pencere->dugme("Ödeme Alındı"); odendi && odendi->isEnabled())
                odendi->click();
            return bildirildi("Satış tamamlandı · ");
        }));
    }
};

// With the payment form open over one product.
class YazarKasaliSatis : public YazarKasaliKasa {
protected:
    YazarKasaliSatis()
    {
        okutVeBekle(0);
        odemeyeGec();
    }
};
} // namespace

TEST_F(HizliSatis, twoKeysSellWhatWasScanned)
{
    okutVeBekle(0);
    okutVeBekle(1);
    // The prefix makes this one scan count three: 1 + 1 + 3 gives the "5 ürün" below, to which the
    // unknown code adds nothing.
    okut("3*" + barkod(1));
    okut("olmayan-kod");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("\"olmayan-kod\" barkodlu/kodlu ürün bulunamadı."); }));
    EXPECT_TRUE(pencere->yaziyor("5 ürün"));
    nakitTamamla();
    // The first Enter may still be saving the sale. The second one must not make another document,
    // which the count of 1 below confirms.
    tusla(Qt::Key_Return); // once more
    EXPECT_TRUE(olunca([&] { return bildirildi("Satış tamamlandı · "); }));
    EXPECT_TRUE(pencere->yaziyor("0 ürün"));
    EXPECT_EQ(satisSayisi(), 1);
    const Satir belge = bekle(cihaz.vt().oku("SELECT * FROM belgeler WHERE aciklama = 'Hızlı Satış'"))[0];
    const Satir kasa =
        bekle(cihaz.vt().oku("SELECT * FROM kasa_hareketleri WHERE kaynak_id = ?", {belge.metin("id")}))[0];
    // The cash movement finds its document through kaynak_id, and the till must have taken in just
    // what the document asks for. ond() makes numbers of both, so a different spelling of the same
    // amount doesn't matter.
    EXPECT_EQ(ond(kasa["giris"]), ond(belge["odenecek"]));
    EXPECT_TRUE(pencere->dugme("Son Fiş")->isEnabled());
}

TEST_F(HizliSatis, aDepositIsSeenWhereTheMoneyIsTaken)
{
    CariServisi &cariler = cariServisiSaglayici(cihaz.kap());
    const QString id = bekle(cariler.kartKaydet({{"unvan", "Kaporalı Alıcı"}, {"aktif", 1}}));
    bekle(cariler.islemKaydet({.cariId = id,
                               .yer = {"nakit", kasalarSaglayici(cihaz.kap()).deger()[0].metin("id")},
                               .tarih = QDate::currentDate(),
                               .tutar = 100000}));
    // Money received without a sale takes the balance below zero: -100000 means that the shop owes
    // the customer. The payment form shows the same amount without the sign, as 100.000,00 TL.
    ASSERT_TRUE(olunca([&] { return cariBakiye(cariBul(cihaz.kap(), id)) == Ondalik(-100000); }));
    okutVeBekle(0);
    musteriSec("Kaporalı Alıcı");
    tusla(Qt::Key_F8);
    EXPECT_TRUE(olunca(
        [&] { return pencere->yaziyor("Müşterinin sizden 100.000,00 TL alacağı var. Ondan düşülecekse 0 yazın."); }));
}

// The kind of document follows the customer and not the till. A finished sale sets it back to
// "Fiş", choosing the customer of the invoice again brings "Fatura" back, and another customer
// gets "Fiş".
TEST_F(HizliSatis, whoComesAfterAnInvoiceGetsWhatOthersGet)
{
    auto *turler = pencere->bul<DilimliSecim>();
    okutVeBekle(0);
    musteriSec("Pusula Kafe");
    // Three quarters of the way across lies "Fatura"; the control is a single widget, so the
    // choice is made by the point that is clicked.
    QTest::mouseClick(turler, Qt::LeftButton, {}, {turler->width() * 3 / 4, turler->height() / 2});
    nakitTamamla();
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("0 ürün"); }));
    EXPECT_EQ(turler->accessibleName(), "Fiş");
    okutVeBekle(1);
    musteriSec("Pusula Kafe");
    EXPECT_TRUE(olunca([&] { return turler->accessibleName() == "Fatura"; }));
    musteriSec("Yakamoz Lokantası");
    EXPECT_TRUE(olunca([&] { return turler->accessibleName() == "Fiş"; }));
}

// A scanner is a keyboard too: its digits are no amount, and its Enter completes nothing.
TEST_F(HizliSatis, aScanDuringThePaymentIsNoMoney)
{
    okutVeBekle(0);
    tusla(Qt::Key_F8);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Satışı Tamamla (Enter)"); }));
    okut(barkod(1));
    EXPECT_TRUE(
        olunca([&] { return pencere->yaziyor('"' + barkod(1) + "\" sepete eklenmedi: önce ödemeyi tamamlayın."); }));
    EXPECT_TRUE(pencere->dugme("Satışı Tamamla (Enter)"));
    EXPECT_EQ(satisSayisi(), 0);
    tusla(Qt::Key_Escape);
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    // The refused code isn't kept for later either: with the form closed, the basket still holds
    // the first product alone.
    EXPECT_TRUE(pencere->yaziyor("1 ürün"));
}

// Meat has no barcode: its weight is typed, and its picture tapped.
TEST_F(HizliSatis, aTypedWeightBelongsToTheProductThatIsTapped)
{
    // The cards are reached through the viewport of their scroll area, at a point where a card
    // lies, and not as buttons of their own.
    const auto dokun = [this] {
        for (auto *alan : pencere->findChildren<QAbstractScrollArea *>())
            if (alan->isVisible() && dynamic_cast<UrunKartlari *>(alan))
                QTest::mouseClick(alan->viewport(), Qt::LeftButton, {}, {60, 60});
    };
    // The products have to be loaded before the tap, or there may be no card under it yet.
    bekle(stoklarSaglayici(cihaz.kap()).ilk());
    yazdir("0,785*");
    dokun();
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("0,785 ürün"); }));
    // The tap has used up the typed weight, so this scan counts one piece: 0,785 + 1 = 1,785.
    okutVeBekle(4);
    EXPECT_TRUE(pencere->yaziyor("1,785 ürün"));
    yazdir("3*");
    // F4 empties the basket and drops the waiting "3*" with it. Otherwise the next scan would show
    // 3 and not 1.
    tusla(Qt::Key_F4);
    okutVeBekle(4);
    EXPECT_TRUE(pencere->yaziyor("1 ürün"));
}

// F8 first takes what still stands in the input field as a scan, and only then opens the payment:
// one scanned product and one typed code make two.
TEST_F(HizliSatis, aCodeTypedWithoutEnterIsPaidToo)
{
    okutVeBekle(0);
    yazdir(barkod(1));
    tusla(Qt::Key_F8);
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Satışı Tamamla (Enter)"); }));
    EXPECT_TRUE(pencere->yaziyor("2 ürün"));
}

TEST_F(HizliSatis, whatHasNoPriceIsNotGivenAwayUnseen)
{
    // The product gets no row in stok_fiyatlari, so it has no price. It is then found by its kod,
    // as it has no barcode either; the line is added all the same, and the notice is what tells
    // the cashier.
    bekle(cihaz.yazici().islem("Stok", [](IslemKurucu &k) -> Gorev<> {
        co_await k.ekle("stoklar", {{"kod", "KEKIK"}, {"ad", "Taze Kekik"}, {"birim", "Adet"}, {"kdv_orani", "1.00"}});
    }));
    okutVeBekle(0);
    okut("KEKIK");
    EXPECT_TRUE(olunca([&] { return bildirildi("Taze Kekik fiyatsız eklendi."); }));
}

// Two of them lead out of the page, where F8 did nothing.
TEST_F(HizliSatis, tabTakesNoKeyAwayFromTheTill)
{
    okutVeBekle(0);
    tusla(Qt::Key_Tab);
    tusla(Qt::Key_Tab);
    // Two steps from the input field the focus is on a button. F8 has to open the payment from
    // there just as it does from the field.
    EXPECT_EQ(QApplication::focusWidget(), pencere->dugme("Hızlı İşlem"));
    tusla(Qt::Key_F8);
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Satışı Tamamla (Enter)"); }));
}

TEST_F(HizliSatis, aRefusedSaleStaysInTheBasketAndIsSoldOnce)
{
    okutVeBekle(0);
    // The lock date is set on the server and reaches the device with the sync, so esitle() follows
    // each change. With today as the date, a sale of today is refused at F8 already, before the
    // form opens.
    servis.ayarla("donem_kilit_tarihi", QDate::currentDate().toString(Qt::ISODate));
    ASSERT_TRUE(cihaz.esitle());
    tusla(Qt::Key_F8);
    EXPECT_TRUE(olunca([&] { return bildirildi(Bicim::tarih(QDate::currentDate()) + " ve öncesi kilitli"); }));
    EXPECT_FALSE(Katman::acikMi(kabukta())); // nobody has handed over money yet
    EXPECT_TRUE(pencere->yaziyor("1 ürün"));
    servis.ayarla("donem_kilit_tarihi", "");
    ASSERT_TRUE(cihaz.esitle());
    nakitTamamla();
    EXPECT_TRUE(olunca([&] { return bildirildi("Satış tamamlandı · "); }));
    // The refused attempt has left no document behind, so the one found here is that of the second
    // attempt.
    EXPECT_EQ(satisSayisi(), 1);
}

// What is scanned while the sale is being saved opens the next basket.
TEST_F(HizliSatis, aScanThatMeetsTheSavingIsTheNextCustomers)
{
    okutVeBekle(0);
    nakitTamamla();
    // The form is gone, but the sale may still be on its way into the database. That is the moment
    // this test needs; waiting for the notice of the finished sale would miss it.
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    okut(barkod(1));
    okut(barkod(2));
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("2 ürün") && sepette(2); }));
    EXPECT_EQ(satisSayisi(), 1);
    // The saved sale has its single line, so neither of the two later scans has slipped into it.
    EXPECT_EQ(bekle(cihaz.vt().oku("SELECT COUNT(*) FROM belge_satirlari"))[0][0].toInt(), 1);
}

// The scanner doesn't wait for anybody: what lies in the basket when the cashier takes the money is all that was scanned.
TEST_F(HizliSatis, whatWasScannedBeforeThePaymentIsPaid)
{
    // Nothing waits between these scans. i % 5 brings products 0 and 1 three times and the other
    // three twice, 3 + 3 + 2 + 2 + 2 = 12 pieces on five products. That is why the check below
    // adds up miktar and doesn't count lines.
    for (int i = 0; i < 12; ++i)
        okut(barkod(i % 5));
    tusla(Qt::Key_F8);
    // The second F8 may come while the first still waits for the scans to be worked off. It must
    // lead neither to a second payment nor to a second document.
    tusla(Qt::Key_F8);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Satışı Tamamla (Enter)"); }));
    tusla(Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return bildirildi("Satış tamamlandı · "); }));
    EXPECT_EQ(satisSayisi(), 1);
    EXPECT_EQ(bekle(cihaz.vt().oku("SELECT SUM(miktar) FROM belge_satirlari"))[0][0].toInt(), 12);
    EXPECT_TRUE(pencere->yaziyor("0 ürün"));
}

// A code is neither a quantity nor a customer, and what was scanned stays when the dialog is answered.
TEST_F(HizliSatis, aScanThatMeetsADialogOfTheBasketIsALine)
{
    okutVeBekle(0);
    pencere->bas("Düzenle");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Tamam"); }));
    okut(barkod(1));
    okut(barkod(0)); // one more of what is being edited
    okut(barkod(2));
    // One piece was there before the dialog and three came during it. "Tamam" must not write back
    // the quantity the dialog was opened with, or the extra piece of product 0 would be lost and
    // three remain.
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("4 ürün"); }));
    pencere->bas("Tamam");
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    EXPECT_TRUE(pencere->yaziyor("4 ürün"));

    for (auto *d : pencere->findChildren<QAbstractButton *>())
        if (d->isVisible() && d->accessibleName().startsWith("Müşteri: "))
            d->click();
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    // In the customer dialog the code must not end up as a search text: it becomes the fifth
    // piece, and the dialog stays open for the choice that is still to be made.
    okut(barkod(3));
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("5 ürün"); }));
    EXPECT_TRUE(Katman::acikMi(kabukta()));
}

TEST_F(HizliSatis, aScanOverThePrintedReceiptIsTheNextCustomers)
{
    const SizintiAranmaz sizinti;
    okutVeBekle(0);
    nakitTamamla();
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Son Fiş")->isEnabled(); }));
    pencere->bas("Son Fiş");
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    // The scan passes the open receipt and lands in the new basket. Closing the receipt takes
    // nothing away, so the scan after it makes two pieces.
    okutVeBekle(1);
    tusla(Qt::Key_Escape);
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    okutVeBekle(2);
    EXPECT_TRUE(pencere->yaziyor("2 ürün"));
}

TEST_F(HizliSatis, theLastReceiptIsPrintedAsItStandsNow)
{
    okutVeBekle(0);
    nakitTamamla();
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Son Fiş")->isEnabled(); }));
    const Satirlar satislar = bekle(cihaz.vt().oku("SELECT id FROM belgeler WHERE aciklama = 'Hızlı Satış'"));
    // The document is deleted between sale and printing. "Son Fiş" therefore has to look it up
    // again when pressed; a receipt remembered from the sale would still be printed.
    bekle(faturaServisiSaglayici(cihaz.kap()).sil(satislar[0].metin("id")));
    pencere->bas("Son Fiş");
    reddedilir("Bu belge silinmiş.");
}

// Its page stays open for weeks.
TEST_F(HizliSatis, theTillFollowsWhatTheOfficeChanges)
{
    const auto aktif = [&](const QString &tablo, const QString &id, int deger) {
        bekle(yaziciSaglayici(cihaz.kap()).islem("Tanım", [=](IslemKurucu &k) -> Gorev<> {
            co_await k.guncelle(tablo, id, {{"aktif", deger}});
        }));
    };
    okutVeBekle(0);
    ASSERT_TRUE(pencere->dugme("KART")->isEnabled());
    const Satirlar poslar = bekle(cihaz.vt().oku("SELECT id FROM banka_poslari WHERE aktif = 1 AND silindi = 0"));
    // KART depends on there being an active row in banka_poslari: it is disabled once the last one
    // is switched off and enabled when a single one is back.
    for (const Satir &pos : poslar)
        aktif("banka_poslari", pos.metin("id"), 0);
    EXPECT_TRUE(olunca([&] { return !pencere->dugme("KART")->isEnabled(); }));
    const QString kasa =
        bekle(cihaz.vt().oku("SELECT deger FROM ayarlar WHERE anahtar = 'varsayilan_kasa_id'"))[0].metin("deger");
    // The default till is switched off before the card terminal is switched on again. KART then
    // gives the test something to wait for, while the change of the till shows on no button it
    // looks at.
    aktif("kasalar", kasa, 0);
    aktif("banka_poslari", poslar[0].metin("id"), 1);
    EXPECT_TRUE(olunca([&] { return pencere->dugme("KART")->isEnabled(); }));
    nakitTamamla();
    ASSERT_TRUE(olunca([&] { return satisSayisi() == 1; }));
    // The newest cash movement must lie in an active till. A 0 here would mean that the sale still
    // went into the default till that was switched off above.
    EXPECT_EQ(bekle(cihaz.vt().oku("SELECT k.aktif FROM kasa_hareketleri h JOIN kasalar k ON k.id = h.kasa_id"
                                   " ORDER BY h.rowid DESC LIMIT 1"))[0][0],
              1);
}

// Such as by the register's receipt, while the next customer's goods are being scanned.
TEST_F(HizliSatis, aDialogThatClosesTearsNoCode)
{
    okutVeBekle(0);
    tusla(Qt::Key_F8);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Satışı Tamamla (Enter)"); }));
    // The keys carry time stamps from this counter, 2 ms apart, and not from the clock. However
    // long the dialog takes to close, the two halves of the code look like one uninterrupted scan.
    ulong an = 500'000'000;
    const auto gonder = [&](const QString &tuslar) {
        for (QChar c : tuslar) {
            QKeyEvent tus(QEvent::KeyPress, c == u'\r' ? Qt::Key_Return : Qt::Key_unknown, Qt::NoModifier, QString(c));
            tus.setTimestamp(an += 2);
            // The focus is asked for anew with each key, since it moves when the dialog closes:
            // the first half goes into the payment form, the rest to whatever has the focus
            // afterwards.
            QCoreApplication::sendEvent(QApplication::focusWidget(), &tus);
        }
    };
    // Six characters come before "Vazgeç", the others and the Enter after it. The product gets its
    // line only if both halves are joined to one code again.
    gonder(barkod(1).left(6));
    pencere->dugme("Vazgeç")->click();
    QCoreApplication::processEvents();
    gonder(barkod(1).mid(6) + u'\r');
    EXPECT_TRUE(olunca([&] { return sepette(1); }));
}

// The register prints only what can be saved afterwards, and the receipt is in the books at once.
TEST_F(YazarKasaliSatis, aReceiptOfTheRegisterIsSavedWithItsSale)
{
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Ödeme Alındı") && pencere->dugme("Ödeme Alındı")->isEnabled(); }));
    // The register's dialog now waits with "Ödeme Alındı" enabled. The Enter at the end of the
    // scan must not press it, as nobody has confirmed the money yet.
    okut(barkod(1));
    EXPECT_TRUE(
        olunca([&] { return pencere->yaziyor('"' + barkod(1) + "\" sepete eklenmedi: önce ödemeyi tamamlayın."); }));
    yazarKasadaOde();
    EXPECT_EQ(satisSayisi(), 1);
    EXPECT_TRUE(pencere->yaziyor("0 ürün"));
}

TEST_F(YazarKasaliKasa, anInvoiceIsForOneCustomerAlone)
{
    okutVeBekle(0);
    auto *turler = pencere->bul<DilimliSecim>();
    QTest::mouseClick(turler, Qt::LeftButton, {}, {turler->width() * 3 / 4, turler->height() / 2});
    EXPECT_EQ(turler->accessibleName(), "Fatura");
    nakitTamamla();
    ASSERT_TRUE(olunca([&] { return bildirildi("Satış tamamlandı · SF"); }));
    okutVeBekle(1);
    // The form for the next customer has to offer the register again, and odemeyeGec() fails if it
    // doesn't.
    odemeyeGec(); // with the register
}

// However often the request has to be sent, and after a refusal too, one receipt makes one document.
TEST_F(YazarKasaliSatis, aSaleIsPaidOnceWhateverTheRegisterAnswers)
{
    // The first request is refused, which ends this attempt without a document. For the second
    // attempt two requests are cut off without an answer, so the sale is completed only if the
    // page sends its request again.
    servis.kusurVer("yazar-kasa/satis", Kusur::reddeder);
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Kapat"); }));
    pencere->bas("Kapat");
    odemeyeGec();
    servis.kusurVer("yazar-kasa/satis", Kusur::yanitsizKapat, 2);
    tusla(Qt::Key_Return);
    // Pressed while the request is under way: F8 must not begin a second payment of the same
    // basket.
    tusla(Qt::Key_F8);
    yazarKasadaOde();
    EXPECT_EQ(satisSayisi(), 1);
    EXPECT_TRUE(pencere->yaziyor("0 ürün"));
}

// The receipt may still come, so the table neither closes nor is it paid again: the cashier hears what to do.
TEST_F(YazarKasaliSatis, aBillWhoseRegisterKeepsSilentGoesBackToItsTable)
{
    // Closes the form that the fixture has opened, because this test sells on a page of its own.
    tusla(Qt::Key_Escape);
    servis.yazarKasaAyarla(std::chrono::milliseconds(1), true);
    FaturaSatiri corba("manuel", "Çorba");
    corba.fiyat = 90;
    corba.kdvDahil = true;
    auto *ekran =
        new HizliSatisEkrani({cihaz.kap(), KabukTuru::Masaustu, ""}, PosSiparisi{.baslik = "B7", .satirlar = {corba}});
    Pencere sayfa(sutun({ekran}));
    sayfa.resize(1200, 800);
    // Empty until the page has answered, so "not sold" can be told from "no answer yet".
    std::optional<bool> satildi;
    QObject::connect(ekran, &HizliSatisEkrani::bitti, [&](bool s) { satildi = s; });
    ASSERT_TRUE(olunca([&] { return sayfa.dugme("NAKİT")->isEnabled(); }));
    tusla(Qt::Key_F8);
    ASSERT_TRUE(olunca([&] { return sayfa.yaziyor("Yazar kasa"); }));
    tusla(Qt::Key_Return);
    bool soylendi = false;
    EXPECT_TRUE(olunca([&] {
        // The text goes away with the dialog that the loop below closes. It is looked for before
        // the click and remembered with |=, or a later round would forget it.
        soylendi |= sayfa.yaziyor("Fişin kesilip kesilmediği bilinmiyor. Satışı yeniden yapmayın; Hızlı Satış › "
                                  "Yazar Kasa Fişleri ekranından sonuçlandırın.");
        for (const char *ad : {"Kapat", "Anladım"})
            if (auto *d = sayfa.dugme(ad); d && d->isEnabled())
                d->click();
        return satildi.has_value();
    }));
    // The page answers false, so the table stays open, and no document is saved for a receipt
    // whose fate is unknown.
    EXPECT_EQ(satildi, false);
    EXPECT_TRUE(soylendi);
    EXPECT_EQ(satisSayisi(), 0);
}

// The registers are asked for again after each sale. Whoever has chosen by then meant it.
TEST_F(YazarKasaliSatis, aLateListOfRegistersTakesNoChoiceBack)
{
    // The list of registers now comes slowly. The sale that follows makes the page ask for it
    // again, so the next payment form opens while the search is still running.
    servis.kusurVer("yazar-kasa/cihazlar", Kusur::yavas);
    sec("Yazar kasa", "Gönderme");
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return bildirildi("Satış tamamlandı · "); }));
    bildir(kabukta(), "…");
    okutVeBekle(1);
    odemeyeGec();
    EXPECT_TRUE(pencere->yaziyor("Yazar kasa aranıyor…"));
    sec("Yazar kasa", "Gönderme");
    // The list arrives after the choice. If it put the register back, Enter would send a receipt,
    // and the sale would wait for "Ödeme Alındı", which nobody presses here.
    ASSERT_TRUE(olunca([&] { return !pencere->yaziyor("Yazar kasa aranıyor…"); }));
    tusla(Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return bildirildi("Satış tamamlandı · "); }));
    EXPECT_EQ(satisSayisi(), 2);
}

// A service that keeps silent costs the queue its patience once, and not with each customer.
TEST_F(YazarKasaliKasa, aSilentServiceHoldsUpNoMoreThanOneSale)
{
    // The patience is static and so shared with the tests that run after this one; the guard
    // restores it even when the test ends early.
    const auto geri = qScopeGuard([eski = YazarKasalar::sabir] { YazarKasalar::sabir = eski; });
    servis.kusurVer("yazar-kasa/cihazlar", Kusur::bitmeyenGovde, 10);
    YazarKasalar::sabir = std::chrono::milliseconds(100);
    for (int i = 0; i < 4; ++i) {
        okutVeBekle(i);
        nakitTamamla();
        EXPECT_TRUE(olunca([&] {
            // Only the first two sales may be held up by the notice and need an Enter for it.
            // Later rounds leave it unanswered.
            if (i < 2 && bildirildi("Yazar kasaya ulaşılamıyor")) // the cashier reads it, and goes on
                tusla(Qt::Key_Return);
            return bildirildi("Satış tamamlandı · ");
        })) << i;
        bildir(kabukta(), "…");
        // From the third sale on the patience is ten minutes. A sale that still waited for the
        // silent service would not be finished in time, so passing shows that the page has stopped
        // waiting.
        if (i == 1)
            YazarKasalar::sabir = std::chrono::minutes(10);
    }
    EXPECT_EQ(satisSayisi(), 4);
}

TEST_F(HizliSatis, aShopWithoutARegisterIsToldNothingOfOneWhenTheNetworkIsAway)
{
    const auto geri = qScopeGuard([eski = YazarKasalar::sabir] { YazarKasalar::sabir = eski; });
    YazarKasalar::sabir = std::chrono::minutes(10);
    for (int i = 0; i < 2; ++i) {
        okutVeBekle(i);
        nakitTamamla();
        EXPECT_TRUE(olunca([&] { return bildirildi("Satış tamamlandı · "); })) << i;
        bildir(kabukta(), "…");
        // Set after a sale, so the till has had the chance to hear from a working service that
        // there is no register. The second sale must then go through at once, although ten minutes
        // of patience would let it wait.
        servis.kusurVer("yazar-kasa/cihazlar", Kusur::bitmeyenGovde, 10);
    }
}

TEST_F(HizliSatis, aTillThatWasLeftKeepsSilentAboutItsRegisters)
{
    okutVeBekle(0);
    servis.kusurVer("yazar-kasa/cihazlar", Kusur::bekletir);
    tusla(Qt::Key_F8);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Satışı Tamamla (Enter)"); }));
    // The question about the registers is still open while the form is closed and the page is
    // left. Whatever becomes of it then must not be reported to anybody, so the list of what is
    // heard stays empty.
    const QStringList duyulan = sonradanDuyulan([this] {
        tusla(Qt::Key_Escape);
        EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
        ekranKapat(pencere->dugme("NAKİT"));
        // The basket still holds its product, so the page asks before it closes.
        pencere->bas("Kaydetmeden kapat");
        EXPECT_TRUE(olunca([&] { return !pencere->dugme("NAKİT"); }));
    });
    EXPECT_EQ(duyulan, QStringList());
}

// Without a network nothing waits, and the day end knows how each sale was paid.
TEST_F(HizliSatis, theDayEndAddsUpWhatWasSoldWithoutANetwork)
{
    servis.dur();
    okutVeBekle(0);
    nakitTamamla();
    EXPECT_TRUE(olunca([&] { return bildirildi("Satış tamamlandı · "); }));
    bildir(kabukta(), "…");
    okutVeBekle(1);
    // The first sale was paid in cash with F8, this one by card with F9. So the day end has to
    // list those two ways of payment, and no "Veresiye (cari)".
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Satışı Tamamla (Enter)"); }));
    tusla(Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return bildirildi("Satış tamamlandı · "); }));
    const Ondalik toplam = ond(bekle(cihaz.vt().oku("SELECT SUM(odenecek) FROM belgeler"))[0][0]);
    pencere->bas("Gün Sonu");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor(Bicim::tutar(toplam) + " TL"); }));
    EXPECT_TRUE(pencere->yaziyor("Kredi kartı (POS)"));
    EXPECT_TRUE(pencere->yaziyor("Nakit"));
    EXPECT_FALSE(pencere->yaziyor("Veresiye (cari)"));

    rotaAc(kabukta(), "/hizli-satis"); // sells on, and comes back to the tab
    ASSERT_TRUE(olunca([&] { return pencere->dugme("NAKİT"); }));
    bildir(kabukta(), "…");
    okutVeBekle(2);
    nakitTamamla();
    EXPECT_TRUE(olunca([&] { return bildirildi("Satış tamamlandı · "); }));
    const Ondalik sonToplam = ond(bekle(cihaz.vt().oku("SELECT SUM(odenecek) FROM belgeler"))[0][0]);
    // The sum must have grown, or the wait below would be met by a day end that still shows the
    // old one.
    EXPECT_GT(sonToplam, toplam);
    pencere->bas("Gün Sonu");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor(Bicim::tutar(sonToplam) + " TL"); }));

    rotaAc(kabukta(), "/hizli-satis"); // and on the next day
    ASSERT_TRUE(olunca([&] { return pencere->dugme("NAKİT"); }));
    // Only the application's idea of today is moved on. The sales keep their date, so the day end
    // of the new day finds none.
    bugunSaglayici(cihaz.kap()).koy(QDate::currentDate().addDays(1));
    pencere->bas("Gün Sonu");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Bu gün satış yok."); }));
}

// At midnight of the new year the till is open, and has numbers of the old one.
TEST_F(HizliSatis, eachDayBeginsWithNumbers)
{
    const auto blokVar = [&] {
        return !bekle(cihaz.vt().oku("SELECT 1 FROM yerel_numara_bloklari WHERE belge_tur = 'satis_fisi'")).isEmpty();
    };
    ASSERT_TRUE(olunca(blokVar));
    // The block is removed directly from the database. One that is found after the change of day
    // must have been fetched anew, without a sale having asked for it.
    bekle(cihaz.vt().isle([](VtDosyasi &d) { d.komut("DELETE FROM yerel_numara_bloklari"); }));
    bugunSaglayici(cihaz.kap()).koy(QDate::currentDate().addDays(1));
    EXPECT_TRUE(olunca(blokVar));
}

// A bill that is handed over is paid on a page of its own, which goes with the answer.
TEST_F(HizliSatis, aHandedOverBillIsSoldWithItsTable)
{
    FaturaSatiri corba("manuel", "Çorba");
    corba.fiyat = 90;
    corba.kdvDahil = true;
    // Keeps the order in which the callbacks run. They write to it by reference, so it is declared
    // before the page and outlives it.
    QStringList olanlar;
    const PosSiparisi siparis{.baslik = "Masa 4",
                              .satirlar = {corba},
                              .satisOncesi = [&]() -> Gorev<bool> {
                                  olanlar << "önce";
                                  co_return true;
                              },
                              .kayittaBirlikte = [&](const QString &) -> Gorev<> {
                                  olanlar << "birlikte";
                                  co_return;
                              },
                              .kayittanSonra = [&](const QString &) -> Gorev<> {
                                  olanlar << "sonra";
                                  co_return;
                              }};
    auto *ekran = new HizliSatisEkrani({cihaz.kap(), KabukTuru::Masaustu, ""}, siparis);
    Pencere sayfa(sutun({ekran}));
    sayfa.resize(1200, 800);
    bool satildi = false;
    QObject::connect(ekran, &HizliSatisEkrani::bitti, [&](bool s) { satildi = s; });
    EXPECT_TRUE(olunca([&] { return sayfa.dugme("KART")->isEnabled(); }));
    EXPECT_TRUE(sayfa.yaziyor("Masa 4"));
    // The soup goes and a scanned product comes, so nothing of the bill is left in the basket and
    // F9 is refused. "İPTAL" brings the soup back and drops the scanned product, which is why 90
    // is paid in the end.
    sayfa.bas("Azalt"); // what is sold then isn't the table's
    okut(barkod(0));
    ASSERT_TRUE(olunca([&] { return sayfa.yaziyor("1 ürün"); }));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(sayfa.yaziyor("Hesabın ürünleri sepette yok; \"İPTAL\" onları geri getirir."));
    sayfa.bas("İPTAL");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return sayfa.dugme("Satışı Tamamla (Enter)"); }));
    tusla(Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return satildi; }));
    // satisOncesi runs before the sale, kayittaBirlikte during the saving and kayittanSonra after
    // it, each of them once.
    EXPECT_EQ(olanlar, (QStringList{"önce", "birlikte", "sonra"}));
    EXPECT_EQ(ond(bekle(cihaz.vt().oku("SELECT odenecek FROM belgeler"))[0][0]), 90);
}

// It would close with the table, and the guest who had it leave without paying.
TEST_F(HizliSatis, whatIsTakenOffABillIsAskedFor)
{
    FaturaSatiri corba("manuel", "Çorba");
    corba.fiyat = 90;
    corba.miktar = 3;
    auto *ekran =
        new HizliSatisEkrani({cihaz.kap(), KabukTuru::Masaustu, ""}, PosSiparisi{.baslik = "B7", .satirlar = {corba}});
    Pencere sayfa(sutun({ekran}));
    sayfa.resize(1200, 800);
    ASSERT_TRUE(olunca([&] { return sayfa.dugme("KART")->isEnabled(); }));
    const auto odemede = [&] { return sayfa.dugme("Satışı Tamamla (Enter)"); };
    // Of three soups two remain, so the question names the missing one as "1 × Çorba".
    sayfa.bas("Azalt");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] {
        return sayfa.yaziyor("Sepetten çıkardığınız 1 × Çorba da bu satışla kapanacak. Başkası ödeyecekse vazgeçin; "
                             "hesabı \"İşlemler › Hesabı böl\" ile alın.");
    }));
    tusla(Qt::Key_Return); // alone it closes nothing
    ASSERT_TRUE(olunca([&] { return sayfa.dugme("KART")->isEnabled(); }));
    EXPECT_FALSE(odemede());
    // With three soups again nothing of the bill is missing, and F9 opens the payment without a
    // question.
    sayfa.bas("Artır");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca(odemede));
}

// Whoever presses them looks at the customer.
TEST_F(HizliSatis, theKeysStayInTheirPlaceWhileTheBasketFills)
{
    const auto yeri = [&](const char *ad) {
        const QWidget *w = pencere->dugme(ad);
        // Measured from the window's corner, so that buttons with different parents can be
        // compared.
        return QRect(w->mapTo(pencere.get(), QPoint()), w->size());
    };
    const auto yerler = [&] { return QList<QRect>{yeri("7"), yeri("0"), yeri("NAKİT"), yeri("VERESİYE")}; };
    for (const QSize boy : {QSize(1440, 900), QSize(1024, 768)}) {
        pencere->resize(boy);
        QList<QRect> once;
        // Resizing moves the layout over some time. The places count as settled once two looks,
        // 300 ms apart, agree.
        do { // until the menu has given way
            once = yerler();
            QTest::qWait(300);
        } while (once != yerler());
        for (const Satir &u : std::as_const(urunler))
            okut(u.metin("barkod"));
        ASSERT_TRUE(olunca([&] { return sepette(4); }));
        QTest::qWait(100);
        EXPECT_EQ(yerler(), once);
        for (const char *ad : {"7", "4", "1", "0", "NAKİT", "KARMA"}) {
            EXPECT_GE(yeri(ad).height(), 40) << ad;
            // The topmost widget at the button's centre must be the button itself, so nothing
            // covers it.
            EXPECT_EQ(pencere->childAt(yeri(ad).center()), pencere->dugme(ad)) << ad;
        }
        EXPECT_FALSE(yeri("7").intersects(yeri("4")));
        // The line of the last scan can be seen.
        for (QWidget *w : pencere->findChildren<QWidget *>())
            if (w->isVisible() && w->accessibleName().startsWith(urunler[4].metin("ad") + ", "))
                EXPECT_EQ(w->visibleRegion().boundingRect().height(), w->height());
        // Empties the basket, so that at the next window size it fills from nothing again.
        tusla(Qt::Key_F4);
    }
}

// The registers are asked for after each sale, and the answer may come when the next payment is open.
TEST_F(HizliSatis, aLateAnswerOfTheRegistersKeepsWhatWasChosen)
{
    yazarKasaKur(cihaz);
    const auto kasalar = std::make_shared<YazarKasalar>(cihaz.kap());
    kasalar->sor();
    bekle(kasalar->bekle());
    ASSERT_FALSE(kasalar->hepsi().isEmpty());
    const PosAyari ayar{.kasaId = "kasa"};
    auto *form = new OdemeFormu(100, OdemeYontemi::nakit, ayar, true, kasalar);
    // Shared with the coroutine, which fills it when the form is answered, long after ac() has
    // returned to the test.
    const auto sonuc = std::make_shared<std::optional<OdemeSonucu>>();
    // Form and result are passed as parameters and not captured, since a coroutine keeps its
    // parameters in its own frame but not the captures of its lambda.
    const auto ac = [](QWidget *kimden, OdemeFormu *form, auto sonuc) -> Gorev<> {
        *sonuc = co_await ::formAc(kimden, form);
    };
    (void)ac(kabukta(), form, sonuc);
    sec("Yazar kasa", "Gönderme");
    // Asked again after the choice and not waited for, so the answer may arrive before or after
    // the Enter. In both cases the result must name no register.
    kasalar->sor();
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return sonuc->has_value(); }));
    EXPECT_TRUE((*sonuc)->yazarKasa.isEmpty());
}
