/*
 * Tries out how a form over a window takes keys, saves, refuses and closes. NotFormu has a save
 * that hangs on a promise: kaydet calls servis, servis waits, and the test ends the wait with
 * servisBitsin, which leaves room to press keys in the middle of a save. The fixture opens the
 * form before each test and keeps the Gorev that bekle later waits for. The tests after these open
 * forms with formAc and a lambda that saves, and go on to notices from bildir and questions from
 * onayIste.
 */
#include "pencere.h"

#include "cekirdek/hatalar.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kalem_listesi.h"
#include "ortak/bilesenler/katman.h"

namespace {

// Saves when the test lets it.
class NotFormu : public FormPenceresi<QString> {
public:
    NotFormu() : FormPenceresi({.baslik = "Not"}) { govdeVer(new AlanIzgarasi(2, {baslik, aciklama})); }

    Gorev<std::optional<QString>> kaydet() override
    {
        return yaz(this, [this] { return servis(baslik->deger()); }, "Not kaydedildi.");
    }
    // Takes the text by value, since the coroutine goes on after its caller has returned and a
    // reference could dangle by then. "yasak" makes the save fail after the wait, not before it.
    Gorev<QString> servis(QString deger)
    {
        ++kayitSayisi;
        // A finished promise can't be used again, so each save gets a new one. It must exist
        // before a test calls servisBitsin.
        sonuc = std::make_shared<QPromise<QString>>();
        sonuc->start();
        co_await sonuc->future();
        if (deger == "yasak")
            throw KuralHatasi("Bu not yazılamaz.");
        co_return deger;
    }
    static void servisBitsin()
    {
        // The result goes in before finish, since a finished promise takes none. servis ignores it
        // and returns the text it was given.
        sonuc->addResult("");
        sonuc->finish();
    }

    MetinAlani *const baslik = new MetinAlani("Başlık", {.zorunlu = true});
    MetinAlani *const aciklama = new MetinAlani("Açıklama");
    inline static int kayitSayisi = 0;
    inline static std::shared_ptr<QPromise<QString>> sonuc;
};

struct Form : testing::Test {
    // The counter is static and would otherwise carry over from the test before.
    Form() { NotFormu::kayitSayisi = 0; }
    bool acik() const { return Katman::acikMi(&pencere); }

    // Declared before form and cevap, because members are initialised in this order and formAc
    // needs the window.
    Pencere pencere;
    // Turns null once the form is deleted, which a test below waits for.
    QPointer<NotFormu> form = new NotFormu;
    Gorev<std::optional<QString>> cevap = formAc(&pencere, form.data());
};

} // namespace

TEST_F(Form, theSecondF9OfADoublePressDoesNotSaveThePageBelow)
{
    ulong an = 2'000'000'000;
    // Sends the event that Qt offers a widget before it looks for a shortcut; whoever accepts it
    // keeps the shortcut from running. A key event starts out accepted, so without ignore() the
    // answer would be true even if nobody took it. The calls are 300 ms apart: in the first round
    // the form gets its press at +300, the window at +600 and +900.
    const auto yutulur = [&](QWidget *nerede) {
        QKeyEvent basis(QEvent::ShortcutOverride, Qt::Key_F9, {});
        basis.setTimestamp(an += 300);
        basis.ignore();
        QCoreApplication::sendEvent(nerede, &basis);
        return basis.isAccepted();
    };
    // After an untouched form has closed, the next F9 goes through to the window. After typing,
    // that F9 is swallowed, but the one 300 ms later is not.
    for (const bool yazilan : {false, true}) { // who only chooses in a dialog goes on by the same key
        if (yazilan) {
            form = new NotFormu;
            (void)formAc(&pencere, form.data());
            yazdir("süt al");
        }
        EXPECT_FALSE(yutulur(form));
        Katman::iceren(form)->kapat();
        EXPECT_EQ(yutulur(&pencere), yazilan);
        EXPECT_FALSE(yutulur(&pencere));
    }
}

TEST_F(Form, savesOnceHoweverOftenF9IsPressed)
{
    yazdir("süt al");
    // The first press starts servis, which then waits; the second press and the button come while
    // it is pending and must not start another save.
    tusla(Qt::Key_F9);
    tusla(Qt::Key_F9);
    pencere.bas("Kaydet");
    EXPECT_EQ(NotFormu::kayitSayisi, 1);
    EXPECT_TRUE(acik());
    form->baslik->girdi()->setFocus();
    yazdir("!"); // would go with the form
    EXPECT_EQ(form->baslik->deger(), "süt al");

    NotFormu::servisBitsin();
    EXPECT_EQ(bekle(std::move(cevap)), "süt al");
    EXPECT_FALSE(acik());
    EXPECT_TRUE(pencere.yaziyor("Not kaydedildi."));
    EXPECT_TRUE(olunca([&] { return !form; }));
}

