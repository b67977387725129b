// Subscriptions as somebody bills them at the beginning of a month.
#include "moduller/isyeri.h"

#include "moduller/fatura/ekran/belge_islemleri.h"
#include "moduller/taksit/abonelik_servisi.h"
#include "moduller/taksit/abonelikler.h"
#include "moduller/taksit/ekran/abonelik_formu.h"

namespace {
// The subscriptions are created on the server and billed on the device, so a test has to
// synchronise in between.
class AbonelikEkrani : public Isyeri {
protected:
    QString abone(const QString &ad, const QString &tutar = "100.00")
    {
        // Started in 2020 and billed on the first day, so an invoice is due on whatever day the
        // test runs. Returns the id for later changes.
        return servis.ekle("abonelikler",
                           {{"cari_id", cari}, {"ad", ad}, {"tutar", tutar}, {"baslangic", "2020-01-01"}, {"gun", 1}});
    }
    void listeAc()
    {
        // Without this exchange the device would not know the subscriptions yet. A failing ASSERT
        // leaves just this helper; the test itself goes on.
        ASSERT_TRUE(cihaz.esitle());
        ac("/taksit/abonelik");
        ASSERT_TRUE(olunca([&] { return pencere->dugme("Faturaları Kes"); }));
    }
    void kes()
    {
        // The first button asks, the second one in the question starts the run.
        pencere->bas("Faturaları Kes");
        ASSERT_TRUE(olunca([&] { return pencere->dugme("Kes"); }));
        pencere->bas("Kes");
    }
    qsizetype faturalar() { return bekle(cihaz.vt().oku("SELECT 1 FROM belgeler WHERE cari_id = ?", {cari})).size(); }

    // Set while the fixture is built, so the customer exists before the body of a test begins.
    const QString cari = servis.ekle("cariler", {{"kod", "D1"}, {"unvan", "Deniz Market"}, {"aktif", 1}});
};
// Gives the viewer's test a name of its own. It inherits nothing from AbonelikEkrani, so that test
// adds its customer itself.
class AbonelikIzleyen : public Izleyen {};
} // namespace

TEST_F(AbonelikEkrani, fiveSubscriptionsAreBilledWithOnePress)
{
    for (const char *ad : {"Bakım", "Dolap", "Kira", "Nakliye", "Yazılım"})
        abone(ad);
    listeAc();
    listede({"Abonelik", "Durum"}, {"Bakım|Faturalanacak", "Dolap|Faturalanacak", "Kira|Faturalanacak",
                                    "Nakliye|Faturalanacak", "Yazılım|Faturalanacak"});
    // The pointer is kept, so that the second click hits the same button even when the first has
    // already opened the question.
    auto *dugme = pencere->dugme("Faturaları Kes");
    for (int i = 0; i < 2; ++i) // somebody who clicks everything twice
        QTest::mouseClick(dugme, Qt::LeftButton);
    // The second press happens only while the button is still there. Five subscriptions must give
    // five invoices, not ten.
    for (int i = 0; i < 2 && pencere->dugme("Kes"); ++i)
        pencere->bas("Kes");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("5 satış faturası kesildi."); }));
    listede({"Abonelik", "Durum"}, {"Bakım|Güncel", "Dolap|Güncel", "Kira|Güncel", "Nakliye|Güncel", "Yazılım|Güncel"});
    EXPECT_EQ(faturalar(), 5);
    // With nothing left to bill, the button goes away.
    EXPECT_TRUE(olunca([&] { return !pencere->dugme("Faturaları Kes"); }));

    const Satir kira = bekle(cihaz.vt().oku("SELECT id, belge_no FROM belgeler WHERE aciklama LIKE 'Kira%'")).first();
    (void)belgeSil(kabukta(), cihaz.kap(), kira.metin("id"));
    // The invoice belongs to the current period, so the question says the period can be billed
    // again, and after the deletion Kira is due once more.
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor(kira.metin("belge_no") + " numaralı belge ve cari/stok hareketleri silinsin mi? "
                                                         "Aboneliğin bu dönemi yeniden faturalanabilir.");
    }));
    pencere->bas("Sil");
    listede({"Abonelik", "Durum"},
            {"Bakım|Güncel", "Dolap|Güncel", "Kira|Faturalanacak", "Nakliye|Güncel", "Yazılım|Güncel"});
}

