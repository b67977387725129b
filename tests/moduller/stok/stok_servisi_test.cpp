#include "moduller/stok/stok_servisi.h"

#include "sirket.h"
#include "moduller/stok/stoklar.h"

using namespace Qt::StringLiterals;

namespace {
class StokServisiDeneme : public Sirket {
protected:
    StokServisiDeneme()
    {
        ekle("depolar", {{"id", "merkez"}, {"ad", "Merkez"}, {"varsayilan", 1}});
        ekle("depolar", {{"id", "sube"}, {"ad", "Şube"}});
        for (const char *id : {"elma", "armut", "ayva"})
            ekle("stoklar", {{"id", id}, {"kod", QString(id).toUpper()}, {"ad", id}, {"birim", "Kg"}});
        numaraBlogu("stok_kod", "ST");
        numaraBlogu("stok_hareketi", "SH");
    }

    QStringList hareketler()
    {
        return defter("stok_hareketleri",
                      "stok_id, depo_id, yon, miktar, birim_fiyat, tutar, maliyete_ekle, evrak_no, kaynak_tur");
    }
    QStringList fiyatlar() { return defter("stok_fiyatlari", "tur, fiyat_no, doviz_kod, fiyat, kdv_dahil"); }
    // The row that a form is opened with.
    Satir stok(const QString &id)
    {
        return bekle(v.okumaIsi([=](VtDosyasi &d) { return stokOku(d, "s1", id); }));
    }

    static Ondalik o(const char *metin) { return *Ondalik::coz(QString(metin)); }
    static StokHareketi hareket(const char *miktar, const char *fiyat, bool giris = true)
    {
        return {.stokId = u"elma"_s,
                .depoId = u"merkez"_s,
                .tarih = {2024, 5, 30},
                .giris = giris,
                .miktar = o(miktar),
                .birimFiyat = o(fiyat)};
    }

    StokServisi &servis = stokServisiSaglayici(kap);
};
} // namespace

// ---------------------------------------------------------------- cards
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
    ASSERT_EQ(paketler.size(), 1);
    EXPECT_EQ(paketler[0].metin("ozet"), "Stok eklendi: Kiraz");
}

TEST_F(StokServisiDeneme, aNewCardTakesAFreeCode)
{
    ekle("stoklar", {{"id", "eski"}, {"kod", "ST001"}, {"ad", "Aktarılan"}, {"birim", "Kg"}});
    const auto yeni = [](const char *kod) {
        return StokKarti{.alanlar = {{"ad", "Yeni"}, {"birim", "Kg"}, {"kod", kod}}};
    };
    EXPECT_EQ(stok(bekle(servis.kartKaydet(yeni(" ")))).metin("kod"), "ST002");
    EXPECT_EQ(stok(bekle(servis.kartKaydet(yeni(" i-1 ")))).metin("kod"), "I-1");
    EXPECT_EQ(red(servis.kartKaydet(yeni("i-1"))), "Bu stok kodu başka bir stokta kullanılıyor.");
}

TEST_F(StokServisiDeneme, refusesAnInvalidCard)
{
    ekle("stok_barkodlari", {{"id", "b"}, {"stok_id", "elma"}, {"barkod", "869"}});
    const StokFiyati dolar{.tur = "satis", .dovizKod = "USD", .fiyat = 1};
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
    const Satir acilan = stok("elma");

    bekle(v.satirSil("stok_barkodlari", "3"));
    barkod("4");
    fiyat("alis", "6.000000");
    bekle(v.satirGuncelle("stoklar", "elma", {{"kritik_seviye", "5.0000"}}));
    bekle(servis.kartKaydet({.alanlar = {{"ad", "Elma"}},
                             .barkodlar = "1 3 5", // 2 removed, 5 added
                             .fiyatlar = {{.tur = "satis", .fiyat = 11}}},
                            acilan));
    EXPECT_EQ(stok("elma").metin("barkodlar"), "1 4 5");
    EXPECT_EQ(defter("stoklar", "kod, ad, kritik_seviye")[0], "ELMA Elma 5.0000");
    EXPECT_EQ(fiyatlar(), (QStringList{"satis 1 TRY 11.000000 1", "alis 1 TRY 6.000000 1"}));

    // The price alone is right for the card as it was opened, but no longer.
    bekle(v.satirGuncelle("stoklar", "elma", {{"doviz_kullan", 1}, {"doviz_kod", "USD"}}));
    const Satir dovizli = stok("elma");
    bekle(v.satirGuncelle("stoklar", "elma", {{"doviz_kullan", 0}}));
    const StokFiyati dolar{.tur = "satis", .dovizKod = "USD", .fiyat = 1};
    EXPECT_EQ(red(servis.kartKaydet({.fiyatlar = {dolar}}, dovizli)), "Döviz fiyatı girmek için döviz hesabını açın.");

    bekle(v.satirGuncelle("stoklar", "elma", {{"silindi", 1}}));
    EXPECT_EQ(red(servis.kartKaydet({.alanlar = {{"ad", "Elma"}}}, acilan)),
              "Stok bulunamadı; bu arada silinmiş olabilir.");
}

