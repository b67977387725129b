/*
 * Drives the stock movement screen as a user would, with keys, buttons and typed text, and then
 * checks the visible list or the row that was written. The fixture opens the screen and waits
 * until the table and the stock cards are there, because the form picks its stock from those
 * cards. A movement is entered in two steps, filling the form and then saving it, so that a test
 * can set a price, currency or note in between. The last test uses a user without the right to
 * enter movements and checks both the missing button and a direct call.
 */
#include "moduller/isyeri.h"

#include "moduller/depo/depolar.h"
#include "moduller/stok/ekran/stok_hareket_formu.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/dugme.h"

namespace {

class StokHareketleri : public Isyeri {
protected:
    StokHareketleri()
    {
        rotaAc(kabukta(), "/stok/hareket", "Stok Hareketleri");
        EXPECT_TRUE(olunca([&] { return tablo() && stoklarSaglayici(cihaz.kap()).yuklendi(); }));
    }

    // Opens the form and fills stock and quantity, but doesn't save. With giris false it first
    // moves the segmented choice one step to the right, which turns the form into an issue of
    // goods.
    void yeni(const QString &stok, const QString &miktar, bool giris = true)
    {
        bekle(depolarSaglayici(cihaz.kap()).ilk()); // nobody is faster than the first list
        pencere->bas("Giriş / Çıkış");
        if (!giris) {
            pencere->bul<DilimliSecim>()->setFocus();
            tusla(Qt::Key_Right);
            EXPECT_TRUE(pencere->yaziyor("Yeni Stok Çıkışı"));
        }
        sectir("Stok", stok);
        // Choosing the stock moves the focus to the quantity. The typing below goes to whatever
        // has the focus, so it must wait for that.
        EXPECT_TRUE(olunca([&] { return alan("Miktar")->hasFocus(); }));
        yazdir(miktar);
    }
    void kaydet() { Isyeri::kaydet("Stok hareketi kaydedildi."); }
    // The cast is unchecked, so the label must belong to a line edit.
    QString yazan(const QString &etiket) { return static_cast<QLineEdit *>(alan(etiket))->text(); }

    // The last movement that was written.
    QString sonHareket(const QByteArray &sutunlar)
    {
        const Satir s =
            bekle(cihaz.vt().oku("SELECT " + sutunlar +
                                 " FROM stok_hareketleri h JOIN stoklar s ON s.id = h.stok_id"
                                 " WHERE h.silindi = 0 ORDER BY h.olusturma DESC, h.rowid DESC LIMIT 1"))[0];
        QStringList degerler;
        for (const QVariant &d : s.hepsi())
            degerler << d.toString();
        return degerler.join(' ');
    }
};

} // namespace

TEST_F(StokHareketleri, goodsComeInAndGoOutAndWhatIsLeftFollows)
{
    yeni("Nohut", "10,5");
    doldur("Birim Fiyat (TL)", "62,123456");
    kaydet();
    // 10.5 × 62.123456 = 652.296288, stored as 652.30.
    EXPECT_EQ(sonHareket("ad, yon, miktar, birim_fiyat, tutar, islem_turu"),
              "Doruktepe Nohut 1 kg 1 10.5000 62.123456 652.30 manuel");
    yeni("Ayran", "4");
    kaydet();
    yeni("Nohut", "2", false);
    doldur("Açıklama", "Tadım");
    kaydet();
    listede({"Stok", "Giriş", "Çıkış"}, {"ST00030 · Doruktepe Nohut 1 kg||2", "ST00039 · Doruktepe Ayran 300 ml|4|",
                                         "ST00030 · Doruktepe Nohut 1 kg|10,5|"});
    EXPECT_TRUE(pencere->yaziyor("3 hareket · Yürüyen miktar için stok seçin"));

    // What is left is a running sum for one stock, so its column has values only after a stock is
    // chosen: 10.5 came in, 2 went out, 8.5 remain.
    sectir("Stok", "Nohut");
    listede({"Stok", "Çıkış", "Kalan"}, {"2|8,5", "|10,5"});
    // The search hides rows but doesn't change the sum: the row found still shows 8,5, which
    // includes the receipt that is now hidden.
    ara("tadım");
    listede({"Kalan"}, {"8,5"});

    // Changed with the keyboard, then deleted.
    tusla(Qt::Key_Down);
    tusla(Qt::Key_Return);
    EXPECT_TRUE(pencere->yaziyor("Stok Çıkışı"));
    // The stock of a saved movement can't be changed in the form.
    EXPECT_FALSE(alan("Stok: ST00030 · Doruktepe Nohut 1 kg")->isEnabled());
    doldur("Miktar", "3");
    kaydet();
    listede({"Çıkış", "Kalan"}, {"3|7,5"});
    tablo()->setFocus();
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Sil")->isEnabled(); })); // the changed row is selected again
    tusla(Qt::Key_Delete);
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    pencere->bas("Sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Hareket silindi."); }));
    // The search for the note still applies, so the list is empty although the receipt of 10.5 is
    // still stored.
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Stok hareketi yok"); }));
}

TEST_F(StokHareketleri, aThousandPiecesAreNotOne)
{
    // The same text is read by the card it is typed for: the dot separates thousands for Ayran and
    // decimals for Dana Kol.
    for (const auto &[stok, miktar] : {std::pair("Ayran", "1000.0000"), {"Dana Kol", "1.0000"}}) {
        yeni(stok, "1.000");
        kaydet();
        EXPECT_EQ(sonHareket("miktar"), miktar) << stok;
    }
}

