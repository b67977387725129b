/*
 * Checks the service that stores a model and makes its cards, straight against a database and
 * without a window. A test builds a model, has tumu list its combinations as a form would, and
 * passes it to kaydet, alone for a new model or with the row as it was opened for a change. The
 * results are read back from the tables for models, cards, barcodes and prices, and from the
 * outbox giden_kutusu. The index of an entry in yeniler follows the order of the combinations,
 * which several tests depend on.
 */
#include "moduller/stok/varyant/varyant_servisi.h"

#include "sirket.h"

namespace {
class VaryantServisiDeneme : public Sirket {
protected:
    // Untidy on purpose: spaces around code and names, a code in small letters and an attribute
    // without a name. The four combinations are, from index 0, S / Siyah, S / Kırmızı, M / Siyah
    // and M / Kırmızı.
    static VaryantModeli tisort()
    {
        VaryantModeli m{.kod = " tshirt ",
                        .ad = " Basic Tişört ",
                        .aciklama = "Pamuklu",
                        .ozellikler = {{"Beden", {"S", "M"}}, {" ", {"x"}}, {" Renk ", {"Siyah", "Kırmızı"}}}};
        return tumu(m);
    }
    static VaryantModeli tumu(VaryantModeli m) // a form offers every combination
    {
        // tisort has filled the list already, so a caller that adds a value and calls this again
        // would otherwise get the old entries twice.
        m.yeniler.clear();
        QList<Ozellik> adlilar = m.ozellikler;
        // An attribute without a name is no part of the product. Left in, its "x" would become a
        // further value in each combination.
        adlilar.removeIf([](const Ozellik &o) { return o.ad.trimmed().isEmpty(); });
        for (const QStringList &degerler : kombinasyonlar(adlilar))
            m.yeniler << YeniVaryant{.degerler = degerler};
        return m;
    }
    QStringList kartlar() { return defter("stoklar", "kod, ad"); }
    // The newest entry comes first by rowid. The outbox must hold at least one, as [0] is taken
    // unasked.
    QString ozet() { return bekle(v.oku("SELECT ozet FROM giden_kutusu ORDER BY rowid DESC"))[0].metin("ozet"); }

    VaryantServisi &servis = varyantServisiSaglayici(kap);
};
} // namespace

TEST_F(VaryantServisiDeneme, makesOneCardForEachChosenCombination)
{
    VaryantModeli m = tisort();
    m.birim = "Çift";
    m.kdvOrani = 10;
    m.satisFiyati = Ondalik::coz(u"100");
    m.alisFiyati = Ondalik::coz(u"40.5");
    m.yeniler[0].barkod = " 869 ";
    // A price of its own goes before the model's 100 and is stored with six decimals, as
    // 120.123457.
    m.yeniler[1].fiyat = Ondalik::coz(u"120.1234567");
    m.yeniler[2].secili = false;
    // The same barcode as entry 0 is no clash here, because entry 2 is not chosen.
    m.yeniler[2].barkod = "869"; // of a card that is not made
    const Satir model = satir("stok_modelleri", bekle(servis.kaydet(m)));

    EXPECT_EQ(model.metin("kod"), "TSHIRT");
    EXPECT_EQ(model.metin("ozellikler"),
              R"([{"ad":"Beden","degerler":["S","M"]},{"ad":"Renk","degerler":["Siyah","Kırmızı"]}])");
    // Each value adds at most six letters to the code, so Kırmızı becomes KIRMIZ. M / Siyah was
    // not chosen and is missing.
    EXPECT_EQ(kartlar(),
              (QStringList{"TSHIRT-S-SIYAH Basic Tişört S / Siyah", "TSHIRT-S-KIRMIZ Basic Tişört S / Kırmızı",
                           "TSHIRT-M-KIRMIZ Basic Tişört M / Kırmızı"}));
    // Index 2 is M / Kırmızı, as M / Siyah got no card.
    EXPECT_EQ(defter("stoklar", "birim, kdv_orani, aktif, webde_gorunsun, varyant")[2],
              R"(Çift 10.00 1 1 {"Beden":"M","Renk":"Kırmızı"})");
    EXPECT_EQ(defter("stok_barkodlari", "barkod, birim, carpan"), QStringList{"869 Çift 1"});
    // Each card has a sale row and a purchase row. The sale price counts as including tax, the
    // purchase price does not.
    EXPECT_EQ(defter("stok_fiyatlari", "tur, fiyat, kdv_dahil"),
              (QStringList{"satis 100.000000 1", "alis 40.500000 0", "satis 120.123457 1", "alis 40.500000 0",
                           "satis 100.000000 1", "alis 40.500000 0"}));
    EXPECT_EQ(ozet(), "Varyantlı ürün eklendi: Basic Tişört (3 yeni varyant)");
}