TEST_F(StokServisiDeneme, aBarcodeThatHoldsABlankIsKeptWhole)
{
    ekle("stok_barkodlari", {{"id", "b"}, {"stok_id", "elma"}, {"barkod", "AB 12"}});
    const auto kaydet = [&](const char *barkodlar) {
        bekle(servis.kartKaydet({.barkodlar = barkodlar}, stok("elma")));
        return defter("stok_barkodlari", "barkod");
    };
    EXPECT_EQ(kaydet("AB 12 869"), (QStringList{"AB 12", "869"}));
    EXPECT_EQ(kaydet("AB 869"), (QStringList{"869", "AB"}));
}

TEST_F(StokServisiDeneme, aPriceChangeLeavesTheOtherPricesAlone)
{
    bekle(servis.fiyatGuncelle("elma", {{.tur = "alis", .fiyat = o("8.1234567"), .kdvDahil = true},
                                        {.tur = "satis", .fiyat = 10},
                                        {.tur = "satis", .fiyatNo = 2, .fiyat = 9}}));
    bekle(servis.fiyatGuncelle("elma", {{.tur = "alis", .fiyat = 7}}));
    EXPECT_EQ(red(servis.fiyatGuncelle("elma", {{.tur = "satis", .fiyat = 8}, {.tur = "alis", .fiyat = -1}})),
              "Fiyat negatif olamaz.");
    EXPECT_EQ(fiyatlar(), (QStringList{"alis 1 TRY 7.000000 1", "satis 1 TRY 10.000000 0", "satis 2 TRY 9.000000 0"}));

    // Two devices have entered the same price: one remains, and removing it shows no older one.
    ekle("stok_fiyatlari", {{"id", "ikinci"}, {"stok_id", "elma"}, {"tur", "satis"}, {"fiyat", "99.000000"}});
    bekle(servis.fiyatGuncelle("elma", {{.tur = "satis"}, {.tur = "satis", .fiyatNo = 2}}));
    EXPECT_EQ(fiyatlar(), QStringList{"alis 1 TRY 7.000000 1"});
}

TEST_F(StokServisiDeneme, theChoiceOfVatAloneLeavesThePriceAsItIs)
{
    bekle(servis.fiyatGuncelle("elma", {{.tur = "satis", .fiyat = 10}}));
    EXPECT_TRUE(bekle(v.oku("SELECT islemler FROM giden_kutusu"))[0].metin("islemler").contains("\"kdv_dahil\":0"));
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
    EXPECT_TRUE(bekle(v.oku("SELECT 1 FROM giden_kutusu")).isEmpty());
    EXPECT_EQ(gorsel("YQ=="), QStringList{"elma YQ=="});
    EXPECT_EQ(gorsel("Yg=="), QStringList{"elma Yg=="});
    EXPECT_EQ(gorsel(""), QStringList());
}

