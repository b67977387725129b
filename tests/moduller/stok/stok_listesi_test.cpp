/*
 * Works through the stock card list and the stock picker at the level of the user: filters,
 * search, keys, the price dialog and the card form. Actions apply to the selected row, so the
 * tests first narrow the list to one card and select it. Some tests write on the server side
 * through servis and reach the device by a sync, while others go entirely through the screen.
 * Results are read from the visible rows, from messages or from the device's own price table. The
 * last test repeats the main actions as a user without the rights for them.
 */
#include "moduller/isyeri.h"

#include "moduller/stok/ekran/stok_sec.h"
#include "moduller/stok/stoklar.h"

namespace {

class StokListesi : public Isyeri {
protected:
    // Finds the filter by the text of its option, so the caller needn't know which box holds it.
    // Hidden boxes are passed over, and the test fails if no visible one offers the option.
    void suz(const QString &secenek)
    {
        for (auto *kutu : pencere->findChildren<SecimTemeli *>())
            if (const int yer = kutu->findText(secenek); kutu->isVisible() && yer >= 0)
                return secenegeGit(kutu, yer);
        ADD_FAILURE() << secenek.toStdString();
    }
    void aramayiSil()
    {
        for (auto *kutu : pencere->findChildren<AramaKutusu *>())
            kutu->clear();
    }
    void tekiniSec(const QString &aranan) // finds one card
    {
        aramayiSil();
        ara(aranan);
        // The list must have shrunk to one row before row 0 is selected, or the next action could
        // hit another card.
        EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 1; })) << aranan.toStdString();
        tablo()->satirSec(0);
    }
    QStringList fiyatlar(const QString &stokId)
    {
        // The text of each row starts with type and number, so the sort gives a fixed order
        // whatever the order of writing. In SQL a null in any joined column would make the whole
        // text null, so a row with a gap would come out empty.
        QStringList sonuc;
        for (const Satir &f : bekle(cihaz.vt().oku("SELECT tur || ' ' || fiyat_no || ' ' || doviz_kod || ' ' ||"
                                                   " fiyat || ' ' || kdv_dahil FROM stok_fiyatlari"
                                                   " WHERE stok_id = ? AND silindi = 0 ORDER BY 1",
                                                   {stokId})))
            sonuc << f[0].toString();
        return sonuc;
    }
};

} // namespace

TEST_F(StokListesi, anHourAtTheCounter)
{
    ac("/stok");
    tusla(Qt::Key_F2);
    doldur("Ürün Adı", "Ilık Çam Balı");
    doldur("Barkodlar", "8690000000017");
    // The Return that ends a scan must stay within the barcode field: the form is still open for
    // the price that follows.
    tusla(Qt::Key_Return); // as the scanner does
    doldur("Satış Fiyatı 1 (TL)", "249,90");
    kaydet("Stok kaydedildi.");

    tekiniSec("8690000000017");
    pencere->bas("Fiyat");
    EXPECT_TRUE(pencere->yaziyor("KDV hariç"));
    doldur("Satış Fiyatı 1 (TL)", "1260");
    doldur("Alış Fiyatı 1 (TL)", "180,5");
    kaydet("Fiyat güncellendi.");
    listede({}, {"ST00063|Ilık Çam Balı|8690000000017|Adet|0|1.260,00|180,50|0,0000|%20"});

    // Taken out of use, it is found among the passive ones alone.
    pencere->bas("Pasife Al");
    // The list shows only active cards at first, so the card leaves it at once. The search text
    // stays, and with no row left there is nothing to delete.
    EXPECT_TRUE(olunca([&] { return !tablo()->satirSayisi(); }));
    EXPECT_TRUE(pencere->yaziyor("Filtreye uyan stok yok"));
    EXPECT_FALSE(pencere->dugme("Sil")->isEnabled());
    suz("Pasif");
    aramayiSil();
    ara("ILIK ÇAM");
    EXPECT_EQ(tablo()->satirSayisi(), 1);
    tablo()->satirSec(0);
    pencere->bas("Aktife Al");
    EXPECT_TRUE(olunca([&] { return !tablo()->satirSayisi(); }));

    suz("Aktif");
    // The search still stands, so row 0 is the card that was just made active again.
    satirda(0, Qt::Key_Delete);
    pencere->bas("Sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Stok silindi."); }));
    EXPECT_TRUE(olunca([&] { return !tablo()->satirSayisi(); }));
}

