// Expenses as a small company enters them.
#include "moduller/isyeri.h"

#include "moduller/masraf/ekran/masraf_fisi_formu.h"
#include "moduller/masraf/masraf_servisi.h"

using namespace Qt::StringLiterals;

namespace {
// Tests work the screens by keys and labels and then read the device's own database, so an
// expectation on the ledgers is about what was stored and not about what a list shows.
class MasrafEkranlari : public Isyeri {
protected:
    MasrafEkranlari()
    {
        // The kinds are entered on the server and reach the device with the pass that follows.
        // Without that pass a form would have no kind to choose.
        for (const char *ad : {"Yakıt", "Yemek", "Kargo", "Kira", "İnternet"})
            servis.ekle("masraf_turleri", {{"ad", ad}});
        EXPECT_TRUE(cihaz.esitle());
    }
    // Asks the server, not the device, so a record made on the device has to be sent before it is
    // found here. The query must name the column id and must match something, since the first row
    // is taken as it comes.
    QString id(const char *sql) const { return servis.oku(sql).first().metin("id"); }
    // The newest is the one inserted last on this device, whatever its date. Deleted vouchers are
    // not left out, and at least one voucher must exist.
    Satir sonFis() { return bekle(cihaz.vt().oku("SELECT * FROM masraf_fisleri ORDER BY rowid DESC LIMIT 1")).first(); }
    // What all boxes, accounts and cards have paid, and what is owed to suppliers.
    QString defterler()
    {
        // Money that goes out counts as positive: outflow less inflow for cash, credit less debit
        // for the others. Cards share the bank ledger and are told apart by having no hesap_id. A
        // ledger without rows gives 0 instead of NULL, so 121 paid by card and nothing else reads
        // "kasa 0 banka 0 kart 121 cari 0".
        const Satir s =
            bekle(cihaz.vt().oku(
                      "SELECT (SELECT COALESCE(SUM(cikis - giris), 0) FROM kasa_hareketleri WHERE silindi = 0) AS k,"
                      " (SELECT COALESCE(SUM(alacak - borc), 0) FROM banka_hareketleri WHERE silindi = 0"
                      " AND hesap_id IS NOT NULL) AS b,"
                      " (SELECT COALESCE(SUM(alacak - borc), 0) FROM banka_hareketleri WHERE silindi = 0"
                      " AND hesap_id IS NULL) AS n,"
                      " (SELECT COALESCE(SUM(alacak - borc), 0) FROM cari_hareketleri WHERE silindi = 0) AS c"))
                .first();
        return u"kasa %1 banka %2 kart %3 cari %4"_s.arg(s.metin("k"), s.metin("b"), s.metin("n"), s.metin("c"));
    }
};
class MasrafIzleyen : public Izleyen {};
} // namespace

