// Salaries and leave on two devices that know nothing of each other.
#include "moduller/iki_cihazli.h"

#include "moduller/personel/personel_servisi.h"
#include "moduller/personel/personeller.h"

using namespace Qt::StringLiterals;

namespace {
// Both devices know the same two employees before a test begins. Most tests then stop the service,
// let a and b write on their own, and compare the result of siraylaEsitle with the number of
// changes that should be refused.
class IkiBordrocu : public IkiCihazli {
protected:
    IkiBordrocu()
    {
        for (const char *ad : {"Ayşe", "Veli"})
            idler << servis.ekle("personeller", {{"ad_soyad", ad}, {"net_maas", "40000.00"}});
        EXPECT_TRUE(a.esitle() && b.esitle());
    }
    // Returns how many salaries were entered, so employees who already have one for the month
    // don't count.
    static int tahakkuk(Cihaz &c) { return bekle(personelServisiSaglayici(c.kap()).topluTahakkuk(donem, gun)); }
    // Enters by hand the same salary that the bulk run would, with the same day, month and amount,
    // and returns the movement's id.
    static QString maas(Cihaz &c, const QString &kime)
    {
        return bekle(personelServisiSaglayici(c.kap()).hareket(
            {.personelId = kime, .tarih = gun, .tur = "tahakkuk", .tutar = 40000, .donem = donem}));
    }
    QStringList maaslar() // at the service
    {
        QStringList sonuc;
        // A name appears once per movement, so a salary that was entered twice would show up as a
        // repeated name.
        for (const Satir &s :
             servis.oku("SELECT p.ad_soyad FROM personel_hareketleri h JOIN personeller p ON p.id = h.personel_id"
                        " WHERE h.silindi = 0 AND h.donem = ? ORDER BY 1",
                        {donem}))
            sonuc << s[0].toString();
        return sonuc;
    }

    static constexpr const char *donem = "2025-03";
    static inline const QDate gun{2025, 3, 31};

    QStringList idler;
};
} // namespace

TEST_F(IkiBordrocu, aMonthIsOwedOnceByBothOfThem)
{
    const QStringList ikisi{"Ayşe", "Veli"};
    servis.dur();
    EXPECT_EQ(tahakkuk(a), tahakkuk(b));
    EXPECT_EQ(siraylaEsitle(), 0); // the same
    EXPECT_EQ(maaslar(), ikisi);

    // Taken back on one of them and owed again on both.
    const Satir ilk =
        bekle(a.vt().oku("SELECT * FROM personel_hareketleri WHERE personel_id = ? AND donem = ?", {idler[0], donem}))
            .first();
    bekle(personelServisiSaglayici(a.kap()).hareketSil(ilk));
    ASSERT_TRUE(a.esitle() && b.esitle());
    EXPECT_EQ(maaslar(), QStringList("Veli"));
    servis.dur();
    // The ids have to be equal although the devices can't reach each other. That lets the service
    // take the two entries for one, and neither is refused.
    EXPECT_EQ(maas(a, idler[0]), maas(b, idler[0]));
    EXPECT_EQ(siraylaEsitle(), 0);
    EXPECT_EQ(maaslar(), ikisi);
}

TEST_F(IkiBordrocu, whoeverOwesMoreThanTheOtherDidIsTold)
{
    servis.dur();
    maas(a, idler[0]);
    tahakkuk(b); // Ayşe's too
    // The bulk run is refused as a whole: the second employee's salary was in no conflict, but is
    // missing at the service, too.
    EXPECT_EQ(siraylaEsitle(), 1);
    EXPECT_EQ(maaslar(), QStringList("Ayşe"));
    // By now b has the first employee's salary from a, so this run adds just the one that is
    // missing.
    tahakkuk(b); // the others now
    ASSERT_TRUE(b.esitle());
    EXPECT_EQ(maaslar(), (QStringList{"Ayşe", "Veli"}));
}

TEST_F(IkiBordrocu, aMonthIsOwedAtTheSalaryThatTheOtherOneHasJustRaised)
{
    servis.dur();
    const Satir ayse = *bekle(a.vt().satirOku("personeller", idler[0]));
    bekle(personelServisiSaglayici(a.kap()).kartKaydet({{"net_maas", "45000.00"}}, ayse));
    // b still has the old salary of 40000 and enters that. The service must refuse it, or the
    // raise would be lost for this month.
    tahakkuk(b);
    EXPECT_EQ(siraylaEsitle(), 1);
    EXPECT_EQ(maaslar(), QStringList());
    // Both are entered anew, since the refused run left nothing behind. This time b knows the
    // raise, and the amount is 45000.
    EXPECT_EQ(tahakkuk(b), 2);
    ASSERT_TRUE(b.esitle());
    const Satirlar borc = servis.oku("SELECT alacak FROM personel_hareketleri WHERE personel_id = ?", {idler[0]});
    ASSERT_EQ(borc.size(), 1);
    EXPECT_EQ(borc[0].metin("alacak"), "45000.00");
}