TEST_F(StokServisiDeneme, onlyACardThatNothingRefersToIsDeleted)
{
    const QString kullaniliyor = "Hareketi olan veya belgelerde kullanılan stok silinemez. Pasife alabilirsiniz.";
    bekle(servis.hareketKaydet(hareket("1", "1")));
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
    EXPECT_EQ(red(servis.sil(stok("armut"))), kullaniliyor);

    const QString id = bekle(servis.kartKaydet({.alanlar = {{"ad", "Reçel"}, {"birim", "Adet"}},
                                                .barkodlar = "869",
                                                .fiyatlar = {{.tur = "satis", .fiyat = 1}},
                                                .gorsel = "YQ=="}));
    bekle(servis.receteKaydet(stok(id), {{"ayva", 1}}));
    EXPECT_EQ(red(servis.sil(stok("ayva"))), "Bu stok bir ürünün reçetesinde hammadde. Önce reçeteden çıkarın.");
    bekle(servis.sil(stok(id)));
    for (const char *tablo : {"stok_barkodlari", "stok_fiyatlari", "stok_receteleri", "stok_gorselleri"})
        EXPECT_TRUE(defter(tablo, "id").isEmpty()) << tablo;
    bekle(servis.sil(stok("ayva")));
    EXPECT_EQ(defter("stoklar", "id"), (QStringList{"elma", "armut"}));
}

// ---------------------------------------------------------------- services
TEST_F(StokServisiDeneme, aServiceKeepsWhatTheFormDidNotChange)
{
    const auto hizmetler = [&] { return defter("hizmetler", "ad, fiyat, aktif"); };
    EXPECT_EQ(red(servis.hizmetKaydet({{"ad", " "}})), "Hizmet adı boş olamaz.");
    bekle(servis.hizmetKaydet({{"ad", "Nakliye"}, {"fiyat", "100.000000"}}));
    const Satir acilan = bekle(v.oku("SELECT * FROM hizmetler"))[0];
    bekle(v.satirGuncelle("hizmetler", acilan.metin("id"), {{"fiyat", "120.000000"}}));
    bekle(servis.hizmetKaydet({{"aktif", 0}}, acilan));
    EXPECT_EQ(hizmetler(), QStringList{"Nakliye 120.000000 0"});
    bekle(servis.hizmetSil(acilan));
    EXPECT_TRUE(hizmetler().isEmpty());
    EXPECT_EQ(red(servis.hizmetKaydet({{"aktif", 1}}, acilan)), "Hizmet bulunamadı; bu arada silinmiş olabilir.");
}

// ---------------------------------------------------------------- movements by hand
TEST_F(StokServisiDeneme, onlyGoodsThatComeInCountIntoCost)
{
    bekle(servis.hareketKaydet(hareket("1.5", "3.333333")));
    bekle(servis.hareketKaydet(hareket("0.5", "9", false)));
    StokHareketi dovizli = hareket("3", "2");
    dovizli.dovizKod = "USD";
    dovizli.kur = o("32.5");
    dovizli.evrakNo = " F-1 ";
    bekle(servis.hareketKaydet(dovizli));
    EXPECT_EQ(hareketler(), (QStringList{"elma merkez 1 1.5000 3.333333 5.00 1 SH001 manuel",
                                         "elma merkez -1 0.5000 9.000000 4.50 0 SH002 manuel",
                                         "elma merkez 1 3.0000 65.000000 195.00 1 F-1 manuel"}));
    EXPECT_EQ(defter("stok_hareketleri", "doviz_kod, doviz_kuru, doviz_fiyat"),
              (QStringList{"- - -", "- - -", "USD 32.500000 2.000000"}));
    EXPECT_EQ(stokMiktar(stok("elma")), o("4"));
    EXPECT_EQ(ortalamaMaliyet(stok("elma")), o("44.444444")); // 200 lira for 4.5
}

TEST_F(StokServisiDeneme, aMovementAgainstTheRulesUsesUpNoNumber)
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
        EXPECT_EQ(red(servis.hareketKaydet(h)), mesaj);
    ekle("ayarlar", {{"anahtar", "donem_kilit_tarihi"}, {"deger", "2024-05-30"}});
    EXPECT_TRUE(red(servis.hareketKaydet(hareket("1", "1"))).startsWith("30.05.2024 ve öncesi kilitli"));
    EXPECT_TRUE(hareketler().isEmpty());

    bekle(servis.hareketKaydet(degisik([](auto &h) { h.tarih = {2024, 6, 1}, h.birimFiyat = 0; })));
    EXPECT_EQ(hareketler(), QStringList{"elma merkez 1 1.0000 0.000000 0.00 1 SH001 manuel"});
}

