/*
 * Tests how subscriptions are billed: first the rule that says which are due on a day, then the
 * service that turns due ones into sales invoices, and last two devices that bill the same ones
 * while cut off. A test saves subscriptions, hands their rows to faturalariKes with a date, and
 * compares the invoices and son_donem, the period last billed. Some tests read the rows before
 * something else changes, so the service has to cope with a list that is out of date.
 */
#include "moduller/taksit/abonelik_servisi.h"

#include "cihaz.h"
#include "moduller/taksit/abonelikler.h"
#include "sirket.h"

using namespace Qt::StringLiterals;

TEST(Abonelik, isDueOnceAPeriodFromItsDayOn)
{
    // An empty sonDonem stands for one not billed yet, an empty bitis for one without an end. With
    // day 15 and 2025-02 billed, the next is due from 2025-03-15. A yearly one follows the month
    // of its start: begun on 2024-06-10 with day 5, it is first due on the 10th, then on
    // 2025-06-05, but no longer in July.
    const struct {
        const char *periyot;
        int gun;
        const char *baslangic;
        const char *bitis;
        const char *sonDonem;
        const char *bugun;
        bool bekliyor;
    } durumlar[] = {
        {"aylik", 15, "2025-01-01", "", "2025-02", "2025-03-14", false},
        {"aylik", 15, "2025-01-01", "", "2025-02", "2025-03-15", true},
        {"aylik", 15, "2025-01-01", "", "2025-03", "2025-03-31", false},
        {"aylik", 15, "2025-01-01", "", "2025-03", "2025-04-15", true},
        {"aylik", 1, "2025-01-01", "", "2025-12", "2025-12-31", false}, // over the end of a year
        {"aylik", 1, "2025-01-01", "", "2025-12", "2026-01-01", true},
        {"aylik", 28, "2025-01-01", "", "2025-01", "2025-02-28", true},
        {"aylik", 1, "2025-01-01", "", "2026-03", "2025-03-05", true}, // the clock was ahead
        {"aylik", 1, "2025-03-10", "", "", "2025-03-09", false},
        {"aylik", 1, "2025-03-10", "", "", "2025-03-10", true},
        {"aylik", 1, "2025-01-01", "2025-03-10", "", "2025-03-10", true},
        {"aylik", 1, "2025-01-01", "2025-03-10", "", "2025-03-11", false},
        {"yillik", 5, "2024-06-10", "", "", "2024-06-09", false},
        {"yillik", 5, "2024-06-10", "", "", "2024-06-10", true},
        {"yillik", 5, "2024-06-10", "", "2024-06", "2025-06-04", false},
        {"yillik", 5, "2024-06-10", "", "2024-06", "2025-06-05", true},
        {"yillik", 5, "2024-06-10", "", "2025-06", "2025-06-30", false},
        {"yillik", 5, "2024-06-10", "", "2024-06", "2025-07-05", false},
        {"yillik", 1, "2024-02-29", "", "2024-02", "2025-02-01", true},
    };
    for (const auto &d : durumlar) {
        const Satir a{{"aktif", 1},       {"periyot", d.periyot},   {"gun", d.gun}, {"baslangic", d.baslangic},
                      {"bitis", d.bitis}, {"son_donem", d.sonDonem}};
        EXPECT_EQ(!bekleyenAbonelikler({a}, QDate::fromString(d.bugun, Qt::ISODate)).isEmpty(), d.bekliyor)
            << d.periyot << ' ' << d.bugun;
    }
}

// ---------------------------------------------------------------- billing
static const char aboneliklerSql[] = "SELECT a.*, c.kod AS cari_kod, c.unvan, c.ad AS cari_ad_, c.soyad"
                                     " FROM abonelikler a JOIN cariler c ON c.id = a.cari_id ORDER BY a.rowid";

