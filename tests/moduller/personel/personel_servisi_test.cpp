/*
 * Checks the rules of staff accounts, cards and leave at the service itself, without a screen. The
 * fixture enters two cash boxes, a bank account and one employee, with names as ids so that
 * expected rows can be read. A test calls the service and then compares rows of the staff's own
 * tables and of the cash and bank ledgers, because a payment stands in both. bekle() gives the
 * result of a call, red() the message of its refusal, which is empty when the call went through.
 */
#include "moduller/personel/personel_servisi.h"

#include "moduller/personel/personeller.h"
#include "sirket.h"

using namespace Qt::StringLiterals;

TEST(Izin, countsTheDaysFromMondayToFriday)
{
    // Both ends count. From Saturday the 8th to Sunday the 16th only Monday the 10th to Friday the
    // 14th remain, which makes 5; 28 days in a row make 20 wherever they begin.
    const struct {
        const char *ilk;
        const char *son;
        int gun;
    } durumlar[] = {
        {"2025-03-07", "2025-03-11", 3},  // Friday to Tuesday
        {"2025-03-05", "2025-03-05", 1},  // a Wednesday
        {"2025-03-08", "2025-03-08", 0},  // a Saturday
        {"2025-03-08", "2025-03-16", 5},  // from weekend to weekend
        {"2025-02-27", "2025-03-26", 20}, // four weeks
    };
    for (const auto &d : durumlar)
        EXPECT_EQ(isGunleri(QDate::fromString(d.ilk, Qt::ISODate), QDate::fromString(d.son, Qt::ISODate)), d.gun)
            << d.ilk;
}

namespace {
class PersonelServisiDeneme : public Sirket {
protected:
    PersonelServisiDeneme()
    {
        ekle("kasalar", {{"id", "Merkez"}, {"ad", "Merkez"}});
        ekle("kasalar", {{"id", "Dolar"}, {"ad", "Dolar"}, {"doviz_kod", "USD"}});
        ekle("banka_hesaplari", {{"id", "Ziraat"}, {"banka_adi", "Ziraat"}, {"tanim", "Vadesiz"}});
        kisi("Ayşe", {{"net_maas", "40000.00"}});
    }
    void kisi(const char *ad, const Alanlar &digerleri)
    {
        Alanlar a{{"id", ad}, {"ad_soyad", ad}};
        a += digerleri;
        ekle("personeller", a);
    }
    PersonelHareketi hareket(const char *tur, const Ondalik &tutar, const ParaYeri &yer = {}) const
    {
        return {.personelId = "Ayşe", .tarih = gun, .tur = tur, .tutar = tutar, .yer = yer};
    }
    PersonelHareketi maas(const char *donem, const Ondalik &tutar = 40000) const
    {
        PersonelHareketi h = hareket("tahakkuk", tutar);
        h.donem = donem;
        return h;
    }
    // Both ledgers are read into the same shape: alacak of the bank stands where cikis of the cash
    // box does, so money paid out is the second amount in either. Cash rows come first, which
    // makes last() the bank's once it has one.
    QStringList odemeler() // that staff has in the ledgers
    {
        return defter("kasa_hareketleri", "kasa_id, islem_turu, tarih, giris, cikis, kaynak_tur, aciklama") +
               defter("banka_hareketleri", "hesap_id, islem_turu, valor, borc, alacak, kaynak_tur, aciklama");
    }
    Satir listede(const QString &ad)
    {
        for (const Satir &p : bekle(personellerSaglayici(kap).ilk()))
            if (p.metin("ad_soyad") == ad)
                return p;
        return {};
    }

    const ParaYeri merkez{"nakit", "Merkez"};
    PersonelServisi &servis = personelServisiSaglayici(kap);
    const QDate gun{2025, 3, 5};
};
} // namespace

