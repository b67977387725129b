/*
 * Checks that BarkodOkuyucu tells a scanner's keys from those of a hand, mainly by the time
 * between them. A test calls yaz for a whole code with Enter or tus for a single key, and both end
 * in bas, which sends the event with a time stamp of its own. Recognised codes gather in kodlar,
 * while durum puts the state of all four widgets into one text. A scan must add to the first and
 * leave the second alone; typing must do the reverse.
 */
#include "pencere.h"

#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/barkod_okuyucu.h"
#include "ortak/bilesenler/dugme.h"

namespace {

// A form as it stands before somebody with a scanner. The keys come in through the window, as from the system.
class Okuyucu : public testing::Test {
protected:
    Okuyucu()
    {
        QObject::connect(new BarkodOkuyucu(&pencere), &BarkodOkuyucu::okundu, &pencere,
                         [this](const QString &kod) { kodlar << kod; });
        QObject::connect(dugme, &QAbstractButton::clicked, &pencere, [this] { ++basilan; });
    }
    // Qt asks the focused widget with a ShortcutOverride before it delivers a key press, so this
    // does the same. The gap exists only in the time stamp; the test does not wait for it.
    void bas(QEvent::Type tur, Qt::Key tus, const QString &metin, int ara, bool tekrar = false)
    {
        QKeyEvent once(QEvent::ShortcutOverride, tus, Qt::NoModifier, metin, tekrar);
        if (tur == QEvent::KeyPress)
            QCoreApplication::sendEvent(QApplication::focusWidget(), &once);
        QKeyEvent olay(tur, tus, Qt::NoModifier, metin, tekrar);
        olay.setTimestamp(an += ara);
        QCoreApplication::sendEvent(pencere.windowHandle(), &olay);
    }
    void tus(Qt::Key tus, const QString &metin = {}, int ara = 200) // ms since the last one
    {
        bas(QEvent::KeyPress, tus, metin, ara);
        bas(QEvent::KeyRelease, tus, metin, 0);
    }
    void yaz(const QString &metin, int ara, int durak = 0) // and Enter; pauses once behind the third key
    {
        // A second's gap keeps these keys apart from whatever came before.
        an += 1000;
        for (int i = 0; i < metin.size(); ++i) {
            // Capitals come with Shift and @ with AltGr, pressed and released around the key.
            // These extra keys must not break up a code.
            const Qt::Key secen = metin[i].isUpper() ? Qt::Key_Shift : metin[i] == '@' ? Qt::Key_AltGr : Qt::Key(0);
            if (secen)
                bas(QEvent::KeyPress, secen, {}, 0);
            tus(Qt::Key(metin[i].toUpper().unicode()), metin[i], ara + (i == 3 ? durak : 0));
            if (secen)
                bas(QEvent::KeyRelease, secen, {}, 0);
        }
        tus(Qt::Key_Return, "\r", ara);
    }
    QString durum() const
    {
        return QStringList{ad->text(), miktar->text(), depo->currentText(), QString::number(basilan)}.join('|');
    }

    QLineEdit *ad = metinKutusu("Ad", {.deger = "Raf"});
    TutarKutusu *miktar = new TutarKutusu("Miktar", {.deger = Ondalik(5), .ondalik = 3});
    // Entries begin with Z and 8 like some of the codes below. A combo box jumps to the entry
    // whose first letter is typed, so a key that slips through would show in durum.
    SecimKutusu<QString> *depo = new SecimKutusu<QString>({{"m", "Merkez"}, {"z", "Zemin"}, {"8", "8. Depo"}}, "m");
    AracDugmesi *dugme = new AracDugmesi("Kaydet");
    // Has to be declared behind the four widgets: members are set up in this order, and the window
    // needs their pointers.
    Pencere pencere{sutun({ad, miktar, depo, dugme})};
    QStringList kodlar;
    int basilan = 0;
    ulong an = 1000;
};

} // namespace