namespace {
class AbonelikServisiDeneme : public Sirket {
protected:
    AbonelikServisiDeneme()
    {
        for (const char *id : {"Ali", "Ece", "Can"})
            ekle("cariler", {{"id", id}, {"kod", QString(id).left(1)}, {"unvan", id}, {"aktif", 1}});
        numaraBlogu("satis_faturasi", "SAT");
    }
    // Saves through the service, so its checks apply. The defaults give a price of 100.00 before
    // VAT; digerleri is put on top of them.
    void abone(const QString &cari, const QString &ad, const Alanlar &digerleri = {})
    {
        Alanlar a{{"cari_id", cari}, {"ad", ad}, {"tutar", "100.00"}, {"baslangic", "2025-01-01"}, {"gun", 1}};
        for (const auto &[sutun, deger] : digerleri)
            a.koy(sutun, deger);
        bekle(servis.abonelikKaydet(a));
    }
    // Sorted by rowid, so rows come in the order they were added and the tests can compare and
    // pick them by position.
    Satirlar abonelikler() { return bekle(v.oku(aboneliklerSql)); }
    QStringList faturalar() { return defter("belgeler", "belge_no, cari_id, tarih, genel_toplam, aciklama"); }
    QStringList donemler() { return defter("abonelikler", "cari_id, son_donem"); }

    AbonelikServisi &servis = abonelikServisiSaglayici(kap);
    const QDate gun{2025, 3, 5};
};
} // namespace

TEST_F(AbonelikServisiDeneme, everyPeriodIsBilledOnceWhateverIsPressed)
{
    ekle("hizmetler", {{"id", "dolap"}, {"kod", "H1"}, {"ad", "Dolap"}});
    abone("Ali", "Bakım");
    abone("Ali", "Alan adı", {{"periyot", "yillik"}, {"baslangic", "2024-03-05"}, {"kdv_orani", "10.00"}});
    abone("Ece", "Dolap kirası", {{"hizmet_id", "dolap"}});
    abone("Ece", "Eski", {{"aktif", 0}});
    // One hundred letters. The invoice text keeps the first 90 (60 + 30), and the ten characters
    // of " (2025-03)" bring it to 100 again, so a long name can't push out the period.
    abone("Can", QString(60, u'ı') + QString(40, u'ş'));
    // Read while Ece is still active: the service has to go by the customer as it is now, not by
    // the list.
    const Satirlar ekranda = abonelikler();
    bekle(v.satirGuncelle("cariler", "Ece", {{"aktif", 0}}));

    // Left running while the next call starts with the same rows. Which of the two bills a
    // subscription is open, so only the sum is checked: two for Ali and one for Can.
    auto ayniAnda = servis.faturalariKes(ekranda, gun); // from another tab
    QList<int> ilerleme;
    const int kesilen = bekle(servis.faturalariKes(ekranda, gun, [&](int i) { ilerleme << i; }));
    EXPECT_EQ(kesilen + bekle(std::move(ayniAnda)), 3);
    EXPECT_EQ(ilerleme, (QList<int>{1, 2, 3, 4, 5}));
    EXPECT_EQ(
        faturalar(),
        (QStringList{"SAT001 Ali 2025-03-05 120.00 Bakım (2025-03)", "SAT002 Ali 2025-03-05 110.00 Alan adı (2025)",
                     "SAT003 Can 2025-03-05 120.00 " + QString(60, u'ı') + QString(30, u'ş') + " (2025-03)"}));
    // The yearly one notes year and month too, though its invoice says 2025. A skipped row keeps
    // its empty period, shown as a dash, and can be billed later.
    EXPECT_EQ(donemler(), (QStringList{"Ali 2025-03", "Ali 2025-03", "Ece -", "Ece -", "Can 2025-03"}));

    // The rows in ekranda still have no period, so billing nothing here shows that the stored one
    // decides.
    EXPECT_EQ(bekle(servis.faturalariKes(ekranda, gun)), 0);
    bekle(v.satirGuncelle("cariler", "Ece", {{"aktif", 1}}));
    EXPECT_EQ(bekle(servis.faturalariKes(ekranda, gun)), 1);
    EXPECT_EQ(defter("belge_satirlari", "satir_tipi, hizmet_id, ad, birim, miktar, kdv_orani").last(),
              "hizmet dolap Dolap kirası Adet 1.0000 20.00");
    bekle(v.satirGuncelle("cariler", "Can", {{"silindi", 1}}));
    // In April the monthly ones of Ali and Ece are due; the yearly one isn't, and Can is deleted.
    // Four invoices before and two now make six.
    EXPECT_EQ(bekle(servis.faturalariKes(ekranda, {2025, 4, 1})), 2);
    EXPECT_EQ(faturalar().size(), 6);
}