TEST_F(PersonelServisiDeneme, owesPaysAndTakesBack)
{
    bekle(servis.hareket(maas("2025-03")));
    PersonelHareketi avans = hareket("avans", 5000, merkez);
    avans.donem = "2025-03"; // as forms pass it
    const QString avansId = bekle(servis.hareket(avans));
    EXPECT_EQ(odemeler(), QStringList("Merkez personel 2025-03-05 0.00 5000.00 personel Avans: Ayşe (2025-03)"));
    // The cash row points to its movement with kaynak_id and shares its bag_id. Two empty ids
    // would be equal as well, hence the third check.
    const Satir cikis = bekle(v.oku("SELECT * FROM kasa_hareketleri")).first();
    EXPECT_EQ(cikis["kaynak_id"], avansId);
    EXPECT_EQ(cikis["bag_id"], satir("personel_hareketleri", avansId)["bag_id"]);
    EXPECT_FALSE(cikis.metin("bag_id").isEmpty());

    bekle(servis.hareket(hareket("prim", 100, merkez))); // of a kind that nothing is paid for
    bekle(servis.hareket(hareket("kesinti", ond(u"0.5"_s))));
    PersonelHareketi odeme = hareket("odeme", 35000, {"dekont", "Ziraat"});
    odeme.aciklama = "Mart";
    const QString odemeId = bekle(servis.hareket(odeme));
    EXPECT_EQ(odemeler().last(), "Ziraat personel 2025-03-05 0.00 35000.00 personel Maaş ödemesi: Ayşe");
    // The period passed with the advance stays in its text only; the column is left empty. The
    // bonus loses the place it was given. "Mart" replaces the text of the movement, but not that
    // of the bank row above.
    EXPECT_EQ(defter("personel_hareketleri", "tur, donem, borc, alacak, kasa_id, banka_hesap_id, aciklama"),
              (QStringList{"tahakkuk 2025-03 0.00 40000.00 - - Maaş tahakkuku: Ayşe (2025-03)",
                           "avans  5000.00 0.00 Merkez - Avans: Ayşe (2025-03)", "prim  0.00 100.00 - - Prim: Ayşe",
                           "kesinti  0.50 0.00 - - Kesinti: Ayşe", "odeme  35000.00 0.00 - Ziraat Mart"}));
    // In hundredths: 40000 + 100 − 5000 − 0.50 − 35000 leaves 99.50, so 9950.
    EXPECT_EQ(listede("Ayşe").sayi("bakiye_k"), 9950);

    bekle(servis.hareketSil(satir("personel_hareketleri", odemeId)));
    bekle(servis.hareketSil(satir("personel_hareketleri", avansId)));
    EXPECT_EQ(odemeler(), QStringList());
    EXPECT_EQ(red(servis.hareketSil(satir("personel_hareketleri", avansId))),
              "Hareket bulunamadı; bu arada silinmiş olabilir.");
}

TEST_F(PersonelServisiDeneme, whatCannotBeOwedOrPaidIsRefused)
{
    const QString yerSecilmeli = "Kasa veya banka hesabından biri seçilmelidir.";
    PersonelHareketi yabanci = hareket("prim", 1);
    yabanci.personelId = "yok";
    bekle(servis.hareket(maas("2025-02")));
    // 0.004 is above zero but becomes 0.00 at two decimals; {"dekont"} names a way of paying
    // without an account; 2025-3 lacks a digit of the month; 2025-02 was owed just above.
    const struct {
        PersonelHareketi h;
        QString mesaj;
    } durumlar[] = {
        {hareket("avans", 0), "Tutar sıfırdan büyük olmalıdır."},
        {hareket("prim", ond(u"0.004"_s)), "Tutar sıfırdan büyük olmalıdır."},
        {hareket("avans", 1), yerSecilmeli},
        {hareket("odeme", 1, {"dekont"}), yerSecilmeli},
        {hareket("avans", 1, {"nakit", "Dolar"}), "TL işlem döviz kasasına yazılamaz."},
        {maas(""), "Dönem seçilmelidir."},
        {maas("2025-3"), "Dönem seçilmelidir."},
        {maas("2025-02"), "Bu personele 2025-02 dönemi maaşı zaten tahakkuk ettirilmiş."},
        {yabanci, "Personel bulunamadı; bu arada silinmiş olabilir."},
    };
    for (const auto &d : durumlar)
        EXPECT_EQ(red(servis.hareket(d.h)), d.mesaj);
    EXPECT_EQ(defter("personel_hareketleri", "donem"), QStringList("2025-02"));
    EXPECT_EQ(odemeler(), QStringList());
}

