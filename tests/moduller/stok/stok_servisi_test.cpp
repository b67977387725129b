/*
 * Tests the service that saves, prices and deletes stock cards, directly against the database. A
 * save takes the parts of a card that the caller gives (fields, barcodes, prices, picture) and,
 * for an existing card, the row as it was opened, so that changes made elsewhere in the meantime
 * survive. The tests look at the stored rows and at the outgoing box, where the changes wait as
 * packages. For refusals they compare the message and then check that nothing was written.
 */
#include "moduller/stok/stok_servisi.h"

#include "moduller/stok/recete_servisi.h"
#include "stok_denemesi.h"

namespace {
class StokServisiDeneme : public StokDenemesi {
protected:
    // A line reads type, price number, currency, price, VAT flag: "satis 1 TRY 12.500000 1" is the
    // first sale price in lira with VAT included.
    QStringList fiyatlar() { return defter("stok_fiyatlari", "tur, fiyat_no, doviz_kod, fiyat, kdv_dahil"); }

    StokServisi &servis = stokServisiSaglayici(kap);
};
} // namespace

TEST_F(StokServisiDeneme, aCardIsSavedWithAllThatBelongsToIt)
{
    const QString id = bekle(servis.kartKaydet({
        .alanlar = {{"ad", " Kiraz "}, {"birim", "Kg"}, {"kod", ""}},
        .barkodlar = " 869, ;870 869",
        .fiyatlar = {{.tur = "satis", .fiyat = o("12.5"), .kdvDahil = true}, {.tur = "alis", .fiyat = o("8")}},
        .gorsel = "cmVzaW0=",
    }));
    EXPECT_EQ(stok(id).metin("kod"), "ST001");
    EXPECT_EQ(defter("stok_barkodlari", "barkod, birim, carpan"), (QStringList{"869 Kg 1", "870 Kg 1"}));
    EXPECT_EQ(fiyatlar(), (QStringList{"satis 1 TRY 12.500000 1", "alis 1 TRY 8.000000 0"}));
    EXPECT_EQ(defter("stok_gorselleri", "veri"), QStringList{"cmVzaW0="});
    const Satirlar paketler = bekle(v.oku("SELECT ozet FROM giden_kutusu"));
    // Card, barcodes, prices and picture leave in one package, so no part of the card is sent
    // without the rest.
    ASSERT_EQ(paketler.size(), 1);
    EXPECT_EQ(paketler[0].metin("ozet"), "Stok eklendi: Kiraz");
}

TEST_F(StokServisiDeneme, aNewCardTakesAFreeCode)
{
    ekle("stoklar", {{"id", "eski"}, {"kod", "ST001"}, {"ad", "Aktarılan"}, {"birim", "Kg"}});
    const auto yeni = [](const char *kod) {
        return StokKarti{.alanlar = {{"ad", "Yeni"}, {"birim", "Kg"}, {"kod", kod}}};
    };
    // A code of blanks counts as none. ST001 is already taken by the card above, so the next free
    // one is ST002.
    EXPECT_EQ(stok(bekle(servis.kartKaydet(yeni(" ")))).metin("kod"), "ST002");
    EXPECT_EQ(stok(bekle(servis.kartKaydet(yeni(" i-1 ")))).metin("kod"), "I-1");
    EXPECT_EQ(red(servis.kartKaydet(yeni("i-1"))), "Bu stok kodu başka bir stokta kullanılıyor.");
}

