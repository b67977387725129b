/*
 * Drives the warehouse screens the way a user does, with keys, buttons and a scanner, and checks
 * what the window then shows. Goods are booked through the stock service, while changes from other
 * devices are made on the service and fetched with esitle(). The screens follow the database on
 * their own time, so most checks wait with olunca() or hucreOlur() before they compare. The
 * transfer form is the main subject: its choice of source and target, its lines and how scans add
 * to them. The rest covers the warehouse list and card, what a viewer may do, and the choices
 * offered in a list of warehouses.
 */
#include "moduller/depo/depolar.h"
#include "moduller/isyeri.h"

#include "moduller/depo/ekran/depo_secimi.h"
#include "moduller/stok/stok_hareket_servisi.h"
#include "moduller/stok/stoklar.h"

namespace {

class DepoEkranlari : public Isyeri {
protected:
    void malAl(int sira, const char *miktar) { malAl(sira, miktar, merkez.metin("id")); }
    void malAl(int sira, const char *miktar, const QString &depoId) // of the card at that place
    {
        bekle(stokHareketServisiSaglayici(cihaz.kap())
                  .kaydet({.stokId = stoklar[sira].metin("id"),
                           .depoId = depoId,
                           .tarih = QDate::currentDate(),
                           .miktar = *Ondalik::coz(QString(miktar)),
                           .evrakNo = "1"}));
    }
    QString hucre(int satir, int sutun) const
    {
        // Read through the accessibility interface, so the tests see the text that a screen reader
        // would get.
        auto *t = QAccessible::queryAccessibleInterface(tablo())->tableInterface();
        return t->cellAt(satir, sutun)->text(QAccessible::Name);
    }
    void hucreOlur(int satir, int sutun, const QString &beklenen)
    {
        // The result of the wait is dropped on purpose: after a timeout the comparison below fails
        // and reports the text that was there. The row is checked first, since the table may still
        // be filling.
        olunca([&] { return satir < tablo()->satirSayisi() && hucre(satir, sutun) == beklenen; });
        EXPECT_EQ(hucre(satir, sutun), beklenen);
    }

    const Satir merkez = bekle(depolarSaglayici(cihaz.kap()).ilk())[0]; // the default one
    // Sorted by name as Turkish does it, so that index 0 is the same card in each run and the
    // first line when a whole warehouse is added.
    const Satirlar stoklar =
        bekle(cihaz.vt().oku("SELECT * FROM stoklar WHERE silindi = 0 ORDER BY ad COLLATE TURKCE"));
};

} // namespace