TEST_F(StokServisiDeneme, aCorrectedMovementKeepsItsNumberAndTime)
{
    bekle(servis.hareketKaydet(hareket("5", "2")));
    Satir eski = bekle(v.oku("SELECT * FROM stok_hareketleri"))[0];
    EXPECT_EQ(eski.metin("tarih").size(), 19);
    bekle(v.satirGuncelle("stok_hareketleri", eski.metin("id"), {{"tarih", "2024-05-30 08:15:00"}}));

    StokHareketi h = hareket("4", "2", false);
    h.stokId = "armut";
    h.tarih = {2024, 6, 1};
    bekle(servis.hareketKaydet(h, eski));
    EXPECT_EQ(hareketler(), QStringList{"armut merkez -1 4.0000 2.000000 8.00 0 SH001 manuel"});
    EXPECT_EQ(defter("stok_hareketleri", "tarih"), QStringList{"2024-06-01 08:15:00"});

    // What the caller holds may be old: the record now belongs to an invoice.
    bekle(v.satirGuncelle("stok_hareketleri", eski.metin("id"), {{"kaynak_tur", "belge"}}));
    EXPECT_EQ(red(servis.hareketKaydet(h, eski)), "Belgeye bağlı hareket kendi belgesinden düzenlenir.");
    EXPECT_EQ(red(servis.hareketSil(eski)), "Sadece belgeye bağlı olmayan (manuel) hareket silinebilir.");
    bekle(v.satirGuncelle("stok_hareketleri", eski.metin("id"), {{"kaynak_tur", "manuel"}}));
    bekle(servis.hareketSil(eski));
    EXPECT_TRUE(hareketler().isEmpty());
    EXPECT_EQ(red(servis.hareketKaydet(h, eski)), "Hareket bulunamadı; bu arada silinmiş olabilir.");
}

// Two devices correct one movement: each one's change stays, and what follows from both is right.
TEST_F(StokServisiDeneme, ofAMovementOnlyWhatTheUserChangedIsWritten)
{
    bekle(servis.hareketKaydet(hareket("5", "2")));
    const QString id = bekle(v.oku("SELECT id FROM stok_hareketleri"))[0].metin("id");
    bekle(
        v.satirGuncelle("stok_hareketleri", id, {{"islem_turu", "devir"}, {"tutar", "9.90"}, {"aciklama", "Açılış"}}));
    const Satir acilan = satir("stok_hareketleri", id);
    const auto duzelt = [&](auto degistir) {
        StokHareketi h = hareketOku(acilan);
        degistir(h);
        bekle(servis.hareketKaydet(h, acilan));
        return defter("stok_hareketleri", "islem_turu, miktar, birim_fiyat, tutar, doviz_kod, aciklama")[0];
    };
    EXPECT_EQ(duzelt([](StokHareketi &h) { h.aciklama = "Raf"; }), "devir 5.0000 2.000000 9.90 - Raf");
    EXPECT_EQ(duzelt([](StokHareketi &h) { h.miktar = 4; }), "devir 4.0000 2.000000 8.00 - Raf");
    EXPECT_EQ(duzelt([](StokHareketi &h) { h.birimFiyat = 3; }), "devir 4.0000 3.000000 12.00 - Raf");
    EXPECT_EQ(duzelt([](StokHareketi &h) { h.dovizKod = "USD", h.kur = 30; }),
              "devir 4.0000 60.000000 240.00 USD Raf"); // with the price that he saw
}

