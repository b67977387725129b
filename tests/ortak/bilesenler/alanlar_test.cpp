/*
 * Works the form fields with keys and mouse clicks and checks what they show, which value they
 * give and which message they bring up. Most tests use the FormAlani fixture: ekle puts a field
 * into its window, doldur types over what stands there, and hatali runs the field's check and
 * looks for the message in the window. Text and value are checked apart, because a field may write
 * its text anew when it loses the focus while its value has to stay the same.
 */
#include "pencere.h"

#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/takvim.h"
#include "ortak/yazilan.h"

using namespace Qt::StringLiterals;

namespace {

// findChild gives null for a field without a line edit, and the callers use the result unchecked.
QLineEdit *kutu(AlanCercevesi *alan) { return alan->findChild<QLineEdit *>(); }

// Types into the field as if it were empty.
void doldur(AlanCercevesi *alan, const QString &metin)
{
    // The focus comes first, because gaining it may change the selection. Selecting last makes
    // sure that the typed text replaces the old one.
    alan->setFocus();
    kutu(alan)->selectAll();
    yazdir(metin);
}

struct FormAlani : testing::Test {
    // The layout hands the field to the window, which deletes it, so tests keep plain pointers.
    // The field is shown explicitly because dogrula passes a hidden field, and a test for a
    // message would then fail.
    template <class A> A *ekle(A *alan)
    {
        pencere.layout()->addWidget(alan);
        alan->show();
        return alan;
    }
    // dogrula has to run before the search, since it is what brings up the message.
    bool hatali(AlanCercevesi *alan, const QString &mesaj) { return !alan->dogrula() && pencere.yaziyor(mesaj); }

    // The bare line edit gives Tab somewhere to go, so that a field which is alone in its test can
    // lose the focus.
    Pencere pencere{sutun({new QLineEdit})};
};

} // namespace

TEST(YazilanTutar, readsThousandsMarksWhereAnAmountCanHaveThem)
{
    // binlikli decides what a single dot before three digits means: "1.500" is 1500 with it,
    // "1.250" is 1.25 without it. Where the text itself leaves no doubt, the flag changes nothing:
    // "1.234.567" has two dots and is a whole number either way, and "0.500" stays 0.5 because no
    // thousands group begins with a zero.
    const struct {
        QString metin;
        bool binlikli;
        const char *deger; // null when it is no amount
    } ornekler[] = {
        {"1.500", true, "1500"},      {"1.234.567", true, "1234567"},
        {"1.250", false, "1.25"},     {"1.500,25", true, "1500.25"},
        {"1.5", true, "1.5"},         {"1234,5", true, "1234.5"},
        {"0.500", true, "0.5"},       {u"\u22121.500"_s, true, "-1500"},
        {"12,34,56", true, nullptr},  {"1.2.3", true, nullptr},
        {"", true, nullptr},          {"8690000000017", true, nullptr},
        {"1.250,000", false, "1250"}, {"1234.56", true, "1234.56"},
        {"12,", true, "12"},          {"1.234.567", false, "1234567"},
        {"1.5000", true, nullptr},    {"1,500.00", true, nullptr}, // by neither way of writing
        {"1234.500", true, nullptr},  {"1.500.00", true, nullptr},
        {"1,500.00", false, nullptr}, {"1234.567,5", true, nullptr},
        {"00518", true, nullptr},     {"0518", true, nullptr}, // of the label ST00518
        {"0,05", true, "0.05"},       {"05", true, "5"},
    };
    for (const auto &[metin, binlikli, deger] : ornekler) {
        const auto okunan = yazilanTutar(metin, binlikli);
        // A refused text becomes an empty QString here, which equals the one made from a null
        // deger.
        EXPECT_EQ(okunan ? okunan->metin() : QString(), QString(deger)) << metin.toStdString();
    }
}