TEST_F(Form, refusesWhatIsIncomplete)
{
    // Blanks alone count as empty. The x that follows makes the text valid, and the message goes
    // without another attempt to save.
    yazdir("  ");
    tusla(Qt::Key_F9);
    EXPECT_EQ(NotFormu::kayitSayisi, 0);
    EXPECT_TRUE(pencere.yaziyor("Başlık boş olamaz."));
    yazdir("x");
    EXPECT_FALSE(pencere.yaziyor("Başlık boş olamaz."));
}

TEST_F(Form, keepsItsInputWhenSavingFails)
{
    yazdir("yasak");
    tusla(Qt::Key_F9);
    NotFormu::servisBitsin();
    EXPECT_TRUE(olunca([&] { return pencere.yaziyor("Bu not yazılamaz."); }));
    EXPECT_TRUE(acik());
    EXPECT_EQ(form->baslik->deger(), "yasak");

    // A count of 2 shows that the failure has unlocked saving again.
    tusla(Qt::Key_F9);
    EXPECT_EQ(NotFormu::kayitSayisi, 2);
    NotFormu::servisBitsin();
    EXPECT_TRUE(olunca([] { return NotFormu::sonuc.use_count() == 1; }));
}

// It would go with the form once that has saved.
TEST_F(Form, takesNoInputWhileItSaves)
{
    yazdir("yasak");
    tusla(Qt::Key_F9);
    // The letters, the Tab and the click all try to get text into a field while servis waits, and
    // must come to nothing.
    yazdir("!");
    tusla(Qt::Key_Tab);
    yazdir("?");
    // The click goes to the window handle in window coordinates, so Qt itself finds the widget
    // that lies there, as with a real mouse.
    const QPoint yer = form->aciklama->focusProxy()->mapTo(&pencere, QPoint(9, 9));
    QTest::mouseClick(pencere.windowHandle(), Qt::LeftButton, {}, yer);
    yazdir("?");
    NotFormu::servisBitsin();
    ASSERT_TRUE(olunca([&] { return pencere.yaziyor("Bu not yazılamaz."); }));
    EXPECT_EQ(form->baslik->deger(), "yasak");
    EXPECT_EQ(form->aciklama->deger(), "");
    EXPECT_TRUE(olunca([&] { return form->baslik->focusProxy()->hasFocus(); }));
    // The same click that did nothing during the save works now, so it was not aimed at a wrong
    // spot.
    QTest::mouseClick(pencere.windowHandle(), Qt::LeftButton, {}, yer);
    yazdir("artık");
    EXPECT_EQ(form->aciklama->deger(), "artık");
}

TEST_F(Form, asksOnceBeforeInputIsLost)
{
    yazdir("a");
    tusla(Qt::Key_Escape);
    EXPECT_TRUE(pencere.dugme("Kaydetmeden kapat"));
    tusla(Qt::Key_Escape); // answers the question with no
    EXPECT_TRUE(acik());
    EXPECT_TRUE(olunca([&] { return QApplication::focusWidget() == form->baslik->focusProxy(); }));

    // The earlier no is not remembered: Escape asks anew, and this time the button drops the text
    // and the answer is nullopt.
    tusla(Qt::Key_Escape);
    pencere.bas("Kaydetmeden kapat");
    EXPECT_EQ(bekle(std::move(cevap)), std::nullopt);
    EXPECT_FALSE(acik());
}

TEST_F(Form, closesAtOnceWhenNothingWasEntered)
{
    tusla(Qt::Key_Escape);
    EXPECT_EQ(bekle(std::move(cevap)), std::nullopt);
}