TEST_F(VaryantServisiDeneme, refusesWhatCannotBeAModel)
{
    ekle("stok_modelleri", {{"id", "eski"}, {"kod", "ESKI"}, {"ad", "Eski"}, {"ozellikler", "[]"}});
    ekle("stoklar", {{"id", "cay"}, {"kod", "CAY"}, {"ad", "Çay"}, {"birim", "Adet"}});
    ekle("stok_barkodlari", {{"id", "b"}, {"stok_id", "cay"}, {"barkod", "111"}});
    // Each case spoils a fresh model in one way and names the message expected for it. Names and
    // codes are compared after tidying: "Renk" meets " Renk ", and "eski" meets the stored ESKI.
    const std::pair<std::function<void(VaryantModeli &)>, QString> durumlar[] = {
        {[](auto &m) { m.kod = " "; }, "Model kodu ve adı boş olamaz."},
        {[](auto &m) { m.ad.clear(); }, "Model kodu ve adı boş olamaz."},
        {[](auto &m) { m.ozellikler = {{" ", {"S"}}}; }, "En az bir özellik girin (ör. Beden: S, M, L)."},
        {[](auto &m) { m.ozellikler[0].degerler.clear(); }, "\"Beden\" için en az bir değer yazın."},
        {[](auto &m) { m.ozellikler[0].degerler = {"S", "s", "S"}; }, "\"Beden\" değerlerinde tekrar var."},
        {[](auto &m) { m.ozellikler[0].ad = "Renk"; }, "Özellik adları tekrar edemez."},
        {[](auto &m) { m.yeniler[0].fiyat = -1; }, "Fiyat negatif olamaz."},
        {[](auto &m) { m.kod = "eski"; }, "Bu model kodu kullanılıyor."},
        {[](auto &m) { m.yeniler[0].barkod = m.yeniler[1].barkod = "222"; }, "Aynı barkod iki varyantta yazılmış."},
        {[](auto &m) {
             // Two faults at once: 222 is written twice and 111 belongs to another card. The
             // message about 111 is the one that is given.
             m.yeniler[0].barkod = m.yeniler[1].barkod = "222";
             m.yeniler[2].barkod = "111";
         },
         "111 barkodu \"Çay\" stoğunda kullanılıyor."},
        {[](auto &m) {
             // 1,002 sizes in two colours are 2,004. The list yeniler still holds four entries, so
             // the limit is counted from the attributes.
             for (int i = 0; i < 1000; ++i)
                 m.ozellikler[0].degerler << QString::number(i);
         },
         "Bu değerlerden 2.004 varyant çıkıyor; bir üründe en çok 2.000 olabilir."},
    };
    for (const auto &[boz, mesaj] : durumlar) {
        VaryantModeli m = tisort();
        boz(m);
        EXPECT_EQ(red(servis.kaydet(m)), mesaj);
    }
    // None of the refusals may leave a row; just the model and the card put in above are there.
    EXPECT_EQ(defter("stok_modelleri", "id"), QStringList{"eski"});
    EXPECT_EQ(kartlar().size(), 1);
}

TEST_F(VaryantServisiDeneme, aTakenCodeGrowsUntilItIsFree)
{
    const QString uzun = "ABCDEFGHIJKLMNOPQRST"; // with its values longer than a code may be
    for (const QString &kod :
         {QString("TSHIRT-S-SIYAH"), QString("TSHIRT-M-SIYAH"), QString("TSHIRT-M-SIYAH-1"), uzun + "-SIYAHX-SI"})
        ekle("stoklar", {{"id", kod}, {"kod", kod}, {"ad", "Eski"}, {"birim", "Adet"}});
    // A deleted card gives its code back, so TSHIRT-S-SIYAH can be used again.
    bekle(v.satirGuncelle("stoklar", "TSHIRT-S-SIYAH", {{"silindi", 1}}));
    bekle(servis.kaydet(tisort()));
    // Three of the cards put in above are still listed, so the new ones start at 3. For M / Siyah
    // both the code and the code with -1 are taken, and -2 is added to the latter.
    EXPECT_EQ(defter("stoklar", "kod").mid(3),
              (QStringList{"TSHIRT-S-SIYAH", "TSHIRT-S-KIRMIZ", "TSHIRT-M-SIYAH-1-2", "TSHIRT-M-KIRMIZ"}));

    // The code is cut at 30 characters, where both combinations end up as the taken "…-SIYAHX-SI".
    // A number needs room inside the 30, so two characters give way to -1 and then to -2.
    VaryantModeli m{.kod = uzun, .ad = "Uzun", .ozellikler = {{"a", {"Siyah x"}}, {"b", {"Siyah", "Sincap"}}}};
    bekle(servis.kaydet(tumu(m)));
    EXPECT_EQ(defter("stoklar", "kod").mid(7), (QStringList{uzun + "-SIYAHX--1", uzun + "-SIYAHX--2"}));
}