// Who counts is decided by the month, not by a day: leaving on 1 March or joining on 31 March is
// enough, and the salary is owed in full. Left out are those who left on 28 February, join on 1
// April, are passive or have no salary.
TEST_F(PersonelServisiDeneme, everybodyWhoWorkedInAMonthIsOwedItsSalaryOnce)
{
    kisi("Pasif", {{"net_maas", "1.00"}, {"aktif", 0}});
    kisi("Maaşsız", {});
    kisi("Ayrılmış", {{"net_maas", "1.00"}, {"cikis_tarihi", "2025-02-28"}});
    kisi("Ayrılan", {{"net_maas", "2.00"}, {"cikis_tarihi", "2025-03-01"}});
    kisi("Giren", {{"net_maas", "3.00"}, {"giris_tarihi", "2025-03-31"}});
    kisi("Girecek", {{"net_maas", "4.00"}, {"giris_tarihi", "2025-04-01"}});
    const QDate aySonu(2025, 3, 31);
    const auto maaslar = [&] { return defter("personel_hareketleri", "personel_id, tarih, donem, alacak"); };

    // Its result is not waited for until the second run has answered. Exactly one may write the
    // three salaries; the other has to find them done.
    auto ayniAnda = servis.topluTahakkuk("2025-03", aySonu); // from another tab
    const QString mesaj = red(servis.topluTahakkuk("2025-03", aySonu));
    EXPECT_EQ(bekle(std::move(ayniAnda)), 3);
    EXPECT_EQ(mesaj, "2025-03 dönemi için tahakkuk edilecek personel yok (hepsi işlenmiş veya maaş tanımlı değil).");
    EXPECT_EQ(maaslar(), (QStringList{"Ayşe 2025-03-31 2025-03 40000.00", "Ayrılan 2025-03-31 2025-03 2.00",
                                      "Giren 2025-03-31 2025-03 3.00"}));
    EXPECT_EQ(bekle(v.oku("SELECT ozet FROM giden_kutusu")).last().metin("ozet"),
              "Toplu maaş tahakkuku 2025-03: 3 personel");

    // One that was taken back can be owed again, by hand or with all.
    for (const bool elle : {true, false}) {
        // Each round takes back Ayşe's salary, so the second also undoes the one entered by hand
        // in the first. The other two stay owed, which is why the run then finds only 1.
        bekle(servis.hareketSil(
            bekle(v.oku("SELECT * FROM personel_hareketleri WHERE personel_id = 'Ayşe' AND silindi = 0")).first()));
        EXPECT_EQ(maaslar().size(), 2);
        if (elle)
            bekle(servis.hareket(maas("2025-03")));
        else
            EXPECT_EQ(bekle(servis.topluTahakkuk("2025-03", aySonu)), 1);
    }
    EXPECT_EQ(maaslar().size(), 3);
    // The period decides, though the date passed is still 31 March: Ayşe, Giren and Girecek make
    // 3.
    EXPECT_EQ(bekle(servis.topluTahakkuk("2025-04", aySonu)), 3); // without who left, with who joined

    // This text cannot be read as an amount, and the run has to name the person instead of leaving
    // them out.
    kisi("Bozuk", {{"net_maas", "12.500,00"}});
    EXPECT_EQ(red(servis.topluTahakkuk("2025-05", aySonu)),
              "Bozuk için maaş tahakkuk ettirilemedi: Tutar sıfırdan büyük olmalıdır.");
}