TEST_F(Form, staysUntilItHasSavedAndTheWindowWithIt)
{
    yazdir("yasak");
    tusla(Qt::Key_F9);
    tusla(Qt::Key_Escape);
    pencere.bas("Vazgeç");
    pencere.close();
    EXPECT_TRUE(acik());
    EXPECT_TRUE(pencere.isVisible());
    NotFormu::servisBitsin();
    EXPECT_TRUE(olunca([&] { return pencere.yaziyor("Bu not yazılamaz."); }));
    // A close that was put off until the end of the save would happen here, so the checks below
    // would notice it.
    QCoreApplication::processEvents();
    EXPECT_TRUE(acik());
    EXPECT_TRUE(pencere.isVisible()); // or nobody would read it

    form->baslik->setDeger("süt al");
    tusla(Qt::Key_F9);
    // Refused for the moment but remembered: once this save succeeds, the window closes by itself.
    pencere.close();
    EXPECT_TRUE(pencere.isVisible());
    NotFormu::servisBitsin();
    EXPECT_EQ(bekle(std::move(cevap)), "süt al");
    EXPECT_TRUE(olunca([&] { return !pencere.isVisible(); }));
}

TEST_F(Form, keepsTheKeyboardWhereTheUserTypes)
{
    const QWidget *alan = form->baslik->focusProxy();
    const auto yaziliyor = [&] { return QApplication::focusWidget() == alan; };
    QTest::mouseClick(form, Qt::LeftButton, {}, {5, 5}); // beside the fields
    EXPECT_TRUE(yaziliyor());
    // The title is still blank, so nothing is saved, and the click must not leave the focus on the
    // button.
    pencere.bas("Kaydet");
    EXPECT_TRUE(yaziliyor());
    QWidget altta(&pencere);
    altta.show();
    altta.setFocus(); // such as an answer that arrives
    EXPECT_TRUE(yaziliyor());
}

TEST_F(Form, growsDownwards)
{
    // Rendering the window carries out pending layouts, so the position and height noted next are
    // final.
    pencere.grab();
    const int ust = form->y();
    const int boy = form->height();
    tusla(Qt::Key_F9); // a message comes up under the field
    EXPECT_TRUE(olunca([&] { return form->height() > boy; }));
    EXPECT_EQ(form->y(), ust);
}

TEST(FormFonksiyonu, enterLeadsThroughItsFieldsToTheButtonThatSaves)
{
    Pencere pencere;
    const Satir kayit{{"id", "1"}, {"ad", "Ayşe"}};
    // Makes a field whose choice gives Ayşe at once, without a dialog.
    const auto secici = [&](const QString &ad, const Satir &deger) {
        return new SeciciAlan(ad, {.sec = [=]() -> Gorev<std::optional<Satir>> { co_return kayit; },
                                   .metin = [](const Satir &s) { return s.metin("ad"); },
                                   .deger = deger});
    };
    auto *onay = new OnayKutusu("Aktif", true);
    auto cevap = formAc(
        &pencere, {.baslik = "Sipariş"},
        sutun({new MetinAlani("Telefon"), new AracDugmesi("Cariden seç"), secici("Cari", kayit), secici("Kurye", {}),
               onay, new SecimAlani<>("Ödeme", {{"", "Nakit"}}, {}), new TutarAlani("Tutar"), new TarihAlani("Tarih")}),
        []() -> Gorev<bool> { co_return true; });
    const auto enter = [] {
        tusla(Qt::Key_Return);
        return QApplication::focusWidget()->accessibleName();
    };
    // From Telefon, Enter passes the tool button and Cari, which already has a value, and stops at
    // Kurye, which has none.
    EXPECT_EQ(enter(), "Kurye");
    // Here Enter runs sec and the focus stays on the field, whose accessible name now includes the
    // choice.
    EXPECT_EQ(enter(), "Kurye: Ayşe"); // has been chosen
    EXPECT_EQ(enter(), "Ödeme");
    EXPECT_EQ(enter(), "Tutar");
    EXPECT_EQ(enter(), "Tarih");
    EXPECT_EQ(enter(), "Kaydet");
    // Enter has passed the check box without toggling it, and reaching the button has not saved
    // yet.
    EXPECT_TRUE(onay->deger());
    EXPECT_FALSE(cevap.bitti());
    tusla(Qt::Key_Return);
    EXPECT_TRUE(bekle(std::move(cevap)));
}

TEST_F(Form, keepsTheFocusInside)
{
    const auto katman = pencere.bul<Katman>();
    for (int i = 0; i < 12; ++i) {
        tusla(Qt::Key_Tab);
        EXPECT_TRUE(katman->isAncestorOf(QApplication::focusWidget()));
    }
}