TEST_F(FormAlani, anAmountIsReadAsTypedAndShownTheTurkishWay)
{
    auto *tutar = ekle(new TutarAlani("Tutar", {.zorunlu = true}));
    EXPECT_TRUE(hatali(tutar, "Tutar boş olamaz."));

    // The letter is dropped while typing, and the digits around it close up.
    doldur(tutar, "12x34,5");
    EXPECT_EQ(kutu(tutar)->text(), "1234,5");
    EXPECT_EQ(tutar->deger()->metin(), "1234.5");
    // Counting begins only after the typing, so that the one thing it can catch is the rewriting
    // of the text on Tab.
    int bildirim = 0;
    QObject::connect(tutar, &AlanCercevesi::degisti, &pencere, [&] { ++bildirim; });
    tusla(Qt::Key_Tab);
    EXPECT_EQ(kutu(tutar)->text(), "1.234,50");
    EXPECT_EQ(bildirim, 0); // only the look has changed
    EXPECT_TRUE(tutar->dogrula());

    doldur(tutar, "5,000"); // meant are five thousand
    EXPECT_TRUE(hatali(tutar, "Geçerli bir tutar girin."));
    doldur(tutar, "1.500.00");
    tusla(Qt::Key_Tab);
    EXPECT_EQ(kutu(tutar)->text(), "1.500.00"); // for whoever corrects it
    EXPECT_TRUE(hatali(tutar, "Geçerli bir tutar girin."));
    // Coming back to a text that could not be read must not change it: Backspace takes just its
    // last character.
    tutar->setFocus();
    kutu(tutar)->end(false);
    tusla(Qt::Key_Backspace);
    EXPECT_EQ(kutu(tutar)->text(), "1.500.0");
    // An empty value has to clear the text too, even one that was never an amount.
    tutar->setDeger({});
    EXPECT_EQ(kutu(tutar)->text(), "");
}

TEST_F(FormAlani, whatIsStillToBeReckonedIsNoAmount)
{
    auto *iskonto = ekle(new TutarAlani("İskonto"));
    // Unlike the x in "12x34,5", these signs stay in the text. Dropping them would turn "5+3" into
    // 53, a valid amount that nobody meant.
    for (const char *yazilan : {"5+3", "1/2", "3*12"}) {
        doldur(iskonto, yazilan);
        EXPECT_EQ(kutu(iskonto)->text(), yazilan);
        EXPECT_TRUE(hatali(iskonto, "Geçerli bir tutar girin."));
    }
}

TEST_F(FormAlani, anAmountGrowsByTheDigitThatIsAdded)
{
    auto *tutar = ekle(new TutarAlani("Tutar", {.deger = 1500}));
    tutar->setFocus();
    kutu(tutar)->end(false);
    // Three Backspaces take off ",00". The 0 that follows must make 15000; with a thousands mark
    // left in the text it would be "1.5000", which yazilanTutar refuses.
    for (int i = 0; i < 3; ++i)
        tusla(Qt::Key_Backspace);
    yazdir("0");
    EXPECT_EQ(*tutar->deger(), Ondalik(15000));
    tusla(Qt::Key_Tab);
    EXPECT_EQ(kutu(tutar)->text(), "15.000,00");
}

TEST_F(FormAlani, anAmountThatIsClickedIsTypedAnew)
{
    auto *pesinat = ekle(new TutarAlani("Peşinat", {.deger = Ondalik()}));
    const QPoint basi(12, kutu(pesinat)->height() / 2);
    // The pointer slips by three pixels between press and release. In a line edit that drags a
    // selection, which must not replace the selection of the whole amount.
    const auto tikla = [&] { // as a hand does
        QTest::mousePress(kutu(pesinat), Qt::LeftButton, {}, basi);
        QTest::mouseMove(kutu(pesinat), basi + QPoint(3, 1));
        QTest::mouseRelease(kutu(pesinat), Qt::LeftButton, {}, basi + QPoint(3, 1));
    };
    // In the first round the click itself brings the focus, in the second the field has it
    // already. Typing has to replace the amount in both.
    for (const bool secili : {false, true}) {
        if (secili)
            pesinat->setFocus();
        tikla();
        yazdir("700");
        EXPECT_EQ(*pesinat->deger(), Ondalik(700));
        // A further click sets the cursor instead of selecting, so the 1 goes in among the digits
        // of 700 and does not replace them.
        QTest::mouseClick(kutu(pesinat), Qt::LeftButton, {}, basi); // to correct a digit
        yazdir("1");
        EXPECT_NE(*pesinat->deger(), Ondalik(1));
        // Leaves the field, so that the next round starts without the focus.
        tusla(Qt::Key_Tab);
    }
}

