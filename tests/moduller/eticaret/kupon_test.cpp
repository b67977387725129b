/*
 * Checks how a coupon is put into words and how the coupon screen creates, edits and deletes one.
 * The first test calls the functions for value, details and state directly with a fixed day. The
 * others work the screen and compare it with what a second client reads, while answers get lost or
 * somebody else changes the same data. Users without the right to change anything see the list
 * only.
 */
#include "moduller/eticaret/kupon.h"
#include "moduller/isyeri.h"
#include "ortak/json_listesi.h"

TEST(Kupon, tellsWhatItGivesWhenAndHowOften)
{
    // The day is handed to durumu(), so the expected states don't change with the calendar.
    const QDate bugun(2026, 9, 5);
    using enum kupon::Durum;
    // The cases sit on the edges: an end on 2026-09-05 is the day itself and still aktif, while
    // 2026-09-04 is suresiDoldu. A minimum of 0 isn't mentioned, a discount of 0 gives no text,
    // and the active flag may come as a number or as a bool.
    const struct {
        QJsonObject kupon;
        const char *deger;
        const char *ayrinti;
        kupon::Durum durum;
    } ornekler[] = {
        {{{"tur", "yuzde"}, {"deger", "10.00"}, {"min_tutar", "0"}, {"kullanilan", 3}, {"aktif", 1}},
         "%10 indirim",
         "Süresiz · Kullanım: 3",
         aktif},
        {{{"tur", "yuzde"}, {"deger", "12.5"}, {"ucretsiz_kargo", 1}, {"bitis", "2026-09-05"}, {"aktif", true}},
         "%12,50 indirim · kargo bedava",
         "… – 05.09.2026 · Kullanım: 0",
         aktif},
        {{{"tur", "tutar"},
          {"deger", "50"},
          {"min_tutar", "1250"},
          {"sinir", 100},
          {"kisi_basi", true},
          {"aciklama", "Instagram"},
          {"baslangic", "2025-06-01"},
          {"aktif", 0}},
         "50,00 TL indirim · 1.250,00 TL ve üzeri",
         "Instagram · 01.06.2025 – … · Kullanım: 0 / 100 · kişi başı 1 kez",
         pasif},
        {{{"tur", "tutar"}, {"deger", "0"}, {"bitis", "2026-09-04"}, {"aktif", 1}},
         "",
         "… – 04.09.2026 · Kullanım: 0",
         suresiDoldu},
    };
    for (const auto &o : ornekler) {
        EXPECT_EQ(kupon::degeri(o.kupon), o.deger);
        EXPECT_EQ(kupon::ayrintilari(o.kupon), o.ayrinti);
        EXPECT_EQ(kupon::durumu(o.kupon, bugun), o.durum) << o.ayrinti;
    }
}

namespace {
void kuponEkle(DenemeServisi &servis, const QString &kod, QJsonObject veri = {})
{
    veri["kod"] = kod;
    // Fills in 10 percent only where the caller gave nothing, so a test names just the fields it
    // is about.
    for (const auto &[alan, deger] : {std::pair("tur", "yuzde"), {"deger", "10"}})
        if (!veri.contains(alan))
            veri[alan] = deger;
    veri["aktif"] = true;
    servis.baskaCihaz("POST", "eticaret/kupon", veri);
}

class Kuponlar : public Isyeri {
protected:
    QList<QJsonObject> kuponlar() { return nesneler(servis.baskaCihaz("GET", "eticaret/kupon")["kuponlar"]); }
    void ekranAc(const QString &gorulen)
    {
        rotaAc(kabukta(), "/eticaret/kuponlar");
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor(gorulen); }));
    }
    // Returns the outcome instead of asserting it, so that an ASSERT_TRUE in the test itself can
    // end the test.
    bool kapandi() const
    {
        return olunca([&] { return !Katman::acikMi(kabukta()); });
    }
};

class KuponaBakan : public Izleyen {};
} // namespace

