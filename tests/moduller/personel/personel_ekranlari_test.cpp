// The staff of a small company over a month.
#include "moduller/isyeri.h"

#include "moduller/banka/banka_servisi.h"
#include "moduller/personel/ekran/izin_formu.h"
#include "moduller/personel/ekran/personel_hareket_formu.h"

using namespace Qt::StringLiterals;

namespace {
// Staff are either put into the service with kisi() or entered through the form. What kisi() adds
// is not on the device yet, so a test calls cihaz.esitle() before it opens a page.
class PersonelEkranlari : public Isyeri {
protected:
    QString kisi(const char *ad, QJsonObject digerleri = {})
    {
        digerleri["ad_soyad"] = ad;
        return servis.ekle("personeller", digerleri);
    }
    // Waits for a text in the window or for a badge. A badge has to match as a whole, since the
    // list is searched for an equal string, not for a part of one.
    bool okunur(const QString &metin)
    {
        return olunca([&] { return pencere->yaziyor(metin) || rozetler().contains(metin); });
    }
    QStringList rozetler() const
    {
        QStringList yazilar;
        // dynamic_cast goes by the C++ type, so this works whether or not Rozet has a meta-object
        // of its own, which findChildren<Rozet *>() would depend on. Hidden badges are left out.
        for (auto *w : pencere->findChildren<QWidget *>())
            if (dynamic_cast<Rozet *>(w) && w->isVisible())
                yazilar << w->accessibleName();
        return yazilar;
    }
    bool secilebilir(const char *dugme) const { return pencere->dugme(dugme)->isEnabled(); }

    // Read once per test, so that one test reckons with one day throughout. buAy is made from it
    // and has to stay below it.
    const QDate bugun = QDate::currentDate();
    const QString buAy = bugun.toString("yyyy-MM");
};
class PersonelIzleyen : public Izleyen {};
} // namespace