// Another device, or a form that was opened before, may have made the cards meanwhile.
TEST_F(VaryantServisiDeneme, aCombinationNeverGetsASecondCard)
{
    const QString id = bekle(servis.kaydet(tisort()));
    const Satir acilan = satir("stok_modelleri", id);
    VaryantModeli m = tisort();
    m.ozellikler[0].degerler << "L";
    // All six combinations are sent, but four have cards, so the summary counts two.
    bekle(servis.kaydet(tumu(m), acilan));
    EXPECT_EQ(ozet(), "Varyantlı ürün güncellendi: Basic Tişört (2 yeni varyant)");
    // The same list again, with the row as it was before the first change: nothing is added.
    bekle(servis.kaydet(tumu(m), acilan));
    EXPECT_EQ(kartlar().size(), 6);
}

TEST_F(VaryantServisiDeneme, onlyTheUsersChangesAreSaved)
{
    const QString id = bekle(servis.kaydet(tisort()));
    const Satir acilan = satir("stok_modelleri", id);
    const QString kart = bekle(v.oku("SELECT id FROM stoklar ORDER BY rowid"))[0].metin("id");
    bekle(v.satirGuncelle("stoklar", kart, {{"ad", "Elle yazılan"}}));
    // Stands for a change that arrived while the form was open. The variable acilan still holds
    // the older row.
    bekle(v.satirGuncelle("stok_modelleri", id, {{"ad", "Başka cihazın adı"}, {"ozellikler", "[]"}}));

    VaryantModeli m = tisort();
    m.yeniler.clear();
    m.aciklama = "Yeni açıklama";
    // Compared with acilan, just the description differs, so the other device's name and
    // attributes stay as they are.
    bekle(servis.kaydet(m, acilan));
    EXPECT_EQ(satir("stok_modelleri", id).metin("ad"), "Başka cihazın adı");
    EXPECT_EQ(satir("stok_modelleri", id).metin("ozellikler"), "[]");
    EXPECT_EQ(satir("stok_modelleri", id).metin("aciklama"), "Yeni açıklama");
    EXPECT_EQ(satir("stoklar", kart).metin("ad"), "Elle yazılan");

    m.ad = "Yazlık Tişört";
    // A new model name is a change by the user and goes to all four cards, over the name written
    // by hand too.
    bekle(servis.kaydet(m, acilan));
    EXPECT_EQ(defter("stoklar", "ad"), (QStringList{"Yazlık Tişört S / Siyah", "Yazlık Tişört S / Kırmızı",
                                                    "Yazlık Tişört M / Siyah", "Yazlık Tişört M / Kırmızı"}));
}

TEST_F(VaryantServisiDeneme, aFailingDiskLeavesNothingBehind)
{
    VaryantModeli m = tisort();
    m.yeniler[0].barkod = "869";
    m.satisFiyati = 100;
    // Lets a later step fail in each round until the save gets through, so the test need not know
    // how many steps there are.
    for (int n = 0;; ++n) {
        v.bozulacakIs = n;
        try {
            bekle(servis.kaydet(m));
            break;
        } catch (const VeritabaniHatasi &) {
            // Wherever the save broke off, neither the model nor a card, barcode, price or outbox
            // entry may remain.
            for (const char *tablo : {"stok_modelleri", "stoklar", "stok_barkodlari", "stok_fiyatlari"})
                EXPECT_EQ(defter(tablo, "id"), QStringList()) << n;
            EXPECT_EQ(bekle(v.oku("SELECT * FROM giden_kutusu")).size(), 0) << n;
        }
    }
    // The loop leaves its last n set, so it is put back before the tables are read.
    v.bozulacakIs = -1;
    EXPECT_EQ(kartlar().size(), 4);
    // The whole save goes out as one entry, not as one for each card.
    EXPECT_EQ(bekle(v.oku("SELECT * FROM giden_kutusu")).size(), 1);
}

TEST_F(VaryantServisiDeneme, aModelIsDeletedAfterItsCards)
{
    const QString id = bekle(servis.kaydet(tisort()));
    const Satir model = satir("stok_modelleri", id);
    EXPECT_EQ(red(servis.sil(model)), "Bu modele bağlı varyant kartları var; önce onları silin.");
    bekle(v.isle([](VtDosyasi &d) { d.yaz("UPDATE stoklar SET silindi = 1"); }));
    bekle(servis.sil(model));
    // A form opened before the deletion must not bring the model back.
    EXPECT_EQ(red(servis.kaydet(tisort(), model)), "Varyantlı ürün bulunamadı; bu arada silinmiş olabilir.");
    EXPECT_EQ(defter("stok_modelleri", "id"), QStringList());
}