TEST_F(Kuponlar, aNewOneIsMadeOnceThoughNobodyHeardOfIt)
{
    ekranAc("Henüz kupon yok");
    pencere->bas("İlk kuponu oluştur");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Kupon kodunu yazın."); }));
    doldur("Kupon kodu", " HOSGELDIN ");
    doldur("İndirim oranı (%)", "12,5");
    // The point separates thousands and the comma decimals, so "1,000" and "1.5" are no whole
    // numbers here, whereas "1.000" below is stored as 1000.
    for (const char *sinir : {"10 kez", "1,000", "1.5"}) {
        doldur("Toplam kullanım sınırı", sinir);
        tusla(Qt::Key_F9);
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Bir tam sayı yazın."); })) << sinir;
        // A valid number in between clears the message, so each round has to bring it up anew.
        doldur("Toplam kullanım sınırı", "1");
    }
    EXPECT_TRUE(kuponlar().isEmpty());
    doldur("Toplam kullanım sınırı", "1.000");
    servis.kusurVer("eticaret/kupon", Kusur::yanitsizKapat);
    tusla(Qt::Key_F9);
    // The coupon exists now, but the form doesn't know it and stays open.
    ASSERT_TRUE(olunca([&] { return kuponlar().size() == 1 && pencere->dugme("Kaydet")->isEnabled(); }));
    doldur("Başlangıç", "02.09.2026");
    doldur("Bitiş", "01.09.2026");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Bitiş tarihi başlangıçtan önce olamaz."); }));
    for (const char *gun : {"Başlangıç", "Bitiş"}) {
        doldur(gun, "");
        tusla(Qt::Key_Delete);
    }
    // Even with another code, the next save has to change the coupon from the lost answer. Taken
    // as new, it would leave two.
    doldur("Kupon kodu", "HOSGELDIN10"); // corrected meanwhile
    tusla(Qt::Key_F9);
    ASSERT_TRUE(kapandi());
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("%12,50 indirim"); }));
    EXPECT_TRUE(pencere->yaziyor("Kuponlar (1)"));
    EXPECT_TRUE(pencere->yaziyor("Süresiz · Kullanım: 0 / 1000 · kişi başı 1 kez"));
    ASSERT_EQ(kuponlar().size(), 1);
    EXPECT_EQ(kuponlar()[0]["kod"], "HOSGELDIN10");
    EXPECT_EQ(kuponlar()[0]["sinir"], 1000);
    EXPECT_EQ(kuponlar()[0]["ucretsiz_kargo"], 0);
}

TEST_F(Kuponlar, whatTheServiceRefusesCanBeMended)
{
    kuponEkle(servis, "YAZ", {{"bitis", "2026-08-31"}, {"min_tutar", "500"}, {"aciklama", "Plaj"}});
    ekranAc("%10 indirim · 500,00 TL ve üzeri");
    // Changed after the list was loaded, so the row on the screen is out of date. The form has to
    // start from the new description, or saving it would bring "Plaj" back.
    QJsonObject kupon = kuponlar()[0]; // somebody else writes on it
    kupon["aciklama"] = "Plaj ve havuz";
    servis.baskaCihaz("POST", "eticaret/kupon", kupon);
    for (auto *y : pencere->findChildren<QLabel *>())
        if (y->text().startsWith("%10 indirim"))
            QTest::mouseClick(y, Qt::LeftButton); // anywhere on the row
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    // The start now lies a day after the end of 31 August. The refusal keeps the form open, and
    // emptying the end date mends it.
    doldur("Başlangıç", "01.09.2026");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Bitiş tarihi başlangıçtan önce olamaz."); }));
    // Changing the kind replaces the field for the rate with one for an amount in TL.
    sec("İndirim türü", "Tutar");
    doldur("İndirim tutarı (TL)", "1.500");
    doldur("Bitiş", "");
    tusla(Qt::Key_Delete);
    tusla(Qt::Key_F9);
    ASSERT_TRUE(kapandi());
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("1.500,00 TL indirim · 500,00 TL ve üzeri"); }));
    EXPECT_TRUE(pencere->yaziyor("Plaj ve havuz · 01.09.2026 – … · Kullanım: 0"));
    EXPECT_EQ(kuponlar().size(), 1);
}

TEST_F(Kuponlar, oneIsDeletedAndTheListFollowsTheService)
{
    kuponEkle(servis, "BIR");
    kuponEkle(servis, "IKI");
    ekranAc("Kuponlar (2)");
    kuponEkle(servis, "UC"); // by somebody else
    pencere->bas("Sil");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("BIR silinsin mi? Kullanılmış siparişler etkilenmez."); }));
    pencere->bas("Sil");
    // "Kuponlar (2)" was on the screen from the start, so the text alone proves nothing. The
    // service's count and the closed dialog show that the deletion is through: three less BIR
    // leaves IKI and UC.
    EXPECT_TRUE(olunca([&] { return kuponlar().size() == 2 && !Katman::acikMi(kabukta()); }));
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Kuponlar (2)"); }));
    EXPECT_EQ(kuponlar()[0]["kod"], "UC");
}

TEST_F(KuponaBakan, nothingCanBeChangedWithoutTheRight)
{
    rotaAc(kabukta(), "/eticaret/kuponlar");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Henüz kupon yok"); }));
    // The button of the empty list is missing altogether, while the one for a new coupon is there
    // but disabled.
    EXPECT_FALSE(pencere->dugme("İlk kuponu oluştur"));
    EXPECT_FALSE(pencere->dugme("Yeni Kupon")->isEnabled());
    kuponEkle(servis, "BIR");
    // The key must not get round the disabled button.
    tusla(Qt::Key_F2);
    EXPECT_FALSE(Katman::acikMi(kabukta()));
}