TEST_F(PersonelServisiDeneme, aFailureLeavesNoHalfMovement)
{
    kisi("Veli", {{"net_maas", "1.00"}});
    // What a movement writes in both places, as one list, so that a ledger row without its
    // movement, or the reverse, shows up.
    const auto hal = [&] { return odemeler() + defter("personel_hareketleri", "personel_id, tur"); };
    const auto bozarak = [&](const std::function<void()> &yap, qsizetype sonra) {
        herAdimdaBozarak(yap, hal);
        EXPECT_EQ(hal().size(), sonra);
    };
    // An advance is a ledger row and a movement, so 2; deleting it leaves 0. The salary run at the
    // end makes 2 again, one movement each for Ayşe and Veli and no ledger row.
    bozarak([&] { bekle(servis.hareket(hareket("avans", 1, merkez))); }, 2);
    const Satir avans = bekle(v.oku("SELECT * FROM personel_hareketleri")).first();
    bozarak([&] { bekle(servis.hareketSil(avans)); }, 0);
    bozarak([&] { bekle(servis.topluTahakkuk("2025-03", gun)); }, 2);
}

TEST_F(PersonelServisiDeneme, aClosedPeriodKeepsItsMovements)
{
    const Satir avans = satir("personel_hareketleri", bekle(servis.hareket(hareket("avans", 1, merkez))));
    // Owed and taken back before the lock, so a deleted March salary lies in the closed period for
    // the last step.
    bekle(servis.hareketSil(satir("personel_hareketleri", bekle(servis.hareket(maas("2025-03"))))));
    // The lock is on the very day of the movements: that day is closed itself, and the next one,
    // used at the end, is open.
    ekle("ayarlar", {{"anahtar", "donem_kilit_tarihi"}, {"deger", "2025-03-05"}});
    const auto kilitli = [&](auto is, const char *fiil) {
        EXPECT_TRUE(red(std::move(is)).contains(u"bu tarihli kayıt "_s + fiil)) << fiil;
    };
    kilitli(servis.hareketSil(avans), "silinemez");
    kilitli(servis.hareket(hareket("avans", 1, merkez)), "eklenemez");
    kilitli(servis.topluTahakkuk("2025-03", gun), "eklenemez");
    EXPECT_EQ(odemeler().size(), 1);
    EXPECT_EQ(defter("personel_hareketleri", "tur"), QStringList("avans"));

    EXPECT_EQ(bekle(servis.topluTahakkuk("2025-03", gun.addDays(1))), 1); // also when it was taken back before
}

TEST_F(PersonelServisiDeneme, cardsKeepTheirRules)
{
    const QString ibanHatasi = "IBAN TR ile başlayan 26 karakter olmalıdır.";
    const auto kaydet = [&](const Alanlar &a, const Satir &acilan = {}) { return red(servis.kartKaydet(a, acilan)); };
    EXPECT_EQ(kaydet({{"ad_soyad", "   "}}), "Ad soyad zorunludur.");
    EXPECT_EQ(kaydet({{"ad_soyad", "Veli"}, {"net_maas", "-1.00"}}), "Net maaş negatif olamaz.");
    for (const char *iban : {"TR3300061005197864578413261", "DE33 0006 1005 1978 6457 8413 26",
                             "TR33 0006 1005 1978 6457 84X3 26", "TR33 0006 1005 1978 6457 8413 2"})
        EXPECT_EQ(kaydet({{"ad_soyad", "Veli"}, {"iban", iban}}), ibanHatasi) << iban;
    EXPECT_EQ(kaydet({{"ad_soyad", "Veli"}, {"iban", "tr33 0006 1005 1978 6457 8413 26"}}), "");
    EXPECT_EQ(kaydet({{"ad_soyad", "Ali"}, {"iban", ""}}), "");
    EXPECT_EQ(
        defter("personeller", "ad_soyad, iban, net_maas, yillik_izin_hakki, aktif"),
        (QStringList{"Ayşe  40000.00 14.0 1", "Veli TR330006100519786457841326 0.00 14.0 1", "Ali  0.00 14.0 1"}));

    const Satir acilan = satir("personeller", "Ayşe");
    // The card was opened with 40000. Saving writes the fields passed, not the whole opened row,
    // so the salary changed meanwhile survives.
    bekle(v.satirGuncelle("personeller", "Ayşe", {{"net_maas", "45000.00"}})); // meanwhile
    EXPECT_EQ(kaydet({{"gorev", "Muhasebe"}}, acilan), "");
    EXPECT_EQ(defter("personeller", "gorev, net_maas").first(), "Muhasebe 45000.00");

    const QString id = bekle(servis.hareket(hareket("prim", 1)));
    EXPECT_EQ(red(servis.kartSil(acilan)), "Hareketi olan personel silinemez; işten çıkış tarihi girip pasife alın.");
    bekle(servis.hareketSil(satir("personel_hareketleri", id)));
    // Leave does not stand in the way of a deletion as a movement does, and its row outlives the
    // card.
    bekle(servis.izinKaydet(
        {{"personel_id", "Ayşe"}, {"baslangic", "2025-03-05"}, {"bitis", "2025-03-05"}, {"gun", "1.0"}}));
    EXPECT_EQ(red(servis.kartSil(acilan)), "");
    EXPECT_EQ(defter("personel_izinleri", "gun"), QStringList("1.0"));
    EXPECT_EQ(kaydet({{"gorev", "Kasa"}}, acilan), "Personel bulunamadı; bu arada silinmiş olabilir.");
}