TEST_F(PersonelEkranlari, aMonthsSalaryIsOwedAndPaid)
{
    rotaAc(kabukta(), "/personel", "Personeller");
    ASSERT_TRUE(okunur("Personel yok"));
    tusla(Qt::Key_F2);
    doldur("Ad Soyad", "Ayşe Demir");
    doldur("Görev", "Muhasebe");
    doldur("Net maaş (TL)", "40.000");
    // 25 characters without the spaces, one short, so saving is refused and the form stays open
    // for the second attempt with 26.
    doldur("IBAN", "tr33 0006 1005 1978 6457 8413 2");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(okunur("IBAN TR ile başlayan 26 karakter olmalıdır."));
    doldur("IBAN", "tr33 0006 1005 1978 6457 8413 26");
    kaydet("Personel kaydedildi.");
    const QStringList sutunlar{"Ad Soyad", "Görev", "Net Maaş", "Kalan İzin", "Bakiye (borcumuz)", "Durum"};
    listede(sutunlar, {"Ayşe Demir|Muhasebe|40.000,00|14.0 gün|0,00|Aktif"});

    tablo()->satirSec(0);
    pencere->bas("Hareket");
    EXPECT_TRUE(okunur("Bakiye (borcumuz): 0,00 ₺ · Net maaş 40.000,00 ₺"));
    doldur("Tutar (TL)", "5.000");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(okunur("Kasa seçilmelidir."));
    sec("Kasa", "Merkez");
    const QString ayinBiri = "01." + bugun.toString("MM.yyyy"); // the salary is owed on the last, so it is newer
    doldur("Tarih", ayinBiri);
    kaydet("Avans kaydedildi.");

    // The first round owes the salary to one person; the second finds nobody left for the same
    // month, and its form stays open for the steps after the loop.
    for (const char *bildirim :
         {" maaşı 1 personele tahakkuk ettirildi.",
          " dönemi için tahakkuk edilecek personel yok (hepsi işlenmiş veya maaş tanımlı değil)."}) {
        rotaAc(kabukta(), "/personel/tahakkuk");
        ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
        EXPECT_EQ(static_cast<QLineEdit *>(alan("Tahakkuk tarihi"))->text(),
                  QDate(bugun.year(), bugun.month(), bugun.daysInMonth()).toString("dd.MM.yyyy"));
        tusla(Qt::Key_F9);
        EXPECT_TRUE(okunur(buAy + bildirim)) << bildirim;
    }
    // The date follows the period: the first of this month less one day, so in January it is 31
    // December of the year before.
    sec("Dönem", bugun.addMonths(-1).toString("yyyy-MM"));
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Tahakkuk tarihi"))->text(),
              QDate(bugun.year(), bugun.month(), 1).addDays(-1).toString("dd.MM.yyyy"));
    tusla(Qt::Key_Escape);
    ASSERT_TRUE(okunur("Girdiğiniz bilgiler kaydedilmedi. Form kapatılsın mı?"));
    pencere->bas("Kaydetmeden kapat");
    listede(sutunlar, {"Ayşe Demir|Muhasebe|40.000,00|14.0 gün|35.000,00|Aktif"});
    EXPECT_TRUE(okunur("Personele toplam borcumuz: 35.000,00 ₺"));

    rotaAc(kabukta(), "/personel/hareket", "Personel Hareketleri");
    pencere->bas("Yeni Hareket");
    sec("Personel", "Ayşe");
    sec("İşlem", "Maaş ödemesi");
    doldur("Tutar (TL)", "35.000");
    sec("Ödeme yeri", "Banka");
    sec("Banka hesabı", "Mavi Yelken");
    doldur("Tarih", ayinBiri);
    kaydet("Maaş ödemesi kaydedildi.");
    const QStringList hareket{"Personel", "İşlem", "Alacak", "Borç", "Bakiye"};
    // Five headings are asked for but each row has four cells: Bakiye yields nothing while the
    // list holds everybody, and comes once one person is chosen below. The payment and the advance
    // have the same day; the later entry stands on top.
    listede(hareket, {"Ayşe Demir|Maaş tahakkuku · " + buAy + "|40.000,00|", "Ayşe Demir|Maaş ödemesi||35.000,00",
                      "Ayşe Demir|Avans||5.000,00"});
    for (auto *suzgec : hepsi<FiltreSecimi<>>(*pencere))
        if (suzgec->isVisible() && suzgec->accessibleName() == "Personel")
            secenegeGit(suzgec, suzgec->findText("Ayşe Demir"));
    // The balance runs from the bottom up: −5.000 after the advance, −40.000 after the payment,
    // and 0 once the 40.000 of the salary are added.
    listede({"İşlem", "Bakiye"}, {"Maaş tahakkuku · " + buAy + "|0,00", "Maaş ödemesi|−40.000,00", "Avans|−5.000,00"});

    tablo()->satirSec(1);
    pencere->bas("Sil");
    ASSERT_TRUE(okunur("Seçili hareket (ve varsa kasa/banka çıkışı) silinsin mi?"));
    pencere->bas("Sil");
    listede({"İşlem", "Bakiye"}, {"Maaş tahakkuku · " + buAy + "|35.000,00", "Avans|−5.000,00"});
    // The payment was the one staff movement with a bank row, so none may be left there. A deleted
    // row is marked with silindi, hence the condition.
    EXPECT_EQ(
        bekle(cihaz.vt().oku("SELECT 1 FROM banka_hareketleri WHERE silindi = 0 AND kaynak_tur = 'personel'")).size(),
        0);
}

TEST_F(PersonelEkranlari, salariesAreOwedInAnotherYearOnlyWhenSomebodyMeansIt)
{
    rotaAc(kabukta(), "/personel/tahakkuk");
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    const QString gecenYil = Bicim::tarih(bugun.addYears(-1));
    doldur("Tahakkuk tarihi", gecenYil);
    tusla(Qt::Key_F9);
    EXPECT_TRUE(okunur(gecenYil + " tarihiyle kaydedilsin mi?"));
}

TEST_F(PersonelEkranlari, aSalaryIsProposedUntilSomebodyTypesAnotherAmount)
{
    kisi("Ayşe", {{"net_maas", "40000.00"}});
    kisi("Veli", {{"net_maas", "30000.00"}});
    ASSERT_TRUE(cihaz.esitle());
    ac("/personel");
    EXPECT_FALSE(secilebilir("Hareket")); // nobody is selected yet
    tablo()->satirSec(0);
    pencere->bas("Hareket");
    const auto tutar = [&] { return static_cast<QLineEdit *>(alan("Tutar (TL)"))->text(); };
    sec("İşlem", "Maaş tahakkuku");
    EXPECT_EQ(tutar(), "40.000,00");
    // Nobody has typed an amount yet, so it follows the person from 40.000 to 30.000. The 15.000
    // typed next stays when the person changes back.
    sec("Personel", "Veli");
    EXPECT_EQ(tutar(), "30.000,00");
    doldur("Tutar (TL)", "15.000");
    sec("Personel", "Ayşe");
    EXPECT_EQ(tutar(), "15.000,00");
    kaydet("Maaş tahakkuku kaydedildi.");
    listede({"Ad Soyad", "Bakiye (borcumuz)"}, {"Ayşe|15.000,00", "Veli|0,00"});
}