TEST_F(DepoEkranlari, goodsMoveToANewWarehouseAndBack)
{
    malAl(0, "12.5");
    malAl(1, "3");
    ac("/depo");
    // Column 4 counts the cards in stock, not the pieces: 12.5 and 3 make 2.
    hucreOlur(0, 4, "2");
    const int eskiler = tablo()->satirSayisi();
    tusla(Qt::Key_F2);
    doldur("Depo Adı", "A Soğuk Oda");
    kaydet("Depo kaydedildi.");
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == eskiler + 1; }));

    // Row 0 is the default warehouse, which stays on top although "A Soğuk Oda" comes before it by
    // name. The form takes the selected row as its source.
    tablo()->satirSec(0);
    pencere->bas("Transfer");
    EXPECT_EQ(static_cast<QComboBox *>(alan("Kaynak depo (çıkış)"))->currentText(), merkez.metin("ad"));
    sec("Hedef depo (giriş)", "A Soğuk Oda");
    pencere->bas("Depodaki tümünü ekle");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Kalemler (2)"); }));
    const QString birim = ' ' + stoklar[0].metin("birim");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Kaynak depoda: 12,5" + birim); }));
    malAl(0, "1"); // the form follows what happens beside it
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Kaynak depoda: 13,5" + birim); }));

    alan("Açıklama")->setFocus();
    for (int i = 0; i < 3; ++i) // over the buttons to the first quantity
        tusla(Qt::Key_Tab);
    // A barcode that lands in the quantity field must not pass for a quantity. The save stops with
    // a message and the focus stays there, so selecting the text and typing 12,5 puts it right.
    yazdir("8690000000017"); // a scanner does
    tusla(Qt::Key_F9);
    EXPECT_TRUE(pencere->yaziyor("Geçerli bir miktar girin."));
    tusla(Qt::Key_A, Qt::ControlModifier);
    yazdir("12,5");
    kaydet("Transfer kaydedildi.");
    // 13.5 - 12.5 leaves 1 of the first card and 3 - 3 nothing of the second, so one card remains
    // here and two lie in the new warehouse.
    hucreOlur(0, 4, "1");
    hucreOlur(1, 4, "2");

    rotaAc(kabukta(), "/depo/transfer", "Transferler");
    // Waits for the button too, as it belongs to the new page; a row count alone could come from
    // the table before it.
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Yeni Transfer") && tablo()->satirSayisi() == 1; }));
    // Source, target, number of lines and the sum of the quantities, 12.5 + 3 = 15.5.
    EXPECT_EQ(hucre(0, 2) + " " + hucre(0, 3) + " " + hucre(0, 5) + " " + hucre(0, 6),
              merkez.metin("ad") + " A Soğuk Oda 2 15,5");
    satirda(0, Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("12,5" + birim); }));
    tusla(Qt::Key_Escape);
    satirda(0, Qt::Key_Delete);
    pencere->bas("Sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Transfer silindi.") && tablo()->satirSayisi() == 0; }));

    ac("/depo");
    // Deleting the transfer gives both cards back: 2 here again and 0 in the other warehouse.
    hucreOlur(0, 4, "2");
    hucreOlur(1, 4, "0");
}

TEST_F(DepoEkranlari, goodsLeaveAWarehouseThatAnotherDeviceHasDeleted)
{
    const QString kapanan = servis.ekle("depolar", {{"ad", "Kapanan"}, {"aktif", 1}});
    ASSERT_TRUE(cihaz.esitle());
    // Booked before the warehouse is deleted; the stock left in it is what the test has to get out
    // again.
    malAl(0, "7", kapanan);
    servis.sil("depolar", kapanan);
    ASSERT_TRUE(cihaz.esitle());
    ac("/depo");
    // Gives -1 until the row appears. The deleted warehouse stays in the list, marked as such.
    const auto yeri = [&] { return int(satirlar({"Depo"}).indexOf("Kapanan (silindi)")); };
    ASSERT_TRUE(olunca([&] { return yeri() >= 0; }));
    tablo()->satirSec(yeri());
    pencere->bas("Transfer");
    sec("Hedef depo (giriş)", merkez.metin("ad"));
    pencere->bas("Depodaki tümünü ekle");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Kalemler (1)"); }));
    kaydet("Transfer kaydedildi.");
    // The card now lies in the first row, the default warehouse, and the other rows have none.
    listede({"Stoklu Kalem"}, QStringList("1") + QStringList(tablo()->satirSayisi() - 1, "0"));
}

