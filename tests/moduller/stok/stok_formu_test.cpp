/*
 * Fills in the product card form as a user would and checks what was saved. The StokFormu fixture
 * opens the form with kartAc and reads card, prices and pictures back from the device's database,
 * so the results do not rest on what the form displays. Some tests change the same card from
 * elsewhere while the form is open, to prove that saving writes only what the user touched. The
 * last test uses a different fixture, whose user is refused the form.
 */
#include "moduller/isyeri.h"

#include "moduller/stok/ekran/gorsel/stok_gorseli.h"
#include "moduller/stok/ekran/stok_formu.h"
#include "moduller/stok/stok_servisi.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/disari.h"

namespace {

class StokFormu : public Isyeri {
protected:
    Satir kart(const QString &ad) // as the lists have it; empty when there is not exactly one
    {
        Satirlar hepsi =
            bekle(cihaz.vt().okumaIsi([s = cihaz.durum().sirketId](VtDosyasi &d) { return stokSorgusu(d, s); }));
        hepsi.removeIf([&](const Satir &s) { return s.metin("ad") != ad; });
        return hepsi.size() == 1 ? hepsi[0] : Satir();
    }
    // An empty stok opens a new card, and aranan is a text to start it with. The result is dropped
    // because the test has to go on working in the open form.
    void kartAc(const Satir &stok, const QString &aranan = {})
    {
        (void)stokFormuAc(kabukta(), cihaz.kap(), stok, aranan);
        EXPECT_TRUE(Katman::acikMi(kabukta()));
    }
    QString yazan(const QString &etiket) const { return static_cast<QLineEdit *>(alan(etiket))->text(); }
    // One text for each live price: kind, number and currency, then the amount, then whether VAT
    // is included, as in "satis1TRY 249.900000 1". Sorting by that text puts alis before satis,
    // and EUR before TRY.
    QStringList fiyatlar(const Satir &stok)
    {
        QStringList sonuc;
        for (const Satir &s : bekle(cihaz.vt().oku("SELECT tur || fiyat_no || doviz_kod || ' ' || fiyat || ' ' ||"
                                                   " kdv_dahil FROM stok_fiyatlari WHERE stok_id = ? AND silindi = 0"
                                                   " ORDER BY 1",
                                                   {stok["id"]})))
            sonuc << s[0].toString();
        return sonuc;
    }
    // Leaves out deleted pictures, so a removed one shows as an empty result.
    Satirlar gorseller(const Satir &stok)
    {
        return bekle(
            cihaz.vt().oku("SELECT veri FROM stok_gorselleri WHERE stok_id = ? AND silindi = 0", {stok["id"]}));
    }
};

} // namespace

TEST_F(StokFormu, aNewProductIsScannedPricedAndPhotographed)
{
    const QString dosya = klasor.filePath("bal.png");
    QImage(800, 1200, QImage::Format_RGB32).save(dosya);
    // Stands in for the file dialog and hands over the path at once. The former function is kept
    // in onceki and put back after the save.
    const auto onceki =
        std::exchange(disDunya.dosyaSec, [=](QPointer<QWidget>, DosyaIstegi) -> Gorev<QString> { co_return dosya; });

    kartAc({});
    pencere->bas("Görsel Seç");
    doldur("Ürün Adı", "Çam Balı 850 g");
    // The barcode must go to the barcodes and leave no digits behind the name; otherwise the card
    // could not be found by this name after the save.
    okut("8690000000017"); // with the cursor behind the name
    tusla(Qt::Key_Tab);
    okut("8690000000024");
    okut("8690000000017"); // once more
    sec("KDV Oranı", "%1");
    sec("2. Birim", "Koli");
    // This button appears once the picture is set, so the wait makes sure that the picture chosen
    // at the start is there before anything is saved.
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Değiştir"); }));
    // A second unit without a factor is refused, and the form stays open with what was entered.
    tusla(Qt::Key_F9);
    EXPECT_TRUE(pencere->yaziyor("2. Birim Çarpanı boş olamaz."));
    doldur("2. Birim Çarpanı", "12");
    doldur("Kritik Stok Seviyesi", "2,125");
    doldur("Satış Fiyatı 1 (TL)", "249,90");
    pencere->bas("Satış Fiyatı 1 (TL), KDV dahil");
    pencere->bas("Döviz kullan");
    doldur("Satış Fiyatı (USD)", "7"); // does not count with the next choice
    sec("Döviz Birimi", "EUR");
    doldur("Satış Fiyatı (EUR)", "6,5");
    doldur("Alış Fiyatı (EUR)", "4,1234");
    kaydet("Stok kaydedildi.");
    disDunya.dosyaSec = onceki;

    const Satir bal = kart("Çam Balı 850 g");
    EXPECT_EQ(bal.metin("kod"), "ST00063"); // the next one
    EXPECT_EQ(bal.metin("barkodlar"), "8690000000017 8690000000024");
    EXPECT_EQ(bal.metin("birim2") + bal.metin("birim2_carpan"), "Koli12.000000");
    EXPECT_EQ(bal.metin("kdv_orani"), "1.00");
    EXPECT_EQ(bal.metin("kritik_seviye"), "2.1250");
    // Only the TL price had its VAT box pressed, so it alone ends in 1. The 7 typed for USD is
    // gone, because the currency was changed before the save.
    EXPECT_EQ(fiyatlar(bal), (QStringList{"alis1EUR 4.123400 0", "satis1EUR 6.500000 0", "satis1TRY 249.900000 1"}));
    ASSERT_EQ(gorseller(bal).size(), 1);
    // 800 x 1200 is scaled to a height of 400, and the width follows: 800 * 400 / 1200 = 266.67,
    // rounded to 267.
    EXPECT_EQ(gorselCoz(gorseller(bal)[0].metin("veri")).size(), QSize(267, 400));

    kartAc(bal);
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Kaldır"); }));
    pencere->bas("Kaldır");
    EXPECT_TRUE(pencere->dugme("Görsel Seç"));
    kaydet("Stok kaydedildi.");
    EXPECT_EQ(gorseller(bal).size(), 0);
}