TEST(FormFonksiyonu, whatIsNotShownIsNotRequired)
{
    Pencere pencere;
    auto *bolum = new QWidget;
    bolum->setLayout(sutun({new MetinAlani("Vergi No", {.zorunlu = true})}));
    auto cevap = formAc(&pencere, {.baslik = "Cari"}, sutun({new MetinAlani("Ad"), bolum}),
                        []() -> Gorev<bool> { co_return true; });
    // Vergi No is required and empty, so the save is refused while bolum shows. Once that is
    // hidden, the same key saves.
    tusla(Qt::Key_F9);
    EXPECT_FALSE(cevap.bitti());
    bolum->hide();
    tusla(Qt::Key_F9);
    EXPECT_TRUE(bekle(std::move(cevap)));
}

TEST(FormFonksiyonu, canBeWrittenWhereItIsNeeded)
{
    Pencere pencere;
    auto *adet = new TutarAlani("Adet", {.ondalik = 0});
    auto cevap = formAc(&pencere, {.baslik = "Adet"}, new AlanIzgarasi(1, {adet}),
                        [=]() -> Gorev<std::optional<Ondalik>> { co_return adet->deger(); });
    yazdir("12");
    tusla(Qt::Key_F9);
    EXPECT_EQ(bekle(std::move(cevap)), Ondalik(12));
}

TEST(FormFonksiyonu, aRefusedAmountShowsAllOfItsPlaces)
{
    for (const bool ayrildi : {false, true}) { // from the field before it is saved
        Pencere pencere;
        auto *tutar = new TutarAlani("Tutar", {.zorunlu = true});
        std::optional<Ondalik> istenen;
        // Returning false leaves the form open. 1250.755 differs from its y(2) and is refused;
        // 1250.75 is accepted. istenen keeps the amount that the lambda saw.
        auto cevap =
            formAc(&pencere, {.baslik = "Tahsilat"}, sutun({tutar, new MetinAlani("Açıklama")}), [&]() -> Gorev<bool> {
                istenen = tutar->deger();
                co_return *istenen == istenen->y(2);
            });
        yazdir("1250,755");
        if (ayrildi) {
            tusla(Qt::Key_Tab);
            // Without the focus the field shows two places, while its value stays 1250.755.
            EXPECT_EQ(tutar->girdi()->text(), "1.250,76");
        }
        tusla(Qt::Key_F9);
        EXPECT_EQ(istenen->metin(), "1250.755");
        // The refusal brings the third place back into sight, with grouping in the field that was
        // left and as typed in the one still being edited.
        EXPECT_EQ(tutar->girdi()->text(), ayrildi ? "1.250,755" : "1250,755");
        tutar->setFocus();
        EXPECT_EQ(tutar->girdi()->text(), "1250,755");
        // Puts the cursor at the end and drops a selection, so Backspace takes off just the last 5
        // and leaves 1250,75.
        tutar->girdi()->end(false);
        tusla(Qt::Key_Backspace);
        tusla(Qt::Key_F9);
        EXPECT_TRUE(bekle(std::move(cevap)));
        EXPECT_EQ(istenen->metin(), "1250.75");
    }
}

TEST(FormFonksiyonu, refusesALineWhoseAmountCannotBeReadHoweverFarAway)
{
    Pencere pencere;
    bool kaydedildi = false;
    auto *liste =
        new KalemListesi({}, [](int i) { return satir({new TutarKutusu(QString("Miktar %1").arg(i), {.deger = 1})}); });
    auto cevap = formAc(&pencere, {.baslik = "Kalemler"}, sutun({liste}), [&]() -> Gorev<bool> {
        kaydedildi = true;
        co_return true;
    });
    liste->satirSayisiVer(100);
    liste->odaklan(3);
    yazdir("1.500.00");
    liste->odaklan(80);
    liste->satirSayisiVer(99, 0); // the first line is removed
    tusla(Qt::Key_F9);
    EXPECT_FALSE(kaydedildi);
    EXPECT_TRUE(pencere.yaziyor("Geçerli bir tutar girin."));
    EXPECT_EQ(QApplication::focusWidget()->accessibleName(), "Miktar 2");
    EXPECT_FALSE(QApplication::focusWidget()->visibleRegion().isEmpty());

    qobject_cast<QLineEdit *>(QApplication::focusWidget())->selectAll();
    yazdir("1.500,00");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(bekle(std::move(cevap)));
}

