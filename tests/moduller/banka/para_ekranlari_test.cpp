// Cash boxes and bank accounts as people keep them.
#include "moduller/isyeri.h"

#include "moduller/banka/banka_hesaplari.h"
#include "moduller/banka/ekran/banka_hareket_formu.h"
#include "moduller/banka/ekran/banka_hesabi_formu.h"
#include "moduller/cari/cariler.h"
#include "moduller/fatura/ekran/durum_secimi.h"
#include "moduller/kasa/ekran/kasa_formu.h"
#include "moduller/kasa/kasa_servisi.h"
#include "ortak/bilesenler/hucre.h"

namespace {

// Works through the window as a user does, with buttons, keys and fields found by their labels,
// and reads results from the lists shown. The helpers wait for what loads later.
class ParaEkranlari : public Isyeri {
protected:
    // If a button is named, it is waited for as well, so that the caller can press it at once.
    void gec(const QString &rota, const QString &dugme = {}) // to a list, which may be empty
    {
        rotaAc(kabukta(), rota, rota);
        EXPECT_TRUE(olunca([&] { return tablo() && (dugme.isEmpty() || pencere->dugme(dugme)); }))
            << rota.toStdString();
    }
    // Leaves the form open and unsaved, because callers add further fields or provoke a refusal
    // before they save.
    void ekle(const QString &dugme, const QString &yer, const QString &deger, const QString &tutarAdi,
              const QString &tutar)
    {
        pencere->bas(dugme);
        sec(yer, deger);
        doldur(tutarAdi, tutar);
    }
    // The options may load after the page, hence the wait. They are matched by their beginning, so
    // "Fuar" is enough for "Fuar Kasası".
    void suz(const QString &ad, const QString &secenek)
    {
        for (auto *kutu : pencere->findChildren<SecimTemeli *>()) {
            if (!kutu->isVisible() || kutu->accessibleName() != ad)
                continue;
            int yer = -1;
            ASSERT_TRUE(olunca([&] { return (yer = kutu->findText(secenek, Qt::MatchStartsWith)) >= 0; }));
            secenegeGit(kutu, yer);
        }
    }
    void bakiyeOlur(const QString &beklenen) // beside the filters of a report
    {
        QString yazan;
        // The result of waiting is dropped on purpose: the comparison below fails in its place and
        // shows the text that was last seen.
        olunca([&] {
            for (auto *r : hepsi<Rozet>(*pencere))
                if (r->isVisible() && r->accessibleName().startsWith("Devir"))
                    yazan = r->accessibleName();
            return yazan == beklenen;
        });
        EXPECT_EQ(yazan, beklenen);
    }
    // The field must be a QLineEdit, as the cast does not check it.
    QString yazan(const QString &etiket) { return static_cast<QLineEdit *>(alan(etiket))->text(); }
    // The key only asks; the movement is gone after the button "Sil" is pressed and the message
    // appears.
    void sil(int satir)
    {
        satirda(satir, Qt::Key_Delete);
        pencere->bas("Sil");
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Hareket silindi."); }));
    }
    void hepsiniKaldir() // no account, no POS
    {
        // Writes to the database directly, so no service can object that an account is still in
        // use.
        bekle(cihaz.vt().isle([](VtDosyasi &d) {
            for (const char *tablo : {"banka_hesaplari", "banka_poslari"})
                d.yaz(QByteArray("UPDATE ") + tablo + " SET silindi = 1", {}, tablo);
        }));
        EXPECT_TRUE(olunca([&] { return carilerSaglayici(cihaz.kap()).yuklendi(); }));
    }
    // A POS needs an account to be tied to, so the form offers the account first and the POS only
    // once there is one.
    void posTanimla() // from the form that misses it, whose account comes first
    {
        // The button for the next step appears after the previous form has saved, so it is waited
        // for before it is pressed.
        const auto ac = [&](const QString &dugme) {
            ASSERT_TRUE(olunca([&] { return pencere->dugme(dugme); })) << dugme.toStdString();
            pencere->bas(dugme);
        };
        ac("Banka Hesabı Tanımla");
        doldur("Banka Adı", "Kum Saati");
        doldur("Hesap Tanımı", "Vadesiz TL");
        tusla(Qt::Key_F9);
        ac("POS Tanımla");
        doldur("POS Adı", "Yeni POS");
        sec("Bağlı Hesap", "Kum Saati");
        tusla(Qt::Key_F9);
        // Callers go on in the form underneath, so this waits until the offer to define a POS and
        // the text "Yeni POS" are both gone.
        EXPECT_TRUE(olunca([&] { return !pencere->dugme("POS Tanımla") && !pencere->yaziyor("Yeni POS"); }));
    }
};

} // namespace