TEST_F(StokHareketleri, whatComesBackCostsWhatItsLikeHasCostUnlessItWasFree)
{
    // The order matters, since each receipt changes the average for the next. After 620.00 and
    // 700.00 for 10 each, an empty price gives 1320 / 20 = 66. An entered 0 is a price of its own
    // and is not replaced by the average.
    for (const auto &[fiyat, yazilan] : {std::pair("", "62.000000 620.00"), // what its card says
                                         {"70", "70.000000 700.00"},
                                         {"", "66.000000 660.00"},
                                         {"0", "0.000000 0.00"}}) {
        yeni("Nohut", "10");
        doldur("Birim Fiyat (TL)", fiyat);
        kaydet();
        EXPECT_EQ(sonHareket("birim_fiyat, tutar"), yazilan) << fiyat;
    }
    yeni("Nohut", "1", false); // what goes out counts into no cost
    kaydet();
    EXPECT_EQ(sonHareket("birim_fiyat"), "0.000000");
}

TEST_F(StokHareketleri, aForeignPriceTakesTheRateOfItsOwnCurrency)
{
    yeni("Nohut", "1");
    doldur("Birim Fiyat (TL)", "2");
    sec("Döviz", "USD");
    // The rate is filled in by the form. The test compares the rates with each other and fixes no
    // value, so it doesn't depend on what the rates are.
    const QString dolar = yazan("Kur");
    EXPECT_FALSE(dolar.isEmpty());
    doldur("Kur", "1,5");
    // A change of currency must replace even a rate typed by hand, or euros would be converted at
    // 1,5.
    sec("Döviz", "EUR");
    const QString avro = yazan("Kur");
    EXPECT_NE(avro, "1,5000"); // typed for dollars
    EXPECT_NE(avro, dolar);
    EXPECT_TRUE(pencere->yaziyor("Birim Fiyat (EUR)"));
    kaydet();
    // Dividing the lira price by the rate gives back the typed 2. The rounding takes away what
    // storing the lira price with six places may have lost.
    EXPECT_EQ(sonHareket("h.doviz_kod, doviz_fiyat, ROUND(birim_fiyat / doviz_kuru, 6)"), "EUR 2.000000 2");
}

TEST_F(StokHareketleri, theFiltersDecideWhatCounts)
{
    const Satir nohut = bekle(cihaz.vt().oku("SELECT * FROM stoklar WHERE ad LIKE '%Nohut%'"))[0];
    const Satir depo = bekle(cihaz.vt().oku("SELECT * FROM depolar ORDER BY varsayilan DESC"))[0];
    // Writes straight to the table, because the form can't create movements that belong to a
    // document.
    const auto ekle = [&](const QString &gun, int yon, int miktar, const QString &tur) {
        bekle(cihaz.vt().satirYaz("stok_hareketleri", {{"id", gun + tur},
                                                       {"sirket_id", nohut["sirket_id"]},
                                                       {"stok_id", nohut["id"]},
                                                       {"depo_id", depo["id"]},
                                                       {"tarih", gun + " 17:00:00"},
                                                       {"yon", yon},
                                                       {"islem_turu", tur},
                                                       {"miktar", QString::number(miktar)},
                                                       {"kaynak_tur", tur == "manuel" ? "manuel" : "belge"},
                                                       {"evrak_no", tur}}));
    };
    ekle("2026-03-01", 1, 100, "manuel");
    ekle("2026-03-02", -1, 10, "fatura");
    ekle("2026-03-03", -1, 5, "sayim");
    ekle("2026-03-04", -1, 1, "fatura");
    sectir("Stok", "Nohut");
    listede({"Evrak No", "Kalan"}, {"fatura|84", "sayim|85", "fatura|90", "manuel|100"});
    doldur("Başlangıç", "02.03.2026"); // what came before is still counted
    // The movements are at 17:00, so an end date read as midnight would drop the one of 3 March.
    doldur("Bitiş", "03.03.2026");     // the whole day
    listede({"Evrak No", "Kalan"}, {"sayim|85", "fatura|90"});
    // Unlike the dates, the type narrows the sum itself: only the invoice of 2 March counts,
    // without the 100 that came in before, which gives −10.
    sec("Tür", "Fatura");
    listede({"Kalan"}, {"−10"});
    sec("Tür", "Sayım");
    listede({"Kalan"}, {"−5"});

    // It belongs to a count, which alone can change it.
    satirda(0, Qt::Key_Return);
    EXPECT_TRUE(pencere->yaziyor("Belgeye/sayıma bağlı hareket kendi belgesinden düzenlenir."));
    tusla(Qt::Key_Delete);
    EXPECT_TRUE(pencere->yaziyor("Belgeye/sayıma bağlı hareket buradan silinemez."));
    // No question is asked before the refusal, so no layer may be open.
    EXPECT_FALSE(Katman::acikMi(kabukta()));
}

TEST_F(Izleyen, entersNoMovement)
{
    rotaAc(kabukta(), "/stok/hareket", "Stok Hareketleri");
    EXPECT_TRUE(olunca([&] { return tablo(); }));
    EXPECT_FALSE(pencere->dugme("Giriş / Çıkış"));
    (void)stokHareketFormuAc(kabukta(), cihaz.kap());
    // Even without the button, a direct call to open the form meets the same check of rights.
    reddedilir("Bu işlem için yetkiniz yok.");
}