TEST_F(DepoEkranlari, aScanMovesOneMoreAndTouchesNothingElse)
{
    const auto miktarlar = [&] {
        QStringList sonuc;
        // Hidden fields are left out, so the list holds the quantities that the user sees, one for
        // each line.
        for (auto *kutu : pencere->findChildren<QLineEdit *>())
            if (kutu->isVisible() && kutu->accessibleName() == "Miktar")
                sonuc << kutu->text();
        return sonuc;
    };
    formAc("/depo/transfer/yeni");
    sec("Kaynak depo (çıkış)", merkez.metin("ad"));
    okut(stoklar[0].metin("kod"));
    EXPECT_TRUE(olunca([&] { return miktarlar() == QStringList{"1,000"}; }));
    // Replaces the 1,000 rather than adding to it, so the scan must have left the line's quantity
    // ready to be typed over.
    yazdir("5"); // of this one
    okut(stoklar[1].metin("kod"));
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Kalemler (2)"); }));
    // The second code became a line of its own; none of its characters went into the quantity that
    // had the focus.
    EXPECT_EQ(miktarlar(), (QStringList{"5,000", "1,000"}));

    // With the focus on the save button a scan must still count as a scan and not press it.
    pencere->dugme("Kaydet")->setFocus();
    okut(stoklar[0].metin("kod"));
    EXPECT_TRUE(olunca([&] { return miktarlar().contains("6,000"); }));
    const auto uyarildi = [&](int i, int miktar) {
        // The three texts go into one arg() call, so a "%2" within a card's name would not be
        // replaced. The line number is i + 1 because the cards were scanned in the order of
        // stoklar.
        return pencere->yaziyor(QString("\"%1\" zaten %2. satırda; miktarı %3 oldu.")
                                    .arg(stoklar[i].metin("ad"), QString::number(i + 1), QString::number(miktar)));
    };
    EXPECT_TRUE(uyarildi(0, 6)); // five more would replace them
    okut(stoklar[0].metin("kod"));
    EXPECT_TRUE(olunca([&] { return miktarlar().contains("7,000"); }));
    okut(stoklar[1].metin("kod"));
    EXPECT_TRUE(olunca([&] { return miktarlar() == QStringList{"7,000", "2,000"}; }));
    // Only the scan after a typed 5 brings the notice. Going on from 6 to 7, or from 1 to 2 on the
    // other card, is plain counting and stays quiet.
    EXPECT_FALSE(uyarildi(0, 7) || uyarildi(1, 2)); // piece by piece
    okut("8690000099999");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Eklenmeyen: 8690000099999"); }));
    EXPECT_TRUE(Katman::acikMi(kabukta()));
}

TEST_F(DepoEkranlari, whatIsScannedDuringASaveIsTheNextTransfer)
{
    servis.ekle("depolar", {{"ad", "Reyon"}, {"aktif", 1}});
    ASSERT_TRUE(cihaz.esitle());
    formAc("/depo/transfer/yeni");
    sec("Kaynak depo (çıkış)", merkez.metin("ad"));
    sec("Hedef depo (giriş)", "Reyon");
    const auto satirda = [&](int i) {
        return olunca([&] { return pencere->yaziyor(stoklar[i].metin("kod") + " · " + stoklar[i].metin("ad")); });
    };
    okut(stoklar[0].metin("kod"));
    ASSERT_TRUE(satirda(0));
    // No wait after this: the next scan has to arrive while the save is still under way.
    tusla(Qt::Key_F9);
    okut(stoklar[1].metin("kod"));
    EXPECT_TRUE(satirda(1));
    // The card scanned meanwhile stands alone in a fresh form. Source and target aren't chosen
    // again, yet the second save succeeds, so the form keeps them.
    EXPECT_TRUE(pencere->yaziyor("Kalemler (1)"));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    // A transfer books a row out and a row in; taking yon = -1 leaves one for each line. The order
    // by number puts the first save first, which lets index i match stoklar[i].
    const Satirlar gidenler =
        bekle(cihaz.vt().oku("SELECT stok_id, miktar, evrak_no FROM stok_hareketleri WHERE islem_turu = 'transfer'"
                             " AND yon = -1 ORDER BY evrak_no"));
    ASSERT_EQ(gidenler.size(), 2);
    EXPECT_NE(gidenler[0].metin("evrak_no"), gidenler[1].metin("evrak_no"));
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(gidenler[i].metin("stok_id") + ' ' + gidenler[i].metin("miktar"), stoklar[i].metin("id") + " 1.0000");
}