// One voucher is paid by card, moved to cash and deleted. The ledgers are read after each of
// these, because a payment left behind at the old place would show as a second 121.
TEST_F(MasrafEkranlari, fuelIsEnteredCorrectedAndTakenBack)
{
    ac("/masraf/tur");
    tusla(Qt::Key_F2);
    doldur("Ad", "Otoyol");
    sec("KDV oranı", "%10");
    sec("Varsayılan ödeme yeri", "Kredi Kartı");
    kaydet("Masraf türü kaydedildi.");

    rotaAc(kabukta(), "/masraf", "Masraf Fişleri");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Masraf fişi yok"); }));
    tusla(Qt::Key_F2);
    sec("Masraf türü", "Otoyol"); // chooses the rate and what is usually paid with
    doldur("Tutar (KDV dahil)", "110");
    // With VAT included the base is 110 / 1.10 = 100, and the remaining 10 is the tax.
    EXPECT_TRUE(pencere->yaziyor("Matrah 100,00 + KDV 10,00 = 110,00 ₺"));
    // The click changes what the typed number means, not the number: 110 is now the base, 11 is
    // added and 121 is to be paid. The field's label changes with it, so from here on it is found
    // under the new name.
    QTest::mouseClick(alan("Tutar KDV dahil"), Qt::LeftButton);
    EXPECT_TRUE(pencere->yaziyor("Matrah 110,00 + KDV 11,00 = 121,00 ₺"));
    EXPECT_TRUE(alan("Tutar (KDV hariç)"));
    // The kind has chosen that a card pays but not which one, so saving has to stop here and keep
    // the form open for the choice below.
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Kredi kartı seçilmelidir."); }));
    sec("Kredi kartı", "Şirket");
    kaydet("Masraf fişi kaydedildi.");
    EXPECT_EQ(defterler(), "kasa 0 banka 0 kart 121 cari 0");
    listede({"Tür", "Matrah", "KDV", "Tutar"}, {"Otoyol|110,00|11,00|121,00"});

    satirda(0, Qt::Key_Return);
    sec("Masraf türü", "Yemek"); // of one that exists only this changes
    // The detour over the supplier account is deliberate. What was chosen in between must leave
    // nothing behind, which the 0 for cari shows afterwards.
    sec("Ödeme yeri", "Cariye");
    sec("Ödeme yeri", "Kasa");
    sec("Kasa", "Merkez");
    kaydet("Masraf fişi kaydedildi.");
    EXPECT_EQ(defterler(), "kasa 121 banka 0 kart 0 cari 0");
    // The rate came from the first kind. Choosing another kind for a stored voucher leaves it, and
    // so the amounts, as they were.
    EXPECT_EQ(sonFis().metin("kdv_orani"), "10.00");

    satirda(0, Qt::Key_Delete);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor(sonFis().metin("fis_no") + " ve ödeme hareketi silinsin mi?"); }));
    pencere->bas("Sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Masraf fişi silindi."); }));
    // The payment goes with its voucher, so the ledgers are back where they began.
    EXPECT_EQ(defterler(), "kasa 0 banka 0 kart 0 cari 0");
}

TEST_F(MasrafEkranlari, aVoucherOfTheWrongYearIsSavedOnlyWhenSomebodyMeansIt)
{
    formAc("/masraf/yeni");
    sec("Masraf türü", "Yemek");
    doldur("Tutar (KDV dahil)", "50");
    sec("Kasa", "Merkez");
    // Written as the form writes dates, because the same text is typed into the field and looked
    // for in the question. On 29 February this gives the 28th of the year before.
    const QString gecenYil = Bicim::tarih(QDate::currentDate().addYears(-1));
    doldur("Tarih", gecenYil);
    // Saves and waits for the question. It is used twice, as the question has to come again after
    // it was declined.
    const auto sorulur = [&] {
        tusla(Qt::Key_F9);
        return olunca([&] { return pencere->yaziyor(gecenYil + " tarihiyle kaydedilsin mi?"); });
    };
    ASSERT_TRUE(sorulur());
    tusla(Qt::Key_Escape);
    // Declining puts the cursor into the field that caused the question, and the query that
    // follows shows that nothing was written before the answer.
    EXPECT_TRUE(olunca([&] { return QApplication::focusWidget() == alan("Tarih"); }));
    EXPECT_TRUE(bekle(cihaz.vt().oku("SELECT 1 FROM masraf_fisleri")).isEmpty());
    ASSERT_TRUE(sorulur());
    pencere->bas("Yine de kaydet");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Masraf fişi kaydedildi."); }));
    EXPECT_EQ(Bicim::tarih(sonFis()["tarih"]), gecenYil);
}

