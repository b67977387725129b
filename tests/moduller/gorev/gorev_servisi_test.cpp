/*
 * Checks the rules for tasks and call notes without a window: first the plain functions for the
 * next due moment, lateness and display, then the service on a company's database. The service
 * takes a row as the caller last saw it, and many tests pass an outdated one on purpose to show
 * that the stored state decides. gorev() saves a daily task and returns its id, g() reads it
 * afresh, and liste() shows what is stored as short lines. At the end the list of today's tasks is
 * followed while tasks and the day change.
 */
#include "moduller/gorev/gorev_servisi.h"

#include "moduller/gorev/gorevler.h"
#include "ortak/bugun.h"
#include "sirket.h"
#include "temel/bicim.h"

TEST(Gorev, isDueAgainAfterADayAWeekOrAMonth)
{
    const struct {
        const char *son;
        const char *tekrar;
        const char *beklenen;
    } durumlar[] = {
        {"2026-03-10 09:00:00", "gunluk", "2026-03-11 09:00:00"},
        {"2026-03-10 09:00:00", "haftalik", "2026-03-17 09:00:00"},
        {"2026-12-15 14:30:00", "aylik", "2027-01-15 14:30:00"},
        {"2025-01-31 00:00:00", "aylik", "2025-02-28 00:00:00"},
        {"2024-01-31 00:00:00", "aylik", "2024-02-29 00:00:00"},
    };
    // Goes from stored text to a moment and back, so parsing and writing are checked along with
    // the step. A month from 31 January ends on the last day of February: 28 in 2025, 29 in 2024.
    for (const auto &d : durumlar)
        EXPECT_EQ(saklananAn(sonrakiAn(Bicim::tarihCoz(d.son), d.tekrar)), d.beklenen) << d.son;
}

TEST(Gorev, isLateFromItsMomentOnAndNeverWhenItIsDone)
{
    // Five past two in the afternoon, so a task due at midnight of the same day is already late.
    const QDateTime simdi({2026, 9, 14}, {14, 5});
    const auto gec = [&](const char *son, const char *durum = "yapilacak") {
        return gecikti({{"son_tarih", son}, {"durum", durum}}, simdi);
    };
    EXPECT_TRUE(gec("2026-09-14 00:00:00"));
    EXPECT_TRUE(gec("2026-09-14"));
    // At the very minute it is not late yet; the moment has to have passed.
    EXPECT_FALSE(gec("2026-09-14 14:05:00"));
    EXPECT_FALSE(gec("2026-09-01 00:00:00", "bitti"));
    // Text that is no date, like a missing date below, makes no task late.
    EXPECT_FALSE(gec("yakında"));
    EXPECT_FALSE(gecikti({{"son_tarih", QVariant()}, {"durum", "devam"}}, simdi));

    // Midnight means that no time was given, so only the date is shown.
    EXPECT_EQ(sonTarihMetni("2026-12-24 00:00:00"), "24.12.2026");
    EXPECT_EQ(sonTarihMetni("2026-12-24 09:05:00"), "24.12.2026 09:05");
    EXPECT_EQ(sonTarihMetni(QVariant()), "—");
}

namespace {
class GorevServisiDeneme : public Sirket {
protected:
    // The account that gorev() refers to by default.
    GorevServisiDeneme() { ekle("cariler", {{"id", "Ali"}, {"kod", "A"}, {"unvan", "Ali"}}); }
    // A complete daily task in which the given values replace the defaults. It goes through the
    // service, so its checks apply: a test that takes the date away must clear "tekrar" too.
    QString gorev(Alanlar degerler = {})
    {
        Alanlar a{{"baslik", "Sayım"},    {"aciklama", "Merkez depo"}, {"cari_id", "Ali"},
                  {"atanan_id", "k2"},    {"atanan_ad", "Ayşe"},       {"oncelik", "yuksek"},
                  {"durum", "yapilacak"}, {"tekrar", "gunluk"},        {"son_tarih", "2026-03-10 09:00:00"}};
        for (const auto &[ad, deger] : degerler)
            a.koy(ad, deger);
        return bekle(s.kaydet(a));
    }
    Satir g(const QString &id) { return satir("gorevler", id); }
    // The last column is 1 once a finishing time is stored and 0 before.
    QStringList liste() { return defter("gorevler", "baslik, son_tarih, durum, tamamlanma IS NOT NULL"); }