TEST_F(FormAlani, anAmountThatIsClickedTwiceIsTypedAnewAndNotLostToALetter)
{
    auto *fiyat = ekle(new TutarAlani("Fiyat", {.deger = 189}));
    QLineEdit *const yazi = kutu(fiyat);
    const QPoint kurusu(yazi->width() - 12, yazi->height() / 2);
    QTest::mouseClick(yazi, Qt::LeftButton, {}, kurusu);
    // A double click in a line edit normally selects only the word under the pointer, here near
    // the right end. The 205 below must still replace the whole amount.
    QTest::mouseDClick(yazi, Qt::LeftButton, {}, kurusu);
    QTest::mouseRelease(yazi, Qt::LeftButton, {}, kurusu);
    // Neither key belongs in an amount. They must be dropped without deleting the selected text,
    // which a line edit would otherwise replace with them.
    yazdir("d ");
    EXPECT_EQ(*fiyat->deger(), Ondalik(189));
    yazdir("205");
    EXPECT_EQ(*fiyat->deger(), Ondalik(205));
}

TEST_F(FormAlani, anAmountIsLeftForAQuestionAsItWas)
{
    auto *miktar = ekle(new TutarAlani("Miktar", {.deger = 1}));
    miktar->setFocus();
    // The dialog takes the focus away and gives it back, which must count neither as leaving the
    // field nor as entering it anew.
    const auto soruAcKapat = [&] {
        QDialog soru(kutu(miktar)->window());
        soru.show();
        ASSERT_TRUE(QTest::qWaitForWindowActive(&soru));
        soru.close();
        // The focus comes back only some time after the dialog has closed, and keys typed before
        // that would miss the field.
        ASSERT_TRUE(olunca([&] { return kutu(miktar)->hasFocus(); }));
    };
    soruAcKapat();
    // The 1 was selected when the dialog opened and must still be, so 12 replaces it. Before the
    // second dialog the cursor stands behind 12 with nothing selected, so the 0 is added and makes
    // 120.
    yazdir("12");
    EXPECT_EQ(*miktar->deger(), Ondalik(12));
    soruAcKapat();
    yazdir("0");
    EXPECT_EQ(*miktar->deger(), Ondalik(120));
}

TEST_F(FormAlani, anUntouchedAmountKeepsPlacesThatItDoesNotShow)
{
    // This is 34.5678, shown with two places as 34,57. If leaving the field read the value back
    // from its text, the last two places would be lost and the field would count as changed.
    auto *kur = ekle(new TutarAlani("Kur", {.deger = Ondalik::basamakli(345678, 4)}));
    kur->setFocus();
    tusla(Qt::Key_Tab);
    EXPECT_EQ(kutu(kur)->text(), "34,57");
    EXPECT_EQ(kur->deger()->metin(), "34.5678");
    EXPECT_FALSE(kur->degismis());
}

TEST_F(FormAlani, aWholeNumberSurvivesEditing)
{
    // Without decimal places the dot in "1.500" can only be a thousands mark. Read as a decimal
    // point it would make 1.5 of the number.
    auto *adet = ekle(new TutarAlani("Adet", {.deger = 1500, .ondalik = 0}));
    EXPECT_EQ(kutu(adet)->text(), "1.500");
    adet->setFocus();
    kutu(adet)->end(false);
    yazdir("0");
    EXPECT_EQ(*adet->deger(), Ondalik(15000));
    tusla(Qt::Key_Tab);
    EXPECT_EQ(kutu(adet)->text(), "15.000");
}

TEST_F(FormAlani, aQuantityStaysTheSameWithoutItsPlaces)
{
    auto *miktar = ekle(new TutarAlani("Miktar", {.deger = 1250, .ondalik = 3}));
    EXPECT_EQ(kutu(miktar)->text(), "1.250,000");
    miktar->setFocus();
    kutu(miktar)->end(false);
    // Four Backspaces take off ",000". What is left must still be 1250, although yazilanTutar
    // reads "1.250" as 1.25 when it is told to expect no thousands marks.
    for (int i = 0; i < 4; ++i)
        tusla(Qt::Key_Backspace);
    EXPECT_EQ(*miktar->deger(), Ondalik(1250));
}