TEST_F(MasrafEkranlari, aReceiptThatLayInThePileTwiceIsEnteredOnce)
{
    // Fills in a voucher without saving it, so that the caller decides whether a plain save or a
    // question is expected.
    const auto gir = [&](const QString &tutar, const QString &belgeNo) {
        formAc("/masraf/yeni");
        sec("Masraf türü", "Yemek");
        doldur("Tutar (KDV dahil)", tutar);
        doldur("Belge / fiş no", belgeNo);
        sec("Kasa", "Merkez");
    };
    // None of these repeats another: the amount differs, or the number does, or there is no number
    // to go by. Even two equal amounts without a number pass unasked. Together they are 50 + 60 +
    // 50 + 50 + 50 = 260.
    for (const auto &[tutar, no] : {std::pair("50", "A-12"), {"60", "A-12"}, {"50", "A-13"}, {"50", ""}, {"50", ""}}) {
        gir(tutar, no);
        kaydet("Masraf fişi kaydedildi.");
    }
    // A small letter and a trailing space don't make another receipt of it; it still meets the
    // first voucher, A-12 over 50.
    gir("50", "a-12 ");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Yine de kaydet"); }));
    tusla(Qt::Key_Return); // alone it enters nothing twice
    // The question is gone but the form is still there, so Return has declined it. The sum stays
    // at 260.
    EXPECT_TRUE(olunca([&] { return !pencere->dugme("Yine de kaydet") && alan("Kasa"); }));
    EXPECT_EQ(defterler(), "kasa 260 banka 0 kart 0 cari 0");

    const QDate bugun = QDate::currentDate();
    // The same paper may also have come in as a purchase invoice. It is written straight into the
    // device's database, with the supplier's number in ebelge_no and the company's own in
    // belge_no.
    bekle(cihaz.yazici().islem("Alış", [bugun](IslemKurucu &k) -> Gorev<> {
        co_await k.ekle("belgeler", {{"tur", "alis_faturasi"},
                                     {"belge_no", "AF7"},
                                     {"tarih", Bicim::sunucuTarih(bugun)},
                                     {"ebelge_no", "TEL2027000000007"},
                                     {"genel_toplam", "70.00"}});
    }));
    // The amounts differ, 50 here and 70 on the invoice, yet the number alone is enough to find
    // it. The answer carries the invoice's own number as fis_no.
    const MasrafFisi faturadan{.tarih = bugun, .tutar = 50, .belgeNo = "TEL2027000000007"};
    EXPECT_EQ(bekle(masrafServisiSaglayici(cihaz.kap()).ayniKagit(faturadan)).metin("fis_no"), "AF7");
}

// A cash box that is retired must vanish from new vouchers but stay selected in those it has paid.
// Otherwise correcting a description would move the payment to another box.
TEST_F(MasrafEkranlari, whatAVoucherWasPaidFromStaysOnOfferWhenItIsNoLongerInUse)
{
    const QString eskiKasa = servis.ekle("kasalar", {{"ad", "Eski kasa"}, {"doviz_kod", "TRY"}, {"aktif", 1}});
    ASSERT_TRUE(cihaz.esitle());
    formAc("/masraf/yeni");
    sec("Masraf türü", "Yemek");
    doldur("Tutar (KDV dahil)", "50");
    sec("Kasa", "Eski kasa");
    kaydet("Masraf fişi kaydedildi.");
    // The voucher goes up before the box is retired on the server; the next pass then brings the
    // retirement down to the device.
    ASSERT_TRUE(cihaz.esitle());
    servis.guncelle("kasalar", eskiKasa, {{"aktif", 0}});
    ASSERT_TRUE(cihaz.esitle());

    ac("/masraf");
    // Looked up again at each call, so that it is the field of the form that is open at that
    // moment.
    const auto kasa = [&] { return static_cast<QComboBox *>(alan("Kasa")); };
    tusla(Qt::Key_F2);
    // findText compares whole texts, hence the full name of the box here.
    EXPECT_TRUE(olunca([&] { return kasa()->findText("Merkez Kasa") >= 0 && kasa()->findText("Eski kasa") < 0; }));
    tusla(Qt::Key_Escape);
    satirda(0, Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return kasa()->currentText() == "Eski kasa"; }));
    doldur("Açıklama", "Öğle yemeği");
    kaydet("Masraf fişi kaydedildi.");
    // Compared by id, since the name on the screen alone would not show which box was saved.
    EXPECT_EQ(sonFis()["kasa_id"], eskiKasa);
}