    GorevServisi &s = gorevServisiSaglayici(kap);
};
} // namespace

TEST_F(GorevServisiDeneme, aTaskThatRepeatsIsFollowedByOneOnly)
{
    const QString id = gorev();
    // Kept as it was before the first change and used again below as the view of a screen that has
    // fallen behind.
    const Satir gorulen = g(id);
    bekle(s.durum(gorulen, "devam"));
    // Started but not waited for, so the second call comes with the same old row. Both may
    // succeed, but only one successor for 11 March may appear.
    auto ilk = s.durum(gorulen, "bitti"); // a double click
    bekle(s.durum(gorulen, "bitti"));
    bekle(std::move(ilk));
    const QStringList beklenen{"Sayım 2026-03-10 09:00:00 bitti 1", "Sayım 2026-03-11 09:00:00 yapilacak 0"};
    EXPECT_EQ(liste(), beklenen);
    EXPECT_EQ(defter("gorevler", "aciklama, cari_id, atanan_id, atanan_ad, oncelik, tekrar")[1],
              "Merkez depo Ali k2 Ayşe yuksek gunluk");

    bekle(s.durum(gorulen, "devam")); // seen before it was finished
    EXPECT_EQ(liste(), beklenen);

    // With a fresh row the task can be reopened, which clears its finishing time. Finishing it
    // again finds the successor already there and adds no second one.
    bekle(s.durum(g(id), "devam")); // taken up again and finished again
    EXPECT_EQ(liste()[0], "Sayım 2026-03-10 09:00:00 devam 0");
    bekle(s.durum(g(id), "bitti"));
    EXPECT_EQ(liste(), beklenen);

    const Satir sonraki = bekle(v.oku("SELECT * FROM gorevler WHERE durum = 'yapilacak'")).first();
    bekle(s.durum(g(id), "devam")); // it was finished by mistake
    // With the successor deleted, finishing once more has to create it anew.
    bekle(s.sil(sonraki));
    EXPECT_EQ(liste(), QStringList{"Sayım 2026-03-10 09:00:00 devam 0"});
    bekle(s.durum(g(id), "bitti"));
    EXPECT_EQ(liste(), beklenen);
    EXPECT_EQ(red(s.durum(sonraki, "bitti")), "Görev bulunamadı; bu arada silinmiş olabilir.");
}

TEST_F(GorevServisiDeneme, theLastDayOfTheMonthStaysTheLastDay)
{
    // Three chains pass through 28 February and go on to 31, 30 and 28 March. The due date alone
    // cannot tell them apart there, so the day a chain began with must outlive the short month.
    for (const auto &[ilk, gunler] : {std::pair("2026-01-31 09:00:00", QStringList{"28", "31", "30", "31"}),
                                      {"2026-01-30 09:00:00", {"28", "30", "30", "30"}},
                                      {"2026-01-28 09:00:00", {"28", "28", "28", "28"}}}) {
        QString id = gorev({{"tekrar", "aylik"}, {"son_tarih", ilk}});
        for (const QString &gun : gunler) {
            bekle(s.durum(g(id), "bitti"));
            const Satir sonraki = bekle(v.oku("SELECT * FROM gorevler WHERE durum = 'yapilacak'")).first();
            EXPECT_EQ(sonraki.metin("son_tarih").mid(8, 2), gun) << ilk << sonraki.metin("son_tarih").toStdString();
            id = sonraki.metin("id");
        }
        bekle(s.sil(g(id)));
        // The query above does not leave out deleted rows, so the deleted task also has to lose
        // its open state, or the next chain would pick it up.
        bekle(v.satirGuncelle("gorevler", id, {{"durum", "bitti"}}));
    }
}

TEST_F(GorevServisiDeneme, theFormEndsAChainAndKeepsWhenATaskWasFinished)
{
    const QString id = gorev();
    // Finished through the form and not through durum(), a daily task gets no successor.
    bekle(s.kaydet({{"durum", "bitti"}}, g(id)));
    EXPECT_EQ(liste(), QStringList{"Sayım 2026-03-10 09:00:00 bitti 1"});
    // A known time in the past, so that a save which stamped the task anew would show.
    bekle(v.satirGuncelle("gorevler", id, {{"tamamlanma", "2026-03-10 08:00:00"}}));
    bekle(s.kaydet({{"baslik", "Raf sayımı"}, {"durum", "bitti"}}, g(id)));
    EXPECT_EQ(g(id).metin("tamamlanma"), "2026-03-10 08:00:00");
    bekle(s.kaydet({{"durum", "devam"}}, g(id)));
    EXPECT_TRUE(g(id)["tamamlanma"].isNull());
}

