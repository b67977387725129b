// Foreign money: its rates, and what the accounts owe of it.
#include "moduller/isyeri.h"

#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/doviz_bakiyeleri.h"
#include "moduller/doviz/ekran/kur_formu.h"
#include "ortak/bugun.h"

namespace {
class DovizEkranlari : public Isyeri {
protected:
    // A leading minus turns a debt into a credit: "-100.00" puts 0.00 in the debit column and
    // 100.00 in the credit column. Foreign and lira amounts are split separately. The result is
    // the id of the new account.
    QString hareket(const QString &unvan, const QString &doviz, const QString &dovizBorc, const QString &borc)
    {
        const QString cari = servis.ekle("cariler", {{"kod", unvan.left(1)}, {"unvan", unvan}, {"aktif", 1}});
        const auto taraf = [](const QString &tutar, bool borclu) {
            // For the debit side a negative amount gives 0.00, for the credit side a positive one
            // does; the other side gets the amount without its sign.
            return (tutar.startsWith('-') == borclu) ? QString("0.00") : QString(tutar).remove('-');
        };
        servis.ekle("cari_hareketleri", {{"cari_id", cari},
                                         {"tarih", "2026-12-01"},
                                         {"vade", "2026-12-01"},
                                         {"islem_turu", "evrak"},
                                         {"doviz_kod", doviz},
                                         {"doviz_borc", taraf(dovizBorc, true)},
                                         {"doviz_alacak", taraf(dovizBorc, false)},
                                         {"borc", taraf(borc, true)},
                                         {"alacak", taraf(borc, false)}});
        return cari;
    }
    bool rozet(const QString &metin) const
    {
        // Compares the whole accessible name, and only of badges that are visible, so one left on
        // a hidden page can't satisfy a check.
        const auto rozetler = hepsi<Rozet>(*pencere);
        return std::ranges::any_of(rozetler, [&](auto *r) { return r->isVisible() && r->accessibleName() == metin; });
    }
};
// Adds nothing but a name, under which its tests form a suite of their own.
class DovizIzleyen : public Izleyen {};
} // namespace

TEST_F(DovizEkranlari, aRateThatIsEnteredShowsWhatForeignBalancesHaveGained)
{
    hareket("Ada", "USD", "100.00", "3000.00");
    hareket("Işık", "USD", "-100.00", "-3000.00");
    hareket("Ova", "JPY", "5.00", "1.00");  // nobody knows its rate
    hareket("Şen", "USD", "0.00", "12.00"); // paid off at another rate
    hareket("Tan", "TRY", "7.00", "7.00");
    ASSERT_TRUE(cihaz.esitle());

    ac("/doviz");
    pencere->bas("Kur Gir / Düzelt");
    doldur("Alış kuru", "35,2");
    // Below the buying rate of 35,2, so the first save has to be refused.
    doldur("Satış kuru", "35,1234");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Alış kuru satış kurundan büyük olamaz."); }));
    doldur("Alış kuru", "35");
    kaydet("Kur kaydedildi.");
    EXPECT_TRUE(olunca([&] { return satirlar({"Döviz", "Satış", "Kaynak"}).contains("USD|35,1234|Elle"); }));

    ac("/doviz/bakiye");
    // Valued at the selling rate: 100 * 35.1234 = 3512.34, less the booked 3000.00 gives 512.34.
    // Without a rate a dash stands instead of 0, and the account in lira isn't listed.
    listede({"Cari", "Döviz Bakiye", "TL (güncel kur)", "Kur Farkı"},
            {"A · Ada|100,00|3.512,34|512,34", "I · Işık|−100,00|−3.512,34|−512,34", "O · Ova|5,00|—|—",
             "Ş · Şen|0,00|0,00|−12,00"});
    // 512.34 - 512.34 - 12.00 = -12.00; Ova has no rate and adds nothing. After the search the
    // total covers just the rows still shown.
    EXPECT_TRUE(rozet("Toplam kur farkı: −12,00 ₺"));
    ara("ada");
    listede({"Kur Farkı"}, {"512,34"});
    EXPECT_TRUE(rozet("Toplam kur farkı: 512,34 ₺"));
}