TEST_F(MasrafEkranlari, theRentIsRememberedAndIssuedOnce)
{
    rotaAc(kabukta(), "/masraf/tekrar", "Tekrarlayan Masraflar");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Tekrarlayan masraf yok"); }));
    tusla(Qt::Key_F2);
    doldur("Ad", "Dükkân kirası");
    sec("Masraf türü", "Kira");
    // The dot groups thousands: this is forty-eight thousand, as the list shows it below.
    doldur("Tutar (KDV dahil)", "48.000");
    sec("Ödeme yeri", "Banka");
    sec("Banka hesabı", "Mavi Yelken");
    kaydet("Tekrarlayan masraf kaydedildi.");
    listede({"Ad", "Tür", "Her ayın", "Ödeme", "Son kesilen dönem", "Durum", "Tutar"},
            {"Dükkân kirası|Kira|1. günü|Banka|—|Bekliyor|48.000,00"});

    // The template has to be on the server before its id can be read there. The form is then
    // opened first and the amount changed elsewhere after it, so the form still holds 48.000 when
    // it is saved. The list must show both changes, the new name and 50.000,00.
    ASSERT_TRUE(cihaz.esitle());
    satirda(0, Qt::Key_Return); // only what is changed here is saved
    const QString sablonId = id("SELECT id FROM masraf_sablonlari WHERE silindi = 0");
    servis.guncelle("masraf_sablonlari", sablonId, {{"tutar", "50000.00"}});
    ASSERT_TRUE(cihaz.esitle());
    doldur("Ad", "Kira");
    kaydet("Tekrarlayan masraf kaydedildi.");
    listede({"Ad", "Tutar"}, {"Kira|50.000,00"});

    rotaAc(kabukta(), "/masraf", "Masraf Fişleri");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Fişleri Kes"); }));
    for (int i = 0; i < 2; ++i) // somebody who clicks everything twice
        pencere->bas("Fişleri Kes");
    // Two clicks lead to one question about one voucher, and nothing is issued until it is
    // answered.
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("1 masraf fişi bugünün tarihiyle kesilsin mi?"); }));
    pencere->bas("Kes");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Masraf fişleri kesildi."); }));
    const QString donem = QDate::currentDate().toString("yyyy-MM");
    listede({"Tür", "Açıklama", "Tutar"}, {"Kira|Kira (" + donem + ")|50.000,00"});
    // With nothing left to issue for this month the button is taken away.
    EXPECT_TRUE(olunca([&] { return !pencere->dugme("Fişleri Kes"); }));
    EXPECT_EQ(defterler(), "kasa 0 banka 50000 kart 0 cari 0");
    // Deleting an issued voucher asks with a longer text, because its month counts as done and
    // will not come again. The test declines, so the voucher stays.
    satirda(0, Qt::Key_Delete);
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor(sonFis().metin("fis_no") +
                                " ve ödeme hareketi silinsin mi? Tekrarlayan masrafın bu dönemi yeniden kesilmez; "
                                "gerekiyorsa fişini elle girin.");
    }));
    tusla(Qt::Key_Escape);
    rotaAc(kabukta(), "/masraf/tekrar", "Tekrarlayan Masraflar");
    listede({"Son kesilen dönem", "Durum"}, {donem + "|Güncel"});
}

TEST_F(MasrafEkranlari, whatANewerVersionPaysFromIsChosenAnew)
{
    // "cuzdan" stands for a place to pay from that this version doesn't know. Such a template must
    // open, but saving it has to demand a known place instead of guessing one.
    servis.ekle("masraf_sablonlari", {{"ad", "Kira"},
                                      {"masraf_turu_id", id("SELECT id FROM masraf_turleri WHERE ad = 'Kira'")},
                                      {"tutar", "100.00"},
                                      {"odeme_turu", "cuzdan"}});
    ASSERT_TRUE(cihaz.esitle());
    ac("/masraf/tekrar");
    satirda(0, Qt::Key_Return);
    // Waits until the form has taken over the template; a save before that could complain about
    // the kind instead.
    EXPECT_TRUE(olunca([&] { return static_cast<QComboBox *>(alan("Masraf türü"))->currentText() == "Kira"; }));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Ödeme yeri seçilmelidir."); }));
    sec("Ödeme yeri", "Kasa");
    sec("Kasa", "Merkez");
    kaydet("Tekrarlayan masraf kaydedildi.");
    listede({"Ad", "Ödeme"}, {"Kira|Kasa"});
}