TEST_F(StokServisiDeneme, refusesAnInvalidCard)
{
    ekle("stok_barkodlari", {{"id", "b"}, {"stok_id", "elma"}, {"barkod", "869"}});
    const StokFiyati dolar{.tur = "satis", .dovizKod = "USD", .fiyat = 1};
    // Each card breaks one rule. The one with the used barcode must stay last, because the check
    // after the loop takes the last case again.
    const std::pair<StokKarti, QString> durumlar[] = {
        {{.alanlar = {{"ad", "  "}, {"birim", "Kg"}}}, "Ürün adı boş olamaz."},
        {{.alanlar = {{"ad", "Nar"}}}, "Birim seçilmelidir."},
        {{.alanlar = {{"ad", "Nar"}, {"birim", "Kg"}, {"birim2", "Koli"}, {"birim2_carpan", "0.000000"}}},
         "İkinci birimin çarpanı sıfırdan büyük olmalıdır."},
        {{.alanlar = {{"ad", "Nar"}, {"birim", "Kg"}, {"doviz_kullan", 1}, {"doviz_kod", "TRY"}}},
         "Döviz birimi seçilmelidir."},
        {{.alanlar = {{"ad", "Nar"}, {"birim", "Kg"}}, .fiyatlar = {dolar}},
         "Döviz fiyatı girmek için döviz hesabını açın."},
        {{.alanlar = {{"ad", "Nar"}, {"birim", "Kg"}, {"kod", "N"}}, .barkodlar = "870 869"},
         "869 barkodu \"elma\" stoğunda kullanılıyor."},
    };
    for (const auto &[kart, mesaj] : durumlar)
        EXPECT_EQ(red(servis.kartKaydet(kart)), mesaj);
    // The message then marks the owner as passive, or the user would look for it in vain.
    bekle(v.satirGuncelle("stoklar", "elma", {{"aktif", 0}})); // no list offers it
    EXPECT_EQ(red(servis.kartKaydet(std::prev(std::end(durumlar))->first)),
              "869 barkodu \"elma (pasif)\" stoğunda kullanılıyor.");
    // The three cards of the fixture are still the only ones. In the last case 870 was free, yet
    // it was not written either, because 869 failed.
    EXPECT_EQ(defter("stoklar", "id").size(), 3);
    EXPECT_EQ(defter("stok_barkodlari", "barkod"), QStringList{"869"});
}

TEST_F(StokServisiDeneme, keepsWhatAnotherDeviceChangedMeanwhile)
{
    const auto barkod = [&](const char *barkod) {
        ekle("stok_barkodlari", {{"id", barkod}, {"stok_id", "elma"}, {"barkod", barkod}});
    };
    const auto fiyat = [&](const char *tur, const char *fiyat) {
        ekle("stok_fiyatlari", {{"id", tur}, {"stok_id", "elma"}, {"tur", tur}, {"fiyat", fiyat}, {"kdv_dahil", 1}});
    };
    barkod("1");
    barkod("2");
    barkod("3");
    fiyat("satis", "10.000000");
    // From here on acilan is the card as the user sees it, with the barcodes 1 2 3. What follows
    // happens on another device before he saves.
    const Satir acilan = stok("elma");

    bekle(v.satirSil("stok_barkodlari", "3"));
    barkod("4");
    fiyat("alis", "6.000000");
    bekle(v.satirGuncelle("stoklar", "elma", {{"kritik_seviye", "5.0000"}}));
    // Barcodes are compared with acilan and not with the table. 3 is in both the opened and the
    // saved text, so the user did not touch it and its deletion stands. 4 is unknown to him and
    // stays. The result is 1 4 5.
    bekle(servis.kartKaydet({.alanlar = {{"ad", "Elma"}},
                             .barkodlar = "1 3 5", // 2 removed, 5 added
                             .fiyatlar = {{.tur = "satis", .fiyat = 11}}},
                            acilan));
    EXPECT_EQ(stok("elma").metin("barkodlar"), "1 4 5");
    EXPECT_EQ(defter("stoklar", "kod, ad, kritik_seviye")[0], "ELMA Elma 5.0000");
    // No VAT choice was given with the new sale price, so the stored one stays at 1. The purchase
    // price from the other device is left alone.
    EXPECT_EQ(fiyatlar(), (QStringList{"satis 1 TRY 11.000000 1", "alis 1 TRY 6.000000 1"}));

    // The price alone is right for the card as it was opened, but no longer.
    bekle(v.satirGuncelle("stoklar", "elma", {{"doviz_kullan", 1}, {"doviz_kod", "USD"}}));
    const Satir dovizli = stok("elma");
    bekle(v.satirGuncelle("stoklar", "elma", {{"doviz_kullan", 0}}));
    const StokFiyati dolar{.tur = "satis", .dovizKod = "USD", .fiyat = 1};
    // The currency setting is checked on the card as it is stored now, even when only prices are
    // saved.
    EXPECT_EQ(red(servis.kartKaydet({.fiyatlar = {dolar}}, dovizli)), "Döviz fiyatı girmek için döviz hesabını açın.");

    bekle(v.satirGuncelle("stoklar", "elma", {{"silindi", 1}}));
    EXPECT_EQ(red(servis.kartKaydet({.alanlar = {{"ad", "Elma"}}}, acilan)),
              "Stok bulunamadı; bu arada silinmiş olabilir.");
}