TEST_F(StokListesi, whatIsRunningOutStandsOut)
{
    const Satir bal = servis.oku("SELECT * FROM stoklar WHERE ad LIKE '%Çiçek Balı%'")[0];
    const Satir depo = servis.oku("SELECT * FROM depolar")[0];
    // Other cards with a level could appear in the filter as well, so only the honey keeps one and
    // the row counts below are certain.
    for (const Satir &s : servis.oku("SELECT id FROM stoklar WHERE kritik_seviye IS NOT NULL"))
        servis.guncelle("stoklar", s.metin("id"), {{"kritik_seviye", QJsonValue()}});
    servis.guncelle("stoklar", bal.metin("id"), {{"kritik_seviye", "5.0000"}, {"aktif", 0}});
    const auto hareket = [&](int yon, const char *miktar) {
        servis.ekle("stok_hareketleri", {{"stok_id", bal.metin("id")},
                                         {"depo_id", depo.metin("id")},
                                         {"tarih", "2024-05-30 10:00:00"},
                                         {"islem_turu", "manuel"},
                                         {"yon", yon},
                                         {"miktar", miktar},
                                         {"tutar", "0"}});
        // Each movement is written on the server and then fetched. The first sync also brings the
        // levels set above.
        EXPECT_TRUE(cihaz.esitle());
    };
    // One ten-thousandth above the level of 5.0000 is still enough. The next movement makes both
    // equal, and equal counts as critical.
    hareket(1, "5.0001");
    ac("/stok");
    suz("Kritik seviyede");
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 0; }));
    hareket(-1, "0.0001"); // now it is at its level, and passive cards count too
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 1; }));
    EXPECT_TRUE(satirlar({"Ürün Adı"})[0].contains("Kritik"));

    satirda(0, Qt::Key_Delete);
    pencere->bas("Sil");
    // The card has movements, so the deletion is refused. The end is seen by the closed dialog and
    // the button that can be used again, as no success message comes.
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Sil")->isEnabled() && !Katman::acikMi(kabukta()); }));
    EXPECT_FALSE(pencere->yaziyor("Stok silindi."));
    EXPECT_EQ(tablo()->satirSayisi(), 1);
}