TEST_F(AbonelikServisiDeneme, billingGoesOnAfterTheClockWasAhead)
{
    abone("Ali", "Bakım");
    EXPECT_EQ(bekle(servis.faturalariKes(abonelikler(), gun.addYears(1))), 1);
    bekle(faturaServisiSaglayici(kap).sil(bekle(v.oku("SELECT id FROM belgeler")).first().metin("id")));
    // March 2025, April 2025 and then March 2026, the very period whose invoice was deleted above.
    // Each gives one invoice, so the wrong date leaves nothing behind that blocks a period.
    for (const QDate &g : {gun, gun.addMonths(1), gun.addYears(1)})
        EXPECT_EQ(bekle(servis.faturalariKes(abonelikler(), g)), 1);
}

TEST_F(AbonelikServisiDeneme, aPeriodWhoseInvoiceIsDeletedCanBeBilledAgain)
{
    abone("Ali", "Bakım");
    abone("Ali", "Alan adı", {{"periyot", "yillik"}, {"baslangic", "2024-03-05"}});
    for (const char *tutar : {"150.00", "200.00"}) { // the new price was forgotten, twice
        EXPECT_EQ(bekle(servis.faturalariKes(abonelikler(), gun)), 2);
        for (const Satir &f : bekle(v.oku("SELECT id FROM belgeler WHERE silindi = 0")))
            bekle(faturaServisiSaglayici(kap).sil(f.metin("id")));
        for (const Satir &a : abonelikler())
            bekle(servis.abonelikKaydet({{"tutar", tutar}}, a));
    }
    EXPECT_EQ(bekle(servis.faturalariKes(abonelikler(), gun)), 2);
    EXPECT_EQ(bekle(v.oku("SELECT 1 FROM belgeler WHERE silindi = 0 AND genel_toplam = '240.00'")).size(), 2);

    const QString mart = bekle(v.oku("SELECT id FROM belgeler WHERE silindi = 0")).first().metin("id");
    // Only the monthly one is due in April and now has 2025-04 noted. Deleting its March invoice
    // must not set that back, or April would be billed twice.
    EXPECT_EQ(bekle(servis.faturalariKes(abonelikler(), gun.addMonths(1))), 1);
    bekle(faturaServisiSaglayici(kap).sil(mart)); // a month that has been billed since stays behind
    EXPECT_EQ(donemler(), (QStringList{"Ali 2025-04", "Ali 2025-03"}));
}

TEST_F(AbonelikServisiDeneme, whatWasBilledToTheWrongCustomerIsBilledToTheRightOne)
{
    for (const char *ad : {"Kalıp", "İskele", "Vinç"})
        abone("Ali", ad);
    EXPECT_EQ(bekle(servis.faturalariKes(abonelikler(), gun)), 3);
    const Satirlar yanlislar = bekle(v.oku("SELECT id FROM belgeler ORDER BY belge_no LIMIT 2"));
    // One way to put it right: the subscription moves to Ece while its invoice still names Ali.
    bekle(servis.abonelikKaydet({{"cari_id", "Ece"}}, abonelikler().first()));
    // The other way: the invoice moves to Can while its subscription stays with Ali. The customers
    // no longer match in either case, yet deleting the invoice has to free the period of the
    // subscription it came from.
    bekle(v.satirGuncelle("belgeler", yanlislar.last().metin("id"), {{"cari_id", "Can"}}));
    for (const Satir &f : yanlislar)
        bekle(faturaServisiSaglayici(kap).sil(f.metin("id")));
    EXPECT_EQ(donemler(), (QStringList{"Ece -", "Ali -", "Ali 2025-03"}));
    EXPECT_EQ(bekle(servis.faturalariKes(abonelikler(), gun)), 2);
}