TEST_F(IkiBordrocu, noSalaryIsLostOrDoubledWhenTheOtherOneThinksBetterOfIt)
{
    // Plays a list of steps on one device: "450, sil, 410" enters 450, deletes it and enters 410.
    // A deletion takes the movement that isn't deleted yet, so there has to be one at that point.
    const auto yap = [&](Cihaz &c, const QString &isler) {
        for (const QString &is : isler.split(", ")) {
            PersonelServisi &p = personelServisiSaglayici(c.kap());
            if (is == "sil")
                bekle(p.hareketSil(
                    bekle(c.vt().oku("SELECT * FROM personel_hareketleri WHERE personel_id = ? AND silindi = 0",
                                     {idler[0]}))
                        .first()));
            else
                bekle(p.hareket(
                    {.personelId = idler[0], .tarih = gun, .tur = "tahakkuk", .tutar = ond(is), .donem = donem}));
        }
    };
    // The steps of a, the steps of b, what is left at the service, and how many changes are
    // refused. In the first row b's 450 and its deletion are both refused, so a's 400 stays; if
    // the deletion got through, it would take a salary that b never saw. In the last row b's 400
    // must not bring back what a has deleted.
    const struct {
        const char *ilk;
        const char *ikinci;
        const char *kalan;
        int reddedilen;
    } durumlar[] = {
        {"400", "450, sil", "400.00", 2}, // only what was mistyped has gone
        {"400", "450, sil, 410", "400.00", 3},
        {"400", "400, sil, 410", "410.00", 1},
        {"400, sil, 450", "400, sil, 410", "450.00", 2},
        {"400, sil", "400", "", 1},
    };
    for (const auto &d : durumlar) {
        SCOPED_TRACE(std::string(d.ilk) + " / " + d.ikinci);
        // A new employee for each row, so movements of earlier rows don't count. There is no
        // salary on the card, as the steps name their own amounts.
        idler[0] = servis.ekle("personeller", {{"ad_soyad", "Ali"}});
        ASSERT_TRUE(a.esitle() && b.esitle());
        servis.dur();
        yap(a, d.ilk);
        yap(b, d.ikinci);
        EXPECT_EQ(siraylaEsitle(), d.reddedilen);
        QStringList kalan;
        for (const Satir &s :
             servis.oku("SELECT alacak FROM personel_hareketleri WHERE personel_id = ? AND silindi = 0", {idler[0]}))
            kalan << s.metin("alacak");
        // Two surviving salaries would give two amounts here, and none gives the empty text.
        EXPECT_EQ(kalan.join(' '), d.kalan);
    }
}

TEST_F(IkiBordrocu, whoWasPaidAndDeletedAtOnceStaysInViewUntilThatIsSettled)
{
    const QString kasa =
        bekle(a.vt().oku("SELECT id FROM kasalar WHERE silindi = 0 AND doviz_kod = 'TRY'")).first().metin("id");
    servis.dur();
    bekle(personelServisiSaglayici(a.kap()).kartSil(*bekle(a.vt().satirOku("personeller", idler[0]))));
    const PersonelHareketi avans{.personelId = idler[0], .tarih = gun, .tutar = 5000, .yer = {"nakit", kasa}};
    bekle(personelServisiSaglayici(b.kap()).hareket(avans));
    // Neither is refused: the payment did happen, and the deletion stands as well.
    EXPECT_EQ(siraylaEsitle(), 0);

    // One text for each deleted employee still in the list: name, active flag and balance in
    // hundredths. The advance of 5000 makes it -500000, and a salary of 40000 on top makes it
    // 3500000.
    const auto silinenler = [](Cihaz &c) {
        QStringList sonuc;
        for (const Satir &p : bekle(personellerSaglayici(c.kap()).ilk()))
            if (p.bayrak("silindi"))
                sonuc << p.metin("ad_soyad") + ' ' + p.metin("aktif") + ' ' + p.metin("bakiye_k");
        return sonuc;
    };
    for (Cihaz *c : {&a, &b})
        EXPECT_TRUE(olunca([&] { return silinenler(*c) == QStringList("Ayşe (silindi) 0 -500000"); }));
    EXPECT_EQ(tahakkuk(a), 1); // Veli's alone
    maas(a, idler[0]);         // what she has worked for, by hand
    EXPECT_TRUE(olunca([&] { return silinenler(a) == QStringList("Ayşe (silindi) 0 3500000"); }));

    // With the advance and the salary gone the balance is zero. Nothing is left to settle, so the
    // employee leaves the list and can't be given a new salary.
    for (const Satir &h : bekle(a.vt().oku("SELECT * FROM personel_hareketleri WHERE personel_id = ?", {idler[0]})))
        bekle(personelServisiSaglayici(a.kap()).hareketSil(h));
    EXPECT_TRUE(olunca([&] { return silinenler(a).isEmpty(); }));
    EXPECT_THROW(maas(a, idler[0]), KuralHatasi);
}