TEST_F(PersonelServisiDeneme, leaveCountsInTheYearInWhichItBegins)
{
    const int yil = QDate::currentDate().year();
    const auto izin = [&](int hangiYil, const char *gun, const char *tur) {
        const QString ilk = QDate(hangiYil, 12, 30).toString(Qt::ISODate);
        return bekle(servis.izinKaydet({{"personel_id", "Ayşe"},
                                        {"tur", tur},
                                        {"baslangic", ilk},
                                        {"bitis", QDate(hangiYil + 1, 1, 6).toString(Qt::ISODate)},
                                        {"gun", gun}}));
    };
    izin(yil, "5.0", "yillik");
    izin(yil, "2.5", "yillik");
    izin(yil - 1, "3.0", "yillik");
    const QString ucretsiz = izin(yil, "4.0", "ucretsiz");
    // 14.0 less 5.0 and 2.5. The 3.0 of last year ended this year but count where they began, and
    // unpaid leave uses up none.
    EXPECT_EQ(kalanIzin(listede("Ayşe")).m(1), "6.5");

    // Its days come from the form all together, or not at all.
    const Satir acilan = satir("personel_izinleri", ucretsiz);
    bekle(servis.izinKaydet({{"gun", "3.0"}, {"baslangic", u"%1-12-31"_s.arg(yil)}}, acilan));
    // A save without any of the day fields leaves the 3.0 alone, although acilan still has 4.0.
    bekle(servis.izinKaydet({{"aciklama", "Taşınma"}}, acilan));
    EXPECT_EQ(satir("personel_izinleri", ucretsiz).metin("gun"), "3.0");
    // One of these fields brings the others along from acilan, so the beginning returns from 31 to
    // 30 December.
    bekle(servis.izinKaydet({{"gun", "4.5"}}, acilan));
    EXPECT_EQ(satir("personel_izinleri", ucretsiz)["baslangic"], acilan["baslangic"]);

    EXPECT_EQ(red(servis.izinKaydet({{"bitis", u"%1-12-30"_s.arg(yil)}}, acilan)), "");
    EXPECT_EQ(red(servis.izinKaydet({{"bitis", u"%1-12-29"_s.arg(yil)}}, acilan)),
              "İzin bitişi başlangıçtan önce olamaz.");
    EXPECT_EQ(red(servis.izinKaydet({{"gun", "-4.0"}}, acilan)), "İzin günü negatif olamaz."); // gives no days back
    bekle(servis.izinSil(acilan));
    EXPECT_EQ(defter("personel_izinleri", "gun"), (QStringList{"5.0", "2.5", "3.0"}));
}