// Everybody's invoices would be worth ten times as much in lira.
TEST_F(DovizEkranlari, aRateWithoutItsCommaIsAskedAbout)
{
    ac("/doviz");
    // Remembered to prove that the question alone saves nothing.
    const QStringList once = satirlar({"Tarih", "Döviz", "Satış"});
    pencere->bas("Kur Gir / Düzelt");
    doldur("Alış kuru", "45,1");
    doldur("Satış kuru", "452");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Kur yanlış yazılmış olabilir"); }));
    // Return has to lead back to the form and not confirm the rate, as a user may press it without
    // reading.
    tusla(Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaydet") && pencere->dugme("Kaydet")->isEnabled(); }));
    EXPECT_EQ(satirlar({"Tarih", "Döviz", "Satış"}), once);
    doldur("Satış kuru", "45,2");
    kaydet("Kur kaydedildi.");
}

TEST_F(DovizEkranlari, whatADeletedAccountOwesStaysInView)
{
    // 100 dollars are still open, so the account stays in the list, marked as deleted. The second
    // one owes nothing and drops out.
    servis.sil("cariler", hareket("Ada", "USD", "100.00", "3000.00")); // while another device posts to it
    servis.sil("cariler", hareket("Işık", "USD", "0.00", "0.00"));
    ASSERT_TRUE(cihaz.esitle());
    const auto bakiyeler = dovizBakiyeleriniIzle(cihaz.kap());
    QStringList adlar;
    for (const Satir &s : bekle(bakiyeler->ilk()))
        adlar << cariAdi(s);
    EXPECT_EQ(adlar, QStringList("Ada (silindi)"));
}

TEST_F(DovizEkranlari, theBanksRatesAreFetchedOnceForEachPress)
{
    ac("/doviz");
    servis.tcmbAyarla(false, QDate(2030, 3, 10)); // a Sunday
    // The device and the bank must agree on the day; on a Sunday the latest rates are those of
    // Friday, 08.03.2030.
    bugunSaglayici(cihaz.kap()).koy(QDate(2030, 3, 10));
    const auto al = [&](const QString &bildirim) {
        pencere->bas("TCMB'den Al");
        // A second click while the first request runs must not start another, which the count of 1
        // below checks. The button may already be back, hence the test for null.
        if (auto *dugme = pencere->dugme("Alınıyor…"))
            QTest::mouseClick(dugme, Qt::LeftButton);
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor(bildirim); })) << bildirim.toStdString();
        // Without this wait the next call could press a button that is still disabled.
        EXPECT_TRUE(olunca([&] { return pencere->dugme("TCMB'den Al")->isEnabled(); }));
    };
    al("TCMB 08.03.2030 kurları alındı (3 döviz).");
    EXPECT_EQ(servis.istekSayisi("doviz/tcmb"), 1);
    EXPECT_TRUE(olunca([&] { return satirlar({"Tarih", "Döviz"}).first() == "08.03.2030|EUR"; }));
    // The bank fails but the service still answers, with the rates it had last; the message has to
    // say so.
    servis.tcmbAyarla(true);
    al("TCMB 08.03.2030 kurları alındı (3 döviz) — servis yanıt vermedi, son kurlar kullanıldı.");
    servis.dur();
    al("Sunucuya ulaşılamıyor. İnternet bağlantınızı kontrol edin.");

    satirda(0, Qt::Key_Return); // a failed save keeps what was entered
    EXPECT_EQ(static_cast<QComboBox *>(alan("Döviz"))->currentText(), "EUR");
    // Replaces the earlier notice, which has the same text as the one expected next and would
    // otherwise satisfy the check before the save has failed.
    bildir(kabukta(), "…");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Sunucuya ulaşılamıyor. İnternet bağlantınızı kontrol edin."); }));
    EXPECT_TRUE(Katman::acikMi(kabukta()));
}

TEST_F(DovizIzleyen, looksAtTheRatesOnly)
{
    ac("/doviz");
    for (const char *ad : {"Kur Gir / Düzelt", "TCMB'den Al"})
        EXPECT_FALSE(pencere->dugme(ad)) << ad;
    satirda(0, Qt::Key_Return);
    EXPECT_FALSE(Katman::acikMi(kabukta()));
    (void)kurFormuAc(kabukta(), cihaz.kap());
    reddedilir("Bu işlem için yetkiniz yok.");
}
