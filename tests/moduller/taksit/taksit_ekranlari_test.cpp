/*
 * Works the instalment screens as a user would, with keys, buttons and form fields, on a device
 * that syncs with a test service. A test puts invoices, payments or plans in place, opens a
 * screen, and checks its messages, list rows and the customer's balance. The screens fill in their
 * own time, so most checks are conditions handed to olunca to wait for. The steps build on each
 * other: rows and buttons are picked by position, which shifts as instalments are paid.
 */
#include "moduller/isyeri.h"

#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/fatura/ekran/belge_islemleri.h"
#include "moduller/taksit/taksit_servisi.h"
#include "ortak/bilesenler/disari.h"
#include "temel/bicim.h"

namespace {

class TaksitEkranlari : public Isyeri {
protected:
    TaksitEkranlari()
    {
        // bakiye() reads the customer list straight from its provider and would find nothing
        // before it has loaded.
        EXPECT_TRUE(olunca([&] { return carilerSaglayici(cihaz.kap()).yuklendi(); }));
        pusula = bekle(cihaz.vt().oku("SELECT id FROM cariler WHERE unvan = 'Pusula Kafe'"))[0].metin("id");
    }

    void fatura(const QString &no, const QString &tutar, bool iptal = false)
    {
        const QString id = servis.ekle("belgeler", {{"tur", "satis_faturasi"},
                                                    {"belge_no", no},
                                                    {"tarih", bugun},
                                                    {"cari_id", pusula},
                                                    {"odenecek", tutar},
                                                    {"iptal", int(iptal)}});
        // The debt comes from the entry in the customer's account, not from the document, so a
        // cancelled invoice gets none and leaves the balance alone.
        if (!iptal)
            servis.ekle("cari_hareketleri", {{"cari_id", pusula},
                                             {"tarih", bugun},
                                             {"vade", bugun},
                                             {"islem_turu", "fatura"},
                                             {"evrak_no", no},
                                             {"kaynak_tur", "belge"},
                                             {"kaynak_id", id},
                                             {"borc", tutar}});
        EXPECT_TRUE(cihaz.esitle());
    }
    void plan(QDate ilkVade, int sayi)
    {
        // Makes every instalment come to 100, whatever their number.
        bekle(taksitServisiSaglayici(cihaz.kap())
                  .planOlustur({.cariId = pusula,
                                .tarih = QDate::currentDate(),
                                .toplam = 100 * sayi,
                                .taksitSayisi = sayi,
                                .ilkVade = ilkVade}));
    }
    QString bakiye()
    {
        for (const Satir &c : carilerSaglayici(cihaz.kap()).deger())
            if (c.metin("id") == pusula)
                return bakiyeMetni(cariBakiye(c));
        return {};
    }
    bool rozette(const QString &metin) const
    {
        const auto hepsi = pencere->findChildren<QWidget *>();
        return std::any_of(hepsi.begin(), hepsi.end(),
                           [&](const QWidget *w) { return w->isVisible() && w->accessibleName() == metin; });
    }
    // Paid instalments have no such button, so the index shifts as they are paid. Past the end
    // value() gives a null pointer: tahsilEt(2) therefore also asks whether at least three are
    // open, and !tahsilEt(2) whether two at most are.
    QAbstractButton *tahsilEt(int sira) const // of the instalments that are still open
    {
        QList<QAbstractButton *> dugmeler;
        for (auto *d : pencere->findChildren<QAbstractButton *>())
            if (d->isVisible() && d->text() == "Tahsil Et")
                dugmeler << d;
        return dugmeler.value(sira);
    }

    const QString bugun = Bicim::sunucuTarih(QDate::currentDate());
    QString pusula;
};

} // namespace