TEST_F(FormAlani, takesRealDatesOnly)
{
    auto *tarih = ekle(new TarihAlani("Tarih", {.zorunlu = true}));
    // There are two kinds of refusal: the text has the wrong form, or the form is right and the
    // day does not exist. The year 0025 counts as the second kind. Unlike in Bicim::tarihSaat, a
    // day past the end of its month does not roll over into the next one. A refused text gives an
    // invalid QDate.
    const struct {
        QString metin;
        QDate tarih;
        QString mesaj;
    } ornekler[] = {
        {"5.3.2024", {2024, 3, 5}, {}},
        {"29.02.2024", {2024, 2, 29}, {}},
        {"31.04.2025", {}, "Böyle bir tarih yok."},
        {"5.3.24", {}, "Tarih gg.aa.yyyy biçiminde olmalı."},
        {"05032024", {}, "Tarih gg.aa.yyyy biçiminde olmalı."},
        {"0503201201", {}, "Tarih gg.aa.yyyy biçiminde olmalı."},
        {"05.03.0025", {}, "Böyle bir tarih yok."},
    };
    for (const auto &o : ornekler) {
        doldur(tarih, o.metin);
        EXPECT_EQ(tarih->deger(), o.tarih) << o.metin.toStdString();
        EXPECT_EQ(tarih->dogrula(), o.mesaj.isEmpty()) << o.metin.toStdString();
        EXPECT_TRUE(o.mesaj.isEmpty() || pencere.yaziyor(o.mesaj)) << o.metin.toStdString();
    }
}

TEST_F(FormAlani, aDateOrANumberThatIsClickedIsTypedAnew)
{
    auto *tarih = ekle(new TarihAlani("Tarih", {.deger = {2027, 1, 2}}));
    QTest::mouseClick(kutu(tarih), Qt::LeftButton);
    yazdir("05.02.2027");
    EXPECT_EQ(tarih->deger(), QDate(2027, 2, 5));

    // Four characters would leave room for both the old 30 and the new 45, so the length limit
    // cannot hide a click that failed to select.
    auto *vade = ekle(new MetinAlani("Vade Günü", {.deger = "30", .uzunluk = 4, .izinli = "0123456789"}));
    QTest::mouseClick(kutu(vade), Qt::LeftButton);
    yazdir("45");
    EXPECT_EQ(vade->deger(), "45");
}

TEST_F(FormAlani, theCalendarGivesItsDayToTheField)
{
    auto *tarih = ekle(new TarihAlani("Tarih", {.deger = {2026, 9, 14}}));
    tarih->setFocus();
    tusla(Qt::Key_Down);
    auto *takvim = qobject_cast<Takvim *>(QApplication::activePopupWidget());
    // The cast gives null if no popup is open or if it is not a calendar, and the keys below need
    // one.
    ASSERT_TRUE(takvim);
    // Page Down goes one month on, from 14 September to 14 October, and Right one day, to the
    // 15th. Only Return hands the day to the field.
    QTest::keyClick(takvim, Qt::Key_PageDown);
    QTest::keyClick(takvim, Qt::Key_Right);
    QTest::keyClick(takvim, Qt::Key_Return);
    EXPECT_EQ(tarih->deger(), QDate(2026, 10, 15));
    EXPECT_TRUE(tarih->degismis());
}

TEST_F(FormAlani, textsFollowTheirRulesWhileTyping)
{
    auto *kod = ekle(new MetinAlani("Cari Kodu", {.buyuk = true}));
    doldur(kod, "istanbul ılık");
    EXPECT_EQ(kod->deger(), "İSTANBUL ILIK");

    // A rule returns its message, or an empty text if all is well. This one wants nine digits
    // where the field holds up to ten, so that a full field fails.
    const auto dokuzHane = [](const QString &m) { return m.size() == 9 ? QString() : "Vergi numarası geçersiz."; };
    auto *vergiNo = ekle(new MetinAlani("Vergi No", {.uzunluk = 10, .izinli = "0123456789", .dogrula = dokuzHane}));
    // Characters that are not allowed go before the length is counted. Eleven digits are left of
    // this text, and the last one no longer fits.
    doldur(vergiNo, "12a 345678901");
    EXPECT_EQ(vergiNo->deger(), "1234567890");
    EXPECT_TRUE(hatali(vergiNo, "Vergi numarası geçersiz."));
    vergiNo->girdi()->selectAll();
    // The pasted text has 15 characters with its spaces. Cutting it to ten first would keep only
    // 9876543.
    vergiNo->girdi()->insert(" 987 654 32 10 "); // pasted
    EXPECT_EQ(vergiNo->deger(), "9876543210");
    // In a full field a key typed in the middle is dropped. It neither pushes out the last digit
    // nor moves the cursor.
    vergiNo->girdi()->setCursorPosition(3);
    yazdir("5");
    EXPECT_EQ(vergiNo->deger(), "9876543210");
    EXPECT_EQ(vergiNo->girdi()->cursorPosition(), 3);
}