// ---------------------------------------------------------------- counts
TEST_F(StokServisiDeneme, severalPeopleFillOneDraft)
{
    const auto satirlar = [](const QStringList &sayilanlar) {
        QList<SayimSatiri> sonuc;
        for (const QString &s : sayilanlar)
            sonuc << SayimSatiri{
                .stokId = s.section(' ', 0, 0), .ad = s.section(' ', 0, 0), .sayilan = s.section(' ', 1)};
        return sonuc;
    };
    const QString id = bekle(servis.sayimKaydet("Raf", "merkez", satirlar({"elma 3", "elma 1", "armut 4", "ayva 5"})));
    const Satir acilan = satir("sayim_taslaklari", id);
    const auto taslak = [&] {
        const Satir s = satir("sayim_taslaklari", id);
        QStringList sonuc{s.metin("ad"), s.metin("depo_id")};
        for (const SayimSatiri &satir : sayimSatirlari(s.metin("satirlar")))
            sonuc << satir.stokId + ' ' + satir.sayilan;
        return sonuc.join('|');
    };
    // Another one corrects the second apple, takes the pears away and counts cherries.
    bekle(servis.sayimKaydet("Raf", "sube", satirlar({"elma 3", "elma 2", "ayva 5", "kiraz 6"}), acilan));
    bekle(servis.sayimKaydet("Raf 7", "merkez", satirlar({"elma 8", "elma 1", "armut 4", "nar 9"}), acilan));
    EXPECT_EQ(taslak(), "Raf 7|sube|elma 8|elma 2|kiraz 6|nar 9");

    // Nobody's count gives way in silence.
    EXPECT_EQ(red(servis.sayimKaydet("Raf", "merkez", satirlar({"elma 4", "elma 1", "kiraz 1"}), acilan)),
              "Bu arada başka bir yerde de sayıldı: elma (8), kiraz (6). Miktarları denetleyip yeniden kaydedin.");
    EXPECT_EQ(taslak(), "Raf 7|sube|elma 8|elma 2|kiraz 6|nar 9");
}

TEST_F(StokServisiDeneme, aCountBringsTheWarehouseToWhatWasCounted)
{
    StokHareketi subede = hareket("100", "50");
    subede.depoId = "sube";
    bekle(servis.hareketKaydet(subede));
    bekle(servis.hareketKaydet(hareket("10", "2.5")));
    const QString id =
        bekle(servis.sayimKaydet(" Yıl sonu ", "merkez",
                                 {{.stokId = "elma", .ad = "Elma", .sayilan = "5"},
                                  {.stokId = "armut", .sayilan = "2"},
                                  {.stokId = "ayva", .sayilan = "0.000"},
                                  {.stokId = "elma", .ad = "Elma", .sayilan = "2.25"}, // on another shelf
                                  {.stokId = "silinmis", .sayilan = "5"}}));
    bekle(servis.hareketKaydet(hareket("1", "9", false))); // sold since the draft was saved
    EXPECT_EQ(bekle(servis.sayimIsle(id)), 2);
    EXPECT_EQ(hareketler().mid(3), (QStringList{"elma merkez -1 1.7500 2.500000 4.38 0 SH004 sayim",
                                                "armut merkez 1 2.0000 0.000000 0.00 0 SH004 sayim"}));
    EXPECT_EQ(defter("stok_hareketleri", "kaynak_id, aciklama").last(), id + " Sayım farkı: Yıl sonu");
    EXPECT_EQ(stokMiktar(stok("elma")), o("107.25"));

    EXPECT_EQ(red(servis.sayimIsle(id)), "Sayım bulunamadı veya zaten işlendi.");
    EXPECT_EQ(red(servis.sayimKaydet("Yıl sonu", "merkez", {}, satir("sayim_taslaklari", id))),
              "Sayım bulunamadı veya zaten işlendi.");
    EXPECT_EQ(red(servis.sayimSil({{"id", id}, {"durum", "taslak"}})), "İşlenmiş sayım silinemez.");
    EXPECT_EQ(hareketler().size(), 5);
    EXPECT_EQ(defter("sayim_taslaklari", "ad, durum"), QStringList{"Yıl sonu islendi"});
}