// One long story in which later steps count on the balances of earlier ones, so a changed amount
// moves many expected numbers. The cash box goes 1.000 − 1.500 = −500, then −600 for the transfer
// = −1.100, and ends at 250 once the rent is corrected to 150.
TEST_F(ParaEkranlari, aWeekByHand)
{
    ac("/kasa");
    tusla(Qt::Key_F2);
    doldur("Kasa Adı", "Fuar Kasası");
    kaydet("Kasa kaydedildi.");
    ac("/banka");
    tusla(Qt::Key_F2);
    doldur("Banka Adı", "Kum Saati");
    doldur("Hesap Tanımı", "Vadesiz TL");
    // Too short for an IBAN, so saving is refused and the form stays open.
    doldur("IBAN", "tr00 1234");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("IBAN geçersiz (TR + 24 rakam)."); }));
    // Small letters and blanks are accepted, as long as 24 digits follow the country code.
    doldur("IBAN", "tr12 0099 9000 0000 0000 0000 01"); // the rest is still there
    kaydet("Banka hesabı kaydedildi.");
    tusla(Qt::Key_F2);
    doldur("Banka Adı", "Kum Saati");
    doldur("Hesap Tanımı", "Dolar");
    sec("Para Birimi", "USD");
    kaydet("Banka hesabı kaydedildi.");
    ac("/banka/pos");
    tusla(Qt::Key_F2);
    doldur("POS Adı", "Fuar POS");
    sec("Bağlı Hesap", "Kum Saati · Vadesiz TL");
    doldur("Komisyon (%)", "1,795");
    doldur("Valör (gün)", "");
    tusla(Qt::Key_Backspace);
    // An empty value day is refused and not taken as 0.
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Valör günü 0–999 arasında olmalıdır."); }));
    doldur("Valör (gün)", "30");
    kaydet("POS kaydedildi.");
    // The instalments were never filled in and come out as 1.
    listede({"POS", "Bağlı Hesap", "Valör (gün)", "Taksit"},
            {"Fuar POS|Kum Saati · Vadesiz TL|30|1", "Mağaza POS|Mavi Yelken Bankası · Ticari Hesap|1|1"});
    ac("/banka/kredi-karti");
    tusla(Qt::Key_F2);
    doldur("Banka", "Kum Saati");
    doldur("Kart Adı", "Fuar Kartı");
    kaydet("Kredi kartı kaydedildi.");
    listede({"Kart", "Kart No", "Limit", "Kart Borcu"},
            {"Fuar Kartı|||0,00", "Şirket Kartı|•••• 4417|250.000,00|0,00"});

    gec("/kasa/hareket", "Gelir");
    ekle("Gelir", "Kasa", "Fuar", "Tutar (TL)", "1.000");
    kaydet("Kasa geliri kaydedildi.");
    ekle("Gider", "Kasa", "Fuar", "Tutar (TL)", "1500");
    sec("Kategori", "Kira");
    kaydet("Kasa gideri kaydedildi.");
    gec("/banka/transfer", "Yeni Transfer");
    // The option carries the current balance, here 1.000 − 1.500, so choosing it also checks that
    // the two movements were counted.
    ekle("Yeni Transfer", "Kaynak (çıkış)", "Kasa: Fuar Kasası (−500,00)", "Tutar (TL)", "600");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(pencere->yaziyor("Hedef (giriş) seçilmelidir."));
    sec("Hedef (giriş)", "Banka: Kum Saati · Vadesiz TL (0,00)");
    kaydet("Transfer kaydedildi.");
    // The same transfer once more. The balances have moved by 600 on both sides, to −1.100 and
    // 600.
    ekle("Yeni Transfer", "Kaynak (çıkış)", "Kasa: Fuar Kasası (−1.100,00)", "Tutar (TL)", "600");
    sec("Hedef (giriş)", "Banka: Kum Saati · Vadesiz TL (600,00)");
    // An equal transfer is questioned before it is saved, and the list below still holds only one.
    sorulur("Bu transfer girilmiş olabilir");
    listede({"Hesap", "İşlem", "Giriş"}, {"Kum Saati · Vadesiz TL|Transfer|600,00"});
    // A transfer has two sides, so Enter on one of them gives a message and opens no form to
    // change it alone.
    satirda(0, Qt::Key_Return);
    EXPECT_TRUE(pencere->yaziyor("Bu hareket kendi ekranından düzenlenir."));

    // Without a network: the rent was a tenth of that; dollars; a fee that was none.
    servis.dur();
    gec("/kasa/hareket", "Gelir");
    // The transfer is not in this list, though it moved the same box. The newest row comes first,
    // so row 0 is the rent.
    listede({"Kasa", "Kategori / Cari", "Giriş", "Çıkış"}, {"Fuar Kasası|Kira||1.500,00", "Fuar Kasası||1.000,00|"});
    satirda(0, Qt::Key_Return);
    EXPECT_TRUE(pencere->yaziyor("Kasa Gideri"));
    doldur("Tutar (TL)", "150");
    kaydet("Kasa gideri kaydedildi.");
    gec("/banka/hareket", "Giriş");
    // Importing a statement must stay possible without the server.
    EXPECT_TRUE(pencere->dugme("Ekstre Aktar")->isEnabled());
    ekle("Giriş", "Hesap", "Kum Saati · Dolar", "Tutar (USD)", "200");
    // A dollar account needs a rate, and without one the movement is not saved.
    tusla(Qt::Key_F9);
    EXPECT_TRUE(pencere->yaziyor("Kur (USD → TL) boş olamaz."));
    doldur("Kur (USD → TL)", "32,123456");
    kaydet("Banka hareketi kaydedildi.");
    // The list shows lira: 200 × 32,123456 = 6.424,6912, rounded to 6.424,69.
    listede({"Hesap", "İşlem", "Giriş"}, {"Kum Saati · Dolar|Diğer|6.424,69"});
    satirda(0, Qt::Key_Return);
    // The form gives back the dollars that were typed, not the lira of the list.
    EXPECT_EQ(yazan("Tutar (USD)"), "200,00");
    // The rate is not typed again and must be kept: 100 × 32,123456 = 3.212,3456, rounded to
    // 3.212,35.
    doldur("Tutar (USD)", "100");
    kaydet("Banka hareketi kaydedildi.");
    ekle("Çıkış", "Hesap", "Kum Saati · Vadesiz TL", "Tutar (TRY)", "12,50");
    sec("İşlem Türü", "Masraf");
    kaydet("Banka hareketi kaydedildi.");
    listede({"İşlem", "Giriş", "Çıkış"}, {"Masraf / Komisyon||12,50", "Diğer|3.212,35|"});
    // Row 0 is the fee of 12,50. With it gone, the lira account is back at 600,00.
    sil(0);

    // Lists and reports say the same.
    ac("/kasa");
    listede({"Kasa Adı", "Bakiye"},
            {"Euro Kasası|0,00", "Fuar Kasası|250,00", "Mağaza Kasası|0,00", "Merkez Kasa|0,00"});
    ac("/banka");
    listede({"Hesap", "Bakiye (TL karşılığı)"},
            {"Dolar|3.212,35", "Vadesiz TL|600,00", "Euro Hesabı|0,00", "Ticari Hesap|0,00"});
    // The total counts lira accounts only, so the 3.212,35 of the dollar account are left out.
    EXPECT_TRUE(pencere->yaziyor("4 hesap · TL hesaplar toplamı 600,00 ₺"));
    gec("/kasa/rapor");
    suz("Kasa", "Fuar");
    // The balance runs from the bottom up: 1.000, less 150 is 850, less 600 is 250. The corrected
    // rent keeps its place before the transfer.
    listede({"İşlem", "Giriş", "Çıkış", "Bakiye"},
            {"Transfer||600,00|250,00", "Gider||150,00|850,00", "Gelir|1.000,00||1.000,00"});
    bakiyeOlur("Devir 0,00 · Bakiye 250,00");
    gec("/banka/rapor");
    bakiyeOlur("Devir 0,00 · Bakiye 3.212,35"); // of the first account

    servis.basla();
    // Everything entered since the server stopped is sent now, and the sync is tried again until
    // it succeeds.
    EXPECT_TRUE(olunca([&] { return cihaz.esitle(); }));
    EXPECT_EQ(farklar(cihaz.vt(), servis), QStringList());
}

