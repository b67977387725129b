/*
 * Checks what saving, correcting and deleting stock movements through hareketServisi leaves in the
 * database. Each test builds a movement, hands it to the service and compares the stored row as
 * one line of text, so rounding, direction, document number and cost flag are checked together. A
 * correction also passes the row as the user opened it, which the service weighs against the row
 * stored now. Within a test the steps build on each other: later expectations rest on the rows
 * that earlier saves left.
 */
#include "moduller/stok/stok_hareket_servisi.h"

#include "stok_denemesi.h"

namespace {
class StokHareketServisiDeneme : public StokDenemesi {};
} // namespace

TEST_F(StokHareketServisiDeneme, onlyGoodsThatComeInCountIntoCost)
{
    // The amount is quantity times price rounded to two places: 1.5 × 3.333333 = 4.9999995 is
    // stored as 5.00.
    bekle(hareketServisi.kaydet(hareket("1.5", "3.333333")));
    bekle(hareketServisi.kaydet(hareket("0.5", "9", false)));
    // A foreign price is turned into lira by its rate: 2 × 32.5 = 65, then 3 × 65 = 195.00. The
    // price as entered stays in doviz_fiyat, and a document number given by hand is trimmed and
    // used instead of a generated one.
    StokHareketi dovizli = hareket("3", "2");
    dovizli.dovizKod = "USD";
    dovizli.kur = o("32.5");
    dovizli.evrakNo = " F-1 ";
    bekle(hareketServisi.kaydet(dovizli));
    EXPECT_EQ(hareketler(), (QStringList{"elma merkez 1 1.5000 3.333333 5.00 1 SH001 manuel",
                                         "elma merkez -1 0.5000 9.000000 4.50 0 SH002 manuel",
                                         "elma merkez 1 3.0000 65.000000 195.00 1 F-1 manuel"}));
    EXPECT_EQ(defter("stok_hareketleri", "doviz_kod, doviz_kuru, doviz_fiyat"),
              (QStringList{"- - -", "- - -", "USD 32.500000 2.000000"}));
    EXPECT_EQ(stokMiktar(stok("elma")), o("4"));
    EXPECT_EQ(ortalamaMaliyet(stok("elma")), o("44.444444")); // 200 lira for 4.5
}

TEST_F(StokHareketServisiDeneme, aMovementAgainstTheRulesUsesUpNoNumber)
{
    const auto degisik = [](auto degistir) {
        StokHareketi h = hareket("1", "1");
        degistir(h);
        return h;
    };
    const QString miktar = "Miktar sıfırdan büyük olmalı ve en çok 3 ondalık içermelidir.";
    const QString fiyat = "Birim fiyat negatif olamaz ve en çok 6 ondalık içerebilir.";
    const std::pair<StokHareketi, QString> durumlar[] = {
        {hareket("0", "1"), miktar},
        {hareket("1.2345", "1"), miktar},
        {hareket("1", "-1"), fiyat},
        {hareket("1", "0.1234567"), fiyat},
        {degisik([](auto &h) { h.dovizKod = "USD"; }), "Dövizli işlemde kur girilmelidir."},
        {degisik([](auto &h) { h.dovizKod = "USD", h.kur = 0; }), "Dövizli işlemde kur girilmelidir."},
        {degisik([](auto &h) { h.stokId = "yok"; }), "Stok bulunamadı; bu arada silinmiş olabilir."},
        {degisik([](auto &h) { h.depoId = "yok"; }), "Depo bulunamadı; bu arada silinmiş olabilir."},
    };
    for (const auto &[h, mesaj] : durumlar)
        EXPECT_EQ(red(hareketServisi.kaydet(h)), mesaj);
    // The lock includes its own day and all before it, so a movement with the default date is
    // refused while one of 1 June passes below.
    ekle("ayarlar", {{"anahtar", "donem_kilit_tarihi"}, {"deger", "2024-05-30"}});
    EXPECT_TRUE(red(hareketServisi.kaydet(hareket("1", "1"))).startsWith("30.05.2024 ve öncesi kilitli"));
    EXPECT_TRUE(hareketler().isEmpty());

    // A price of zero is valid, only a negative one is not. SH001 shows that none of the refused
    // saves above took a number.
    bekle(hareketServisi.kaydet(degisik([](auto &h) { h.tarih = {2024, 6, 1}, h.birimFiyat = 0; })));
    EXPECT_EQ(hareketler(), QStringList{"elma merkez 1 1.0000 0.000000 0.00 1 SH001 manuel"});
}