TEST_F(GorevServisiDeneme, refusesWhatMakesNoTask)
{
    EXPECT_EQ(red(s.kaydet({{"baslik", "  "}})), "Görev başlığı zorunludur.");
    EXPECT_EQ(red(s.kaydet({{"baslik", "A"}, {"tekrar", "aylik"}})), "Tekrarlayan görevde son tarih zorunludur.");
    const QString id = gorev({{"tekrar", ""}});
    const Satir acilan = g(id);
    // The date goes while acilan still carries it. The check for a repeating task must therefore
    // use the stored row, not the one the form was opened with.
    bekle(s.kaydet({{"son_tarih", QVariant()}}, acilan)); // while another form is open
    EXPECT_EQ(red(s.kaydet({{"tekrar", "aylik"}}, acilan)), "Tekrarlayan görevde son tarih zorunludur.");
    EXPECT_EQ(g(id).metin("tekrar"), "");
}

TEST_F(GorevServisiDeneme, notesNameWhoWroteThem)
{
    EXPECT_EQ(red(s.notKaydet("Ali", " \n", QDateTime::currentDateTime(), "telefon")), "Not boş olamaz.");
    // Blanks around the text are cut off and the seconds dropped: 14:37:55 is stored as 14:37:00.
    const QString id = bekle(s.notKaydet("Ali", " Arayacak. ", {{2026, 9, 14}, {14, 37, 55}}, "ziyaret"));
    EXPECT_EQ(defter("cari_notlari", "cari_id, tarih, tur, not_metni, kullanici_ad"),
              QStringList{"Ali 2026-09-14 14:37:00 ziyaret Arayacak. Deniz Aydın"});
    bekle(s.notSil(satir("cari_notlari", id)));
    EXPECT_EQ(defter("cari_notlari", "id"), QStringList());
}

TEST_F(GorevServisiDeneme, todayHasWhatIsDueOrLateForTheUserOrEverybody)
{
    const QDate gun = QDate::currentDate();
    const auto ekle = [&](const char *baslik, int kacGun, const QVariant &atanan, const char *durum = "devam") {
        gorev({{"baslik", baslik},
               {"son_tarih", saklananAn(gun.addDays(kacGun).startOfDay().addSecs(86'340))},
               {"atanan_id", atanan},
               {"durum", durum}});
    };
    // No assignee means everybody; "k1" is the user and "k2" somebody else.
    ekle("bugün", 0, {});
    ekle("dün", -1, "k1");
    ekle("yarın", 1, "k1");
    ekle("başkasının", 0, "k2");
    ekle("biten", -2, "k1", "bitti");
    // Open and for everybody, but without a date, so it belongs to no day.
    gorev({{"tekrar", ""}, {"son_tarih", QVariant()}, {"atanan_id", QVariant()}});
    auto &liste = bugunkuGorevlerSaglayici(kap);
    // Polls until the list agrees and compares once more afterwards, so a failure prints what was
    // last there. The value is read only once the list has loaded.
    const auto okunur = [&](const QStringList &beklenen) {
        QStringList simdi;
        olunca([&] {
            simdi.clear();
            for (const Satir &g : liste.yuklendi() ? liste.deger() : Satirlar())
                simdi << g.metin("baslik") + ' ' + g.metin("sayi");
            return simdi == beklenen;
        });
        EXPECT_EQ(simdi, beklenen);
    };
    okunur({"dün 2", "bugün 2"});
    ekle("önceki gün", -2, "k1");
    okunur({"önceki gün 3", "dün 3", "bugün 3"});
    bugunSaglayici(kap).koy(gun.addDays(1)); // the program was open overnight
    // Tomorrow's task is now due as well: the count on each row rises to 4, yet the list stays at
    // the three earliest.
    okunur({"önceki gün 4", "dün 4", "bugün 4"});
}