// They differ in their last digits.
TEST_F(ParaEkranlari, theNumbersOfReceiptsAreSeenWhole)
{
    const QString no = "FIS2027000000028";
    gec("/kasa/hareket", "Gelir");
    ekle("Gelir", "Kasa", "Merkez", "Tutar (TL)", "55");
    doldur("Evrak No", no);
    kaydet("Kasa geliri kaydedildi.");
    listede({"Evrak No"}, {no});
    // The width is asked through the accessibility interface, which gives the rectangle of a
    // single cell. Less its margins, it must hold the whole number in the font of the cells.
    auto *t = QAccessible::queryAccessibleInterface(tablo())->tableInterface();
    const int bosluk = 18; // of a cell
    EXPECT_GE(t->cellAt(0, 1)->rect().width() - bosluk, hucreTipi(true).genislik(no));
}

// A booking changes the text of an option while the list hangs open. The highlighted row must stay
// where the user left it.
TEST_F(ParaEkranlari, anOpenChoiceIsNotDisturbedByNewBalances)
{
    gec("/kasa/transfer", "Yeni Transfer");
    pencere->bas("Yeni Transfer");
    auto *kasa = static_cast<QComboBox *>(alan("Kaynak Kasa (çıkış)"));
    // The boxes load after the form opens, and without them the Down keys would have nowhere to
    // go.
    ASSERT_TRUE(olunca([&] { return kasa->count() > 1; }));
    kasa->showPopup();
    QTest::keyClick(kasa->view(), Qt::Key_Down);
    QTest::keyClick(kasa->view(), Qt::Key_Down);
    const int yer = kasa->view()->currentIndex().row();
    const Satirlar kasalar = bekle(kasalarSaglayici(cihaz.kap()).ilk());
    // Booked through the service and not the window, so that the open list keeps the focus.
    bekle(kasaServisiSaglayici(cihaz.kap())
              .gelirGider({.kasaId = kasalar[0].metin("id"), .tarih = {2027, 1, 4}, .tutar = 77}));
    // Only when the new balance is seen in the options is it certain that they were renewed, and
    // the next check means something.
    EXPECT_TRUE(olunca([&] { return kasa->findText("77,00", Qt::MatchContains) >= 0; }));
    EXPECT_EQ(kasa->view()->currentIndex().row(), yer);
    QTest::keyClick(kasa->view(), Qt::Key_Return);
    EXPECT_EQ(kasa->currentIndex(), yer);
}

