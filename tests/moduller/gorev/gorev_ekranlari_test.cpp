// A day with tasks and telephone calls.
#include "moduller/isyeri.h"

#include "moduller/gorev/ekran/cari_not_formu.h"
#include "moduller/gorev/ekran/gorev_formu.h"
#include "moduller/gorev/ekran/gorev_karti.h"
#include "moduller/gorev/gorev_servisi.h"
#include "moduller/gorev/gorevler.h"
#include "ortak/bilesenler/cift_dokunus.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bugun.h"

namespace {
// Works from two ends: servis stands for the other side, where rows are put in or changed behind
// the screen's back, and cihaz.esitle() brings them to the device whose window is tested. What the
// window saves is read back from the lists or from the device's database.
class GorevEkranlari : public Isyeri {
protected:
    // Entered on the far side and fetched by a sync, so it bypasses the form and its checks. That
    // allows rows the form would not produce, such as one with an unknown account.
    void gorev(const char *baslik, QJsonObject alanlar = {})
    {
        alanlar["baslik"] = baslik;
        servis.ekle("gorevler", alanlar);
        EXPECT_TRUE(cihaz.esitle());
    }
    // The stored form of a moment counted from today, so the tests hold on whichever day they run.
    // Midnight, the default, stands for a task without a time of day.
    static QString an(int kacGun, const char *saat = "00:00")
    {
        return QDate::currentDate().addDays(kacGun).toString("yyyy-MM-dd ") + saat + ":00";
    }
    // Last by rowid, that is by insertion and not by date. The table name goes into the SQL as it
    // is, so it has to be a literal, and the table must not be empty.
    Satir sonKayit(const char *tablo)
    {
        return bekle(cihaz.vt().oku(QByteArray("SELECT * FROM ") + tablo + " ORDER BY rowid DESC LIMIT 1")).first();
    }
    // The filter is found by what it offers, not by a name: a visible box that has the option is
    // set to it.
    void suz(const QString &secenek)
    {
        for (auto *kutu : pencere->findChildren<QComboBox *>())
            if (kutu->isVisible() && kutu->findText(secenek) >= 0)
                secenegeGit(kutu, kutu->findText(secenek));
    }

    // After the card is found, the wait outlasts the double-tap guard, so the next click counts as
    // a new one and not as the second half of the last. Look the card up again after a move, as
    // the board may have replaced it.
    GorevKarti *kart(const QString &baslik) const // on the board, once it can be pressed
    {
        GorevKarti *bulunan = nullptr;
        EXPECT_TRUE(olunca([&] {
            for (auto *k : pencere->findChildren<QAbstractButton *>())
                if (auto *g = dynamic_cast<GorevKarti *>(k);
                    g && g->isVisible() && g->gorev().metin("baslik") == baslik)
                    bulunan = g;
            return bulunan;
        })) << baslik.toStdString();
        QTest::qWait(CiftDokunus::sure + 20);
        return bulunan;
    }
    // The headings must hold in the same look, since a move changes two counts at once.
    bool sutunlar(const QStringList &basliklar) const // of the board
    {
        return olunca(
            [&] { return std::ranges::all_of(basliklar, [&](const QString &b) { return pencere->yaziyor(b); }); });
    }
};
// Adds nothing to its base; it only gives the read-only tests a suite name of their own.
class GorevIzleyen : public Izleyen {};
} // namespace