TEST_F(TaksitEkranlari, aFridgeIsPaidInInstalments)
{
    fatura("SF-1", "12000.00");
    fatura("SF-2", "500.00", true);
    formAc("/cari/tahsilat/yeni");
    sectir("Cari", "Pusula Kafe");
    doldur("Tutar (TL)", "2000");
    kaydet("Tahsilat kaydedildi.");

    formAc("/taksit/yeni");
    sectir("Cari", "Pusula Kafe");
    auto *faturalar = static_cast<QComboBox *>(alan("Satış faturası (isteğe bağlı)"));
    EXPECT_TRUE(olunca([&] { return faturalar->count() == 2; })); // none, and the one that isn't cancelled
    sec("Satış faturası (isteğe bağlı)", "SF-1");
    // Choosing the invoice fills in its total, and the 2.000 collected before as the down payment.
    EXPECT_TRUE(olunca([&] { return static_cast<QLineEdit *>(alan("Toplam (TL)"))->text() == "12.000,00"; }));
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Peşinat (TL)"))->text(), "2.000,00"); // collected already
    doldur("Peşinat (TL)", "0");
    EXPECT_TRUE(pencere->yaziyor("3 × 4.000,00 ₺"));
    doldur("Peşinat (TL)", "2000");
    // 12.000 less 2.000 leaves 10.000. Three times 3.333,33 is one kuruş short, and the last
    // instalment takes it.
    EXPECT_TRUE(pencere->yaziyor("3 × 3.333,33 ₺ (son taksit 3.333,34 ₺)"));
    const QDate gelecekAy = QDate::currentDate().addMonths(1);
    const QString gecenYil = Bicim::tarih(gelecekAy.addYears(-1));
    doldur("İlk vade", gecenYil); // all would be overdue at once
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor(gecenYil + " tarihiyle kaydedilsin mi?"); }));
    tusla(Qt::Key_Escape);
    doldur("İlk vade", Bicim::tarih(gelecekAy));
    // Although saving is asked for twice, one plan may come of it: the list further down has a
    // single row.
    tusla(Qt::Key_F9);
    kaydet("Taksit planı oluşturuldu."); // pressed twice

    formAc("/cari/tahsilat/yeni");
    sectir("Cari", "Pusula Kafe");
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("Taksit ödemesiyse \"Vadesi Gelen Taksitler\" ekranından girin; buradan girilen "
                                "tahsilat taksiti kapatmaz.");
    }));
    tusla(Qt::Key_Escape);
    pencere->bas("Kaydetmeden kapat");

    ac("/taksit");
    const QStringList sutunlar{"Fatura", "Taksit", "Peşinat", "Kalan", "Durum"};
    listede(sutunlar, {"SF-1|3|2.000,00|10.000,00|Açık"});
    satirda(0, Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return tahsilEt(2); }));

    // One whole in cash, one in part by bank, and the last one.
    const auto tahsilat = [&](int sira, const QString &tutar) {
        // An empty tutar leaves the amount that the form proposes, which is all that is left of
        // the instalment.
        QTest::mouseClick(tahsilEt(sira), Qt::LeftButton);
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Tahsil yeri"); }));
        if (!tutar.isEmpty())
            doldur("Tutar (TL)", tutar);
    };
    // Waits until the form is gone and no more than acik instalments can still be collected.
    const auto bitti = [&](int acik) {
        EXPECT_TRUE(olunca([&] { return !pencere->yaziyor("Tahsil yeri"); }));
        EXPECT_TRUE(olunca([&] { return !tahsilEt(acik); }));
        bildir(kabukta(), "…");
    };
    tahsilat(0, "");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(pencere->yaziyor("Kasa seçilmelidir."));
    sec("Kasa", "Mağaza");
    // Two presses too many must not collect twice; the list of collections below shows instalment
    // 1/3 once.
    for (int i = 0; i < 3; ++i)
        tusla(Qt::Key_F9);
    bitti(2);
    EXPECT_TRUE(olunca([&] { return QApplication::focusWidget() == tahsilEt(0); })); // the keyboard goes on there
    // The first is paid, so index 0 is now the second instalment. It has 3.333,33 left, and this
    // is one kuruş more.
    tahsilat(0, "3333,34");
    sec("Tahsil yeri", "Banka");
    sec("Banka hesabı", "Mavi Yelken Bankası");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(
        olunca([&] { return pencere->yaziyor("Tutar sıfırdan büyük ve kalan taksit tutarından küçük olmalıdır."); }));
    doldur("Tutar (TL)", "1000");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("3.333,33 ₺ · ödenen 1.000,00"); }));
    bitti(2);
    // The second is paid in part and still open at index 0, so the third is found at index 1.
    tahsilat(1, "");
    sec("Kasa", "Mağaza");
    tusla(Qt::Key_F9);
    bitti(1);
    tusla(Qt::Key_Escape);
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    // 10.000 less 3.333,33, 1.000 and 3.333,34.
    listede(sutunlar, {"SF-1|3|2.000,00|2.333,33|Açık"});

    // One is corrected and another one deleted among all collections.
    ac("/cari/hareket");
    listede({"Açıklama", "Tutar"}, {"Taksit 3/3 tahsilatı|3.333,34", "Taksit 2/3 tahsilatı|1.000,00",
                                    "Taksit 1/3 tahsilatı|3.333,33", "|2.000,00"});
    // The part payment of 1.000. Its own amount is free again while it is corrected, so up to
    // 3.333,33 would fit, and 3.333,34 doesn't.
    satirda(1, Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    doldur("Tutar (TL)", "3.333,34");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Tahsilat, ödediği taksitin kalanından büyük olamaz."); }));
    doldur("Tutar (TL)", "1500");
    kaydet("Tahsilat kaydedildi.");
    satirda(0, Qt::Key_Delete);
    pencere->bas("Sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Hareket silindi."); }));

    // 12.000 less 2.000, 3.333,33 and 1.500. The plan has the same amount left, because the
    // deleted collection has opened its instalment again.
    EXPECT_TRUE(olunca([&] { return bakiye() == "5.166,67 B"; }));
    ac("/taksit");
    listede(sutunlar, {"SF-1|3|2.000,00|5.166,67|Açık"});

    // His father has paid most of the rest, and nobody is to ask for it.
    bekle(cariServisiSaglayici(cihaz.kap())
              .islemKaydet({.cariId = pusula, .yer = {"evrak"}, .tarih = QDate::currentDate(), .tutar = 5000}));
    // The payment of 5.000 lowers the balance but no instalment. The third still asks for 3.333,34
    // while just 166,67 is owed, which is what the form has to point out.
    ASSERT_TRUE(olunca([&] { return bakiye() == "166,67 B"; }));
    satirda(0, Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return tahsilEt(1); }));
    tahsilat(1, "");
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("Bu carinin borcu 166,67 ₺: taksit başka yoldan ödenmiş olabilir (virman, iade). "
                                "Borcundan fazlası avans olarak kalır.");
    }));
    tusla(Qt::Key_Escape);
    tusla(Qt::Key_Escape);
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));

    // The result is dropped and not waited for, because the call can't finish before its question
    // is answered below.
    const Satirlar satis = bekle(cihaz.vt().oku("SELECT id FROM belgeler WHERE belge_no = 'SF-1'"));
    (void)belgeSil(kabukta(), cihaz.kap(), satis.first().metin("id"));
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("SF-1 numaralı belge ve cari/stok hareketleri silinsin mi? Taksit planı kalır; "
                                "gerekmiyorsa onu da silin.");
    }));
    // Says no to deleting the invoice. The "Sil" pressed next belongs to the list of plans, and it
    // is refused because two instalments have collections.
    tusla(Qt::Key_Escape);
    pencere->bas("Sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Tahsilatı yapılmış taksiti olan plan silinemez."); }));
    EXPECT_TRUE(cihaz.esitle());
    EXPECT_EQ(farklar(cihaz.vt(), servis), QStringList());
}