TEST_F(ParaEkranlari, theValueDateOfAMovementGoesWithItsDate)
{
    // Days are counted from today, so the test does not depend on when it runs.
    const auto gun = [](int sonra) { return Bicim::tarih(QDate::currentDate().addDays(sonra)); };
    gec("/banka/hareket", "Giriş");
    ekle("Giriş", "Hesap", "Mavi Yelken Bankası · Ticari", "Tutar (TRY)", "5");
    doldur("Tarih", gun(4));
    kaydet("Banka hareketi kaydedildi.");
    // No value date was entered, so it took over the date of the movement.
    listede({"Tarih", "Valör"}, {gun(4) + '|' + gun(4)});
    satirda(0, Qt::Key_Return);
    // The value date still equals the date, so it moves along to day 14.
    doldur("Tarih", gun(14));
    kaydet("Banka hareketi kaydedildi.");
    listede({"Tarih", "Valör"}, {gun(14) + '|' + gun(14)});
    satirda(0, Qt::Key_Return);
    // The value date is set first and the date changed after it, because a date that still dragged
    // the other along would overwrite day 19.
    doldur("Valör", gun(19));
    doldur("Tarih", gun(2));
    kaydet("Banka hareketi kaydedildi.");
    listede({"Tarih", "Valör"}, {gun(2) + '|' + gun(19)});
}

TEST_F(ParaEkranlari, aDayThatFiltersNothingSaysSo)
{
    gec("/banka/rapor");
    // Eight digits without dots are not read as a date. Leaving the field brings the message, so
    // nobody takes an unfiltered report for a filtered one.
    doldur("Bitiş", "31122026");
    tusla(Qt::Key_Tab);
    EXPECT_TRUE(pencere->yaziyor("Tarih gg.aa.yyyy biçiminde olmalı."));
}