TEST_F(PersonelEkranlari, staffArePaidTwiceOrAboveTheBalanceOnlyWhenSomebodyMeansIt)
{
    const QString ayse = kisi("Ayşe", {{"net_maas", "44000.00"}});
    servis.ekle("personel_hareketleri", {{"personel_id", ayse},
                                         {"tarih", "2025-03-31"},
                                         {"tur", "tahakkuk"},
                                         {"donem", "2025-03"},
                                         {"alacak", "44000.00"}});
    ASSERT_TRUE(cihaz.esitle());
    ac("/personel");
    // Fills in the form but does not save, since some callers expect a question instead of a
    // notice. Row 0 is Ayşe, the only one on the list.
    const auto doldurulan = [&](const char *tur, const char *tutar) {
        tablo()->satirSec(0);
        pencere->bas("Hareket");
        sec("İşlem", tur);
        sec("Kasa", "Merkez");
        doldur("Tutar (TL)", tutar);
    };
    const auto bakiyesi = [&](const char *tutar) {
        listede({"Ad Soyad", "Bakiye (borcumuz)"}, {QString("Ayşe|") + tutar});
    };
    // Two different amounts on one day raise no question: 44.000 less 1.500 and 500 leaves 42.000.
    for (const char *tutar : {"1.500", "500"}) {
        doldurulan("Avans", tutar);
        kaydet("Avans kaydedildi.");
    }
    bakiyesi("42.000,00");

    doldurulan("Avans", "1.500");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(okunur("Ayşe için " + Bicim::tarih(bugun) +
                       " tarihli, aynı tutarda bir kayıt var: Avans, 1.500,00 TL.\n\nAynı hareket ikinci kez girilirse "
                       "para da iki kez sayılır. Yine de kaydedilsin mi?"));
    pencere->bas("Yine de kaydet");
    bakiyesi("40.500,00");

    doldurulan("Maaş ödemesi", "44.000");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(okunur("Ayşe personeline borcumuz 40.500,00 TL. 44.000,00 TL ödenirse 3.500,00 TL fazla ödenmiş "
                       "olur.\n\nAldığı avanslar düşülmemiş olabilir. Yine de kaydedilsin mi?"));
    // Escape takes back only the question. The form keeps its entries, so correcting the amount is
    // enough; the button is waited for because the form has to be ready for another save.
    tusla(Qt::Key_Escape);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaydet")->isEnabled(); }));
    doldur("Tutar (TL)", "40.500");
    kaydet("Maaş ödemesi kaydedildi.");
    bakiyesi("0,00");
    // Nothing is owed now, and a payment ahead of the salary goes through without the question
    // about the balance, which came above while 40.500 was still owed.
    doldurulan("Maaş ödemesi", "44.000"); // before it is owed
    kaydet("Maaş ödemesi kaydedildi.");
    bakiyesi("−44.000,00");

    const Satir hesap = bekle(cihaz.vt().oku("SELECT id FROM banka_hesaplari WHERE banka_adi = 'Mavi Yelken Bankası'"
                                             " AND doviz_kod = 'TRY'"))[0];
    // Goes through the bank's own service, so the movement has no tie to the staff. It is two days
    // older than the advance below and must still be found.
    bekle(bankaServisiSaglayici(cihaz.kap())
              .hareket({.hesapId = hesap.metin("id"), // as a statement has brought it
                        .giris = false,
                        .tarih = bugun.addDays(-2),
                        .tutar = 700,
                        .aciklama = "GİDEN FAST AYŞE"}));
    doldurulan("Avans", "700");
    sec("Ödeme yeri", "Banka");
    sec("Banka hesabı", "Mavi Yelken");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(
        okunur("Seçilen banka hesabında aynı tutarda hareket var:\n•  " + Bicim::tarih(bugun.addDays(-2)) +
               " · GİDEN FAST AYŞE\n\nAynı ödemeyse önce onu \"Banka Hareketleri\" ekranından silin, yoksa para "
               "iki kez sayılır. Yine de kaydedilsin mi?"));
}