TEST_F(MasrafEkranlari, theReportNamesTheFourLargestKinds)
{
    const QString kasa = id("SELECT id FROM kasalar WHERE silindi = 0 AND doviz_kod = 'TRY'");
    const QString bugun = QDate::currentDate().toString(Qt::ISODate);
    const QString gecenAy = QDate::currentDate().addMonths(-1).toString(Qt::ISODate);
    int no = 0;
    // Puts a voucher straight onto the server. The running number keeps fis_no and bag_id
    // distinct, and as no VAT is given the report shows 0,00 for it.
    const auto fis = [&](const char *tur, const QString &tutar, const QString &gun) {
        const QString turId = servis.oku("SELECT id FROM masraf_turleri WHERE ad = ?", {tur}).first().metin("id");
        servis.ekle("masraf_fisleri", {{"fis_no", "X" + QString::number(++no)},
                                       {"tarih", gun},
                                       {"masraf_turu_id", turId},
                                       {"matrah", tutar},
                                       {"tutar", tutar},
                                       {"odeme_turu", "kasa"},
                                       {"kasa_id", kasa},
                                       {"bag_id", "b" + QString::number(no)}});
    };
    fis("Yakıt", "100.00", bugun);
    fis("Yakıt", "150.00", bugun);
    fis("Yemek", "240.00", bugun);
    fis("Kargo", "10.00", bugun);
    fis("Kira", "900.00", bugun);
    fis("İnternet", "20.00", bugun);
    // Last month's voucher must stay out of the report. With it the total would be 6.420,00 and
    // Kargo the largest kind.
    fis("Kargo", "5000.00", gecenAy);
    ASSERT_TRUE(cihaz.esitle());
    ac("/masraf/rapor");
    // Collects the visible badges in the order of the widgets, so the comparison covers their
    // order as well as their texts.
    const auto rozetler = [&] {
        QStringList yazilar;
        for (auto *w : pencere->findChildren<QWidget *>())
            if (dynamic_cast<Rozet *>(w) && w->isVisible())
                yazilar << w->accessibleName();
        return yazilar;
    };
    // The wait's result is ignored on purpose: the comparison after it fails with both lists
    // printed, which says more than a false would.
    const auto okunur = [&](const QStringList &beklenen) {
        olunca([&] { return rozetler() == beklenen; });
        EXPECT_EQ(rozetler(), beklenen);
    };
    // 900 + 250 + 240 + 20 + 10 = 1.420. Yakıt is the sum of two vouchers, and Kargo with 10,00 is
    // the fifth kind, so it counts in the total but gets no badge.
    okunur({"Toplam: 1.420,00 ₺", "KDV: 0,00 ₺", "Kira: 900,00 ₺", "Yakıt: 250,00 ₺", "Yemek: 240,00 ₺",
            "İnternet: 20,00 ₺"});
    // The search narrows the badges along with the rows, and a small first letter finds the kind
    // too.
    ara("yakıt");
    okunur({"Toplam: 250,00 ₺", "KDV: 0,00 ₺", "Yakıt: 250,00 ₺"});
    for (const char *ad : {"Yeni Masraf", "Düzenle", "Sil"})
        EXPECT_FALSE(pencere->dugme(ad)) << ad;
    // Rows of the report are for reading: Return on one opens no form over the window.
    satirda(0, Qt::Key_Return);
    EXPECT_FALSE(Katman::acikMi(kabukta()));
}

TEST_F(MasrafIzleyen, looksAtExpensesAndChangesNone)
{
    rotaAc(kabukta(), "/masraf", "Masraf Fişleri");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Masraf fişi yok"); }));
    // The buttons are missing for this user. The form is then opened past them by a direct call,
    // which has to be refused as well.
    for (const char *ad : {"Yeni Masraf", "Fişleri Kes"})
        EXPECT_FALSE(pencere->dugme(ad)) << ad;
    (void)masrafFormuAc(kabukta(), cihaz.kap());
    reddedilir("Bu işlem için yetkiniz yok.");
}