TEST_F(AbonelikEkrani, aMonthThatIsOverIsNotPromisedAnotherInvoice)
{
    abone("Bakım");
    ASSERT_TRUE(cihaz.esitle());
    const Satirlar abonelikler = bekle(aboneliklerSaglayici(cihaz.kap()).ilk());
    const QDate gecenAy = QDate::currentDate().addMonths(-1);
    // One invoice although the subscription has run since 2020: a run does not catch up on the
    // months before. It also makes sure that first() below finds a row.
    ASSERT_EQ(bekle(abonelikServisiSaglayici(cihaz.kap()).faturalariKes(abonelikler, gecenAy)), 1);
    const Satir fatura = bekle(cihaz.vt().oku("SELECT id, belge_no FROM belgeler WHERE cari_id = ?", {cari})).first();
    (void)belgeSil(kabukta(), cihaz.kap(), fatura.metin("id"));
    // The same question ends differently for a past period, because no later run would bill it
    // again.
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor(fatura.metin("belge_no") +
                                " numaralı belge ve cari/stok hareketleri silinsin mi? Aboneliğin geçmiş dönemi "
                                "yeniden faturalanmaz; gerekiyorsa faturasını elle kesin.");
    }));
}

TEST_F(AbonelikEkrani, aStoppedRunSaysWhatThereIsAndOffersTheRest)
{
    abone("Bakım");
    const QString engel = abone("Dolap", "0.00"); // nothing to write an invoice of
    abone("Kira");
    listeAc();
    // From here the server is away, so billing has to work with what the device has.
    servis.dur();
    kes();
    // The run goes by name: Bakım is billed, Dolap stops it and Kira is not reached. What was
    // billed before the stop stays.
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("1 satış faturası kesildi. \"Dolap\" (D1 · Deniz Market) aboneliğinde duruldu: Satış "
                                "Faturası tutarı sıfırdan büyük olmalıdır (satır fiyatlarını kontrol edin).");
    }));
    listede({"Abonelik", "Durum"}, {"Bakım|Güncel", "Dolap|Faturalanacak", "Kira|Faturalanacak"});
    const auto nedenYazar = [&] { // also when the notice has gone
        const auto hepsi = pencere->findChildren<QWidget *>();
        // Looks at the accessible names of all visible widgets, so it finds the reason wherever it
        // is shown.
        return std::ranges::any_of(hepsi, [](const QWidget *w) {
            return w->isVisible() && w->accessibleName().startsWith("1 satış faturası kesildi. \"Dolap\" (D1");
        });
    };
    // Another notice takes the place of the first, so a reason that is still found stands on the
    // screen itself.
    bildir(kabukta(), "…");
    EXPECT_TRUE(olunca([&] { return nedenYazar(); }));

    // Row 1 is Dolap. With an amount it no longer stops the run.
    satirda(1, Qt::Key_Return);
    doldur("Tutar (KDV hariç)", "50");
    kaydet("Abonelik kaydedildi.");
    kes();
    // Dolap and Kira; Bakım was billed in the first run and is not billed again.
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("2 satış faturası kesildi."); }));
    EXPECT_FALSE(nedenYazar());
    servis.basla();
    EXPECT_TRUE(cihaz.esitle());
    // One invoice from the first run and two from the second reach the server once it is back.
    EXPECT_EQ(servis.oku("SELECT 1 FROM belgeler WHERE cari_id = ?", {cari}).size(), 3);
}