TEST_F(TaksitEkranlari, aSaleIsPlannedTwiceOnlyWhenSomebodyMeansIt)
{
    fatura("SF-1", "12000.00");
    fatura("SF-2", "12000.00");
    // With an invoice chosen, the total is typed only after the invoice's own figures have
    // arrived, 12.000 / 3 = 4.000 each. Without one there is nothing to wait for.
    const auto doldurulan = [&](const char *no, const char *tutar) {
        formAc("/taksit/yeni");
        sectir("Cari", "Pusula Kafe");
        sec("Satış faturası (isteğe bağlı)", no);
        if (QString(no) != "—")
            EXPECT_TRUE(olunca([&] { return pencere->yaziyor("3 × 4.000,00 ₺"); }));
        doldur("Toplam (TL)", tutar);
    };
    // Same customer, day and sum, but different invoices: neither plan may raise the question.
    for (const char *no : {"SF-1", "SF-2"}) { // of the same sum
        doldurulan(no, "12.000");
        kaydet("Taksit planı oluşturuldu.");
    }
    fatura("SF-3", "12000.00"); // in place of one whose instalments are still asked for
    const Satir eski = servis.oku("SELECT id FROM belgeler WHERE belge_no = 'SF-2'")[0];
    servis.guncelle("belgeler", eski.metin("id"), {{"iptal", 1}});
    EXPECT_TRUE(cihaz.esitle());
    ac("/taksit");
    // Three ways to ask for the same debt again. SF-1 has a plan already, even if the new total
    // differs. Without an invoice, the equal sum of 12.000 gives it away. SF-3 has no plan, but
    // its invoice total equals that of the plan left behind by the cancelled SF-2, so typing 9.000
    // doesn't hide it.
    for (const auto &[no, tutar] : {std::pair("SF-1", "9.000"), {"—", "12.000"}, {"SF-3", "9.000"}}) {
        doldurulan(no, tutar);
        tusla(Qt::Key_F9);
        EXPECT_TRUE(olunca([&] {
            return pencere->yaziyor("Pusula Kafe için " + Bicim::tarih(QDate::currentDate()) +
                                    " tarihli, 12.000,00 TL tutarında bir taksit planı var.\n\nİkinci bir plan "
                                    "yapılırsa aynı borç müşteriden iki kez istenir. Yine de kaydedilsin mi?");
        })) << no;
        tusla(Qt::Key_Escape);
        // The form has to be usable again after the question, or the next key would come too early
        // to close it.
        ASSERT_TRUE(olunca([&] { return pencere->dugme("Kaydet")->isEnabled(); }));
        tusla(Qt::Key_Escape);
        pencere->bas("Kaydetmeden kapat");
    }
    // Of the three attempts none was saved.
    EXPECT_EQ(tablo()->satirSayisi(), 2);
}