// The existing card is passive and the name is typed in lower case, and still it must be
// recognised. The number of cards may grow only after the second, explicit button.
TEST_F(StokFormu, aSecondCardOfTheSameGoodsIsMadeOnlyWhenSomebodyMeansIt)
{
    const auto sayi = [this] { return bekle(cihaz.vt().oku("SELECT id FROM stoklar")).size(); };
    const auto once = sayi();
    const Satir kart = bekle(cihaz.vt().oku("SELECT kod, ad FROM stoklar WHERE silindi = 0"))[0];
    bekle(cihaz.vt().isle([](VtDosyasi &d) { d.yaz("UPDATE stoklar SET aktif = 0"); }));
    kartAc({});
    doldur("Ürün Adı", kart.metin("ad").toLower());
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Bu kart zaten var"); }));
    EXPECT_TRUE(pencere->yaziyor(kart.metin("kod") + " · " + kart.metin("ad") +
                                 " (pasif) kayıtlı. İkinci bir kart açılırsa hareketler ikisine dağılır ve sonradan "
                                 "birleştirilemez.\n\nYine de yeni kart açılsın mı?"));
    EXPECT_EQ(sayi(), once);
    pencere->bas("Yine de kaydet");
    EXPECT_TRUE(olunca([&] { return sayi() == once + 1; }));
}

TEST_F(StokFormu, onlyWhatTheUserChangedIsWritten)
{
    const QString sirketId = cihaz.durum().sirketId;
    const QString id = servis.oku("SELECT id FROM stoklar WHERE silindi = 0 ORDER BY kod")[0].metin("id");
    // The prices get more decimals than the form shows: 1.234567 appears as 1,2346. If the form
    // wrote back an untouched field, the lost digits would show in the comparison at the end.
    servis.guncelle("stoklar", id, {{"ad", "Deneme"}, {"kdv_orani", "18.00"}, {"kritik_seviye", "5.0000"}});
    for (const Satir &f : servis.oku("SELECT id, tur, fiyat_no FROM stok_fiyatlari WHERE stok_id = '" + id.toUtf8() +
                                     "' AND silindi = 0"))
        servis.guncelle("stok_fiyatlari", f.metin("id"),
                        {{"fiyat", f.metin("tur") == "alis" ? "1.234567" : "2.345678"}, {"kdv_dahil", 1}});
    EXPECT_TRUE(cihaz.esitle());
    const Satir once = kart("Deneme");
    const QStringList eskiFiyatlar = fiyatlar(once);

    kartAc(once);
    EXPECT_TRUE(olunca([&] { return yazan("Alış Fiyatı 1 (TL)") == "1,2346"; }));
    doldur("Alış Fiyatı 1 (TL)", "9,5");
    // Merely passing through a price field must not count as a change to it.
    alan("Satış Fiyatı 1 (TL)")->setFocus(); // and nothing more
    alan("Barkodlar")->setFocus();
    QCoreApplication::processEvents();
    okut("8690000000031");

    // Meanwhile the server gets a new critical level and another barcode. The save must keep the 7
    // and put its own barcode beside the new one, instead of writing back the state in which the
    // form was opened.
    servis.guncelle("stoklar", id, {{"kritik_seviye", "7.0000"}});
    servis.ekle("stok_barkodlari", {{"stok_id", id}, {"barkod", "8690000000048"}, {"birim", "Adet"}});
    EXPECT_TRUE(cihaz.esitle());
    kaydet("Stok kaydedildi.");

    const Satir sonra = kart("Deneme");
    EXPECT_EQ(sonra.metin("kritik_seviye"), "7.0000");
    EXPECT_EQ(sonra.metin("kdv_orani"), "18.00");
    EXPECT_EQ(sonra.metin("barkodlar"), once.metin("barkodlar") + " 8690000000048 8690000000031");
    QStringList beklenen = eskiFiyatlar;
    // replaceInStrings changes beklenen itself and returns it, so the edited purchase price is the
    // only difference allowed.
    EXPECT_EQ(beklenen.replaceInStrings("alis1TRY 1.234567 1", "alis1TRY 9.500000 1"), fiyatlar(sonra));
}