TEST_F(AbonelikEkrani, aFormSavesOnlyWhatWasChangedOnIt)
{
    const QString id = abone("Bakım");
    listeAc();
    // The form is opened before the server's change and stays open while that change arrives, so
    // it shows old values for amount and tax.
    satirda(0, Qt::Key_Return);
    servis.guncelle("abonelikler", id, {{"tutar", "250.00"}, {"kdv_orani", "8.00"}}); // on another device
    EXPECT_TRUE(cihaz.esitle());
    doldur("Abonelik / hizmet adı", "Bakım ve onarım");
    kaydet("Abonelik kaydedildi.");
    satirda(0, Qt::Key_Return);
    sec("Periyot", "Yıllık");
    kaydet("Abonelik kaydedildi.");
    // The name and the period come from the two forms, 250.00 and 8.00 from the other device. A
    // form that saved all its fields would have put back the old amount.
    const Satir a = *bekle(cihaz.vt().satirOku("abonelikler", id));
    EXPECT_EQ(a.metin("ad") + ' ' + a.metin("tutar") + ' ' + a.metin("kdv_orani") + ' ' + a.metin("periyot"),
              "Bakım ve onarım 250.00 8.00 yillik");

    tusla(Qt::Key_F2);
    sectir("Cari", "Deniz");
    doldur("Abonelik / hizmet adı", "Alan adı");
    // The dot groups thousands: this is 1200, not 1.2.
    doldur("Tutar (KDV hariç)", "1.200");
    sec("Fatura günü", "15");
    kaydet("Abonelik kaydedildi.");
    listede({"Abonelik", "Cari", "Periyot", "Tutar (KDV hariç)"},
            {"Bakım ve onarım|D1 · Deniz Market|Yıllık · 1. gün|250,00",
             "Alan adı|D1 · Deniz Market|Aylık · 15. gün|1.200,00"});
    satirda(0, Qt::Key_Delete); // asks nothing, and so takes a button
    listede({"Abonelik"}, {"Bakım ve onarım", "Alan adı"});
    pencere->bas("Sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Silindi."); }));
    listede({"Abonelik"}, {"Alan adı"});
}

TEST_F(AbonelikEkrani, aCustomerIsBilledTwiceForTheSameOnlyWhenSomebodyMeansIt)
{
    abone("Bakım");
    // This one ended in 2020, so a new Kira does not bill the customer twice.
    servis.guncelle("abonelikler", abone("Kira"), {{"bitis", "2020-12-31"}});
    listeAc();
    // Fills in a new form and leaves it open, so that each case can save in its own way.
    const auto doldurulan = [&](const char *ad) {
        tusla(Qt::Key_F2);
        sectir("Cari", "Deniz");
        doldur("Abonelik / hizmet adı", ad);
        doldur("Tutar (KDV hariç)", "150");
    };
    doldurulan("Kira"); // goes on after its end
    kaydet("Abonelik kaydedildi.");
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 3; }));
    // Small letters do not hide the match with Bakım. The question names the amount already
    // stored, 100,00, not the 150 just typed.
    doldurulan("bakım");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("Bu carinin Bakım aboneliği 100,00 TL olarak kayıtlı.\n\nİkinci kez girilirse her "
                                "dönem iki fatura kesilir. Yine de kaydedilsin mi?");
    }));
    // Nothing is stored until the question has been answered.
    EXPECT_EQ(tablo()->satirSayisi(), 3);
    pencere->bas("Yine de kaydet");
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 4; }));
}

TEST_F(AbonelikIzleyen, changesAndBillsNothing)
{
    const QString cari = servis.ekle("cariler", {{"kod", "D1"}, {"unvan", "Deniz Market"}, {"aktif", 1}});
    servis.ekle("abonelikler",
                {{"cari_id", cari}, {"ad", "Bakım"}, {"tutar", "1.00"}, {"baslangic", "2020-01-01"}, {"gun", 1}});
    ASSERT_TRUE(cihaz.esitle());
    ac("/taksit/abonelik");
    // The subscription is due, and still the viewer is shown none of these buttons.
    for (const char *ad : {"Yeni Abonelik", "Düzenle", "Sil", "Faturaları Kes"})
        EXPECT_FALSE(pencere->dugme(ad)) << ad;
    (void)abonelikFormuAc(kabukta(), cihaz.kap());
    // The form refuses by itself too when it is opened without a button.
    reddedilir("Bu işlem için yetkiniz yok.");
}