TEST(Bildirim, leavesTheButtonsOfATallFormInSight)
{
    Pencere pencere;
    auto cevap = formAc(&pencere, {.baslik = "Kalemler", .boy = 700}, new AlanIzgarasi(1, {new MetinAlani("Ad")}),
                        []() -> Gorev<bool> { co_return true; });
    bildir(&pencere, "Bu stok zaten listede.", RozetTuru::uyari);
    const auto *bildirim = pencere.bul<QLabel>();
    const auto ust = [&](const QWidget *w) { return w->mapTo(&pencere, QPoint()).y(); };
    const int acikken = ust(bildirim);
    // y grows downwards, so this puts the lower edge of the notice above the upper edge of the
    // button.
    EXPECT_LT(acikken + bildirim->height(), ust(pencere.dugme("Kaydet")));
    tusla(Qt::Key_Escape);
    EXPECT_GT(ust(bildirim), acikken); // back to its usual place
}

TEST(Bildirim, leavesTheButtonsInSightOfTheFormBelowTheOneThatCloses)
{
    Pencere pencere;
    const auto ac = [&](const QString &dugme, int boy) {
        return formAc(&pencere, {.baslik = dugme, .boy = boy, .kaydetMetni = dugme},
                      new AlanIzgarasi(1, {new MetinAlani("Ad")}), [&]() -> Gorev<bool> {
                          bildir(&pencere, "Kargoya verildi.");
                          co_return true;
                      });
    };
    auto siparis = ac("Teslim Edildi", 700);
    // The short form lies on the tall one and shows the notice just before it closes. By then the
    // notice has to keep clear of the tall form's button.
    auto kargo = ac("Kargoya Ver", 200);
    pencere.bas("Kargoya Ver");
    bekle(std::move(kargo));
    const auto ust = [&](const QWidget *w) { return w->mapTo(&pencere, QPoint()).y(); };
    const auto yazilar = pencere.findChildren<QLabel *>();
    const auto *bildirim = *std::ranges::find(yazilar, "Kargoya verildi.", &QLabel::text);
    EXPECT_LT(ust(bildirim) + bildirim->height(), ust(pencere.dugme("Teslim Edildi")));
}

TEST(Bildirim, ofAFailedAttemptGoesWithTheNext)
{
    Pencere pencere;
    int deneme = 0;
    auto cevap = formAc(&pencere, {.baslik = "Kupon"}, new AlanIzgarasi(1, {new MetinAlani("Kod")}),
                        [&]() -> Gorev<bool> {
                            // 0 on the first attempt, which throws, and 1 on the second, which
                            // saves.
                            if (!deneme++)
                                throw KuralHatasi("Bu kod var.");
                            co_return true;
                        });
    tusla(Qt::Key_F9);
    EXPECT_TRUE(pencere.yaziyor("Bu kod var."));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(bekle(std::move(cevap)));
    EXPECT_FALSE(pencere.yaziyor("Bu kod var."));
}

TEST(Onay, onlyItsButtonMeansYes)
{
    Pencere pencere;
    // Opens a fresh question for each way to answer, does yap and waits for the result. The & in
    // the name must appear as it is and not be taken for a shortcut mark.
    const auto cevapla = [&](const std::function<void()> &yap) {
        auto cevap = onayIste(&pencere, "Cariyi sil", "Sil", "\"Ayşe & Oğulları\" silinsin mi?", true);
        EXPECT_TRUE(pencere.yaziyor("\"Ayşe & Oğulları\" silinsin mi?"));
        yap();
        return bekle(std::move(cevap));
    };
    EXPECT_TRUE(cevapla([&] { pencere.bas("Sil"); }));
    EXPECT_FALSE(cevapla([&] { pencere.bas("Vazgeç"); }));
    EXPECT_FALSE(cevapla([] { tusla(Qt::Key_Escape); }));
    EXPECT_FALSE(cevapla([] { tusla(Qt::Key_Return); })); // what destroys is never the first choice
    EXPECT_FALSE(cevapla([&] { QTest::mouseClick(pencere.bul<Katman>(), Qt::LeftButton, {}, {5, 5}); }));
}

TEST(Onay, isAnsweredWithAFingerWhereTheScreenIs)
{
    Pencere pencere;
    // Comes before the question is built, so that its buttons turn out at least parmak high.
    parmakBoyuVer(&pencere);
    auto cevap = onayIste(&pencere, "Masaları birleştir", "Birleştir", "B1 dolu.");
    EXPECT_GE(pencere.dugme("Vazgeç")->height(), parmak);
    pencere.bas("Birleştir");
    EXPECT_TRUE(bekle(std::move(cevap)));
}