// The dialog shows four places, and the price beside the changed one keeps its six, and whether it includes VAT.
TEST_F(StokListesi, onlyTheChangedPriceIsWritten)
{
    const QString id = servis.ekle("stoklar", {{"kod", "VIDA"}, {"ad", "Vida M3"}, {"birim", "Adet"}, {"aktif", 1}});
    const auto fiyat = [&](const char *tur, int no, const char *doviz, const char *tutar, int dahil) {
        servis.ekle("stok_fiyatlari", {{"stok_id", id},
                                       {"tur", tur},
                                       {"fiyat_no", no},
                                       {"doviz_kod", doviz},
                                       {"fiyat", tutar},
                                       {"kdv_dahil", dahil}});
    };
    fiyat("alis", 1, "TRY", "0.123456", 1);
    fiyat("satis", 1, "TRY", "0.234567", 1);
    fiyat("satis", 1, "USD", "0.010000", 0);
    fiyat("satis", 2, "TRY", "0.220000", 0);
    EXPECT_TRUE(cihaz.esitle());
    ac("/stok");
    tekiniSec("vida m3");

    pencere->bas("Fiyat");
    // Saving without a change closes the dialog and reports no update.
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    EXPECT_FALSE(pencere->yaziyor("Fiyat güncellendi."));

    pencere->bas("Fiyat");
    yazdir("0,25"); // in the place of the price that stands there
    kaydet("Fiyat güncellendi.");
    // Rounded to the four places shown, the purchase price would be 0,1235. It stays 0.123456
    // because an untouched field is not written back.
    EXPECT_EQ(fiyatlar(id), (QStringList{"alis 1 TRY 0.123456 1", "satis 1 TRY 0.250000 1", "satis 1 USD 0.010000 0",
                                         "satis 2 TRY 0.220000 0"}));

    listede({"Satış Fiyatı"}, {"0,25"});
    pencere->bas("Fiyat");
    // An emptied field removes its own price only. The price in USD and the second sale price
    // stay.
    static_cast<QLineEdit *>(alan("Satış Fiyatı 1 (TL)"))->selectAll();
    alan("Satış Fiyatı 1 (TL)")->setFocus();
    tusla(Qt::Key_Delete);
    kaydet("Fiyat güncellendi.");
    EXPECT_EQ(fiyatlar(id), (QStringList{"alis 1 TRY 0.123456 1", "satis 1 USD 0.010000 0", "satis 2 TRY 0.220000 0"}));
}

TEST_F(StokListesi, aCardSavedAsPassiveIsNotPicked)
{
    EXPECT_TRUE(olunca([&] { return stoklarSaglayici(cihaz.kap()).yuklendi(); }));
    // The picker gives its result later: secim ends only when a card has been picked.
    const auto secim = stokSec(kabukta(), cihaz.kap());
    pencere->bas("Yeni Ürün Ekle");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Barkodlar"); }));
    doldur("Ürün Adı", "Eski Bal");
    // The new card starts as active, so one press makes it passive.
    pencere->bas("Aktif");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Yeni kayıt burada seçilemez; pasif olabilir."); }));
    // The card has been saved, but the picker stays open and waits for another choice.
    EXPECT_FALSE(secim.bitti());
}

TEST_F(StokListesi, anUnknownBarcodeBecomesANewCardInThePicker)
{
    EXPECT_TRUE(olunca([&] { return stoklarSaglayici(cihaz.kap()).yuklendi(); }));
    auto secim = stokSec(kabukta(), cihaz.kap());
    yazdir("8690000000024");
    pencere->bas("Yeni Ürün Ekle");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Barkodlar"); }));
    doldur("Ürün Adı", "Kestane Balı");
    tusla(Qt::Key_F9);
    // The barcode was typed only in the picker. That the saved card has it shows that the search
    // text was carried into the form.
    const auto secilen = bekle(std::move(secim));
    ASSERT_TRUE(secilen);
    EXPECT_EQ(secilen->metin("ad") + ' ' + secilen->metin("barkodlar"), "Kestane Balı 8690000000024");
}

// However an action is reached, the right is asked for.
TEST_F(Izleyen, changesNoStockCard)
{
    ac("/stok");
    EXPECT_EQ(satirlar({"Ort. Maliyet"}).join(""), "");
    tusla(Qt::Key_F2);
    reddedilir("Bu işlem için yetkiniz yok.");
    // The keys reach the actions without the buttons, so greying out a button is not enough and
    // each key must end in a refusal.
    satirda(0, Qt::Key_Return);
    reddedilir("Bu işlem için yetkiniz yok.");
    tusla(Qt::Key_Delete);
    reddedilir("Stok silme yetkiniz yok.");
    for (const char *ad : {"Fiyat", "Stok Hareketi", "Pasife Al"})
        EXPECT_FALSE(pencere->dugme(ad)->isEnabled()) << ad;

    (void)stokSec(kabukta(), cihaz.kap());
    EXPECT_FALSE(pencere->dugme("Yeni Ürün Ekle"));
}