TEST_F(StokServisiDeneme, aCountThatCannotBeReadWritesNothing)
{
    bekle(servis.hareketKaydet(hareket("10", "2.5")));
    const QString id = bekle(servis.sayimKaydet("Raf", "merkez", {{.stokId = "elma", .sayilan = "10"}}));
    const std::pair<QString, QString> durumlar[] = {
        {"7,5", "2. satırın sayılan miktarı okunamadı: Elma"},
        {"-1", "2. satırın sayılan miktarı sıfırdan küçük olamaz: Elma"},
    };
    for (const auto &[sayilan, mesaj] : durumlar) {
        const QList<SayimSatiri> satirlar{{.stokId = "armut", .sayilan = "1"},
                                          {.stokId = "elma", .ad = "Elma", .sayilan = sayilan}};
        EXPECT_EQ(red(servis.sayimKaydet("Raf", "merkez", satirlar, satir("sayim_taslaklari", id))), mesaj);
        const QString json =
            R"([{"stok_id": "armut", "sayilan": "1"}, {"stok_id": "elma", "ad": "Elma", "sayilan": "%1"}])";
        ekle("sayim_taslaklari",
             {{"id", sayilan}, {"depo_id", "merkez"}, {"ad", "Başka"}, {"satirlar", json.arg(sayilan)}});
        EXPECT_EQ(red(servis.sayimIsle(sayilan)), mesaj) << "written by another program";
    }
    EXPECT_EQ(bekle(servis.sayimIsle(id)), 0);
    EXPECT_EQ(hareketler().size(), 1);

    // An empty warehouse can be deleted while a draft waits for it.
    const QString subede = bekle(servis.sayimKaydet("Şube", "sube", {{.stokId = "elma", .sayilan = "3"}}));
    bekle(v.satirGuncelle("depolar", "sube", {{"silindi", 1}}));
    EXPECT_EQ(red(servis.sayimIsle(subede)), "Depo bulunamadı; bu arada silinmiş olabilir.");
    EXPECT_EQ(hareketler().size(), 1);

    const auto kalemler = [](int adet) { return QList<SayimSatiri>(adet, {.stokId = "elma", .sayilan = "1"}); };
    EXPECT_EQ(red(servis.sayimKaydet(" ", "merkez", {})), "Sayım adı boş olamaz.");
    EXPECT_EQ(red(servis.sayimKaydet("Çok", "merkez", kalemler(501))), "Sayımda en çok 500 kalem olabilir.");
    const QString silinen = bekle(servis.sayimKaydet("Tam", "merkez", kalemler(500)));
    bekle(servis.sayimSil(satir("sayim_taslaklari", silinen)));
    EXPECT_EQ(red(servis.sayimIsle(silinen)), "Sayım bulunamadı veya zaten işlendi.");
}

// ---------------------------------------------------------------- recipes
TEST_F(StokServisiDeneme, recipesAreOneLevelDeep)
{
    const auto recete = [&] { return defter("stok_receteleri", "stok_id, hammadde_id, miktar, sira"); };
    bekle(servis.receteKaydet(stok("elma"), {{"armut", o("0.25")}}));
    const QStringList ilk{"elma armut 0.2500 1"};
    ekle("stoklar", {{"id", "eski"}, {"kod", "E"}, {"ad", "Eski"}, {"birim", "Kg"}, {"silindi", 1}});
    ASSERT_EQ(recete(), ilk);

    using Satirlari = QList<std::pair<QString, Ondalik>>;
    const std::tuple<const char *, Satirlari, QString> durumlar[] = {
        {"elma", Satirlari(51), "Bir reçetede en çok 50 hammadde olabilir."},
        {"elma", {{"elma", 1}}, "Ürün kendi reçetesinde hammadde olamaz."},
        {"elma", {{"ayva", 1}, {"ayva", 1}}, "Aynı hammadde reçetede iki kez olamaz; miktarı birleştirin."},
        {"elma", {{"yok", 1}}, "Hammadde bulunamadı."},
        {"elma", {{"eski", 1}}, "\"Eski\" silinmiş bir stok; hammadde olarak kullanılamaz."},
        {"elma", {{"ayva", o("0.00001")}}, "Reçete miktarı sıfırdan büyük olmalı ve en çok 4 ondalık içermelidir."},
        {"ayva", {{"elma", 1}}, "\"elma\" reçeteli bir ürün; hammadde olarak kullanılamaz."},
        {"armut", {{"ayva", 1}}, "Bu ürün \"elma\" reçetesinde hammadde; ona reçete eklenemez."},
    };
    for (const auto &[urun, satirlar, mesaj] : durumlar)
        EXPECT_EQ(red(servis.receteKaydet(stok(urun), satirlar)), mesaj);
    bekle(servis.receteKaydet(stok("armut"), {}));
    EXPECT_EQ(recete(), ilk);

    bekle(servis.receteKaydet(stok("elma"), {{"ayva", 2}, {"armut", 3}}));
    EXPECT_EQ(recete(), (QStringList{"elma armut 3.0000 2", "elma ayva 2.0000 1"})) << "what stays is the same row";
    bekle(servis.receteKaydet(stok("elma"), {}));
    EXPECT_TRUE(recete().isEmpty());
}