TEST_F(TaksitEkranlari, theDownPaymentIsEnteredOnceAndStays)
{
    const QDate gun = QDate::currentDate();
    fatura("SF-1", "400.00");
    bekle(cariServisiSaglayici(cihaz.kap())
              .islemKaydet({.cariId = pusula, .yer = {"evrak"}, .tarih = gun, .evrakNo = "EFT-7", .tutar = 100}));
    formAc("/taksit/yeni");
    sectir("Cari", "Pusula Kafe");
    sec("Satış faturası (isteğe bağlı)", "SF-1");
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("Plan carinin borcunu değiştirmez (borç faturadan gelir). Faturanın 100,00 ₺ tutarı "
                                "ödenmiş: peşinatın yalnız bundan fazlasını tahsilat olarak girin.");
    }));
    const QString kod = bekle(cihaz.vt().satirOku("cariler", pusula))->metin("kod");
    // The down payment was proposed from what Pusula Kafe has paid, so with another customer it
    // has to go back to zero.
    sectir("Cari: " + kod + " · Pusula Kafe", "Yakamoz Lokantası"); // who has paid nothing
    EXPECT_TRUE(olunca([&] { return static_cast<QLineEdit *>(alan("Peşinat (TL)"))->text() == "0,00"; }));
    EXPECT_TRUE(pencere->yaziyor("Plan carinin borcunu değiştirmez (borç faturadan gelir). Peşinatı ayrıca tahsilat "
                                 "olarak girin."));
    tusla(Qt::Key_Escape);
    pencere->bas("Kaydetmeden kapat");

    formAc("/taksit/yeni");
    sectir("Cari", "Pusula Kafe");
    sec("Satış faturası (isteğe bağlı)", "SF-1");
    // 400 less the 100 already paid, in three parts.
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("3 × 100,00 ₺"); }));
    kaydet("Taksit planı oluşturuldu.");

    ac("/taksit");
    satirda(0, Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return tahsilEt(2); }));
    QTest::mouseClick(tahsilEt(0), Qt::LeftButton); // of as much as the down payment
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Tahsil yeri"); }));
    sec("Kasa", "Mağaza");
    bekle(cihaz.vt().oku("SELECT 1")); // what the form has asked before is there
    // The plan has counted the 100 as its down payment, so it must not be taken for a payment of
    // this instalment, although the amounts are equal.
    EXPECT_FALSE(pencere->yaziyor("Bu carinin taksite bağlı olmayan 100,00 ₺ tahsilatı var: " + Bicim::tarih(gun) +
                                  ", EFT-7. Aynı ödemeyse önce onu \"Tahsilat / Tediye\" ekranından silin, yoksa para "
                                  "iki kez sayılır."));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return !tahsilEt(2); }));
}