TEST_F(StokServisiDeneme, aBarcodeThatHoldsABlankIsKeptWhole)
{
    ekle("stok_barkodlari", {{"id", "b"}, {"stok_id", "elma"}, {"barkod", "AB 12"}});
    const auto kaydet = [&](const char *barkodlar) {
        // The card is read again for each save, so the text is compared with the barcodes that it
        // has at that moment.
        bekle(servis.kartKaydet({.barkodlar = barkodlar}, stok("elma")));
        return defter("stok_barkodlari", "barkod");
    };
    // A blank separates barcodes, but a stored one that holds a blank is recognised in the text
    // first, so "AB 12" is not split into AB and 12.
    EXPECT_EQ(kaydet("AB 12 869"), (QStringList{"AB 12", "869"}));
    // Here "AB 12" no longer appears whole. It is removed, and AB is added as a new barcode after
    // the 869 that stayed.
    EXPECT_EQ(kaydet("AB 869"), (QStringList{"869", "AB"}));
}

TEST_F(StokServisiDeneme, aPriceChangeLeavesTheOtherPricesAlone)
{
    bekle(servis.fiyatGuncelle("elma", {{.tur = "alis", .fiyat = o("8.1234567"), .kdvDahil = true},
                                        {.tur = "satis", .fiyat = 10},
                                        {.tur = "satis", .fiyatNo = 2, .fiyat = 9}}));
    // Only the price is given, so the VAT flag of 1 from the first call stays.
    bekle(servis.fiyatGuncelle("elma", {{.tur = "alis", .fiyat = 7}}));
    // The list is taken as a whole: the valid 8 is not written because the price after it is
    // negative, and the sale price stays at 10.
    EXPECT_EQ(red(servis.fiyatGuncelle("elma", {{.tur = "satis", .fiyat = 8}, {.tur = "alis", .fiyat = -1}})),
              "Fiyat negatif olamaz.");
    EXPECT_EQ(fiyatlar(), (QStringList{"alis 1 TRY 7.000000 1", "satis 1 TRY 10.000000 0", "satis 2 TRY 9.000000 0"}));

    // Two devices have entered the same price: one remains, and removing it shows no older one.
    ekle("stok_fiyatlari", {{"id", "ikinci"}, {"stok_id", "elma"}, {"tur", "satis"}, {"fiyat", "99.000000"}});
    // An entry with neither price nor VAT choice removes that price. Every row with the same type,
    // number and currency has to go, or the 99 would appear once the 10 was gone.
    bekle(servis.fiyatGuncelle("elma", {{.tur = "satis"}, {.tur = "satis", .fiyatNo = 2}}));
    EXPECT_EQ(fiyatlar(), QStringList{"alis 1 TRY 7.000000 1"});
}

TEST_F(StokServisiDeneme, theChoiceOfVatAloneLeavesThePriceAsItIs)
{
    bekle(servis.fiyatGuncelle("elma", {{.tur = "satis", .fiyat = 10}}));
    // A new price without a VAT choice is sent with an explicit 0, so the receiver needn't assume
    // a default.
    EXPECT_TRUE(bekle(v.oku("SELECT islemler FROM giden_kutusu"))[0].metin("islemler").contains("\"kdv_dahil\":0"));
    // An entry with a VAT choice but no price changes the flag and keeps the amount. There is no
    // second sale price here, and the choice alone creates none.
    bekle(servis.fiyatGuncelle("elma",
                               {{.tur = "satis", .kdvDahil = true}, {.tur = "satis", .fiyatNo = 2, .kdvDahil = true}}));
    EXPECT_EQ(fiyatlar(), QStringList{"satis 1 TRY 10.000000 1"});
}