TEST_F(GorevEkranlari, aTaskIsEnteredCorrectedFinishedAndDeleted)
{
    rotaAc(kabukta(), "/gorev", "Görevlerim");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Görev yok"); }));
    tusla(Qt::Key_F2);
    yazdir("Numuneleri götür"); // where the form begins
    sec("Tekrar", "Her hafta");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Tekrarlayan görevde son tarih zorunludur."); }));
    // With a time but no date, the message about the missing date must come, as a time alone fixes
    // no moment.
    doldur("Saat (SS:DD)", "9.05");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Son tarih de girilmelidir."); }));
    doldur("Son tarih", "31.12.2099");
    // One lacks the separator, the other has an hour that does not exist. "9.05" below passes and
    // is listed as 09:05.
    for (const char *yanlis : {"0905", "25:10"}) {
        doldur("Saat (SS:DD)", yanlis);
        tusla(Qt::Key_F9);
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Saat SS:DD biçiminde olmalı."); })) << yanlis;
    }
    doldur("Saat (SS:DD)", "9.05");
    sectir("Cari (isteğe bağlı)", "Martı Otel");
    kaydet("Görev kaydedildi.");
    listede({"Son Tarih", "Görev", "Atanan", "Öncelik", "Durum", "Tekrar"},
            {"31.12.2099 09:05|Numuneleri götür|Selin Akar|Normal|Yapılacak|Her hafta"});
    EXPECT_FALSE(sonKayit("gorevler").metin("cari_id").isEmpty());

    // Another device changes it while the form is open here.
    ASSERT_TRUE(cihaz.esitle());
    satirda(0, Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    // Only the priority changes over there and only the assignee here. Both must survive the save,
    // so the form may not write back the old priority it was opened with.
    servis.guncelle("gorevler", sonKayit("gorevler").metin("id"), {{"oncelik", "yuksek"}});
    ASSERT_TRUE(cihaz.esitle());
    sec("Kime", "Herkese");
    kaydet("Görev kaydedildi.");
    listede({"Son Tarih", "Atanan", "Öncelik"}, {"31.12.2099 09:05|Herkes|Yüksek"});

    tablo()->satirSec(0);
    pencere->bas("Bitti");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Görev tamamlandı."); }));
    // A week after 31.12.2099 is 07.01.2100. The finished task has left the list and its successor
    // has taken its place.
    listede({"Son Tarih", "Durum"}, {"07.01.2100 09:05|Yapılacak"});
    pencere->bas("Bitenleri göster");
    listede({"Son Tarih", "Durum"}, {"07.01.2100 09:05|Yapılacak", "31.12.2099 09:05|Bitti"});
    // Row 1 is the finished one. It cannot be finished twice, and deleting it must leave the
    // successor alone.
    tablo()->satirSec(1);
    EXPECT_FALSE(pencere->dugme("Bitti")->isEnabled());
    pencere->bas("Sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Görev silindi."); }));
    listede({"Son Tarih"}, {"07.01.2100 09:05"});
}

TEST_F(GorevEkranlari, theListKnowsWhoseTaskItIsAndWhatIsLate)
{
    // Due at midnight today, which has already passed: the task counts both as today's and as late
    // further down.
    gorev("Ortak", {{"son_tarih", an(0)}});
    gorev("Başkasının", {{"atanan_id", "baskasi"}, {"atanan_ad", "Mert Kaya"}, {"son_tarih", an(2)}});
    // No account with the id 'eksik' exists on the device, as if the task had arrived before its
    // customer.
    gorev("Dünkü",
          {{"atanan_id", "baskasi"}, {"atanan_ad", "Mert Kaya"}, {"son_tarih", an(-1)}, {"cari_id", "eksik"}});
    gorev("Biten", {{"son_tarih", an(0)}, {"durum", "bitti"}});
    gorev("Tarihsiz", {{"oncelik", "yuksek"}});
    ac("/gorev");
    // The first view holds open tasks for the user or for everybody. The undated one comes last,
    // although its priority is high.
    listede({"Görev"}, {"Ortak", "Tarihsiz"});
    suz("Tüm görevler");
    listede({"Görev", "Atanan"}, {"Dünkü|Mert Kaya", "Ortak|Herkes", "Başkasının|Mert Kaya", "Tarihsiz|Herkes"});
    pencere->bas("Bitenleri göster");
    suz("Bugün");
    // A finished task belongs to its day once finished ones are shown, but it is not late, so the
    // next filter leaves it out.
    listede({"Görev"}, {"Ortak", "Biten"});
    suz("Gecikenler");
    listede({"Görev"}, {"Dünkü", "Ortak"});
    suz("Tüm görevler");
    // The search also looks at the assignee and does not mind the case.
    ara("mert");
    listede({"Görev"}, {"Dünkü", "Başkasının"});

    satirda(0, Qt::Key_Return); // stays his, unless somebody else is chosen
    EXPECT_EQ(static_cast<QComboBox *>(alan("Kime"))->currentText(), "Mert Kaya");
    EXPECT_EQ(static_cast<QAbstractButton *>(alan("Cari (isteğe bağlı)"))->text(), ""); // not here yet
    doldur("Başlık", "Evvelsi günkü");
    kaydet("Görev kaydedildi.");
    listede({"Görev", "Atanan"}, {"Evvelsi günkü|Mert Kaya", "Başkasının|Mert Kaya"});
    // The form showed an empty customer field, yet saving the title must not wipe the id it could
    // not resolve.
    EXPECT_EQ(bekle(cihaz.vt().oku("SELECT id FROM gorevler WHERE cari_id = 'eksik'")).size(), 1);
}