TEST_F(Okuyucu, aCodeGoesNowhereElse)
{
    // Each widget would betray a stray key in its own way: the line edit by its text, the button
    // by a click on the space in "AB 12-c".
    for (QWidget *odak : std::initializer_list<QWidget *>{ad, miktar, depo, dugme})
        for (const char *kod : {"ZX00012", "8690000000017", "AB 12-c", "K7@2"})
            for (const int ara : {1, 30}) {
                odak->setFocus();
                const QString once = durum();
                kodlar.clear();
                yaz(kod, ara);
                EXPECT_EQ(kodlar, QStringList{kod}) << odak->metaObject()->className();
                EXPECT_EQ(durum(), once) << odak->metaObject()->className();
                EXPECT_EQ(QApplication::focusWidget(), odak);
            }
    miktar->setFocus();
    // One pause of 100 ms before the fourth key must not split a code whose other keys come
    // quickly.
    yaz("5449000000996", 8, 100); // on a busy machine
    EXPECT_EQ(kodlar.last(), "5449000000996");

    depo->setFocus();
    depo->showPopup();
    yaz("8690000000017", 5);
    EXPECT_EQ(depo->currentText(), "Merkez") << "its Enter chooses nothing";
    // One code from the last round of the loop, which cleared the list first, and the two read
    // since.
    EXPECT_EQ(kodlar.size(), 3);
}

TEST_F(Okuyucu, whatIsTypedArrivesWhereItWasTyped)
{
    constexpr int parmak = 80; // a quick one
    ad->setFocus();
    ad->selectAll();
    yaz("ZX00012", parmak);
    miktar->setFocus();
    miktar->selectAll();
    yaz("999", parmak);
    miktar->selectAll();
    yaz("1250,5", 45, 100); // three fingers in a row, then the others
    EXPECT_EQ(miktar->deger(), Ondalik::coz(QString("1250.5")));
    miktar->selectAll();
    // Speed alone does not make a code: so few characters count as typed.
    yaz("12", 1); // two keys and Enter at once, on the number pad
    EXPECT_EQ(miktar->deger(), Ondalik(12));
    miktar->selectAll();
    tus(Qt::Key_9, "9");
    tus(Qt::Key_0, "0", 400);
    // Repeats of a held key come every 30 ms, as fast as a scan, but are marked as repeats. With
    // the first 0 they make six zeros behind the 9.
    for (int i = 0; i < 5; ++i) // held down
        bas(QEvent::KeyPress, Qt::Key_0, "0", i ? 30 : 300, true);
    tus(Qt::Key_Return, "\r", 30);
    EXPECT_EQ(miktar->deger(), Ondalik(9'000'000));
    miktar->setDeger(Ondalik(12));
    dugme->setFocus();
    tus(Qt::Key_Space, " ");
    EXPECT_EQ(durum(), "ZX00012|12,000|Merkez|1");
    EXPECT_TRUE(kodlar.isEmpty());
}

TEST_F(Okuyucu, whatWaitsComesBeforeTheNextKeyOrClick)
{
    ad->setFocus();
    ad->selectAll();
    tus(Qt::Key_A, "a");
    // After 20 ms this could be the start of a code, so the key may be held back. It has to arrive
    // before the Backspace, which would otherwise delete the a and leave the b.
    tus(Qt::Key_B, "b", 20);
    tus(Qt::Key_Backspace);
    EXPECT_EQ(ad->text(), "a");
    tus(Qt::Key_C, "c");
    // The c belongs to the field that had the focus when it was typed, so it must be delivered
    // before the click moves the focus.
    QTest::mouseClick(miktar, Qt::LeftButton);
    EXPECT_EQ(durum(), "ac|5,000|Merkez|0");
    tus(Qt::Key_7, "7");
    EXPECT_TRUE(olunca([&] { return miktar->text().contains('7'); })); // nothing else comes
}