TEST_F(DepoEkranlari, theSourceIsNoTarget)
{
    formAc("/depo/transfer/yeni");
    EXPECT_FALSE(pencere->dugme("Depodaki tümünü ekle")->isEnabled());
    // The target comes first on purpose: choosing the same warehouse as source afterwards has to
    // clear it, hence the message that a target is missing.
    sec("Hedef depo (giriş)", merkez.metin("ad"));
    sec("Kaynak depo (çıkış)", merkez.metin("ad"));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(pencere->yaziyor("Hedef depo (giriş) seçilmelidir."));

    for (int i = 0; i < 2; ++i) { // the same card twice
        pencere->bas("Stok Ekle");
        yazdir(stoklar[0].metin("kod"));
        // Return takes the row that is found, so the search must have narrowed to this one card
        // first.
        EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 1; }));
        tusla(Qt::Key_Return);
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Kalemler (1)"); }));
    }
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Bu stok zaten listede."); }));
}

// The form holds the name of a warehouse that is in use, and the default one can't be made passive.
TEST_F(DepoEkranlari, anOpenCardKeepsWhatAnotherDeviceChanges)
{
    // One movement is enough to put the warehouse in use, which locks its name on the card.
    malAl(0, "1");
    ac("/depo");
    hucreOlur(0, 4, "1");
    satirda(0, Qt::Key_Return);
    EXPECT_TRUE(pencere->yaziyor(merkez.metin("ad") + " (hareketi olduğu için değiştirilemez)"));
    EXPECT_FALSE(pencere->dugme("Aktif"));
    doldur("Yetkili", "Deniz");
    // Changed while the form is open with the old phone number. Saving must write just what the
    // user changed, or it would put the old number back.
    servis.guncelle("depolar", merkez.metin("id"), {{"telefon", "0212"}});
    EXPECT_TRUE(cihaz.esitle());
    kaydet("Depo kaydedildi.");
    hucreOlur(0, 1, "Deniz");
    EXPECT_EQ(hucre(0, 2), "0212");
}

TEST_F(DepoEkranlari, oneOfTwoDefaultWarehousesIsChosen)
{
    // Written straight to the service, past the rule of a single default, which leaves two of them
    // after the sync.
    servis.ekle("depolar", {{"ad", "Reyon"}, {"aktif", 1}, {"varsayilan", 1}}); // on another device, at the same time
    EXPECT_TRUE(cihaz.esitle());
    ac("/depo");
    hucreOlur(1, 0, "Reyon, Varsayılan");
    tablo()->satirSec(1); // before it is known what lies there
    // The button has to work even on a warehouse that is a default already, as this is how the
    // user settles which of the two stays.
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Varsayılan Yap")->isEnabled(); }));
    pencere->bas("Varsayılan Yap");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Reyon varsayılan depo oldu."); }));
}

TEST_F(Izleyen, changesNoWarehouse)
{
    ac("/depo");
    tusla(Qt::Key_F2);
    reddedilir("Depo ekleme yetkiniz yok.");
    satirda(0, Qt::Key_Return);
    reddedilir("Depo düzenleme yetkiniz yok.");
    satirda(0, Qt::Key_Delete);
    reddedilir("Depo silme yetkiniz yok.");
    EXPECT_FALSE(pencere->dugme("Varsayılan Yap")->isEnabled());
    // Opening the form by its route, without any button, is refused as well.
    rotaAc(kabukta(), "/depo/transfer/yeni");
    reddedilir("Depo transferi yetkiniz yok.");
}

TEST(DepoSecenekleri, aPassiveWarehouseIsOfferedOnlyWhereItStandsAlready)
{
    const Satirlar depolar{Satir({{"id", "m"}, {"ad", "Merkez"}, {"aktif", 1}}),
                           Satir({{"id", "e"}, {"ad", "Eski"}, {"aktif", 0}}),
                           Satir({{"id", "k"}, {"ad", "Kapalı"}, {"aktif", 0}})};
    // "Eski" is passive and appears only when it is the current choice, so an old record still
    // shows its warehouse; "Kapalı" appears in neither list.
    EXPECT_EQ(depoSecenekleri(depolar, ""), (Secenekler<QString>{{"m", "Merkez"}}));
    EXPECT_EQ(depoSecenekleri(depolar, "e"), (Secenekler<QString>{{"m", "Merkez"}, {"e", "Eski"}}));
}