TEST_F(FormAlani, aChoiceWaitsForItsList)
{
    // The value is given before the list that contains it. Until the list comes the field counts
    // as empty; then it shows the value, and this is no change by the user.
    auto *kasa = ekle(new SecimAlani<>("Kasa", {}, {.deger = "k2", .zorunlu = true}));
    EXPECT_TRUE(hatali(kasa, "Kasa seçilmelidir."));
    kasa->setSecenekler({{"k1", "Merkez"}, {"k2", "Şube"}});
    EXPECT_EQ(kasa->findChild<QComboBox *>()->currentText(), "Şube");
    EXPECT_TRUE(kasa->dogrula());
    EXPECT_FALSE(kasa->degismis());

    kasa->setFocus();
    tusla(Qt::Key_Up);
    EXPECT_EQ(kasa->deger(), "k1");
    EXPECT_TRUE(kasa->degismis());
}

TEST_F(FormAlani, whatEnterTakesIsMarkedInAListWithoutAChoice)
{
    auto *kasa = ekle(new SecimAlani<>("Kasa", {{"k1", "Mağaza"}, {"k2", "Merkez"}}, {.zorunlu = true}));
    auto *secim = kasa->findChild<QComboBox *>();
    // Without a selected row, value(0) gives an invalid index, whose row is -1.
    const auto isaretli = [secim] { return secim->view()->selectionModel()->selectedIndexes().value(0).row(); };
    secim->showPopup();
    EXPECT_EQ(isaretli(), 0);
    // Marking the first row does not choose it: after Escape the field is still empty.
    QTest::keyClick(secim->view(), Qt::Key_Escape);
    EXPECT_EQ(kasa->deger(), "");

    secim->showPopup();
    QTest::keyClick(secim->view(), Qt::Key_Down);
    EXPECT_EQ(isaretli(), 1);
    QTest::keyClick(secim->view(), Qt::Key_Return);
    EXPECT_EQ(kasa->deger(), "k2");
}

TEST_F(FormAlani, whatIsOfferedIsReadBelowANarrowField)
{
    auto *istisna = ekle(new SecimAlani<>("İstisna", {{"301", "301 Mal ihracatı (11/1-a)"}}));
    istisna->setFixedWidth(110);
    // Lets the layout apply the narrow width before the list opens.
    QCoreApplication::processEvents();
    auto *secim = istisna->findChild<QComboBox *>();
    secim->showPopup();
    EXPECT_GT(secim->view()->viewport()->width(), secim->fontMetrics().horizontalAdvance(secim->itemText(0)));
    secim->hidePopup();
}

TEST_F(FormAlani, aRecordIsChosenAndTakenBack)
{
    // The & is there on purpose. In a button's text Qt takes a single one for a shortcut mark, but
    // the name read aloud must keep it.
    const Satir cari{{"id", "c1"}, {"unvan", "Ayşe & Oğulları"}};
    // The coroutine ends without waiting for anything, so the record is there right after the key
    // that asks for it.
    auto *alan = ekle(new SeciciAlan("Cari", {.sec = [=]() -> Gorev<std::optional<Satir>> { co_return cari; },
                                              .metin = [](const Satir &s) { return s.metin("unvan"); },
                                              .zorunlu = true,
                                              .temizlenir = true}));
    EXPECT_TRUE(hatali(alan, "Cari seçilmelidir."));
    alan->setFocus();
    tusla(Qt::Key_Return);
    EXPECT_EQ(alan->id(), "c1");
    EXPECT_TRUE(alan->dogrula());
    EXPECT_TRUE(pencere.dugme("Cari: Ayşe & Oğulları")); // for screen readers
    pencere.bas("Seçimi temizle");
    EXPECT_EQ(alan->id(), "");

    auto *sonraki = ekle(new MetinAlani("Not"));
    alan->setFocus();
    tusla(Qt::Key_Return);
    // The button that clears the choice is there by now as well, but Tab has to pass it by. Delete
    // does the same from the keyboard.
    tusla(Qt::Key_Tab);
    EXPECT_TRUE(sonraki->girdi()->hasFocus()); // what is typed next stands there
    alan->setFocus();
    tusla(Qt::Key_Delete);
    EXPECT_EQ(alan->id(), "");
}