TEST_F(AbonelikServisiDeneme, whoeverIsStoppedKnowsWhereAndHowFarHeCame)
{
    abone("Ali", "Bakım");
    abone("Ece", "Yazılım");
    abone("Can", "Kira");
    const Satirlar ekranda = abonelikler();
    // Written past the service, which refuses a price of zero; the rows in ekranda still say
    // 100.00.
    bekle(v.satirGuncelle("abonelikler", ekranda[1].metin("id"), {{"tutar", "0.00"}})); // from an older version
    EXPECT_EQ(red(servis.faturalariKes(ekranda, gun)),
              "1 satış faturası kesildi. \"Yazılım\" (E · Ece) aboneliğinde duruldu: Satış Faturası tutarı sıfırdan "
              "büyük olmalıdır (satır fiyatlarını kontrol edin).");
    EXPECT_EQ(donemler(), (QStringList{"Ali 2025-03", "Ece -", "Can -"}));
    EXPECT_EQ(faturalar().size(), 1);
}

TEST_F(AbonelikServisiDeneme, anInvoiceAndItsPeriodAreSavedTogetherOrNotAtAll)
{
    abone("Ali", "Bakım");
    // Makes a later step fail in each round, until n is past the last one and the run goes
    // through. After a failure there must be neither an invoice nor a period, and after a success
    // both. The limit of 200 ends the loop if no run ever succeeds.
    for (int n = 0;; ++n) {
        ASSERT_LT(n, 200);
        v.bozulacakIs = n;
        const QString hata = red(servis.faturalariKes(abonelikler(), gun));
        v.bozulacakIs = -1;
        ASSERT_EQ(faturalar().size(), hata.isEmpty()) << n;
        ASSERT_EQ(donemler(), QStringList(hata.isEmpty() ? "Ali 2025-03" : "Ali -")) << n;
        if (hata.isEmpty())
            break;
        ASSERT_TRUE(hata.startsWith("Fatura kesilmedi.")) << n;
    }
}

TEST_F(AbonelikServisiDeneme, onlyWhatCanBeBilledIsSaved)
{
    // Gives the text of the refusal, or an empty one when it was saved. acilan is the row as it
    // was when the form was opened; without it a new subscription is added.
    const auto kaydet = [&](const Alanlar &a, const Satir &acilan = {}) {
        return red(servis.abonelikKaydet(a, acilan));
    };
    const Alanlar iyi{{"cari_id", "Ali"}, {"ad", "Bakım"}, {"tutar", "100.00"}, {"baslangic", "2025-01-01"}};
    Alanlar a = iyi;
    a.koy("ad", " ");
    EXPECT_EQ(kaydet(a), "Abonelik adı zorunludur.");
    a = iyi;
    a.koy("tutar", "0.00");
    EXPECT_EQ(kaydet(a), "Abonelik tutarı sıfırdan büyük olmalıdır.");
    a = iyi;
    a.koy("bitis", "2024-12-31");
    EXPECT_EQ(kaydet(a), "Abonelik bitişi başlangıçtan önce olamaz.");
    a = iyi;
    a.koy("cari_id", "yok");
    EXPECT_EQ(kaydet(a), "Cari bulunamadı; bu arada silinmiş olabilir.");
    EXPECT_EQ(kaydet(iyi), "");

    // Used unchanged for the edits below, so it still says 100.00 once the price is 120.00. Only
    // the edited columns are handed over, and the newer price has to survive the change of name.
    const Satir acilan = abonelikler().first();
    EXPECT_EQ(kaydet({{"tutar", "120.00"}}, acilan), "");
    EXPECT_EQ(kaydet({{"ad", "Bakım ve onarım"}}, acilan), ""); // opened before the price was raised
    // Just the end is passed, so the check has to take the start, 2025-01-01, from the
    // subscription itself.
    EXPECT_EQ(kaydet({{"bitis", "2024-12-31"}}, acilan), "Abonelik bitişi başlangıçtan önce olamaz.");
    EXPECT_EQ(defter("abonelikler", "ad, tutar"), QStringList{"Bakım ve onarım 120.00"});
    ekle("abonelikler", {{"id", "y"},
                         {"cari_id", "Ali"},
                         {"ad", "Alan adı"},
                         {"tutar", "100.00"},
                         {"periyot", "yillik"},
                         {"baslangic", "2025-01-01"}});
    // 120.00 a month plus a twelfth of 100.00, which is 8.33.
    EXPECT_EQ(aylikGelir(abonelikler()).m(2), "128.33");
    bekle(v.satirGuncelle("abonelikler", "y", {{"tutar", "0.00"}})); // from an older version
    // A price of zero is refused when it is entered, but it must not keep anybody from switching
    // the subscription off.
    EXPECT_EQ(kaydet({{"aktif", 0}}, satir("abonelikler", "y")), "");
    bekle(servis.abonelikSil(acilan));
    EXPECT_EQ(bekle(aboneliklerSaglayici(kap).ilk()).size(), 1);
    EXPECT_EQ(kaydet({{"tutar", "1.00"}}, acilan), "Abonelik bulunamadı; bu arada silinmiş olabilir.");
}