TEST_F(GorevEkranlari, aClickMovesATaskOverTheBoard)
{
    gorev("Kasa sayımı", {{"son_tarih", an(1, "18:00")}, {"tekrar", "gunluk"}});
    // 31 finished tasks, due 2 to 32 days ago: one more than the 30 the column shows.
    for (int i = 0; i < 31; ++i)
        servis.ekle("gorevler", {{"baslik", "Eski"}, {"durum", "bitti"}, {"son_tarih", an(-i - 2)}});
    ASSERT_TRUE(cihaz.esitle());
    rotaAc(kabukta(), "/gorev/pano", "Görev Panosu");
    EXPECT_TRUE(sutunlar({"Yapılacak (1)", "Devam ediyor (0)", "Bitti (30)"}));
    // Held across both clicks, so the second one hits the same button. The task may move by one
    // column only and must not run on to "Bitti".
    QAbstractButton *basla = kart("Kasa sayımı")->ilerlet;
    for (int i = 0; i < 2; ++i) // somebody who clicks everything twice
        QTest::mouseClick(basla, Qt::LeftButton);
    EXPECT_TRUE(sutunlar({"Yapılacak (0)", "Devam ediyor (1)"}));
    QTest::mouseClick(kart("Kasa sayımı")->ilerlet, Qt::LeftButton);
    // Finishing the daily task brings up its successor at once, so the first column is back at 1.
    EXPECT_TRUE(sutunlar({"Yapılacak (1)", "Devam ediyor (0)"}));
    const Satirlar pano = bekle(panoGorevleriniIzle(cihaz.kap())->ilk());
    EXPECT_TRUE(std::ranges::any_of(pano, [](const Satir &g) { // though the column was full
        return g.metin("baslik") == "Kasa sayımı" && g.metin("durum") == "bitti";
    }));

    // Away from the button, on the card itself, a click opens the form. It is the successor's: due
    // tomorrow plus one day.
    QTest::mouseClick(kart("Kasa sayımı"), Qt::LeftButton, {}, {40, 20});
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Son tarih"))->text(),
              QDate::currentDate().addDays(2).toString("dd.MM.yyyy"));
    sec("Durum", "Devam");
    kaydet("Görev kaydedildi.");
    EXPECT_TRUE(sutunlar({"Yapılacak (0)", "Devam ediyor (1)"}));
}