// One Tab leads from the selling price straight to the purchase price, but on the way back the VAT
// box is a stop, hence two Backtabs. Typing then replaces the 100 with 120, and the box stays
// unticked.
TEST_F(StokFormu, tabLeadsFromPriceToPrice)
{
    kartAc({});
    doldur("Ürün Adı", "Çay");
    doldur("Satış Fiyatı 1 (TL)", "100");
    tusla(Qt::Key_Tab);
    yazdir("60");
    tusla(Qt::Key_Backtab);
    tusla(Qt::Key_Backtab); // on "KDV dahil"
    yazdir("120");
    kaydet("Stok kaydedildi.");
    EXPECT_EQ(fiyatlar(kart("Çay")), (QStringList{"alis1TRY 60.000000 0", "satis1TRY 120.000000 0"}));
}

// The form still shows 10 when the price becomes 12 elsewhere. The user only ticks the VAT box, so
// the save must add the tick to the 12 and not bring back the 10.
TEST_F(StokFormu, theChoiceOfVatKeepsAPriceThatChangedMeanwhile)
{
    const QString id = bekle(stokServisiSaglayici(cihaz.kap())
                                 .kartKaydet({.alanlar = {{"ad", "Pekmez"}, {"birim", "Adet"}},
                                              .fiyatlar = {{.tur = "satis", .fiyat = Ondalik(10)}}}));
    const Satir pekmez = kart("Pekmez");
    kartAc(pekmez);
    EXPECT_TRUE(olunca([&] { return yazan("Satış Fiyatı 1 (TL)") == "10,0000"; }));
    bekle(stokServisiSaglayici(cihaz.kap()).fiyatGuncelle(id, {{.tur = "satis", .fiyat = Ondalik(12)}}));
    pencere->bas("Satış Fiyatı 1 (TL), KDV dahil");
    kaydet("Stok kaydedildi.");
    EXPECT_EQ(fiyatlar(pekmez), QStringList{"satis1TRY 12.000000 1"});
}

TEST_F(StokFormu, aRefusedCardStaysOpenAndIsSavedOnce)
{
    const Satir baska = bekle(cihaz.vt().oku("SELECT b.barkod, s.ad FROM stok_barkodlari b"
                                             " JOIN stoklar s ON s.id = b.stok_id WHERE b.silindi = 0"))[0];
    // The text handed over is a barcode, so it must fill the barcode field and leave the name
    // empty.
    kartAc({}, baska.metin("barkod"));
    EXPECT_EQ(yazan("Barkodlar"), baska.metin("barkod"));
    EXPECT_EQ(yazan("Ürün Adı"), "");
    doldur("Ürün Adı", "Reçel");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor(
            QString("%1 barkodu \"%2\" stoğunda kullanılıyor.").arg(baska.metin("barkod"), baska.metin("ad")));
    }));
    EXPECT_TRUE(Katman::acikMi(kabukta()));
    alan("Barkodlar")->setFocus();
    QCoreApplication::processEvents(); // it is ready for a further one; he replaces all of them
    // Semicolon, comma and space all separate barcodes here. The final check also proves that the
    // refused attempt left no card behind, because kart returns an empty row when two cards share
    // the name.
    doldur("Barkodlar", "8690000000055;8690000000062, 8690000000079");
    kaydet("Stok kaydedildi.");
    EXPECT_EQ(kart("Reçel").metin("barkodlar"), "8690000000055 8690000000062 8690000000079");
}

// Neither a new nor an existing card may open. A refused call finishes without a form, so its
// result can be awaited here, unlike in kartAc.
TEST_F(Izleyen, opensNoStockCard)
{
    for (const Satir &stok : {Satir(), Satir({{"id", "x"}, {"ad", "Elma"}})}) {
        EXPECT_FALSE(bekle(stokFormuAc(kabukta(), cihaz.kap(), stok)));
        reddedilir("Bu işlem için yetkiniz yok.");
    }
}