TEST(Abonelik, isBilledOnceByTwoDevicesThatKnowNothingOfEachOther)
{
    QTemporaryDir klasor;
    DenemeServisi servis(klasor.path());
    const QString cari = servis.ekle("cariler", {{"kod", "X"}, {"unvan", "Deniz Market"}, {"aktif", 1}});
    for (const char *ad : {"Bakım", "Kira"})
        servis.ekle("abonelikler",
                    {{"cari_id", cari}, {"ad", ad}, {"tutar", "100.00"}, {"baslangic", "2020-01-01"}, {"gun", 1}});
    Cihaz a(servis.adres());
    Cihaz b(servis.adres());
    const auto kes = [](Cihaz &c) {
        const Satirlar hepsi = bekle(c.vt().oku(aboneliklerSql));
        return bekle(abonelikServisiSaglayici(c.kap()).faturalariKes(hepsi, QDate::currentDate()));
    };
    a.girisYap();
    b.girisYap();
    // From here on neither device can learn what the other one bills.
    servis.dur();
    EXPECT_EQ(kes(a), 2);
    const Satir kira = bekle(b.vt().oku(aboneliklerSql)).last();
    // Makes b's invoice for "Kira" differ from a's, while the two for "Bakım" come out the same.
    bekle(abonelikServisiSaglayici(b.kap()).abonelikKaydet({{"tutar", "150.00"}}, kira));
    EXPECT_EQ(kes(b), 2);
    b.api().adres = "http://127.0.0.1:1"; // the other one is the first, however slow it is
    servis.basla();
    ASSERT_TRUE(a.esitle());
    b.api().adres = servis.adres();
    ASSERT_TRUE(b.esitle());

    const Satirlar reddedilen = bekle(b.vt().oku("SELECT sira FROM giden_kutusu WHERE durum = 'hata'"));
    EXPECT_EQ(reddedilen.size(), 1); // the one with another amount; the same invoice gives way by itself
    for (const Satir &s : reddedilen)
        bekle(b.motor().vazgec(s.sayi("sira")));
    EXPECT_EQ(kes(a) + kes(b), 0);
    ASSERT_TRUE(a.esitle() && b.esitle());
    // Four invoices were made, two by each device. One for each subscription remains, with one
    // entry in the customer's account.
    EXPECT_EQ(servis.oku("SELECT 1 FROM belgeler WHERE cari_id = ? AND silindi = 0", {cari}).size(), 2);
    EXPECT_EQ(servis.oku("SELECT 1 FROM cari_hareketleri WHERE cari_id = ? AND silindi = 0", {cari}).size(), 2);
    EXPECT_EQ(farklar(b.vt(), servis), QStringList());
}