TEST_F(GorevEkranlari, theDashboardNamesWhatIsToBeDoneToday)
{
    // The whole name must match, so the date and time format is checked along with the title.
    const auto denir = [&](const QString &metin) {
        return olunca([&] {
            return std::ranges::any_of(pencere->findChildren<QAbstractButton *>(), [&](const QWidget *w) {
                return w->isVisible() && w->accessibleName() == metin;
            });
        });
    };
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Bugün için bekleyen görev yok."); }));
    // The last minute of the day, so that the task is due today but not yet late while the test
    // runs.
    gorev("Fiyat ver", {{"son_tarih", an(0, "23:59")}});
    EXPECT_TRUE(denir("Fiyat ver " + QDate::currentDate().toString("dd.MM.yyyy") + " 23:59"));
    gorev("Yarınki", {{"son_tarih", an(1)}});
    bugunSaglayici(cihaz.kap()).koy(QDate::currentDate().addDays(1)); // until the clock is looked at again
    // A task due at midnight is named without a time. It appears only once the program's day has
    // moved on.
    const QString yarinki = "Yarınki " + QDate::currentDate().addDays(1).toString("dd.MM.yyyy");
    EXPECT_TRUE(denir(yarinki));
    pencere->bas(yarinki);
    listede({"Görev"}, {"Fiyat ver", "Yarınki"});
}

TEST_F(GorevEkranlari, aCallIsNotedAndDeleted)
{
    rotaAc(kabukta(), "/gorev/not", "Görüşme Notları");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Görüşme notu yok"); }));
    pencere->bas("Yeni Not");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Cari seçilmelidir."); }));
    // Needs no wait of its own: one attempt to save reports both faults together.
    EXPECT_TRUE(pencere->yaziyor("Not boş olamaz."));
    sectir("Cari", "Martı Otel");
    sec("Görüşme türü", "Ziyaret");
    doldur("Tarih", "05.03.2024");
    doldur("Not", "Ödemeyi hafta sonuna kadar yapacak.");
    kaydet("Not kaydedildi.");
    listede({"Tür", "Not", "Kaydeden"}, {"Ziyaret|Ödemeyi hafta sonuna kadar yapacak.|Selin Akar"});
    // The column also carries a time, which the test did not enter, so only the date is compared.
    EXPECT_TRUE(satirlar({"Tarih"}).first().startsWith("05.03.2024"));
    ara("hafta");
    tablo()->satirSec(0);
    pencere->bas("Sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Not silindi."); }));
    EXPECT_TRUE(olunca([&] { return !tablo()->satirSayisi(); }));
}

TEST_F(GorevIzleyen, readsTasksAndNotesAndChangesNone)
{
    const QString cari = servis.oku("SELECT id FROM cariler").first().metin("id");
    servis.ekle("gorevler", {{"baslik", "Sayım"}});
    servis.ekle("cari_notlari", {{"cari_id", cari}, {"tarih", "2024-03-05 10:00:00"}, {"not_metni", "Aradı."}});
    ASSERT_TRUE(cihaz.esitle());
    ac("/gorev");
    // Return opens the form for others; here it must do nothing.
    satirda(0, Qt::Key_Return);
    EXPECT_FALSE(Katman::acikMi(kabukta()));
    // Buttons for changing a task are there but disabled, while those for deleting one or entering
    // a note are left out altogether.
    for (const char *ad : {"Düzenle", "Bitti"})
        EXPECT_FALSE(pencere->dugme(ad)->isEnabled()) << ad;
    EXPECT_FALSE(pencere->dugme("Sil"));
    ac("/gorev/not");
    for (const char *ad : {"Yeni Not", "Sil"})
        EXPECT_FALSE(pencere->dugme(ad)) << ad;
    (void)cariNotFormuAc(kabukta(), cihaz.kap());
    // The form was asked for directly, past the buttons, so the right is checked at the opening
    // itself.
    reddedilir("Bu işlem için yetkiniz yok.");
    (void)gorevFormuAc(kabukta(), cihaz.kap());
    reddedilir("Bu işlem için yetkiniz yok.");
    rotaAc(kabukta(), "/gorev/pano", "Görev Panosu");
    // Waiting for the card first matters: on a board still empty, the missing "Başla" would prove
    // nothing.
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Yapılacak (1)"); }));
    EXPECT_FALSE(pencere->dugme("Başla"));
}