TEST_F(ParaEkranlari, aReportCarriesOverWhatCameBefore)
{
    const Satir hesap = bekle(cihaz.vt().oku("SELECT * FROM banka_hesaplari WHERE tanim = 'Ticari Hesap'"))[0];
    const auto ekle = [&](const QString &gun, const QString &valor, int tutar, const QString &tur) {
        // The date serves as the id, so no two rows may share one. A positive amount goes to borc,
        // a negative one to alacak, and only "diger" counts as entered by hand.
        bekle(cihaz.vt().satirYaz("banka_hareketleri", {{"id", gun},
                                                        {"sirket_id", hesap["sirket_id"]},
                                                        {"hesap_id", hesap["id"]},
                                                        {"tarih", gun},
                                                        {"valor", valor},
                                                        {"islem_turu", tur},
                                                        {"kaynak_tur", tur == "diger" ? "manuel" : "tahsilat"},
                                                        {"evrak_no", "E" + gun.right(2)},
                                                        {tutar > 0 ? "borc" : "alacak", QString::number(abs(tutar))}}));
    };
    ekle("2026-04-28", "2026-04-28", 100, "diger");
    // The row that tells the two ways of counting apart: its date lies before May, its value date
    // within it.
    ekle("2026-04-30", "2026-05-02", 50, "pos");
    ekle("2026-05-01", "2026-05-01", -30, "diger");
    ekle("2026-05-03", "2026-05-03", 7, "personel");

    gec("/banka/rapor");
    suz("Hesap", "Mavi Yelken Bankası · Ticari");
    listede({"Evrak No", "İşlem", "Bakiye"},
            {"E03|Personel|127,00", "E01|Diğer|120,00", "E30|POS|150,00", "E28|Diğer|100,00"});
    doldur("Başlangıç", "01.05.2026");
    doldur("Bitiş", "02.05.2026");
    listede({"Evrak No", "Bakiye"}, {"E01|120,00"});
    // By date, 100 and 50 came before May, so 150 are carried over, and less 30 leaves 120.
    bakiyeOlur("Devir 150,00 · Bakiye 120,00");
    suz("Gün", "Valöre göre");
    listede({"Evrak No", "Bakiye"}, {"E30|120,00", "E01|70,00"});
    // By value date the 50 arrive on 2 May, so only 100 are carried over: less 30 is 70, plus 50
    // is 120.
    bakiyeOlur("Devir 100,00 · Bakiye 120,00");
    // Searching hides rows but must not change the sums: E01 keeps its 70,00 and the badge stays
    // as it was.
    ara("e01");
    listede({"Evrak No", "Bakiye"}, {"E01|70,00"});
    bakiyeOlur("Devir 100,00 · Bakiye 120,00");

    gec("/banka/hareket", "Giriş"); // only those entered by hand, whatever the account holds
    listede({"Evrak No", "Hesap", "Çıkış"},
            {"E01|Mavi Yelken Bankası · Ticari Hesap|30,00", "E28|Mavi Yelken Bankası · Ticari Hesap|"});
    suz("Hesap", "Mavi Yelken Bankası · Ticari");
    // The balance here runs over the listed rows alone, 100 and then 70, without the 50 of the
    // POS.
    listede({"Evrak No", "Hesap", "Bakiye"}, {"E01|70,00", "E28|100,00"});
}

TEST_F(ParaEkranlari, whatACollectionNeedsIsDefinedWhereItIsMissed)
{
    hepsiniKaldir();
    formAc("/cari/tahsilat/yeni");
    sectir("Cari", "Yakamoz Lokantası");
    doldur("Tutar (TL)", "10");
    // This way of paying needs a POS and none is left, so the form offers to define one. Customer
    // and amount were filled in before and must survive it.
    sec("İşlem Türü", "Kredi");
    posTanimla();
    sec("POS", "Yeni POS");
    kaydet("Tahsilat kaydedildi.");
}

TEST_F(ParaEkranlari, whatAnInvoiceIsPaidWithIsDefinedThereToo)
{
    hepsiniKaldir();
    rotaAc(kabukta(), "/fatura/satis/yeni");
    EXPECT_TRUE(olunca([&] { return pencere->bul<DurumSecimi>(); }));
    pencere->bul<DurumSecimi>()->setFocus();
    // Moves on to the next payment status, under which the form asks how the invoice was paid.
    tusla(Qt::Key_Right);
    sec("Tahsilat Türü", "Kredi");
    posTanimla();
    EXPECT_EQ(static_cast<QComboBox *>(alan("POS"))->currentText(), "Yeni POS"); // the only one
}

// This user may look but not enter, so opening any of the three forms has to end in the refusal.
// What the calls return is not needed.
TEST_F(Izleyen, entersNoMoney)
{
    (void)bankaHareketFormuAc(kabukta(), cihaz.kap());
    reddedilir("Bu işlem için yetkiniz yok.");
    (void)yeniBankaHesabiFormuAc(kabukta(), cihaz.kap());
    reddedilir("Bu işlem için yetkiniz yok.");
    (void)kasaFormuAc(kabukta(), cihaz.kap());
    reddedilir("Bu işlem için yetkiniz yok.");
}