TEST_F(StokServisiDeneme, aCardHasOnePicture)
{
    const auto gorsel = [&](const char *veri) {
        bekle(servis.kartKaydet({.gorsel = veri}, stok("elma")));
        return defter("stok_gorselleri", "stok_id, veri");
    };
    EXPECT_EQ(gorsel(""), QStringList());
    // Removing a picture that isn't there changes nothing, so no package is sent.
    EXPECT_TRUE(bekle(v.oku("SELECT 1 FROM giden_kutusu")).isEmpty());
    EXPECT_EQ(gorsel("YQ=="), QStringList{"elma YQ=="});
    // A new picture takes the place of the old one; the table never lists two for the card.
    EXPECT_EQ(gorsel("Yg=="), QStringList{"elma Yg=="});
    EXPECT_EQ(gorsel(""), QStringList());
}

TEST_F(StokServisiDeneme, onlyACardThatNothingRefersToIsDeleted)
{
    const QString kullaniliyor = "Hareketi olan veya belgelerde kullanılan stok silinemez. Pasife alabilirsiniz.";
    bekle(hareketServisi.kaydet(hareket("1", "1")));
    // A single movement is enough to keep a card.
    EXPECT_EQ(red(servis.sil(stok("elma"))), kullaniliyor);
    ekle("belge_satirlari", {{"id", "s"},
                             {"belge_id", "b"},
                             {"sira", 1},
                             {"satir_tipi", "stok"},
                             {"stok_id", "armut"},
                             {"ad", "Armut"},
                             {"birim", "Kg"},
                             {"miktar", "1"},
                             {"net_fiyat", "1"},
                             {"ara_tutar", "1"},
                             {"girilen_fiyat", "1"},
                             {"kdv_orani", "1"},
                             {"kdv_tutar", "1"},
                             {"toplam", "1"}});
    // A document line protects its card just as a movement does, even though armut has no
    // movement.
    EXPECT_EQ(red(servis.sil(stok("armut"))), kullaniliyor);

    const QString id = bekle(servis.kartKaydet({.alanlar = {{"ad", "Reçel"}, {"birim", "Adet"}},
                                                .barkodlar = "869",
                                                .fiyatlar = {{.tur = "satis", .fiyat = 1}},
                                                .gorsel = "YQ=="}));
    bekle(receteServisiSaglayici(kap).kaydet(stok(id), {{"ayva", 1}}));
    // Being an ingredient protects a card. Having a recipe doesn't: the new card has one and is
    // deleted further down.
    EXPECT_EQ(red(servis.sil(stok("ayva"))), "Bu stok bir ürünün reçetesinde hammadde. Önce reçeteden çıkarın.");
    const char *et = R"({"yontem":"tek","baglar":{"armut":"%1"}})";
    ekle("ayarlar", {{"anahtar", "et_satis_yontemi"}, {"deger", QString(et).arg(id)}});
    // The setting links armut to the new card, so sales of armut are taken from its stock.
    // Deleting it would leave the link pointing to nothing.
    EXPECT_EQ(red(servis.sil(stok(id))), "Et parçalarının satışı bu kartın stokundan düşüyor; silinemez.");
    ekle("ayarlar", {{"anahtar", "et_satis_yontemi"}, {"deger", ""}});
    bekle(servis.sil(stok(id)));
    // What belongs to the card goes with it, so its barcode can be used by another card.
    for (const char *tablo : {"stok_barkodlari", "stok_fiyatlari", "stok_receteleri", "stok_gorselleri"})
        EXPECT_TRUE(defter(tablo, "id").isEmpty()) << tablo;
    // Another device can have added these without knowing that the card had gone.
    ekle("stok_receteleri", {{"id", "r"}, {"stok_id", id}, {"hammadde_id", "ayva"}, {"miktar", "1"}});
    ekle("stok_barkodlari", {{"id", "b"}, {"stok_id", id}, {"barkod", "869"}});
    bekle(receteServisiSaglayici(kap).kaydet(stok("ayva"), {{"elma", 1}}));
    // The leftover barcode row belongs to a deleted card, so it must not keep 869 from a new one.
    bekle(servis.kartKaydet({.alanlar = {{"ad", "Marmelat"}, {"birim", "Adet"}}, .barkodlar = "869"}));
    // The leftover recipe still names ayva as an ingredient, but its product is gone, so it no
    // longer protects ayva.
    bekle(servis.sil(stok("ayva")));
    EXPECT_EQ(defter("stoklar", "ad"), (QStringList{"elma", "armut", "Marmelat"}));
}