// Whoever takes an advance back of which he has only a part would leave the rest of it in the cash box for good.
TEST_F(IkiBordrocu, anAdvanceComesWithItsCash)
{
    for (Cihaz *c : {&a, &b})
        c->motor().durdur(); // passes run when the test says so
    bekle(b.vt().isle([](VtDosyasi &d) { d.ayarYaz(YerelVeritabani::ilkIndirme, "1"); })); // written as it comes
    servis.kusurVer("senkron/al", Kusur::sunucuHatasi, 8);
    for (int i = 0; i < 8; ++i)
        EXPECT_FALSE(b.esitle()); // pages are short after that
    // This cash box comes before the eight others, which fill up the pages, and the movement is
    // made after all of them.
    const QString kasa = servis.ekle("kasalar", {{"ad", "Şantiye"}});
    for (int i = 0; i < 8; ++i)
        servis.ekle("kasalar", {{"ad", "Kasa"}});
    ASSERT_TRUE(a.esitle());
    const QString id = bekle(personelServisiSaglayici(a.kap()).hareket(
        {.personelId = idler[0], .tarih = gun, .tutar = 5000, .yer = {"nakit", kasa}}));
    ASSERT_TRUE(a.esitle());
    a.motor().durdur();

    // Slow answers leave time to stop the service between two pages.
    servis.kusurVer("senkron/al", Kusur::yavas, 2);
    auto tur = b.motor().tamTur(); // the first page ends behind the movement, then the network is gone
    ASSERT_TRUE(olunca([&] { return b.motor().durum.deger().indirilen > 0; }));
    servis.dur();
    EXPECT_FALSE(bekle(std::move(tur)));
    // Proves that the first page was really stored. Otherwise the comparison at the end could hold
    // simply because b had received nothing.
    EXPECT_TRUE(bekle(b.vt().satirOku("kasalar", kasa)));
    if (const auto gelen = bekle(b.vt().satirOku("personel_hareketleri", id)))
        bekle(personelServisiSaglayici(b.kap()).hareketSil(*gelen));
    EXPECT_EQ(siraylaEsitle(), 0);
    // Either both the advance and its cash movement are there or neither is. A deletion that
    // missed the cash would give 1 here and 0 there.
    EXPECT_EQ(servis.oku("SELECT 1 FROM kasa_hareketleri WHERE kasa_id = ? AND silindi = 0", {kasa}).size(),
              servis.oku("SELECT 1 FROM personel_hareketleri WHERE id = ? AND silindi = 0", {id}).size());
}

TEST_F(IkiBordrocu, theDaysOfALeaveAreNotMixed)
{
    const QString id =
        servis.ekle("personel_izinleri",
                    {{"personel_id", idler[0]}, {"baslangic", "2025-03-04"}, {"bitis", "2025-03-06"}, {"gun", "3.0"}});
    ASSERT_TRUE(a.esitle() && b.esitle());
    servis.dur();
    const auto degistir = [&](Cihaz &c, const Alanlar &degerler) {
        bekle(personelServisiSaglayici(c.kap()).izinKaydet(degerler, *bekle(c.vt().satirOku("personel_izinleri", id))));
    };
    // The leave runs from the 4th to the 6th, three days. One device makes it the 4th to the 7th
    // and the other the 3rd to the 6th, four days each. Merged field by field it would run from
    // the 3rd to the 7th and still say four.
    degistir(a, {{"bitis", "2025-03-07"}, {"gun", "4.0"}});
    degistir(b, {{"baslangic", "2025-03-03"}, {"gun", "4.0"}}); // both would make five
    EXPECT_EQ(siraylaEsitle(), 1);
    const Satir izin = servis.oku("SELECT baslangic, bitis, gun FROM personel_izinleri WHERE id = ?", {id}).first();
    // The dates and the number of days all come from a, so the refused change left no part of
    // itself behind.
    EXPECT_EQ(izin.metin("baslangic") + izin.metin("bitis") + izin.metin("gun"), "2025-03-042025-03-074.0");
}