TEST_F(PersonelEkranlari, whoHasLeftIsFoundOnRequest)
{
    kisi("Işıl Ünal", {{"telefon", "0532 111 22 33"}});
    const QString id = kisi("İsmail Kaya", {{"aktif", 0}, {"tc_kimlik_no", "10000000146"}});
    servis.ekle("personel_hareketleri",
                {{"personel_id", id}, {"tarih", "2025-03-05"}, {"tur", "prim"}, {"alacak", "7.50"}});
    ASSERT_TRUE(cihaz.esitle());
    ac("/personel");
    listede({"Ad Soyad", "Durum"}, {"Işıl Ünal|Aktif"});
    pencere->bas("Pasifleri göster");
    listede({"Ad Soyad", "Durum"}, {"Işıl Ünal|Aktif", "İsmail Kaya|Pasif"});
    EXPECT_TRUE(okunur("Personele toplam borcumuz: 7,50 ₺"));
    // The end of the identity number, which is not among the columns compared here; the search
    // finds him by it all the same.
    ara("00146");
    listede({"Ad Soyad"}, {"İsmail Kaya"});
    satirda(0, Qt::Key_Delete);
    ASSERT_TRUE(okunur("İsmail Kaya silinsin mi?"));
    pencere->bas("Sil");
    EXPECT_TRUE(okunur("Hareketi olan personel silinemez; işten çıkış tarihi girip pasife alın."));
    EXPECT_TRUE(secilebilir("İzin"));
    pencere->bas("Pasifleri göster"); // hides the selected one
    // The buttons act on the selected row, so they must go dead with it; otherwise they would
    // reach somebody who is no longer on the screen.
    EXPECT_TRUE(olunca([&] { return !secilebilir("İzin") && !secilebilir("Hareket") && !secilebilir("Sil"); }));
}

TEST_F(PersonelEkranlari, leaveIsCountedInWorkingDays)
{
    const QString id = kisi("Ayşe");
    kisi("Veli", {{"aktif", 0}});
    ASSERT_TRUE(cihaz.esitle());
    rotaAc(kabukta(), "/personel/izin", "İzinler");
    ASSERT_TRUE(okunur("Ayşe: kalan 14.0 / 14.0 gün"));
    // Asked without waiting, which proves something only because Ayşe's badge is already there.
    EXPECT_FALSE(rozetler().contains("Veli: kalan 14.0 / 14.0 gün"));
    pencere->bas("Yeni İzin");
    sec("Personel", "Ayşe");
    const auto gun = [&] { return static_cast<QLineEdit *>(alan("Gün"))->text(); };
    EXPECT_EQ(gun(), "1,0");
    // Finds the first Friday of June, between the 1st and the 7th, so that the leave spans a
    // weekend in the current year.
    QDate cuma(bugun.year(), 6, 1);
    while (cuma.dayOfWeek() != Qt::Friday)
        cuma = cuma.addDays(1);
    doldur("Bitiş", cuma.addDays(-1).toString("dd.MM.yyyy"));
    doldur("Başlangıç", cuma.toString("dd.MM.yyyy"));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(okunur("İzin bitişi başlangıçtan önce olamaz."));
    doldur("Gün", "2,5,1");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(okunur("Geçerli bir tutar girin."));
    // Friday, Monday and Tuesday make 3,0. A changed date counts the days anew over whatever was
    // typed, which also clears the complaint about it.
    doldur("Bitiş", cuma.addDays(4).toString("dd.MM.yyyy")); // Tuesday
    EXPECT_EQ(gun(), "3,0");
    EXPECT_FALSE(pencere->yaziyor("Geçerli bir tutar girin.")); // it is right again
    // Typed after the dates, half days stay: 14.0 less 2.5 leaves 11.5.
    doldur("Gün", "2,5");
    kaydet("İzin kaydedildi.");
    listede({"Personel", "Tür", "Gün"}, {"Ayşe|Yıllık izin|2.5"});
    EXPECT_TRUE(okunur("Ayşe: kalan 11.5 / 14.0 gün"));

    satirda(0, Qt::Key_Return);
    sec("İzin türü", "Rapor");
    kaydet("İzin kaydedildi.");
    EXPECT_TRUE(okunur("Ayşe: kalan 14.0 / 14.0 gün"));
    tablo()->satirSec(0);
    pencere->bas("Sil");
    EXPECT_TRUE(okunur("İzin kaydı yok"));
}

TEST_F(PersonelIzleyen, looksAtTheStaffAndChangesNothing)
{
    rotaAc(kabukta(), "/personel", "Personeller");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Personel yok"); }));
    for (const char *ad : {"Yeni Personel", "Hareket", "İzin"})
        EXPECT_FALSE(pencere->dugme(ad)) << ad;
    (void)personelHareketFormuAc(kabukta(), cihaz.kap());
    // Each form is opened past its missing button and has to refuse by itself.
    reddedilir("Bu işlem için yetkiniz yok.");
    (void)topluTahakkukAc(kabukta(), cihaz.kap());
    reddedilir("Bu işlem için yetkiniz yok.");
    (void)izinFormuAc(kabukta(), cihaz.kap());
    reddedilir("Bu işlem için yetkiniz yok.");
}