TEST_F(StokHareketServisiDeneme, aCorrectedMovementKeepsItsNumberAndTime)
{
    bekle(hareketServisi.kaydet(hareket("5", "2")));
    Satir eski = bekle(v.oku("SELECT * FROM stok_hareketleri"))[0];
    EXPECT_EQ(eski.metin("tarih").size(), 19);
    // eski was read before this change, so the 08:15:00 expected below has to come from the stored
    // row and not from what the caller passes.
    bekle(v.satirGuncelle("stok_hareketleri", eski.metin("id"), {{"tarih", "2024-05-30 08:15:00"}}));

    StokHareketi h = hareket("4", "2", false);
    h.stokId = "armut";
    h.tarih = {2024, 6, 1};
    bekle(hareketServisi.kaydet(h, eski));
    EXPECT_EQ(hareketler(), QStringList{"armut merkez -1 4.0000 2.000000 8.00 0 SH001 manuel"});
    EXPECT_EQ(defter("stok_hareketleri", "tarih"), QStringList{"2024-06-01 08:15:00"});

    // What the caller holds may be old: the record now belongs to an invoice.
    bekle(v.satirGuncelle("stok_hareketleri", eski.metin("id"), {{"kaynak_tur", "belge"}}));
    EXPECT_EQ(red(hareketServisi.kaydet(h, eski)), "Belgeye bağlı hareket kendi belgesinden düzenlenir.");
    EXPECT_EQ(red(hareketServisi.sil(eski)), "Sadece belgeye bağlı olmayan (manuel) hareket silinebilir.");
    bekle(v.satirGuncelle("stok_hareketleri", eski.metin("id"), {{"kaynak_tur", "manuel"}}));
    bekle(hareketServisi.sil(eski));
    EXPECT_TRUE(hareketler().isEmpty());
    EXPECT_EQ(red(hareketServisi.kaydet(h, eski)), "Hareket bulunamadı; bu arada silinmiş olabilir.");
}

// Two devices correct one movement: each one's change stays, and what follows from both is right.
TEST_F(StokHareketServisiDeneme, ofAMovementOnlyWhatTheUserChangedIsWritten)
{
    bekle(hareketServisi.kaydet(hareket("5", "2")));
    const QString id = bekle(v.oku("SELECT id FROM stok_hareketleri"))[0].metin("id");
    bekle(
        v.satirGuncelle("stok_hareketleri", id, {{"islem_turu", "devir"}, {"tutar", "9.90"}, {"aciklama", "Açılış"}}));
    const Satir acilan = satir("stok_hareketleri", id);
    // Each call starts from the same acilan, as a device would that has not seen the earlier
    // corrections.
    const auto duzelt = [&](auto degistir) {
        StokHareketi h = hareketOku(acilan);
        degistir(h);
        bekle(hareketServisi.kaydet(h, acilan));
        return defter("stok_hareketleri", "islem_turu, miktar, birim_fiyat, tutar, doviz_kod, aciklama")[0];
    };
    // The amount stays 9.90 although 5 × 2 is 10: it is worked out anew only when something it
    // depends on has changed.
    EXPECT_EQ(duzelt([](StokHareketi &h) { h.aciklama = "Raf"; }), "devir 5.0000 2.000000 9.90 - Raf");
    EXPECT_EQ(duzelt([](StokHareketi &h) { h.miktar = 4; }), "devir 4.0000 2.000000 8.00 - Raf");
    // The movement passed here still says 5 pieces, as in acilan, so the stored 4 stays and the
    // amount is 4 × 3 = 12.00.
    EXPECT_EQ(duzelt([](StokHareketi &h) { h.birimFiyat = 3; }), "devir 4.0000 3.000000 12.00 - Raf");
    // The rate is applied to the 2 in acilan, not to the stored 3: 2 × 30 = 60, and 4 × 60 =
    // 240.00.
    EXPECT_EQ(duzelt([](StokHareketi &h) { h.dovizKod = "USD", h.kur = 30; }),
              "devir 4.0000 60.000000 240.00 USD Raf"); // with the price that he saw
}