TEST_F(TaksitEkranlari, whatWasPaidWithTheInvoiceIsNotCollectedInInstalmentsUnseen)
{
    bekle(taksitServisiSaglayici(cihaz.kap())
              .planOlustur({.cariId = pusula,
                            .tarih = QDate::currentDate(),
                            .toplam = 2000,
                            .taksitSayisi = 2,
                            .ilkVade = QDate::currentDate()}));
    // The plan names no invoice, so the payment that follows settles the debt while both
    // instalments stay open.
    fatura("SF-1", "2000.00"); // later than its plan
    ASSERT_TRUE(cihaz.esitle());
    bekle(cariServisiSaglayici(cihaz.kap())
              .islemKaydet({.cariId = pusula, .yer = {"evrak"}, .tarih = QDate::currentDate(), .tutar = 2000}));
    ac("/taksit");
    satirda(0, Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return tahsilEt(0); }));
    QTest::mouseClick(tahsilEt(0), Qt::LeftButton);
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("Bu carinin borcu 0,00 ₺: taksit başka yoldan ödenmiş olabilir (virman, iade). "
                                "Borcundan fazlası avans olarak kalır.");
    }));
}

TEST_F(TaksitEkranlari, dueInstalmentsAreFoundAndRemindedOf)
{
    const QDate gun = QDate::currentDate();
    const QDate aySonu(gun.year(), gun.month(), gun.daysInMonth());
    // One overdue, one due at the end of this month, and two from the first of the next. The list
    // shows the first two to begin with, and the badge adds them up: 100 + 100.
    plan(gun.addDays(-1), 1);
    plan(aySonu, 1);
    plan(aySonu.addDays(1), 2);
    ac("/taksit/vade");
    const auto vadeler = [](const QList<QDate> &gunler) {
        QStringList sonuc;
        for (const QDate g : gunler)
            sonuc << Bicim::tarih(g);
        return sonuc;
    };
    listede({"Vade"}, vadeler({gun.addDays(-1), aySonu}));
    EXPECT_TRUE(olunca([&] { return rozette("Tahsil edilecek: 200,00 ₺"); }));
    QString kopya;
    // Catches the copied text here in place of the real clipboard.
    disDunya.kopyala = [&](const QString &metin) { kopya = metin; };
    tablo()->satirSec(0);
    pencere->bas("Hatırlatma Metni");
    EXPECT_EQ(kopya, "Sayın Pusula Kafe, " + Bicim::tarih(gun.addDays(-1)) +
                         " vadeli 1. taksitinizin 100,00 TL tutarındaki ödemesini hatırlatırız. İyi günler dileriz.");

    QComboBox *suzgec = nullptr;
    for (auto *s : pencere->findChildren<QComboBox *>())
        if (s->isVisible() && s->currentText() == "Bu ay sonuna kadar")
            suzgec = s;
    ASSERT_TRUE(suzgec);
    // The second choice leaves just what is overdue, the third shows all four instalments.
    secenegeGit(suzgec, 1);
    listede({"Vade"}, vadeler({gun.addDays(-1)}));
    secenegeGit(suzgec, 2);
    listede({"Vade", "Taksit"},
            {Bicim::tarih(gun.addDays(-1)) + "|1/1", Bicim::tarih(aySonu) + "|1/1",
             Bicim::tarih(aySonu.addDays(1)) + "|1/2", Bicim::tarih(aySonu.addDays(1).addMonths(1)) + "|2/2"});

    bekle(cariServisiSaglayici(cihaz.kap())
              .islemKaydet({.cariId = pusula, .yer = {"evrak"}, .tarih = gun, .evrakNo = "EFT-7", .tutar = 100}));
    tablo()->satirSec(0);
    pencere->bas("Tahsil Et");
    // Here the 100 is part of no plan and could be the payment of this very instalment, so the
    // form names its date and number before it is collected again.
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("Bu carinin taksite bağlı olmayan 100,00 ₺ tahsilatı var: " + Bicim::tarih(gun) +
                                ", EFT-7. Aynı ödemeyse önce onu \"Tahsilat / Tediye\" ekranından silin, yoksa para "
                                "iki kez sayılır.");
    }));
    sec("Kasa", "Mağaza");
    kaydet("Taksit tahsil edildi.");
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 3; })); // whoever has paid is reminded no more
}

TEST_F(Izleyen, mayNotPlanInstalments)
{
    // Goes to the form by its path and not by a button, so the permission has to be checked on
    // opening it.
    rotaAc(kabukta(), "/taksit/yeni");
    reddedilir("Bu işlem için yetkiniz yok.");
}