TEST_F(FormAlani, whatCannotBeFilledInIsNotChecked)
{
    auto *alan = ekle(new MetinAlani("Döviz", {.zorunlu = true}));
    EXPECT_FALSE(alan->dogrula());
    alan->hide();
    EXPECT_TRUE(alan->dogrula());
    // Shown again, so that the last check depends on the disabling alone.
    alan->show();
    alan->setEnabled(false);
    EXPECT_TRUE(alan->dogrula());
}

TEST(AlanIzgarasi, fieldsWrapIntoEqualColumns)
{
    QList<QWidget *> alanlar;
    for (int i = 0; i < 4; ++i)
        alanlar << new QLineEdit;
    auto *izgara = new AlanIzgarasi(3, {alanlar[0], alanlar[1], ciftAlan(alanlar[2]), genisAlan(alanlar[3])});
    // Sets the size past the window's layout, so that the grid gets exactly this width.
    const auto genislikler = [&](int toplam) {
        izgara->setGeometry({0, 0, toplam, 400});
        QList<int> g;
        for (auto *a : alanlar)
            g << a->width();
        return g;
    };
    Pencere pencere(izgara);
    // Three columns of 202 and two gaps of 12 make 630, and the double field covers 2 * 202 + 12 =
    // 416. At 628 a third column would get only 201, so the grid goes down to two of (628 - 12) /
    // 2 = 308, and the double field fills a row. At 150 one column is left.
    EXPECT_EQ(genislikler(630), (QList{202, 202, 416, 630}));
    EXPECT_EQ(genislikler(628), (QList{308, 308, 628, 628}));
    EXPECT_EQ(genislikler(150), (QList{150, 150, 150, 150}));
}

TEST(OnayKutusu, itsExplanationIsWholeInANarrowColumn)
{
    auto *kutu =
        new OnayKutusu("SMS", false, "Vadesi geçen borçları her sabah müşterinin telefonuna kısa mesajla iletir");
    Pencere pencere(sutun({kutu, esnek()}));
    pencere.resize(180, 700);
    QCoreApplication::processEvents();
    // A wrapped label that is lower than its heightForWidth has lines cut off.
    for (const QLabel *yazi : kutu->findChildren<QLabel *>())
        EXPECT_GE(yazi->height(), yazi->heightForWidth(yazi->width())) << qPrintable(yazi->text());
}
TEST_F(FormAlani, aLongTextGrowsAndItsLineStaysInView)
{
    auto *alan = new CokSatirAlani("Yazı", {.satir = 4, .enCokSatir = 8});
    // The space above and below makes the form scroll, so the cursor's line stays visible only if
    // the form follows it.
    auto *form = new Kaydirma(pay(sutun({bosluk(600), alan, bosluk(300)}), 0));
    pencere.layout()->addWidget(form);
    form->show();
    auto *kutu = alan->findChild<QPlainTextEdit *>();
    const int satir = kutu->fontMetrics().lineSpacing();
    const int dort = kutu->height();
    alan->setFocus();
    // The cursor's place is given within the text box, so it is mapped to the visible part of the
    // form before the comparison.
    const auto imlecGorunur = [&] {
        const QPoint yer = kutu->viewport()->mapTo(form->viewport(), kutu->cursorRect().center());
        return form->viewport()->rect().contains(yer);
    };
    for (int i = 1; i <= 8; ++i) {
        EXPECT_TRUE(olunca([&] { return kutu->height() == dort + std::max(0, i - 4) * satir; })) << i;
        EXPECT_EQ(kutu->verticalScrollBar()->maximum(), 0) << i;
        EXPECT_TRUE(olunca(imlecGorunur)) << i;
        yazdir("a");
        // No Return behind the eighth line, since a ninth would already make the box scroll.
        if (i < 8)
            tusla(Qt::Key_Return);
    }
    yazdir(QString("uzun ").repeated(300)); // wraps
    EXPECT_GT(kutu->verticalScrollBar()->maximum(), 0);
    // From here on the box scrolls inside, at four lines more than it began with.
    EXPECT_EQ(kutu->height(), dort + 4 * satir);
    alan->setDeger("kısa");
    EXPECT_TRUE(olunca([&] { return kutu->height() == dort; }));
}
